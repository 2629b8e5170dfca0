/*
 * Drives the interface over the map by taps, the back key and changes to the player's data, and
 * reads its labels, buttons and open windows. Several tests deal with its lock: each holder adds
 * one of its own, and the buttons work again when the last is gone. Others check that the back key
 * closes one thing at a time from the top, that a visit mixes the owner's data with the player's
 * money, and that timed buttons come and go by the server clock. Windows need time to open and
 * close, so the helpers run the stage after each press.
 */
#include "Classes/MainMap/MainMapInterface.h"

#include "Classes/Alerts/Alerts.h"
#include "Classes/FarmWindow/HeaderWindow.h"
#include "Classes/League/EggsLeague/EggsLeagueButton.h"
#include "Classes/MainMap/MapMessageController/MapMessageController.h"
#include "Classes/Occasions/Occasions.h"
#include "Classes/Sale/DiscountsHelper.h"
#include "Classes/Sale/GoogleDiscountsManager.h"
#include "Classes/Shop/Shop.h"
#include "Classes/SocialNetwork/KestroAuthViewController.h"
#include "Classes/SoundController/SoundController.h"
#include "EngineExtensions/CallerManager/CallerManager.h"
#include "EngineExtensions/HtmlLabel/Markup.h"
#include "EngineExtensions/ProgressBar/ProgressBar.h"
#include "NQ/NQSettings.h"
#include "engine/input/KeyDispatcher.h"
#include "tests/support/FakeJava.h"
#include "tests/support/HeadsUp.h"
#include "tests/support/SentCommands.h"

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::IsSupersetOf;
using testing::Not;

static HeaderWindow* makePlainWindow() {
    auto* const window = new HeaderWindow;
    window->initWithSize(1000, 560);
    return window;
}

namespace {

class Interface : public HeadsUp {
protected:
    static constexpr int kNeighbour = 30;

    // The neighbour's data must be stored before updateUser(), which shows it. The level of 17
    // differs from the player's, so the labels tell whose it is.
    void visit(int uid) {
        user.updatePersonalData(Record{{"uid", uid}, {"level", 17}}, PersonalTypeFriend);
        user.setIsUserFarm(false);
        user.setUid(uid);
        hud().updateUser(uid);
    }
    // Finds a button by the picture on it, among visible ones only. Null means that the player
    // can't see such a button.
    static engine::Node* button(const std::string& name) {
        for (AButton* const candidate : visible<AButton>())
            if (picture(name, candidate)) return candidate;
        return nullptr;
    }
    void press(const std::string& name) {
        const engine::Node* const pressed = button(name);
        ASSERT_TRUE(pressed) << name;
        // A point near the button's corner, given in the button's own space. While the interface
        // is locked the tap still happens but has no effect.
        Finger::tap(pressed->toWorld({12, 12}));
        stage.run(0.6f);
    }
    void pressBack() {
        engine::KeyDispatcher::instance().dispatchBack();
        stage.run(0.6f);
    }
    static bool isOpen(const std::string& window) { return WindowManager::instance()->haveWindow(window); }
    static float barWidth() { return visible<ProgressBar>().at(0)->getBarSprite()->getContentSize().width; }
};

}

TEST_F(Interface, FollowsThePlayersMoneyAndExperience) {
    EXPECT_THAT(texts(), testing::UnorderedElementsAre("0", "0", "2", "10/40"));
    // The full bar is 24 wide, and 10 of 40 fill a quarter of it.
    EXPECT_EQ(barWidth(), 6);
    user.updateMoney(1234567, 89);
    // Sets the total and does not add to it: the level starts at 10, so 40 in all is 30 of 40, and
    // the bar is 18 wide.
    user.updateExp(40);
    EXPECT_THAT(texts(), testing::UnorderedElementsAre("1 234 567", "89", "2", "30/40"));
    EXPECT_EQ(barWidth(), 18);
}

TEST_F(Interface, TheBarIsFullAtTheTopLevel) {
    setLevels({0, 10, 200000});
    // No level follows the third, so the label shows the total and the bar is full.
    user.updateExp(200007);
    EXPECT_THAT(texts(), IsSupersetOf({"3", "200 007"}));
    EXPECT_EQ(barWidth(), 24);
}

