/*
 * Checks the login exchange: which requests go out, which farm is played or offered, and how a
 * failure ends. Tests prepare replies for the authorisation path, start with ask or sendAuth and
 * let the transfers finish. They then compare the recorded actions, the result message and the
 * counters that the two callbacks raise. The Authorization object and the saved settings outlive a
 * single request, so tests that loop over cases reset what the next case depends on. The last
 * tests parse credentials, bonuses and links without any request.
 */
#include "Classes/Network/Authorization.h"

#include "Classes/GameData/GameBonus.h"
#include "Classes/SocialNetwork/AuthorizationWindowChoice.h"
#include "Classes/SocialNetwork/KestroAuthViewController.h"
#include "Classes/UserController/UserController.h"
#include "EngineExtensions/CallerManager/CallerManager.h"
#include "NQ/NQSettings.h"
#include "tests/support/GameTables.h"
#include "tests/support/WayIn.h"

#include <gmock/gmock.h>

#include <future>
#include <set>

using kssocial::SocialNetwork;
using NQ::NQAmfCpp;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

namespace {

// The reply that completes a login. Its key is also the text that must not turn up in the log, and
// its stime must become the server time.
const Record kAccess{{"host", "127.0.0.1"}, {"port", "1"},          {"key", "secret-key"},
                     {"stime", 1700000000}, {"stime_offset", 3600}, {"user", Record{{"post_time", 77}}}};

// Farms from 100 on are bound to the primary network.
NQAmfCpp farm(int uid) {
    NQAmfCpp record = Record{{"uid", uid}, {"level", 3}};
    // The same "me" is later stored as the player's own network id, so farm 100 matches it and
    // farm 1, without the field, does not.
    if (uid >= 100) record["gp_id"] = "me";
    return record;
}

// With no uids the loop never runs, so the reply lacks the users key altogether.
NQAmfCpp listOf(const std::vector<int>& uids) {
    NQAmfCpp reply = Record{{"action", "login"}};
    for (const int uid : uids) reply["users"].add(farm(uid));
    return reply;
}

// Derives from CallerProtocol so that the bound callbacks can call this object's methods.
class AuthorizationTest : public WayIn, public CallerProtocol {
protected:
    AuthorizationTest() {
        // The Authorization object is shared by all tests, so each fixture puts its own callbacks
        // in place of the earlier ones.
        authorization.setAuthSuccessCallback(BoundCallCreator::create(this, &AuthorizationTest::succeed));
        authorization.setAuthFailCallback(BoundCallCreator::create(this, &AuthorizationTest::fail));
    }
    void succeed() { ++successes; }
    void fail() { ++failures; }

    void ask() {
        authorization.sendAuth(AuthorizationActionAsk);
        finishTransfers();
        // The outcome is delivered by a delayed call, so game time has to move before the counters
        // and windows are checked.
        pass(0.1f);
    }
    // "login 7", for each request.
    std::vector<std::string> actions() {
        std::vector<std::string> sent;
        for (const NQAmfCpp& request : requestsTo(kAuthPath)) {
            // The opening request has an empty action and no uid, so it shows up as "".
            sent.push_back(request.at("action").toStr());
            if (request.isSet("uid")) sent.back() += " " + request.at("uid").toStr();
        }
        return sent;
    }
    // Writes the setting directly, which gives a test a saved farm without going through a login.
    static void save(int uid) { NQ::NQSettings::instance()->setObject(farm(uid), "AuthUserFarm"); }
    static std::string offeredFarms() {
        std::string uids;
        for (const NQAmfCpp& user : AuthorizationWindowChoice::instance()->getUsers()) {
            // The space in front lets a caller join the text to a word: "choice" and " 1 2" make
            // "choice 1 2".
            uids += " " + user.at("uid").toStr();
        }
        return uids;
    }

    Authorization& authorization = *Authorization::instance();
    int successes = 0;
    int failures = 0;
};

}

