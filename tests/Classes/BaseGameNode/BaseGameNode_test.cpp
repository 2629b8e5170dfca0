/*
 * Checks how the root node gets the player into the game and back after trouble: which windows
 * open, and when an authorisation request goes out. Tests set the network state, the server's
 * answers and the saved farm, call the node and let time pass. Alerts, the loading screen and the
 * login window are compared by name as one string. Requests are counted as they reach the server,
 * so most delays are pinned down by one look shortly before and one shortly after.
 */
#include "Classes/BaseGameNode/BaseGameNode.h"

#include "Classes/Alerts/Alerts.h"
#include "Classes/Alerts/SilenceAlert.h"
#include "Classes/MainMap/MainMapInterface.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/Network/Authorization.h"
#include "Classes/Occasions/Occasions.h"
#include "Classes/UserController/UserController.h"
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
#include "NQ/NQSettings.h"
#include "engine/graphics/TextureCache.h"
#include "tests/support/GameTables.h"
#include "tests/support/WayIn.h"
#include "tests/support/WindowStage.h"

using NQ::NQAmfCpp;
using NQ::NQSettings;

namespace {

class BaseGameNodeTest : public WayIn {
protected:
    // With a saved farm the node can authorise by itself; without one, and with no network logged
    // in, it opens the login window and sends nothing.
    static void saveFarm() { NQSettings::instance()->setObject(Record{{"uid", 7}}, "AuthUserFarm"); }
    static void closeWindows() {
        WindowManager::instance()->safeRemoveAllWindowsAfter(MainMapInterface::instance());
    }
    // The count runs from the start of the test or the last resetServer, not from the previous
    // call, so an unchanged number means that nothing new was sent.
    std::size_t requestsAfter(float seconds) {
        pass(seconds);
        finishTransfers();
        return requestsTo(kAuthPath).size();
    }

    BaseGameNode& root = *BaseGameNode::instance();
};

struct Trouble {
    const char* name;
    // Of a failed authorisation; without one the alert is asked for directly.
    const char* error;
    // A plain number, so that a row can also hold a kind that does not exist, such as -7. Rows
    // with an error leave it at 0, unused.
    int type;
    bool isLoading;
    bool isOnline;
    const char* windows;

    friend void PrintTo(const Trouble& trouble, std::ostream* out) { *out << trouble.windows; }
};

class TroubleTest : public BaseGameNodeTest, public testing::WithParamInterface<Trouble> {};

}

TEST_F(BaseGameNodeTest, ANewDeviceIsAskedHowToLogInAndSendsNothing) {
    root.requestAuth();
    EXPECT_EQ(windows(), "LoadingScreen AuthorizationWindow");
    EXPECT_EQ(requestsAfter(1), 0);
}

TEST_F(BaseGameNodeTest, FromTheFifthStartOnTheSavedFarmIsAskedForButNeverAMissingOne) {
    saveFarm();
    for (int start = 0; start < 6; ++start) root.requestAuth();
    NQSettings::instance()->removeObject("AuthUserFarm");
    // A logged-in network lets the request go out without the login window, although the farm is
    // gone.
    loggedInNetworks = {1};
    root.requestAuth();
    finishTransfers();

    std::string actions;
    for (const NQAmfCpp& request : requestsTo(kAuthPath)) actions += request.at("action").toStr() + ",";
    // Four starts send an empty action, the fifth and sixth ask for the login. The last request,
    // without a farm, is empty again, and the counter has stopped at 4.
    EXPECT_EQ(actions, ",,,,login,login,,");
    EXPECT_EQ(NQSettings::instance()->intForKey("AuthUserFarmShowCount"), 4);
}

TEST_P(TroubleTest, OpensItsAlert) {
    const Trouble& trouble = GetParam();
    // Closing the loading screen puts the game in play, where the same trouble opens other
    // windows.
    if (!trouble.isLoading) closeWindows();
    isOnline = trouble.isOnline;
    if (trouble.error) {
        Authorization::instance()->setResultMsg(trouble.error);
        root.authFail();
    } else {
        root.showErrorAlert({}, AlertType(trouble.type));
    }
    EXPECT_EQ(windows(), trouble.windows);
}