TEST_F(Interface, StaysLockedUntilTheLastLockIsGone) {
    const engine::Node* const map = &stage.root();
    hud().setLockMapInteface(map, true);
    EXPECT_TRUE(hud().isLockedOnlyByTarget(map));
    press("btn_settings.png");
    EXPECT_FALSE(isOpen("NewSettings"));

    // The window adds a lock of its own, so the map is no longer the only holder. Taking the map's
    // lock away must not open the interface while the window is there.
    stage.open(makePlainWindow());
    EXPECT_FALSE(hud().isLockedOnlyByTarget(map));
    hud().setLockMapInteface(map, false);
    EXPECT_TRUE(hud().getLockMapInterface());
    pressBack();
    EXPECT_FALSE(hud().getLockMapInterface());
    press("btn_settings.png");
    EXPECT_TRUE(isOpen("NewSettings"));
}

TEST_F(Interface, TheShopLeavesItUsableAndMakesWayForOtherWindows) {
    press("btn_shop.png");
    EXPECT_TRUE(isOpen("Shop"));
    EXPECT_FALSE(hud().getLockMapInterface());
    // A plain window closes the shop when it opens, though the shop itself leaves the interface
    // free.
    stage.open(makePlainWindow());
    EXPECT_FALSE(isOpen("Shop"));
}

TEST_F(Interface, ItIsUnlockedWhenAShopAboveAnotherWindowGoesLast) {
    auto* const below = makePlainWindow();
    stage.open(below);
    stage.open(Shop::instance());
    // The window that brought the lock goes first, from below the shop. Closing the shop, which
    // locks nothing itself, must not leave that lock behind.
    below->safeRemove();
    pressBack();
    EXPECT_FALSE(hud().getLockMapInterface());
}

TEST_F(Interface, AForcedShopOpensOnceWhenTheOldOneIsGone) {
    press("btn_shop.png");
    // Both calls come while the old shop is still open. Closing it brings up one new shop, and
    // closing that brings no other.
    hud().forceShop();
    hud().forceShop();
    stage.run(1);
    pressBack();
    stage.run(0.6f);
    EXPECT_TRUE(isOpen("Shop"));
    pressBack();
    stage.run(0.6f);
    EXPECT_FALSE(isOpen("Shop"));
}

TEST_F(Interface, TheShopCanBeForcedAfterAReconnectHasCancelledTheLastTry) {
    hud().forceShop();
    // Cancels the delayed call that would have opened the shop. The next forceShop() must not take
    // that try for one still under way.
    CallerManager::instance()->breakFunc(CallerManager::AllCalls);
    stage.run(0.2f);
    hud().forceShop();
    stage.run(0.6f);
    EXPECT_TRUE(isOpen("Shop"));
}

TEST_F(Interface, TheBackKeyClosesWhatLiesAboveTheLoginFirst) {
    KestroAuthViewController::show();
    stage.run(0.6f);
    stage.open(makePlainWindow());
    pressBack();
    EXPECT_FALSE(isOpen("HeaderWindow"));
    EXPECT_TRUE(isOpen("KestroAuthViewController"));
    // Alerts ignores the back key and must also keep it from the login below.
    stage.open(Alerts::instance());
    pressBack();
    EXPECT_TRUE(isOpen("Alerts")) << "its button is the only way out";
    Alerts::instance()->clcClose(nullptr);
    stage.run(0.6f);
    pressBack();
    EXPECT_FALSE(isOpen("KestroAuthViewController"));
}

TEST_F(Interface, TheBackKeyAsksToQuitOnlyWhenNothingElseIsOpen) {
    press("btn_shop.png");
    // The first press closes the shop and must not ask yet; the next one asks, and the one after
    // takes the question away.
    pressBack();
    EXPECT_FALSE(isOpen("Shop") || isOpen("ConfirmClosingGame"));
    pressBack();
    EXPECT_TRUE(isOpen("ConfirmClosingGame"));
    pressBack();
    EXPECT_FALSE(isOpen("ConfirmClosingGame"));

    // An alert blocks the key altogether, so there is no question either.
    stage.open(Alerts::instance());
    pressBack();
    EXPECT_TRUE(isOpen("Alerts"));
    EXPECT_FALSE(isOpen("ConfirmClosingGame"));
}