TEST_F(AuthorizationTest, ANewPlayerRegistersAndSelectsHisFarm) {
    // One reply for each step: the server asks for a registration, names the new farm 7, and
    // grants access once that farm is selected.
    answer(kAuthPath, Record{{"action", "register"}});
    answer(kAuthPath, Record{{"user_created", farm(7)}});
    answer(kAuthPath, kAccess);
    ask();

    EXPECT_THAT(actions(), ElementsAre("", "register", "select_user 7"));
    EXPECT_EQ(requestsTo(kAuthPath)[0].at("platform").intValue(), 2);
    EXPECT_EQ(requestsTo(kAuthPath)[0].at("auth").at("mob").at("lang").toStr(), "en");
    EXPECT_EQ(authorization.getResultMsg().at("key").toStr(), "secret-key");
    EXPECT_EQ(Authorization::getSavedFarm().at("uid").intValue(), 7);
    EXPECT_TRUE(authorization.getIsAuthorizationNow());
    EXPECT_EQ(authorization.getPostingTime(), 77);
    EXPECT_GE(authorization.getRequestToAuthPhpTime(), 0);
    EXPECT_EQ(UserController::instance()->getServerTime(), 1700000000);

    // Goes beyond the limit of 35 seconds, so a timer still running after the success would add a
    // failure.
    pass(40);
    EXPECT_EQ(successes, 1);
    EXPECT_EQ(failures, 0);
}

TEST_F(AuthorizationTest, EveryBadReplyEndsInOneFailureThatTellsNoKey) {
    const auto ok = [](const NQAmfCpp& value) { return HttpServer::reply("200 OK", value.serializeAmf()); };
    const std::string access = NQAmfCpp(kAccess).serializeAmf();
    NQAmfCpp conflict = listOf({1});
    conflict["error"] = "ERROR_USER_LOGIN_CONFLICT";
    // Farm 2 is in conflict, but the list holds only farm 1, so there is nothing to offer.
    conflict["user_conflict_id"] = 2;
    // Each reply stands beside the result message it must leave. The 503 reply puts its body into
    // the message, while the 404 page and the cut access record both end as undefined.
    const std::pair<std::string, std::string> cases[] = {
        {HttpServer::reply("503 Busy", "later"), "!performRes; requestRes = later"},
        {"", "!performRes; requestRes = "},
        {HttpServer::reply("404 Not Found", "<html>"), "Request undef"},
        {HttpServer::reply("200 OK", access.substr(0, access.size() - 2)), "Request undef"},
        {ok(Record{{"error", "ERROR_SERVER_UNAVAILABLE"}}), "ERROR_SERVER_UNAVAILABLE"},
        {ok(Record{{"host", "h"}, {"key", "secret-key"}}), "The server sent not what you need!!!"},
        {ok(Record{{"user_created", NQAmfCpp::NullType}}), "user should not be null"},
        {ok(listOf({})), "No farm to log in to"},
        {ok(conflict), "The conflicting farm is not listed"},
    };
    for (const auto& [reply, result] : cases) {
        resetServer();
        answerWith(kAuthPath, reply);
        // Reset for each case, unlike successes, whose single check after the loop covers all of
        // them.
        failures = 0;
        ask();
        EXPECT_EQ(authorization.getResultMsg().toStr(), result);
        EXPECT_EQ(failures, 1) << result;
    }
    EXPECT_EQ(successes, 0);
    // Two of the replies carry the key, one in a cut record and one in a record that lacks fields,
    // so an error that quoted its reply would show it.
    EXPECT_THAT(log.messages(), Not(Contains(HasSubstr("secret-key"))));
}

TEST_F(AuthorizationTest, AFailureThatAReconnectCancelsDoesNotSilenceTheNext) {
    authorization.sendAuth(AuthorizationActionLogin);
    // Drops the failure that was waiting to be delivered. If it were still remembered as pending,
    // the next failure would go unreported.
    CallerManager::instance()->breakFunc(CallerManager::AllCalls);
    pass(1);
    ASSERT_EQ(failures, 0);
    ask();
    EXPECT_EQ(failures, 1);
}

TEST_F(AuthorizationTest, ASlowServerFailsAfter35SecondsAndItsLateReplyStillCounts) {
    // Declared before the server so that it is destroyed after it; the handler holds a reference
    // to it.
    std::promise<void> mayAnswer;
    const HttpServer slow([&](const HttpRequest&) {
        // The wait is limited, so a test that stops early does not hang the server's thread. A
        // promise gives out its future only once, so this handler suits a single request.
        mayAnswer.get_future().wait_for(std::chrono::seconds(10));
        return HttpServer::reply("200 OK", NQAmfCpp(kAccess).serializeAmf());
    });
    // Sends the game to the slow server for as long as this object lives.
    const FakeJava address({{"ru/quorvo/games/android/tillbrook/Tillbrook.getAuthorizationAddress()"
                             "Ljava/lang/String;",
                             FakeJava::Answer(slow.url(""))}});
    authorization.sendAuth(AuthorizationActionAsk);
    // This is game time, so hardly any real time goes by. With the next 1.2 seconds the sum is
    // 35.2, just past the limit.
    pass(34);
    EXPECT_EQ(failures, 0);
    pass(1.2f);
    EXPECT_EQ(failures, 1);
    mayAnswer.set_value();
    // The failure has been reported by now, yet the late reply still brings the one success.
    finishTransfers();
    EXPECT_EQ(successes, 1);
}