// A lost connection while loading shows nothing new as long as there is a network; offline it
// opens the alert, and in play the silent one. Another device's login brings the loading screen
// back under the alert, and an unknown kind opens nothing.
INSTANTIATE_TEST_SUITE_P(
    BaseGameNode, TroubleTest,
    testing::Values(Trouble{"LostWhileLoading", nullptr, -1, true, true, "LoadingScreen"},
                    Trouble{"OfflineWhileLoading", nullptr, -1, true, false, "LoadingScreen Alerts"},
                    Trouble{"ErrorWhileLoading", nullptr, -3, true, false, "LoadingScreen"},
                    Trouble{"OfflineInPlay", nullptr, -1, false, false, "SilenceAlert"},
                    Trouble{"ErrorInPlay", nullptr, -3, false, true, "SilenceAlert"},
                    Trouble{"AnotherDevice", nullptr, -4, false, true, "LoadingScreen Alerts"},
                    Trouble{"UnknownKind", nullptr, -7, false, true, ""},
                    Trouble{"TooOld", "ERROR_BAD_CLIENT_VERSION", 0, true, true, "LoadingScreen Alerts"},
                    Trouble{"Unavailable", "ERROR_SERVER_UNAVAILABLE", 0, false, true, "Alerts"},
                    Trouble{"DiskFull", "ERROR_DISK_FULL", 0, false, true, "LoadingScreen Alerts"},
                    Trouble{"NoAnswer", "anything", 0, true, true, "SilenceAlert"},
                    Trouble{"NoNetwork", "anything", 0, true, false, "LoadingScreen Alerts"}),
    [](const auto& each) { return each.param.name; });

TEST_F(BaseGameNodeTest, EachWayOutOfAnAlertReconnects) {
    saveFarm();
    enum Way { CloseButton, ActionButton, BackKey };
    const struct {
        AlertType type;
        Way way;
    } cases[] = {
        {AlertAnotherClient, CloseButton},
        {AlertMaintenance, CloseButton},
        {AlertConnectionLost, ActionButton},
        {AlertServerError, BackKey},
    };
    for (const auto& [type, way] : cases) {
        SCOPED_TRACE(type);
        Alerts::instance()->initAlerts(type);
        WindowManager::instance()->addWindow(Alerts::instance());
        pass(0.6f);
        // The first two values of Way double as button numbers for tap. The cast to void gives
        // both branches the same type.
        way == BackKey ? void(Alerts::instance()->onBackKey()) : WindowStage::tap(Alerts::instance(), way);
        // Nothing is sent at 0.8 seconds and one request by 1.1: leaving the alert orders a
        // reconnect about a second ahead, behind the loading screen.
        EXPECT_EQ(requestsAfter(0.8f), 0);
        EXPECT_EQ(windows(), "LoadingScreen");
        EXPECT_EQ(requestsAfter(0.3f), 1);
        // Each case has to start with no reconnect pending and a count of zero.
        root.cancelReconnect();
        resetServer();
    }
}

TEST_F(BaseGameNodeTest, AReconnectThatIsOrderedMakesWayForAQuickResume) {
    saveFarm();
    root.orderReconnect();
    root.processAuth();
    // 1.5 seconds would be enough for the ordered reconnect, so processAuth must have called it
    // off.
    EXPECT_EQ(requestsAfter(1.5f), 0);
}

TEST_F(BaseGameNodeTest, AnAlertThatAMapLoadHasClosedReconnectsWithoutALink) {
    saveFarm();
    root.showErrorAlert({}, AlertAnotherClient);
    // Loading the map takes the alert away without a button being pressed, and the player would be
    // stuck if that did not order the reconnect too.
    UserController::instance()->setMapObjects(Record{{"5", Record{{"id", 5}}}}, false);
    EXPECT_EQ(requestsAfter(1.5f), 1);
}

TEST_F(BaseGameNodeTest, WithoutANetworkAnAlertStaysUntilThePlayerTriesAgain) {
    saveFarm();
    isOnline = false;
    root.showErrorAlert({}, AlertConnectionLost);
    // A repeated report must neither stack a second alert nor start a try by itself.
    root.showErrorAlert({}, AlertConnectionLost);
    EXPECT_EQ(requestsAfter(3), 0);
    EXPECT_EQ(windows(), "LoadingScreen Alerts");
}

TEST_F(BaseGameNodeTest, TheSilentAlertStaysWhileItTriesAgain) {
    saveFarm();
    closeWindows();
    isOnline = false;
    root.showErrorAlert({}, AlertConnectionLost);
    // Sends each failed try back into authFail, which keeps the cycle of trying going.
    Authorization::instance()->setAuthFailCallback(BoundCallCreator::create(&root, &BaseGameNode::authFail));
    // Holding the alert keeps its address from being reused, so an equal pointer below really
    // means the same window.
    const engine::Ref<SilenceAlert> alert(SilenceAlert::existing());
    for (std::size_t tries = 1; tries < 4; ++tries) {
        EXPECT_EQ(requestsAfter(1.3f), tries);
        EXPECT_EQ(SilenceAlert::existing(), alert.get());
    }
}

TEST_F(BaseGameNodeTest, AReconnectNeverRunsInSightOfTheFarm) {
    // With the farm in sight, reconnect has to put up the loading screen first, whether it goes on
    // to the login window or to a saved farm.
    closeWindows();
    root.reconnect();
    EXPECT_EQ(windows(), "LoadingScreen AuthorizationWindow");
    saveFarm();
    closeWindows();
    root.reconnect();
    EXPECT_EQ(windows(), "LoadingScreen");
}

