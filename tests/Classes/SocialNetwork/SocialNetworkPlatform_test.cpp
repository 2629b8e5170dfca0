/*
 * Checks the static lookups between networks, keys and logins, and the two jobs of the shared
 * instance: saving pictures and posting to the wall. Java is replaced by a table of signatures and
 * answers, the disk by test folders and the authorisation server by a local one, so that a call
 * can be followed to the file or request it produces.
 */
#include "Classes/SocialNetwork/SocialNetworkPlatform.h"

#include "NQ/AMF/NQAmfCpp.h"
#include "tests/support/ErrorLog.h"
#include "tests/support/FakeJava.h"
#include "tests/support/HttpServer.h"
#include "tests/support/TestFolders.h"

#include <gmock/gmock.h>

#include <filesystem>
#include <future>

using kssocial::SocialNetwork;
using enum kssocial::SocialNetwork;
using testing::ElementsAre;
using testing::StartsWith;
using Platform = SocialNetworkPlatform;

// The key is a full JNI signature: (I)Z takes an int and returns a boolean. A changed signature
// would no longer match this entry.
static const std::string kIsLoggedIn = "com/kestronet/kssocial/KSSocialCpp.isLoggedIn(I)Z";

TEST(SocialNetworkPlatform, KeysLeadBackToTheirNetworks) {
    for (const SocialNetwork network :
         {Mobile, Facebook, Twitter, Pelmora, MyQuorvo, GooglePlay, Kestro, GameCenter}) {
        EXPECT_EQ(Platform::getSocialNetworkType(Platform::getSocialNetworkName(network)), network);
    }
    EXPECT_EQ(Platform::getSocialNetworkType("kestronet"), Kestro);
    // Keys are case-sensitive: "fb" is Facebook, but "FB" is unknown and falls back to Mobile.
    EXPECT_EQ(Platform::getSocialNetworkType("FB"), Mobile);
    EXPECT_EQ(Platform::getSocialNetworkName(SocialNetwork(5)), "");

    const ErrorLog errors;
    EXPECT_EQ(Platform::getSocialNetworkIcon(GooglePlay), "");
    EXPECT_THAT(errors.messages(), ElementsAre("Invalid kssocial::SocialNetwork"));
}

TEST(SocialNetworkPlatform, TheGamesServicesAreNoLogin) {
    // The lambda holds this by reference, so a new value changes the fake's answers at once. From
    // 9 up no login counts; from 4 up just MyQuorvo and Kestro do, whatever Java says of the
    // others.
    int lowest = 9;
    const FakeJava java({{kIsLoggedIn, FakeJava::Function([&](int network) { return network >= lowest; })}});
    EXPECT_FALSE(Platform::haveLoginAnywhere());
    lowest = 4;
    EXPECT_TRUE(Platform::haveLoginAnywhere());
    EXPECT_THAT(Platform::getLoggedInNetworks(), ElementsAre(MyQuorvo, Kestro));
}

TEST(SocialNetworkPlatform, SavesOnlySoundPicturesAndOnlyInTheirFolder) {
    const TestFolders folders;
    const ErrorLog errors;
    Platform& platform = *Platform::instance();
    // The expected form is a count, an underscore and base64 text. These lack a part, or give a
    // count that is zero, negative, larger than the 4 characters present, no multiple of 4, or too
    // big for a 32-bit int.
    for (const char* const data :
         {"Error: 404", "QUJD", "_QUJD", "0_QUJD", "-4_QUJD", "8_QUJD", "3_QUJD", "99999999999_QUJD"}) {
        EXPECT_FALSE(platform.savePicture("7", data)) << data;
    }
    EXPECT_EQ(errors.messages().at(0), "can't save avatar; \nData = Error: 404");
    EXPECT_EQ(errors.messages().at(1), "can't decode avatar; \nData = QUJD");
    EXPECT_EQ(platform.getPictirePath("7", false), "");
    // The data is well formed here, so the refusal is due to the id, which would lead out of the
    // picture folder to the path checked next.
    EXPECT_FALSE(platform.savePicture("../7", "4_QUJD"));
    EXPECT_FALSE(std::filesystem::exists(folders.writable + "7.jpeg"));

    // The count is of encoded characters: 8 of the 12 are used, and as four characters make three
    // bytes, the file gets 6.
    EXPECT_TRUE(platform.savePicture("7", "8_QUIAREVGR0hJ"));
    EXPECT_EQ(platform.getPictirePath("7", false), folders.writable + "pic/7.jpeg");
    // The length must be given, or the string would end at its zero byte.
    EXPECT_EQ(TestFolders::read(folders.writable + "pic/7.jpeg"), std::string("AB\0DEF", 6));
}

TEST(SocialNetworkPlatform, AWallPostGoesToTheAuthorisationServerWithoutTheExcludedNetworks) {
    const TestFolders folders;
    // Carries the request from the server's handler to the test. get() below blocks until it has
    // come, and a second request would make set_value throw.
    std::promise<HttpRequest> posted;
    const HttpServer server([&](const HttpRequest& request) {
        posted.set_value(request);
        return HttpServer::reply("200 OK", "");
    });
    const FakeJava java({
        {kIsLoggedIn, FakeJava::Function([](int network) { return network <= 2; })},
        {"ru/quorvo/games/android/tillbrook/Tillbrook.getAuthorizationAddress()Ljava/lang/String;",
         server.url("")},
    });
    // Both "fb" and "tw" are expected to be logged in, so the missing "fb" below is the work of
    // this exclusion list.
    Platform::instance()->publishToWall("Hello", {"fb"});

    const HttpRequest request = posted.get_future().get();
    EXPECT_THAT(request.firstLine, StartsWith("POST /proj/pub/soc_api.php "));
    NQ::NQAmfCpp post;
    post.decode(request.body.data(), static_cast<int>(request.body.size()));
    EXPECT_EQ(post.at("action").toStr(), "stream.post");
    EXPECT_EQ(post.at("message").toStr(), "Hello");
    EXPECT_FALSE(post.at("auth").isSet("fb"));
    EXPECT_TRUE(post.at("auth").isSet("tw"));
}