TEST_F(Interface, OnlyItsTenthActivationShowsTheAdvertisement) {
    FakeJava java({});
    java.record("ru/quorvo/nqgservice/NQGSHelper");
    SoundController::setSoundEnabled(true);
    // Opening it counted twice.
    for (int activation = 3; activation <= 12; ++activation) {
        hud().enableButtons();
        stage.run(0.1f);
        EXPECT_THAT(java.takeCalls(), Contains("showNqgsAd()").Times(activation == 10)) << activation;
    }
    // Sound may be silenced while the advertisement runs, but the stored setting must keep its
    // value.
    EXPECT_TRUE(NQ::NQSettings::instance()->boolForKey("SoundOn")) << "the mute is not the player's choice";
}

TEST_F(Interface, StaysLockedBelowWhateverHasWaitedForTheWindowAboveIt) {
    for (int round = 0; round < 10; ++round) {
        HeaderWindow* const first = makePlainWindow();
        HeaderWindow* const second = makePlainWindow();
        stage.open(first);
        // The second window waits for the first to close and takes its place, so the lock has to
        // pass from one to the other without a gap or a remainder.
        Occasions::instance()->await(Occasion::LevelUp,
                                     [second] { WindowManager::instance()->addWindow(second); });
        first->clcClose(nullptr);
        stage.run(0.6f);
        ASSERT_EQ(WindowManager::instance()->lastStackWindow(), second);
        EXPECT_TRUE(hud().getLockMapInterface()) << round;
        second->clcClose(nullptr);
        stage.run(0.6f);
        EXPECT_FALSE(hud().getLockMapInterface()) << round;
    }
}

TEST_F(Interface, AVisitShowsTheOwnerButThePlayersMoney) {
    const std::size_t children = hud().getChildren().count();
    // Goes from one neighbour to the next without coming home, which must not pile up plates.
    for (int i = 0; i < 3; ++i) visit(kNeighbour + i);
    user.updateMoney(70, 8);
    // Puts the player at level 3, a number that must not show while the owner's 17 does.
    user.updateExp(60);
    EXPECT_THAT(texts(), IsSupersetOf({"70", "8", "17"}));
    EXPECT_THAT(texts(), Not(Contains("3")));
    EXPECT_EQ(hud().getBtnShop(), nullptr);

    press("btn_back_to_home.png");
    EXPECT_TRUE(user.getIsUserFarm());
    EXPECT_THAT(texts(), Contains("3"));
    EXPECT_EQ(hud().getChildren().count(), children) << "no plate is left behind";
    // The plates of the visit must also have signed off, or they would be told of changes after
    // they are gone.
    EXPECT_TRUE(hud().getButtonsControllerStateObservers().empty());
    WindowManager::instance()->safeRemoveAllWindowsAfter(&hud());
    EXPECT_FALSE(hud().getLockMapInterface());
}

TEST_F(Interface, FollowsAndUnfollowsUpToTheLimit) {
    // One follow is the limit, so the second neighbour is refused without a command. Pressing the
    // same button at a neighbour already followed undoes it.
    setTable(&DataHolder::settings, Record{{"maxFollows", 1}});
    stage.root().addChild(MapMessageController::instance());
    visit(kNeighbour);
    press("btn_follow.png");
    EXPECT_THAT(takeSentCommands(), ElementsAre(testing::StartsWith("followUser")));
    EXPECT_TRUE(user.getCurrentPersData()->isFollowed());
    const engine::Node* const message = visible<HtmlLabel>(MapMessageController::instance()).at(0);
    EXPECT_THAT(message->toWorld({}).y, testing::AllOf(testing::Gt(500), testing::Lt(616)))
        << "below the plate";

    visit(kNeighbour + 1);
    press("btn_follow.png");
    EXPECT_THAT(takeSentCommands(), IsEmpty());
    EXPECT_FALSE(user.getCurrentPersData()->isFollowed());

    visit(kNeighbour);
    press("btn_follow.png");
    EXPECT_THAT(takeSentCommands(), ElementsAre(testing::StartsWith("unfollowUser")));
    EXPECT_EQ(user.getFollowedCount(), 0);
}

