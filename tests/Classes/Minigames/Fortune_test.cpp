/*
 * Checks the thimble game from its record, FortuneData, through FortuneWindow to the man on the
 * map who opens it. A try is booked and sent when play is pressed, the server's draw arrives
 * through setWinReward, and the click on a thimble claims it. The tests play the server's part
 * themselves, so they can hold back an answer and see that the window waits. The clock starts at
 * 1000 and the player is at level 8.
 */
#include "Classes/MainMap/MapObjects/ThimbleriggerMapObject.h"
#include "Classes/Minigames/Fortune/FortuneData.h"
#include "Classes/Minigames/Fortune/FortuneWindow.h"
#include "Classes/Occasions/Occasions.h"
#include "tests/support/RoadsideFarm.h"

using testing::ElementsAre;
using testing::HasSubstr;

namespace {

class Fortune : public RoadsideFarm {
protected:
    Fortune() {
        game.setSettings(settings(8));
        setTable(&DataHolder::ordersSettings, Record{{"carStayX", 23}, {"carStayY", 12}});
        for (const char* const skeleton : {"naperstok", "naperstok_shuffle"}) stage.addSkeleton(skeleton);
        load();
        // The first reward is of a kind the game does not know, so the tests that keep this set
        // also run with such an entry in it. The second, 3 wheat, is the one that can be won.
        game.setRewards(Record{{"1", Record{{"bonus", Record{{"choice", "new kind"}}}}}, {"2", wheat(3)}},
                        false);
        takeSentCommands();
    }

    // Here freeTryCD is a span of seconds, whereas in a session it is the moment when the next
    // free try is due. Paid tries cost 6 + 2 * paidTry: 6, 8, 10 and so on.
    static Record settings(int levelMin) {
        return {{"levelMin", levelMin}, {"freeTryCD", 3600}, {"tryPrice", 6},
                {"tryPriceType", 2},    {"tryPriceStep", 2}, {"artikulId", int{Walker}}};
    }
    static Record wheat(int count) {
        return {{"bonus", Record{{"choice", "changeResource"}, {"resourceId", kWheat}, {"count", count}}}};
    }
    static FortuneWindow& open() {
        WindowManager::instance()->addWindow(FortuneWindow::instance());
        return *FortuneWindow::instance();
    }
    static AButton* thimble(int tag) {
        return FortuneWindow::instance()->buttonsController->getButtonByTag(tag);
    }
    // The price must be read first, because playGame already moves on to that of the next try.
    int play() {
        const int price = game.getGamePrice().getCount();
        game.playGame();
        return price;
    }

    FortuneData& game = *FortuneData::instance();
};

}

// Free tries, whether from the clock or from a star, do not count towards the price, so the paid
// ones go 6, 8, 10 across them. The next free try comes at 1000 + 3600 = 4600, and the price does
// not fall back then.
TEST_F(Fortune, ATryIsFreeOnceAnHourAndAfterAStarAndElseGrowsDearer) {
    EXPECT_EQ(play(), 0);
    EXPECT_EQ(play(), 6);
    game.incStars();
    EXPECT_EQ(play(), 0);
    EXPECT_EQ(play(), 8);
    user.setServerTime(1000 + 3600);
    EXPECT_EQ(play(), 0);
    EXPECT_EQ(play(), 10);
}

TEST_F(Fortune, ASessionCountsFromItsLevelAndLeavesNoBonusTryBehind) {
    EXPECT_TRUE(game.haveSession());
    game.setSettings(settings(9));
    EXPECT_FALSE(game.haveSession());
    game.setWinReward(Record{{"bonus", Record{{"choice", "addFortuneSuperGameStar"}}}});
    game.cleanSession();
    // The free try is due at 2000, still ahead of the clock, so just a star left over from the
    // cleaned session could make this one free.
    game.setSession(Record{{"freeTryCD", 2000}});
    EXPECT_FALSE(game.isFreeGame());
}