TEST_F(AuthorizationTest, AFarmThatTheServerDoesNotKnowIsForgotten) {
    answer(kAuthPath, Record{{"error", "ERROR_USER_NOT_FOUND"}});
    answer(kAuthPath, kAccess);
    authorization.sendAuth(AuthorizationActionLogin, farm(7));
    finishTransfers();
    // After the refusal the game asks again without a uid, and the saved farm is gone.
    EXPECT_THAT(actions(), ElementsAre("login 7", ""));
    EXPECT_TRUE(Authorization::getSavedFarm().isUndef());
}

TEST_F(AuthorizationTest, ADeviceThatHadAFarmGetsNoNewOneUnasked) {
    const std::pair<NQAmfCpp, const char*> cases[] = {
        {Record{{"error", "ERROR_NEW_PASSWORD"}, {"portal_login_ended", 1}},
         Authorization::kNewPasswordError},
        {Record{{"error", "ERROR_ACCOUNT_WITHOUT_FARM"}}, Authorization::kAccountWithoutFarmError},
        {Record{{"action", "register"}}, Authorization::kFarmNotFoundError},
    };
    for (const auto& [reply, error] : cases) {
        // Set anew for each case because the first one ends this login, and the check below has to
        // see the difference.
        NQ::NQSettings::instance()->setBool(true, "KestroLoggedIn");
        resetServer();
        answer(kAuthPath, Record{{"error", "Incorrect login uid"}});
        answer(kAuthPath, reply);
        authorization.sendAuth(AuthorizationActionLogin, farm(7));
        finishTransfers();
        // No "register" follows, not even in the third case, where the server itself proposes it.
        EXPECT_THAT(actions(), ElementsAre("login 7", ""));
        EXPECT_EQ(authorization.getResultMsg().toStr(), error);
        EXPECT_TRUE(authorization.hasLostFarm());
        EXPECT_EQ(Authorization::getSavedFarm().at("uid").intValue(), 7) << "the next start would not know";
        // Only the reply with portal_login_ended logs the player out; the other two cases leave
        // the login alone.
        EXPECT_EQ(KestroAuthViewController::isLoggedIn(), !reply.isSet("portal_login_ended"));
    }
    // These are outcomes put to the player, so none of them belongs in the error log.
    EXPECT_THAT(log.messages(), Not(Contains(HasSubstr("ERROR"))));
}

TEST_F(AuthorizationTest, AVersionTooOldBringsItsUpdateLinksAndNoOtherSetting) {
    setTable(&DataHolder::settings, Record{{"maxFollows", 5}});
    // The reply brings both settings, but only the link is taken over: maxFollows stays 5 although
    // the reply says 9.
    answer(kAuthPath,
           Record{{"error", "ERROR_BAD_CLIENT_VERSION"},
                  {"settings", Record{{"lastVersionSamsungAppsUrl", "store"}, {"maxFollows", 9}}}});
    ask();
    EXPECT_EQ(failures, 1);
    EXPECT_EQ(DataHolder::instance()->settings->at("lastVersionSamsungAppsUrl").toStr(), "store");
    EXPECT_EQ(DataHolder::instance()->settings->at("maxFollows").intValue(), 5);
}

TEST_F(AuthorizationTest, AFarmIsPlayedAtOnceUnlessThePlayerHasToChoose) {
    setTable(&DataHolder::socNet, Record{{"gc", Record{{"slotsMax", 2}}}});
    // With 101 saved, the list 100, 2, 101 offers 2 and 101; with 2 saved, it offers 100 and 101.
    // The list 100, 101 logs in to a saved 101 at once, but offers both if nothing is saved.
    const struct {
        std::vector<int> listed;
        int saved;
        bool isPrimaryLoggedIn;
        std::string outcome;
    } cases[] = {
        {{1}, 2, true, "login 1"},
        {{100}, 0, false, "login 100"},
        {{100}, 1, true, "choice 100"},
        {{1, 2}, 1, false, "choice 1 2"},
        {{1, 100}, 1, true, "choice 1 100"},
        {{100, 2, 101}, 101, true, "choice 2 101"},
        {{100, 2, 101}, 2, true, "choice 100 101"},
        {{100, 101}, 101, true, "login 101"},
        {{100, 101}, 0, false, "choice 100 101"},
    };
    for (const auto& [listed, saved, isPrimaryLoggedIn, outcome] : cases) {
        resetServer();
        answer(kAuthPath, listOf(listed));
        // Used only when a farm is played at once; a case that ends in a choice sends no second
        // request.
        answer(kAuthPath, kAccess);
        NQ::NQSettings::instance()->removeObject("AuthUserFarm");
        // A saved uid of 0 stands for no saved farm, which is why the setting is removed first.
        if (saved) save(saved);
        // Network 7 is the primary one here. Both branches must be sets of int for the conditional
        // to compile.
        loggedInNetworks = isPrimaryLoggedIn ? std::set{7} : std::set<int>{};
        ask();

        const bool isChoosing = windows() == "LoadingScreen AuthorizationWindowChoice";
        EXPECT_EQ(isChoosing ? "choice" + offeredFarms() : actions().back(), outcome) << "saved " << saved;
        // A window left open would make the next case look like a choice too.
        if (isChoosing) AuthorizationWindowChoice::instance()->safeRemove();
    }
}

