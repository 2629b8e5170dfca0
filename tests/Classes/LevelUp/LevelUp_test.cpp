/*
 * Follows a new level from the server's message to the closed window, and checks that its coins
 * and wheat are paid once or, after a reload, not at all. Levels queue up: each waits until the
 * player is on the own farm and the window before it has gone. Windows come and go over frames, so
 * the helpers run the scene after each step. Other tests reload the farm to see which celebrations
 * return, or let promo codes arrive late.
 */
#include "Classes/LevelUp/LevelUp.h"

#include "Classes/BaseGameNode/BaseGameNode.h"
#include "Classes/GameLogic/GameLogic.h"
#include "Classes/LevelUp/NewLevels.h"
#include "Classes/MainMap/DropController/DropController.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/Network/Forgetting.h"
#include "Classes/Occasions/Occasions.h"
#include "EngineExtensions/CallerManager/CallerScheduler.h"
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
#include "NQ/NQGSCpp/NQGSCpp.h"
#include "NQ/NQSettings.h"
#include "tests/support/ErrorLog.h"
#include "tests/support/GlScreen.h"
#include "tests/support/Player.h"
#include "tests/support/Products.h"
#include "tests/support/RunningScene.h"
#include "tests/support/TestAtlas.h"
#include "tests/support/TestFolders.h"

#include <gtest/gtest.h>

static constexpr int kWheat = 1;

// Without fonts and pictures: rewards must not depend on them.
class LevelUpTest : public testing::Test {
protected:
    LevelUpTest() {
        writeAtlas("Interface", {"W"}, {});
        setPlayer(1);
        BaseGameNode::instance(); // it expects a farm to load
        MapController::instance()->setIsGameLoading(false);
        setProducts({{kWheat, "wheat"}});
        // Only levels 5 and 6 have a promo code here, which is why the promo tests reach just
        // these.
        setTable(&DataHolder::promoCodes, Record{{"1", Record{{"level", 5}, {"promoLevel", 1}}},
                                                 {"2", Record{{"level", 6}, {"promoLevel", 2}}}});
        CallerScheduler::startScheduler(scene.get());
        scene->addChild(WindowManager::instance());
        scene->addChild(DropController::instance());
    }

    // With 10 coins and 4 wheat.
    void reach(int level) {
        const Record coins{{"name", "changeMoney"}, {"data", Record{{"moneyType", 1}, {"money", 10}}}};
        const Record wheat{{"name", "changeResource"},
                           {"data", Record{{"resourceId", kWheat}, {"count", 4}}}};
        // The level is only announced here; the frames that follow give its window time to open if
        // nothing holds it back.
        awaitLevelUp(
            Record{{"newLevel", level}, {"bonus", Record{{"items", Record{{"a", coins}, {"b", wheat}}}}}});
        scene.frames(40);
    }
    // As when the game was closed meanwhile.
    void loadFarm(int uid, int level) {
        forgetWhatIsUnderWay();
        user.setSelfUid(uid);
        user.updatePersonalData(Record{{"uid", uid}, {"level", level}}, PersonalTypeFriend);
        user.setIsUserFarm(true);
        // Uid and level are in place before this call, since what it brings back depends on both:
        // another uid or too low a level shows no window.
        Occasions::instance()->renewPromises();
        scene.frames(40);
    }
    // Null when no window is open or the top one is of another kind, so a test has to be sure of
    // the window before closeAndWait() uses it.
    static LevelUp* shown() { return dynamic_cast<LevelUp*>(WindowManager::instance()->lastStackWindow()); }
    void closeAndWait() {
        shown()->clcClose(nullptr);
        // Long enough for the window to leave and for the next waiting level to open.
        scene.frames(180);
    }
    void expectRewardsOf(int levels) {
        EXPECT_EQ(user.getMoneyGold(), 10 * levels);
        EXPECT_EQ(user.getResourceCount(kWheat), 4 * levels);
    }

    TestFolders folders;
    GlScreen screen{1, 1};
    RunningScene scene;
    ErrorLog log;
    UserController& user = *UserController::instance();
};

TEST_F(LevelUpTest, PaysOnceHoweverItIsClosed) {
    reach(2);
    // Nothing is paid while the window is open; closing it is what pays.
    expectRewardsOf(0);
    // Two closings in a row, the click outside and the button, must pay only once.
    shown()->clickOutsideWindow();
    closeAndWait();
    expectRewardsOf(1);

    reach(3);
    shown()->onBackKey();
    scene.frames(180);
    expectRewardsOf(2);

    reach(4);
    // Removal without any frames pays at once, so no wait stands before the check.
    shown()->safeRemove();
    expectRewardsOf(3);
    EXPECT_FALSE(LevelUp::isShown());
}