TEST_F(Fortune, TheShuffleWaitsForTheDrawAndThePickClaimsIt) {
    FortuneWindow& window = open();
    window.onPlay(nullptr);
    // Far longer than a frame, and still no thimble may be picked, since the draw has not come.
    stage.run(3);
    EXPECT_FALSE(window.isIdleState());
    EXPECT_FALSE(thimble(5)->getIsEnabled());
    game.setWinReward(wheat(3));
    // The draw releases the shuffle. The pick then sends the claim after the try and books the
    // reward, 10 + 3 = 13 wheat.
    ASSERT_TRUE(runUntil([&] { return thimble(5)->getIsEnabled(); }));
    EXPECT_FALSE(Occasions::instance()->mayCome(Occasion::LevelUp)) << "it would cover the thimbles";
    window.onThimbleClick(thimble(5));
    EXPECT_TRUE(runUntil([&] { return window.isIdleState(); }));
    EXPECT_FALSE(user.getIsAllowSwitchDayNight()) << "he is still at the thimbles";
    EXPECT_EQ(user.getResourceCount(kWheat), 13);
    EXPECT_THAT(takeSentCommands(),
                ElementsAre(HasSubstr("tryFortuneGame"), HasSubstr("claimFortuneReward")));
}

TEST_F(Fortune, ARewardThatIsNotOnOfferEndsTheTryAllTheSame) {
    // The draw is there before the window opens, and 7 wheat match neither reward of the set. The
    // window must find its way back to idle without a reward to show.
    game.setWinReward(wheat(7));
    FortuneWindow& window = open();
    window.onThimbleClick(thimble(1));
    EXPECT_TRUE(runUntil([&] { return window.isIdleState(); }));
}

// The change costs nothing here, so the command goes out at once. The window stays busy until
// setRewards delivers the new set, however long that takes.
TEST_F(Fortune, AChangeLastsUntilTheNewSetHasCome) {
    game.setSettings(Record{{"newRewardsPrice", 0}, {"newRewardsPriceType", 1}});
    FortuneWindow& window = open();
    window.onChange(nullptr);
    stage.run(5);
    EXPECT_FALSE(window.isIdleState());
    game.setRewards(Record{{"1", wheat(5)}}, false);
    EXPECT_TRUE(runUntil([&] { return window.isIdleState(); }));
    EXPECT_THAT(takeSentCommands(), ElementsAre(HasSubstr("buyNewFortuneRewards")));
}

TEST_F(Fortune, NothingIsBookedWithoutTheMoney) {
    // The free try is not due before 2000 and three were paid, so this one costs 6 + 3 * 2 = 12.
    // After the refusal the price is still 12, which shows that the try was not counted.
    game.setSession(Record{{"freeTryCD", 2000}, {"paidTry", 3}});
    open().onPlay(nullptr);
    EXPECT_TRUE(isOpen("ConfirmGoToBank"));
    EXPECT_EQ(game.getGamePrice().getCount(), 12);
    EXPECT_THAT(takeSentCommands(), ElementsAre());
}

// A click while he is walking in does nothing; the window opens once he is Waiting. Sending him
// off closes it at once, even in the middle of a try, while he himself stays on the map until he
// has walked away.
TEST_F(Fortune, HePlaysOnlyAtHisSpotAndTakesTheWindowWithHim) {
    map.addThimblerigger(false);
    ThimbleriggerMapObject& host = *map.getThimblerigger();
    host.onClick(nullptr);
    EXPECT_FALSE(FortuneWindow::existing());
    ASSERT_TRUE(reaches(host, NPCMapObject::Waiting));
    host.onClick(nullptr);
    FortuneWindow::existing()->onPlay(nullptr);
    map.removeThimblerigger();
    EXPECT_FALSE(FortuneWindow::existing());
    EXPECT_TRUE(runUntil([&] { return !map.getThimblerigger(); }));
}