TEST_F(Interface, ANeighboursNameIsNoMarkup) {
    user.updatePersonalData(Record{{"uid", kNeighbour}, {"name", "<img=brill.png>"}}, PersonalTypeFriend);
    // Stores the same neighbour again without a name, so the name given above has to survive. It
    // must then appear as typed and not as a picture.
    visit(kNeighbour);
    EXPECT_THAT(texts(), Contains(testing::HasSubstr(plainText("<img=brill.png>"))));
}

TEST_F(Interface, TheDiscountsButtonGoesWithItsLatestEnd) {
    user.setServerTime(1000);
    // The second end replaces the first. At 1003 the button must still be there although 1002 has
    // passed, and it goes after 1004.
    for (const int end : {1002, 1004}) {
        DiscountsHelper::instance()->initWithAmf(
            Record{{"speedUpHarvestActionStartTime", 900}, {"speedUpHarvestActionEndTime", end}});
        hud().checkDiscounts(nullptr);
    }
    stage.run(3);
    EXPECT_THAT(texts(), Contains("%"));
    stage.run(1.2f);
    EXPECT_THAT(texts(), Not(Contains("%")));
}

TEST_F(Interface, TheDiscountsButtonsKeepTheServersTimeAlsoWhenTheMachineHasSlept) {
    const Record actions{{"speedUpHarvestActionStartTime", 900},
                         {"speedUpHarvestActionEndTime", 40000},
                         {"bankDiscountsStartTime", 20000},
                         {"bankDiscountsEndTime", 60000},
                         {"bankDiscounts", Record{{"ratesForMobile", List{}}}}};
    user.setServerTime(1000);
    DiscountsHelper::instance()->initWithAmf(actions);
    GoogleDiscountsManager::instance()->initWithAmf(actions);
    hud().checkDiscounts(nullptr);
    hud().refreshGoogleDiscounts();
    // The start belongs to the span and the end does not: at 20000 the bank's button is there, and
    // at 40000 the other is gone.
    for (const auto& [time, speedingUp, inTheBank] :
         {std::tuple{1000, true, false}, {20000, true, true}, {40000, false, true}, {60000, false, false}}) {
        // Sets the clock far ahead with few frames in between, so a button that counted frames
        // would be late.
        user.setServerTime(time);
        stage.run(1.2f);
        EXPECT_EQ(button("blue_star.png") != nullptr, speedingUp) << time;
        EXPECT_EQ(button("star_decor.png") != nullptr, inTheBank) << time;
    }
}

TEST_F(Interface, HasOneEggButtonFromTheLeaguesLevelOn) {
    setTable(&DataHolder::ratingEggSettings,
             Record{{"levelMin", 3}, {"timeStart", 0}, {"timeEnd", 2000000000}, {"resourceId", 1}});
    // Called below the level of 3, it must add nothing. At that level it is called twice and must
    // still leave one button.
    hud().createEggLeagueButton();
    EXPECT_THAT(visible<EggsLeagueButton>(), IsEmpty());
    user.changeLevel(3);
    hud().createEggLeagueButton();
    hud().createEggLeagueButton();
    ASSERT_EQ(visible<EggsLeagueButton>().size(), 1u);
    Finger::tap(hud().toWorld(hud().getEggButtonPos()));
    EXPECT_TRUE(isOpen("LeagueWindow"));
}

TEST_F(Interface, TheEggButtonGoesADayAfterItsSeason) {
    setTable(&DataHolder::ratingEggSettings,
             Record{{"levelMin", 1}, {"timeStart", 0}, {"timeEnd", 100}, {"resourceId", 1}});
    // Two seconds short of a day after the end at 100, so the 1.2 seconds that follow do not reach
    // the limit.
    user.setServerTime(100 + 86398);
    hud().createEggLeagueButton();
    stage.run(1.2f);
    EXPECT_EQ(visible<EggsLeagueButton>().size(), 1u);
    user.setServerTime(100 + 86400);
    stage.run(1.2f);
    EXPECT_THAT(visible<EggsLeagueButton>(), IsEmpty());
}