TEST_F(LevelUpTest, LevelsWaitForEachOtherAndForTheEndOfAVisit) {
    user.setIsUserFarm(false);
    reach(2);
    EXPECT_FALSE(LevelUp::isShown());
    user.setIsUserFarm(true);
    // Level 2 is still waiting and comes first. Closing it pays one level and lets the window of
    // level 3 open.
    reach(3);
    closeAndWait();
    expectRewardsOf(1);
    ASSERT_TRUE(shown());
    closeAndWait();
    expectRewardsOf(2);
    EXPECT_FALSE(LevelUp::isShown());
}

TEST_F(LevelUpTest, ALevelThatIsShownBeforeItComesByItselfIsCelebratedOnce) {
    GameLogic& logic = *GameLogic::instance();
    user.setIsUserFarm(false);
    reach(2);
    EXPECT_FALSE(logic.canShowLevelUp());
    user.setIsUserFarm(true);
    ASSERT_TRUE(logic.canShowLevelUp());
    // Shows the level directly, before any frame could bring the waiting one. The same level must
    // then not open a second window after closing.
    logic.processLevelUp();
    EXPECT_FALSE(logic.canShowLevelUp());
    closeAndWait();
    expectRewardsOf(1);
    EXPECT_FALSE(LevelUp::isShown());
}

TEST_F(LevelUpTest, RewardsThatComeWithAReloadedFarmAreNotPaidAgain) {
    reach(2);
    reach(3);
    // Level 2 is on the screen and level 3 is waiting. The first then closes without paying, and
    // the second does not come.
    LevelUp::forgetRewards();
    closeAndWait();
    EXPECT_FALSE(LevelUp::isShown());
    expectRewardsOf(0);
}

TEST_F(LevelUpTest, OfARecordDuringPlayOnlyTheGoodsAreTaken) {
    user.setIsUserFarm(false);
    reach(2);
    // Called while the level waits for the end of the visit: its window still comes and pays the
    // 10 coins, but the 4 wheat are gone.
    LevelUp::forgetGoods();
    user.setIsUserFarm(true);
    scene.frames(40);
    closeAndWait();
    EXPECT_EQ(user.getMoneyGold(), 10);
    EXPECT_EQ(user.getResourceCount(kWheat), 0);
}

TEST_F(LevelUpTest, LevelsAreCelebratedAtTheNextStartUntilThePlayerHasClosedTheirWindows) {
    constexpr int uid = 7;
    user.setIsUserFarm(false);
    reach(2);
    reach(3);
    loadFarm(uid + 1, 40);
    EXPECT_FALSE(LevelUp::isShown()) << "on another player's farm";
    loadFarm(uid, 3);
    // Both levels return, one window after the other, for the uid that reached them. They pay
    // nothing, as the check at the end shows.
    for ([[maybe_unused]] const int level : {2, 3}) {
        ASSERT_TRUE(shown());
        closeAndWait();
    }
    loadFarm(uid, 3);
    EXPECT_FALSE(LevelUp::isShown());
    expectRewardsOf(0);
}

TEST_F(LevelUpTest, ALevelIsCelebratedAlsoWhenTheServersWordOfItIsLost) {
    constexpr int uid = 7;
    setLevels({0, 10, 30});
    // The second level begins at 10, so going from 9 to 12 crosses into it.
    expectLevelUp(9, 12);
    loadFarm(uid, 1);
    EXPECT_FALSE(LevelUp::isShown()) << "what would have brought it was lost as well";
    expectLevelUp(9, 12);
    // This time the farm itself has level 2, which is proof enough to celebrate without the
    // server's message.
    loadFarm(uid, 2);
    ASSERT_TRUE(shown());
    closeAndWait();
    // The same crossing once more, but its window was already closed, so the next load shows
    // nothing.
    expectLevelUp(9, 12);
    loadFarm(uid, 2);
    EXPECT_FALSE(LevelUp::isShown());
}

TEST_F(LevelUpTest, APromoCodeIsStoredEvenAfterTheWindowHasClosed) {
    reach(5);
    const engine::WeakRef<LevelUp> window = shown();
    closeAndWait();
    NQGSCpp::promoCodeDidArrive(Record{{"id", 9}, {"promo_code", "HAY"}});
    EXPECT_EQ(NQ::NQSettings::instance()->objectForKey("PROMO_STORAGE").at("9").at("promo_code").toStr(),
              "HAY");
    // Checked only after the code has arrived, as the pending request may hold the window until
    // then.
    EXPECT_FALSE(window);
}

TEST_F(LevelUpTest, AWindowWhosePromoRequestIsReplacedStillGoes) {
    reach(5);
    const engine::WeakRef<LevelUp> first = shown();
    closeAndWait();
    reach(6);
    // The request of level 6 has taken the place of the first one, so nothing holds the closed
    // window any longer.
    EXPECT_FALSE(first);

    const float height = shown()->getContentSize().height;
    NQGSCpp::promoCodeDidArrive(Record{{"id", 9}, {"promo_code", "HAY"}});
    // The code reaches the window that is open now, which grows to make room for it.
    EXPECT_GT(shown()->getContentSize().height, height);
    closeAndWait();
}