TEST_F(BaseGameNodeTest, TroubleWhileLoadingIsTriedAgainOnceAfterASecond) {
    saveFarm();
    root.showErrorAlert({}, AlertConnectionLost);
    // The second report comes while a try is already ordered and must not add another: the count
    // is still 1 three seconds later.
    root.showErrorAlert({}, AlertServerError);
    EXPECT_EQ(requestsAfter(0.8f), 0);
    EXPECT_EQ(requestsAfter(0.3f), 1);
    EXPECT_EQ(requestsAfter(3), 1);
}

TEST_F(BaseGameNodeTest, AFailedSelectionAsksForTheFarmsAfterTwoSeconds) {
    Authorization::instance()->setResultMsg("ERROR_USER_SELECT");
    root.authFail();
    // Nothing at 1.8 seconds, one request by 2.1: this wait is twice that after other trouble.
    EXPECT_EQ(requestsAfter(1.8f), 0);
    EXPECT_EQ(requestsAfter(0.3f), 1);
    EXPECT_EQ(windows(), "LoadingScreen");
}

TEST_F(BaseGameNodeTest, ASuccessReplacesTheSilentAlertByTheLoadingScreen) {
    saveFarm();
    answer(kAuthPath, Record{{"host", "127.0.0.1"}, {"port", "1"}});
    root.showErrorAlert({}, AlertMaintenance);
    root.reconnect();
    finishTransfers();
    EXPECT_EQ(windows(), "LoadingScreen");
}

TEST_F(BaseGameNodeTest, TheEndOfAMapLoadClosesNoAlert) {
    saveFarm();
    const auto loadMap = [] {
        UserController::instance()->setMapObjects(Record{{"5", Record{{"id", 5}}}}, false);
    };
    // The load has begun before the alert opens, so its delayed end falls into the time the alert
    // is shown and must leave it alone.
    loadMap();
    root.showErrorAlert({}, AlertAnotherClient);
    EXPECT_EQ(requestsAfter(3), 0);
    EXPECT_EQ(windows(), "LoadingScreen Alerts");
    // A load that begins under an open alert can order a reconnect; the stop alert that follows
    // has to prevail over it.
    loadMap();
    root.showServerStopAlert();
    EXPECT_EQ(requestsAfter(3), 0);
    EXPECT_EQ(windows(), "LoadingScreen Alerts");
}

TEST_F(BaseGameNodeTest, TheServersClockRunsOnAfterAReconnect) {
    UserController::instance()->setServerTime(1000);
    root.reconnect();
    pass(2.5f);
    // 2.5 seconds add two whole ones to 1000; a clock stopped by the reconnect would still show
    // 1000.
    EXPECT_EQ(UserController::instance()->getServerTime(), 1002);
}

TEST_F(BaseGameNodeTest, WhatWaitsForItsOccasionComesAfterAReconnect) {
    bool hasCome = false;
    // The callback is registered before the reconnect and has to survive it, then wait until the
    // windows are closed and loading is over.
    Occasions::instance()->await(Occasion::LeagueResult, [&] { hasCome = true; });
    root.reconnect();
    EXPECT_FALSE(hasCome);
    closeWindows();
    MapController::instance()->setIsGameLoading(false);
    pass(0.2f);
    EXPECT_TRUE(hasCome);
}

TEST_F(BaseGameNodeTest, ALoginToTheGamesServiceAsksForFarmsUnlessOneIsBeingEntered) {
    root.onLoginSuccess(kssocial::SocialNetwork::Facebook);
    Authorization::instance()->setIsAuthorizationNow(true);
    root.onLoginSuccess(kssocial::SocialNetwork::GameCenter);
    // Covers both calls above: Facebook asks for no farms here, and the games service does not
    // while a farm is being entered.
    EXPECT_EQ(requestsAfter(0), 0);
    Authorization::instance()->setIsAuthorizationNow(false);
    root.onLoginSuccess(kssocial::SocialNetwork::GameCenter);
    EXPECT_EQ(requestsAfter(0), 1);
}

TEST_F(BaseGameNodeTest, WithoutPicturesOfAnySizeTheProcessEnds) {
    // This style runs the test anew in a fresh process instead of merely forking, which matters
    // when other threads may exist.
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    TestFolders::write(folders.package + "Interface.pvr", "no picture");
    // The cached texture has to go, or the unreadable file just written would not be tried.
    engine::TextureCache::instance().remove("Interface.pvr");
    // EXPECT_EXIT compares its text with what the dying process writes to stderr, so the log is
    // sent there.
    logErrReleaseFunc = [](const char*, const char* message) { std::fputs(message, stderr); };
    EXPECT_EXIT(root.checkDeviceTypeCompatibility(), testing::ExitedWithCode(1), "FATAL ERROR");
}
