/*
 * Checks which tables the loader fetches from a server and what the game gets when a transfer is
 * cut, wrong or absent. Tests edit the shared index with list or publish, prepare the replies, and
 * then call load, which serves the index and finishes the transfers; waitForNextAttempt carries on
 * to a retry. The "origin" inside a table tells the packaged copy from the served one. Edits to
 * the index must come before load to count in that pass.
 */
#include "Classes/BaseGameNode/BaseGameNode.h"
#include "Classes/LoadingScreen/ProgressDispatcher.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/Network/AdminDataLoader.h"
#include "EngineExtensions/CallerManager/CallerManager.h"
#include "NQ/NQMD5.h"
#include "NQ/NQSettings.h"
#include "tests/support/GameTables.h"
#include "tests/support/WayIn.h"

#include <gmock/gmock.h>

#include <filesystem>

using NQ::NQAmfCpp;
using testing::Contains;
using testing::StartsWith;

namespace {

constexpr const char* kIndexPath = "/shr/a/config_en.amf";

NQAmfCpp table(const std::string& origin) { return Record{{"origin", origin}}; }

// The package has "news" and "settings" with the stamp 1000.
class DownloadsTest : public WayIn {
protected:
    DownloadsTest() {
        for (const std::string name : {"news", "settings"}) {
            TestFolders::write(folders.package + "AMF_en_" + name + ".amf", table("packaged").serializeAmf());
            index["templates"][name] = Record{{"mtime", 1000.0}};
        }
        // The packaged index is written once, here. Later changes to the member affect only what
        // the server sends, so the two can differ.
        TestFolders::write(folders.package + "AMF_en_config.amf", index.serializeAmf());
        NQ::NQSettings::instance()->setString(server.url(), "CONTENT_URL");
    }

    // In the server's index. The table's path is "/NAME".
    void list(const std::string& name, double mtime, const std::string& bytes = served) {
        // The sum is taken from the bytes passed in, not from the reply, so a test can make the
        // two agree or disagree.
        index["templates"][name] = Record{{"mtime", mtime}, {"md5", md5(bytes)}, {"path", name}};
    }
    // The default bytes in list and the reply come from the same record, so the sum matches.
    void publish(const std::string& name, double mtime) {
        list(name, mtime);
        answer("/" + name, table("served"));
    }
    void load() {
        answer(kIndexPath, index);
        AdminDataLoader::instance()->loadConfig();
        finishTransfers();
    }
    void waitForNextAttempt() {
        pass(1);
        finishTransfers();
    }

    // A null pointer gets a text of its own, which keeps a table that never arrived apart from one
    // with an unexpected origin.
    static std::string news() {
        const NQAmfCpp* const handedOver = DataHolder::instance()->news;
        return handedOver ? handedOver->at("origin").toStr() : "not handed over";
    }
    // Reads the stamps saved on the device, not the index in memory.
    double stampOfNews() const {
        return readAmf(folders.writable + "AmfFiles_en.amf")->at("news").doubleValue();
    }
    // Without a saved farm the authorisation begins with this window.
    bool isAuthorisingAgain() {
        pass(0.1f);
        return windows() == "LoadingScreen AuthorizationWindow";
    }

    static inline const std::string served = table("served").serializeAmf();
    NQAmfCpp index;
};

}

TEST_F(DownloadsTest, OnlyChangedTablesAreDownloadedAndOnlyOnce) {
    // Reads the packaged copy first, so the download has to replace a table that was already in
    // use.
    AdminDataLoader::getAmf("news");
    // Against the packaged stamp of 1000, a difference of 0.002 counts as a change, but 0.0005 in
    // the next line does not.
    publish("news", 1000.002);
    publish("settings", 1000.0005);
    publish("faq", 7);
    load();
    EXPECT_EQ(news(), "served");
    EXPECT_EQ(stampOfNews(), 1000.002);
    EXPECT_EQ(requestsTo("/settings").size(), 0);
    EXPECT_THAT(server.requests().back().firstLine, testing::ContainsRegex("^GET /news\\?[0-9]{11,} "));
    EXPECT_FALSE(BaseGameNode::instance()->isTestServer);

    load();
    // The first pass saved the stamp 1000.002, so the same index asks for nothing more.
    EXPECT_EQ(requestsTo("/news").size(), 1);
    EXPECT_EQ(news(), "served");
}

TEST_F(DownloadsTest, ADamagedFileIsDownloadedAgain) {
    publish("news", 2000);
    load();
    const std::string file = AdminDataLoader::getWritableFilePathForObject("news");
    // The saved stamp still matches the index after the cut; only the file's content can show the
    // damage.
    std::filesystem::resize_file(file, std::filesystem::file_size(file) - 3);
    load();
    EXPECT_EQ(requestsTo("/news").size(), 2);
    EXPECT_EQ(news(), "served");
}

TEST_F(DownloadsTest, IndexAndTablesFillHalfOfTheBar) {
    publish("news", 2000);
    // Listed without a reply, so this table stays open after the first pass. The bar waits at 0.3,
    // and the one table left brings the last 0.2.
    list("settings", 2000);
    load();
    EXPECT_FLOAT_EQ(ProgressDispatcher::instance()->getLoadingProgress(), 0.3f);
    answer("/settings", table("served"));
    waitForNextAttempt();
    EXPECT_FLOAT_EQ(ProgressDispatcher::instance()->getLoadingProgress(), 0.5f);
}

