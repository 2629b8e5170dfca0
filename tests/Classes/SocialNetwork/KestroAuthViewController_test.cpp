#include "Classes/SocialNetwork/KestroAuthViewController.h"

#include "Classes/LoadingCircle/LoadingCircle.h"
#include "Classes/SocialNetwork/SocialNetworkPlatform.h"
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
#include "SocialSDK/MainSocialDelegate.h"
#include "engine/file/Files.h"
#include "engine/input/KeyDispatcher.h"
#include "tests/support/TestFont.h"
#include "tests/support/WayIn.h"

#include <curl/curl.h>
#include <dlfcn.h>
#include <gmock/gmock.h>

#include <filesystem>

using Login = KestroAuthViewController;
using testing::ContainsRegex;

// Stands in for the library's own: the test's server gets in the clear what is meant for it alone.
extern "C" CURLcode curl_easy_perform(CURL* handle) {
    const char* url = nullptr;
    curl_easy_getinfo(handle, CURLINFO_EFFECTIVE_URL, &url);
    const std::string address = url ? url : "";
    if (address.starts_with("https://"))
        curl_easy_setopt(handle, CURLOPT_URL, ("http" + address.substr(5)).c_str());
    return reinterpret_cast<decltype(&curl_easy_perform)>(dlsym(RTLD_NEXT, "curl_easy_perform"))(handle);
}

namespace {

class PortalLoginTest : public WayIn {
protected:
    PortalLoginTest() { writeFont("font_caption.fnt"); }

    void portalAnswers(const std::string& token, const std::string& check,
                       const std::string& scheme = "https") {
        resetServer();
        const std::string address = scheme + server.url("").substr(4);
        answerWith("/portal.json", HttpServer::reply("200 OK", R"({"address": ")" + address + "\"}"));
        answerWith("/token", HttpServer::reply("200 OK", token));
        answerWith("/check", HttpServer::reply("200 OK", check));
    }

    void submit(const std::string& login, const std::string& password) {
        Login::show();
        const std::string* text = &login;
        for (const auto& child : Login::existing()->getChildren()) {
            if (auto* const field = dynamic_cast<TextFieldBMFont*>(&*child))
                field->setString(*std::exchange(text, &password), false);
        }
        Login::existing()->loginToKestro(nullptr);
    }

    void logIn(const std::string& token, const std::string& check) {
        portalAnswers(token, check);
        submit("+49\n155", "secret");
        finishTransfers();
        pass(0.5f);
    }
};

}

TEST_F(PortalLoginTest, TheTokenIsKeptWhereOnlyItsOwnerCanReadIt) {
    logIn(R"({"access_token": "first"})", R"({"user_id": "7"})");
    EXPECT_THAT(server.requests().at(1).body, ContainsRegex("\"password\"\r\n\r\nsecret\r.*\r\n49155\r"));
    EXPECT_EQ(windows(), "LoadingScreen");
    EXPECT_TRUE(SocialNetworkPlatform::haveLoginAnywhere());
    EXPECT_EQ(Login::getKestroUid() + Login::getKestroAccessToken(), "7first");

    using std::filesystem::perms;
    const std::string file = engine::files::writableDirectory() + "KestroLoggedAccessToken.secret";
    EXPECT_EQ(std::filesystem::status(file).permissions(), perms::owner_read | perms::owner_write);
    Login::removeLoginRect();
    EXPECT_FALSE(Login::isLoggedIn() || std::filesystem::exists(file));
}

TEST_F(PortalLoginTest, AFailureLeavesTheWindowOpenAndTheEarlierLoginWhole) {
    logIn(R"({"access_token": "first"})", R"({"user_id": "7"})");
    const std::pair<const char*, const char*> replies[] = {
        {"<html>", R"({"user_id": "8"})"},
        {R"({"access_token": 5})", R"({"user_id": "8"})"},
        {R"({"access_token": "second"})", R"({"user_id": 8})"},
    };
    for (const auto& [token, check] : replies) {
        logIn(token, check);
        EXPECT_EQ(windows(), "LoadingScreen KestroAuthViewController") << token;
        EXPECT_EQ(Login::getKestroUid() + Login::getKestroAccessToken(), "7first") << token;
    }
}

TEST_F(PortalLoginTest, ClosedWithoutANewLoginItTellsOfNone) {
    struct : kssocial::KSSocialDelegate {
        void onLoginSuccess(kssocial::SocialNetwork) override { ++successes; }
        int successes = 0;
    } listener;
    MainSocialDelegate::subscribe(&listener);
    logIn(R"({"access_token": "first"})", R"({"user_id": "7"})");
    EXPECT_EQ(listener.successes, 1);
    Login::show();
    Login::existing()->clcClose(nullptr);
    EXPECT_EQ(listener.successes, 1);
    MainSocialDelegate::unsubscribe(&listener);
}

TEST_F(PortalLoginTest, APasswordIsNotSentInTheClear) {
    portalAnswers(R"({"access_token": "first"})", R"({"user_id": "7"})", "http");
    submit("ann", "secret");
    finishTransfers();
    EXPECT_EQ(server.requests().size(), 1u);
    EXPECT_FALSE(Login::isLoggedIn());
}

TEST_F(PortalLoginTest, TabLeadsFromTheNameToThePassword) {
    submit("", "");
    std::vector<TextFieldBMFont*> fields;
    for (const auto& child : Login::existing()->getChildren())
        if (auto* const field = dynamic_cast<TextFieldBMFont*>(&*child)) fields.push_back(field);
    fields.at(0)->click();
    for (const char* const typed : {"ann", "\t", "secret"}) engine::input_method::typeText(typed);
    EXPECT_STREQ(fields.at(0)->getString(), "ann");
    EXPECT_STREQ(fields.at(1)->getString(), "secret");
}

TEST_F(PortalLoginTest, NothingIsAskedWithAnEmptyField) {
    submit("\n", "secret");
    submit("ann", "");
    finishTransfers();
    EXPECT_TRUE(server.requests().empty());
    EXPECT_FALSE(LoadingCircle::existing());
}

TEST_F(PortalLoginTest, DuringARequestBackDoesNothingAndAReloadDoesNoHarm) {
    portalAnswers(R"({"access_token": "first"})", R"({"user_id": "7"})");
    submit("ann", "secret");
    engine::KeyDispatcher::instance().dispatchBack();
    EXPECT_TRUE(Login::existing() && LoadingCircle::existing());

    WindowManager::instance()->achtungDeleteAllWindowsAfterFirst();
    finishTransfers();
    EXPECT_FALSE(Login::isLoggedIn());
}
