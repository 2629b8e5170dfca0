/*
 * Takes the whole application through its life: first and later starts, a stop and a new start in
 * the same process, and going to the background and back. The fixture runs the application with a
 * saved farm, and the tests call the life cycle methods themselves and move time on frame by
 * frame. What survives is seen from counted callbacks, from singletons that exist or not, and from
 * requests to a local server.
 */
#include "Classes/GameApplication/GameApplication.h"

#include "Classes/BaseGameNode/BaseGameNode.h"
#include "Classes/LoadingScreen/LoadingScreen.h"
#include "Classes/Network/Authorization.h"
#include "Classes/SocialNetwork/AuthorizationWindow.h"
#include "Classes/SoundController/SoundController.h"
#include "EngineExtensions/CallerManager/DeferredCalls.h"
#include "NQ/NQSettings.h"
#include "NQ/ThreadManager/ThreadManager.h"
#include "SocialSDK/KSSocial.h"
#include "engine/action/Composition.h"
#include "engine/action/Instant.h"
#include "engine/director/Director.h"
#include "tests/support/FakeJava.h"
#include "tests/support/GameTables.h"
#include "tests/support/GlScreen.h"
#include "tests/support/HttpServer.h"
#include "tests/support/QueuedTasks.h"
#include "tests/support/TestAtlas.h"
#include "tests/support/TestFolders.h"

#include <gtest/gtest.h>

using NQ::NQSettings;

namespace {

// A game with a saved farm and no pictures but the one that it can't start without. It knows no server.
class GameApplicationTest : public testing::Test, public CallerProtocol {
protected:
    // The members are already built when this body runs. The farm has to be saved before run().
    GameApplicationTest() {
        writeAtlas("Interface", {"R"}, {});
        NQSettings::instance()->setObject(Record{{"uid", 7}}, "AuthUserFarm");
        game->run();
    }

    // A task must not outlive the fixture.
    void TearDown() override { completeQueuedTasks(); }

    // Runs whole frames of 1/60 s until at least the given time has passed, so waits can overshoot
    // by a frame.
    static void pass(float seconds) {
        for (float time = 0; time < seconds; time += 1 / 60.0f)
            engine::Director::instance().runFrame(1 / 60.0f);
    }
    void count() { ++calls; }
    // The deferred call is bound to the fixture, which is why that is a CallerProtocol.
    void countAfter(float seconds) { callLater(seconds, this, &GameApplicationTest::count); }

    // The order matters: members are built from top to bottom and destroyed in reverse, so
    // folders, screen and Java are there before the game and outlast it.
    TestFolders folders;
    GlScreen screen{480, 320};
    int withdrawnPushes = 0;
    // Every withdrawn push raises the counter, and the answer is true because the raised count is
    // above 0.
    FakeJava java{{{"ru/quorvo/nqgservice/NQGSHelper.removeLocalPush(I)V",
                    FakeJava::Function([this](int) { return ++withdrawnPushes > 0; })}}};
    engine::Ref<GameApplication> game = engine::makeRef<GameApplication>();
    int calls = 0;
};

}

TEST_F(GameApplicationTest, TheFirstRunSwitchesEverythingOn) {
    game->startGame();
    for (const char* const key : {"MusicOn", "SoundOn", "LocalPushNotificationIsEnable", "AppInited"}) {
        EXPECT_TRUE(NQSettings::instance()->boolForKey(key)) << key;
    }
    EXPECT_EQ(withdrawnPushes, 8);
}

TEST_F(GameApplicationTest, LaterRunsKeepThePlayersSwitches) {
    // This flag marks an earlier run. MusicOn was not set, so it reads false unless the start
    // writes its defaults again.
    NQSettings::instance()->setBool(true, "AppInited");
    game->startGame();
    EXPECT_FALSE(NQSettings::instance()->boolForKey("MusicOn"));
}

TEST_F(GameApplicationTest, ASecondStartInOneProcessGoesOnWhereTheFirstStopped) {
    game->startGame();
    // One action and one deferred call, each due after 0.1 s, are left waiting when the game
    // stops. Frames that pass while it is stopped must not run them; after the second start both
    // must, hence 2 calls.
    BaseGameNode::instance()->runAction(engine::Sequence::create(
        {engine::Delay::create(0.1f), engine::Call::create([this](engine::Node*) { count(); })}));
    countAfter(0.1f);
    game->stopGame();
    pass(1);
    EXPECT_EQ(calls, 0);
    EXPECT_FALSE(kssocial::KSSocial::delegate);

    game->startGame();
    pass(0.2f);
    EXPECT_EQ(calls, 2);
    EXPECT_TRUE(kssocial::KSSocial::delegate);
    // The node has to hang in the scene that runs now, after the restart.
    EXPECT_EQ(BaseGameNode::instance()->getParent(), engine::Director::instance().getRunningScene());
}

TEST_F(GameApplicationTest, AfterASecondStartTheSocialNetworksAreStillHeard) {
    // Any request gets an empty reply, as only their number matters.
    const HttpServer server([](const HttpRequest&) { return HttpServer::reply("200 OK", ""); });
    NQSettings::instance()->setString(server.url(""), "CONTENT_URL");
    // Without the saved farm the start leads to the authorisation window.
    NQSettings::instance()->removeObject("AuthUserFarm");
    game->startGame();
    game->stopGame();
    game->startGame();

    ASSERT_TRUE(AuthorizationWindow::existing());
    kssocial::KSSocial::delegate->onLoginSuccess(kssocial::SocialNetwork::Facebook);
    EXPECT_FALSE(AuthorizationWindow::existing());

    // The request is made on another thread, so the loop below waits for the tasks to end before
    // the server is asked.
    kssocial::KSSocial::delegate->onFriendsIdsSuccess(kssocial::SocialNetwork::Facebook, {"neighbour-2"});
    while (ThreadManager::unfinishedTasks() > 0) std::this_thread::yield();
    EXPECT_EQ(server.requests().size(), 1u) << "the player's friends are asked for";
}

TEST_F(GameApplicationTest, BackFromALoginItGoesOnWhenTheLoginIsOver) {
    game->startGame();
    // Closed by hand, so that a loading screen seen later can only come from a reload.
    LoadingScreen::existing()->close();
    Authorization::authStatus = Authorization::StatusSocialLogin;
    game->onBackground();
    game->onForeground();
    // While the login lasts, a full second in the foreground must not start the reload; it is put
    // off until the status is None.
    pass(1);
    EXPECT_FALSE(LoadingScreen::existing());
    Authorization::authStatus = Authorization::StatusNone;
    pass(0.3f);
    EXPECT_TRUE(LoadingScreen::existing());
}

TEST_F(GameApplicationTest, BehindAScreenOfItsOwnTheGameStaysAsItIs) {
    game->startGame();
    Authorization::authStatus = Authorization::StatusExternalScreen;
    game->onBackground();
    EXPECT_TRUE(SoundController::existing());

    // Clears the calls left by the start, then leaves a single one as a probe.
    CallerManager::instance()->breakFunc(CallerManager::AllCalls);
    countAfter(0.5f);
    game->onForeground();
    pass(1);
    EXPECT_EQ(calls, 1) << "a reload cancels every deferred call";
    EXPECT_EQ(Authorization::authStatus, Authorization::StatusNone);

    // The return has reset the status to None, so this time it is an ordinary trip to the
    // background and the sound controller goes.
    game->onBackground();
    EXPECT_FALSE(SoundController::existing());
}