TEST_F(DownloadsTest, ACutOrWronglySummedTableIsAskedForAgain) {
    list("news", 2000);
    const std::string whole = HttpServer::reply("200 OK", served);
    // One reply for each attempt: the cut body fails as a transfer, the 404 page arrives whole and
    // fails its sum, and the third is good.
    answerWith("/news", whole.substr(0, whole.size() - 3));
    answerWith("/news", HttpServer::reply("404 Not Found", "no such file"));
    answerWith("/news", whole);
    load();
    EXPECT_THAT(log.messages(), Contains("Admin data loading failed! fileName news"));
    waitForNextAttempt();
    EXPECT_THAT(log.messages(), Contains(StartsWith("md5 for news not equal! real md5 = '")));
    EXPECT_EQ(news(), "not handed over");
    waitForNextAttempt();
    EXPECT_EQ(news(), "served");
}

TEST_F(DownloadsTest, AfterThreeAttemptsTheCopyOnTheDeviceServesAndKeepsItsStamp) {
    const std::string half = served.substr(0, served.size() - 3);
    // The sum is that of the cut bytes, so the check passes and the failure comes only from
    // decoding.
    list("news", 2000, half);
    answerWith("/news", HttpServer::reply("200 OK", half));
    load();
    waitForNextAttempt();
    waitForNextAttempt();
    EXPECT_EQ(requestsTo("/news").size(), 3);
    EXPECT_THAT(log.messages(), Contains("Failed to decode amf!"));
    EXPECT_EQ(news(), "packaged");
    // Saving 2000 with the old copy would make it look up to date and stop later downloads.
    EXPECT_EQ(stampOfNews(), 1000);
}

TEST_F(DownloadsTest, WithoutAnyCopyOfATableTheGameAuthorisesAgain) {
    // Unlike news and settings, this table has no packaged copy to fall back on.
    list("faq", 2000);
    load();
    waitForNextAttempt();
    waitForNextAttempt();
    EXPECT_EQ(news(), "not handed over");
    EXPECT_TRUE(isAuthorisingAgain());
}

TEST_F(DownloadsTest, AnIndexThatIsNoneMakesTheGameAuthoriseAgain) {
    index = table("anything else");
    load();
    EXPECT_THAT(log.messages(), Contains("Failed to decode new config!"));
    EXPECT_TRUE(isAuthorisingAgain());
}

TEST_F(DownloadsTest, AnAbsentServerMakesTheGameAuthoriseAgain) {
    NQ::NQSettings::instance()->setString("http://127.0.0.1:1/farm-test/", "CONTENT_URL");
    load();
    EXPECT_TRUE(isAuthorisingAgain());
    EXPECT_TRUE(BaseGameNode::instance()->isTestServer);
}

TEST_F(DownloadsTest, AReconnectBetweenTwoAttemptsDoesNotBlockTheNextPass) {
    list("news", 2000);
    load();
    // Cancels the pending retry, so the pass begun by the first load never ends by itself. The
    // second load must start regardless.
    CallerManager::instance()->breakFunc(CallerManager::AllCalls);
    publish("news", 2000);
    load();
    EXPECT_EQ(news(), "served");
}

TEST_F(DownloadsTest, ANewBuildDiscardsWhatTheOldOneDownloaded) {
    publish("news", 2000);
    load();
    NQ::NQSettings::instance()->setInt(4000, "CUR_CLIENT_APP_CREATION_TIME");
    resetServer();
    // The index now gives the packaged stamp, so no download is due. Had the older download
    // survived, news would still read "served".
    list("news", 1000);
    load();
    EXPECT_EQ(news(), "packaged");
    EXPECT_EQ(stampOfNews(), 1000);
}

TEST_F(DownloadsTest, TheServerNamesNoFile) {
    publish("../../stray", 2000);
    list("news", 2000);
    // The parent step in the path is resolved before the request, which is why the reply waits at
    // "/stray".
    index["templates"]["news"]["path"] = "a/../stray";
    answer("/stray", table("served"));
    load();
    EXPECT_EQ(news(), "served");
    // Starts one level above the writable folder, so a file that slipped out of it is found too.
    for (const auto& file : std::filesystem::recursive_directory_iterator(folders.writable + "..")) {
        EXPECT_THAT(file.path().string(), testing::Not(testing::HasSubstr("stray")));
    }
}

TEST_F(DownloadsTest, NewSettingsStopTheFarmThatIsDrawnFromTheCache) {
    MapController& map = *MapController::instance();
    map.saveUserFarmInCache(Record{{"5", Record{{"id", 5}, {"artikulId", 1}}}});
    map.loadUserFarmFromCache();
    // The first pass changes news alone, and the cached farm goes on loading. Only the changed
    // settings in the second pass stop it.
    publish("news", 2000);
    load();
    EXPECT_TRUE(map.getIsMapObjectsLoadingAtCurMoment());
    resetServer();
    publish("settings", 2000);
    load();
    EXPECT_FALSE(map.getIsMapObjectsLoadingAtCurMoment());
}