TEST_F(AuthorizationTest, AConflictOffersTheOtherFarmBesideTheSavedOne) {
    save(1);
    NQAmfCpp reply = listOf({2, 100});
    reply["error"] = "ERROR_USER_LOGIN_CONFLICT";
    // The id arrives as text here and must still find farm 100. Farm 2 is listed but not part of
    // the conflict, so it is not offered.
    reply["user_conflict_id"] = "100";
    answer(kAuthPath, reply);
    ask();
    EXPECT_EQ(offeredFarms(), " 100 1");
}

TEST_F(AuthorizationTest, CredentialsNameTheNetworksThatThePlayerIsLoggedInTo) {
    // Joins the keys with a space after each, so the expected texts end in a space as well.
    const auto keys = [this] {
        std::string text;
        for (const auto& [key, value] : authorization.getSocial()) text += key + " ";
        return text;
    };
    EXPECT_EQ(keys(), "mob ");

    loggedInNetworks = {1, 2, 7, 9};
    save(100);
    NQ::NQSettings::instance()->setString("me", "gcId");
    EXPECT_EQ(keys(), "fb gc mob tw ");
    EXPECT_EQ(authorization.getSocial().at("gc").at("current_user_id").intValue(), 100);
    EXPECT_TRUE(authorization.checkIsSlotPrimaryFarm());

    // Farm 1 has no gp_id, so the gc entry stays but no longer names a current user.
    save(1);
    EXPECT_FALSE(authorization.getSocial().at("gc").isSet("current_user_id"));
    EXPECT_FALSE(authorization.checkIsSlotPrimaryFarm());
    // Takes only gc out of the credentials; the other networks remain.
    authorization.setPlayWOSN(true);
    EXPECT_EQ(keys(), "fb mob tw ");
}

TEST_F(AuthorizationTest, OnlyMoneyIsALoginBonus) {
    const auto paying = [](const NQAmfCpp& bonus) {
        return Record{{"bonusItems", List(1, Record{{"bonus", bonus}})}};
    };
    const Record money{{"choice", "changeMoney"}, {"money", 5}, {"moneyType", 2}};
    // Only the first entry can pay: the next two grant something other than money, the fourth is
    // empty, and "other" names no network that is checked below.
    authorization.parseLoginBonuses(Record{{"fb", paying(money)},
                                           {"tw", paying(Record{{"choice", "changeExp"}, {"value", 5}})},
                                           {"zr", paying(Record{{"choice", "unheard of"}})},
                                           {"qv", Record{}},
                                           {"other", paying(money)}});
    EXPECT_EQ(authorization.getLoginBonus(SocialNetwork::Facebook)->getCount(), 5);
    // A network without a money bonus yields null, so callers have to check before they ask for a
    // count.
    for (const int network : {0, 2, 3, 4}) EXPECT_FALSE(authorization.getLoginBonus(SocialNetwork(network)));

    // A value of 0 means not linked, the same as a network that is not mentioned, like the one
    // checked last.
    authorization.parseSocialLinks(Record{{"fb", 1}, {"tw", 0}, {"kt", 1}});
    EXPECT_TRUE(authorization.hasSocialLink(SocialNetwork::Facebook));
    EXPECT_TRUE(authorization.hasSocialLink(SocialNetwork::Kestro)) << "its bonus would be promised again";
    EXPECT_FALSE(authorization.hasSocialLink(SocialNetwork::Twitter));
    EXPECT_FALSE(authorization.hasSocialLink(SocialNetwork::MyQuorvo));
}
