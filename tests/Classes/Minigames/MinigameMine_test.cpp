/*
 * Plays the mine's game itself, in which a tram catches falling rocks. The tests start a game with
 * fixed seeds, steer by taps at board positions, advance the time in small steps, and read the
 * tram, the drops and the result sent at the end. They also cover what stops the board, such as
 * dynamite, the pause and windows above it. A finished or abandoned game sends its score, shows
 * the farm again and opens the chests if any were won.
 */
#include "Classes/Minigames/Mine/MinigameMine.h"

#include "Classes/MainMap/MainMap.h"
#include "Classes/Minigames/Interface/MinigamePause.h"
#include "NQ/NQDefine.h"
#include "tests/Classes/Minigames/MiningFarm.h"
#include "tests/support/Finger.h"

#include <set>

using engine::Point;
using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::StartsWith;

namespace {

class MineGame : public MiningFarm {
protected:
    // Plays the server's part as well. The seeds are the same in each game, so the same rocks fall
    // and two games can be compared. The board stays null if the game's window is not on top
    // afterwards.
    void start(int level) {
        manager.sendStart("mine", level, "");
        takeSentCommands();
        manager.setCurrentGameParams(Record{{"seed", 5}, {"rseed", 1}}, true);
        board = dynamic_cast<MinigameMine*>(WindowManager::instance()->lastStackWindow());
    }
    // Board positions count from the centre of the screen, while the finger needs screen
    // positions.
    static void tap(Point onBoard) { Finger::tap(onBoard + NQDefine::getScreenCenter()); }
    float tramX() const { return board->getTramRect().origin.x; }
    // The next one to reach the tram; null for none.
    const Drop* lowestRock() const {
        // Relies on the drops being kept in the order in which they began to fall, so the first
        // one not yet passed is the lowest.
        for (const auto& drop : board->getActiveDrops())
            if (!drop->getIsPassed()) return drop.get();
        return nullptr;
    }
    // Catches the rocks of that kind, and dodges the others. Gives the command that ends the game.
    NQ::NQAmfCpp playFor(Rock wanted) {
        start(1);
        // The step limit, 900 * 0.1 = 90 seconds, keeps a game that does not end from hanging the
        // test.
        for (int step = 0; step < 900 && isOpen("MinigameMine"); ++step) {
            if (const Drop* const rock = lowestRock()) {
                const float x = rock->getPosition().x;
                // A rock worth 50 counts as Gold and one worth 5 as Stone. For a wanted rock the
                // tram is sent below it, otherwise to the opposite side.
                tap({rock->getData()->score == (wanted == Gold ? 50 : 5) ? x
                     : x < 0                                             ? 400.0f
                                                                         : -400.0f,
                     -300});
            }
            run(0.1f);
        }
        return *ServerConnection::instance()->getSendingBuffer().takeForSend();
    }
    static void choose(int tag) {
        MinigamePause& pause = *MinigamePause::existing();
        pause.onButtonPressed(pause.buttonsController->getButtonByTag(tag));
    }
    static bool isFarmShown() { return MainMap::instance()->getParent()->isVisible(); }

    MinigameMine* board = nullptr;
};

}

// Four stones give 4 * 5 = 20 and one chest, four pieces of gold 4 * 50 = 200 and three chests.
TEST_F(MineGame, AChoosyPlayerWinsMoreWithTheSameRocks) {
    const NQ::NQAmfCpp poor = playFor(Stone);
    EXPECT_EQ(poor.at("score").intValue(), 20);
    EXPECT_EQ(mine().getRewardCount(), 1);
    WindowManager::instance()->lastStackWindow()->safeRemove();

    const NQ::NQAmfCpp good = playFor(Gold);
    EXPECT_EQ(good.at("score").intValue(), 200);
    EXPECT_EQ(mine().getRewardCount(), 3);
    EXPECT_TRUE(isOpen("MinigameChests") && isFarmShown());

    // The event stream names the rocks caught. Eight different numbers mean that the two games
    // shared none, and the smallest shows that numbering starts at 1.
    std::set<int> numbers;
    for (int i = 0; i < 4; ++i)
        numbers.insert({poor.at("eventStream")[i].intValue(), good.at("eventStream")[i].intValue()});
    EXPECT_EQ(numbers.size(), 8u);
    EXPECT_EQ(*numbers.begin(), 1);
}

// Even a frame of a hundredth of a second must move the tram. The tap at -470 lies beyond the
// rails, so it stops at their end, -213.
TEST_F(MineGame, TheTramMovesInEveryFrameAndStaysOnItsRails) {
    start(1);
    tap({-470, -300});
    for (int frame = 0; frame < 3; ++frame) {
        const float before = tramX();
        run(0.01f);
        EXPECT_LT(tramX(), before);
    }
    run(0.2f);
    EXPECT_EQ(tramX(), -213);
}

TEST_F(MineGame, CaughtDynamiteStopsTheTramForItsSeconds) {
    start(2);
    run(1.2f);
    // Held by a Ref, because the drop is still asked for its state after the board may have let go
    // of it.
    const engine::Ref<Drop> first = board->getActiveDrops().at(0);
    const float x = first->getPosition().x;
    tap({x, -300});
    for (int frame = 0; frame < 300 && !first->isEmpty(); ++frame) run(0.01f);
    // Sends the tram away right after the catch. It must stay at x, and the tap has no effect
    // while the stop lasts.
    tap({x < 0 ? 400.0f : -400.0f, -300});
    run(0.5f);
    EXPECT_EQ(tramX(), x);
    board->setIsPaused(true);
    // The stop runs out even though the board is paused, so the next tap moves the tram again.
    run(4);
    board->setIsPaused(false);
    tap({x < 0 ? 400.0f : -400.0f, -300});
    run(0.05f);
    EXPECT_NE(tramX(), x);
}

TEST_F(MineGame, RocksKeepComingHoweverManyAreTappedAwayHighUp) {
    start(2);
    int lastNumber = 0;
    for (int step = 0; step < 100; ++step) {
        run(0.2f);
        const Drop* const rock = lowestRock();
        // Rocks above 300 are left until they have fallen further. A tap on a rock empties it at
        // once, and the numbers must still climb past 12 within the 20 seconds.
        if (!rock || rock->getPosition().y > 300) continue;
        tap(rock->getPosition());
        EXPECT_TRUE(rock->isEmpty());
        lastNumber = rock->getIndex();
    }
    EXPECT_GT(lastNumber, 12);
}

TEST_F(MineGame, APauseStopsTimeAndTouches) {
    start(2);
    run(2);
    const Drop& rock = *lowestRock();
    const Point place = rock.getPosition();
    board->onBackKey();
    // Falls on the rock while the pause is open, so it must neither empty the rock nor steer the
    // tram, which is still at 0 afterwards.
    tap(place);
    run(5);
    choose(0);
    run(0.01f);
    EXPECT_FALSE(rock.isEmpty());
    // The rock has moved about one frame's fall. Had the 5 seconds counted, it would be far below.
    EXPECT_NEAR(rock.getPosition().y, place.y - 6, 2);
    EXPECT_EQ(tramX(), 0);
}

// Here no pause was asked for: the rules simply open on top. The rock must stand at exactly the
// same height until they are closed, and then fall on at about 300 a second.
TEST_F(MineGame, WaitsUnderAWindowThatOpensByItself) {
    start(2);
    run(2);
    const Drop& rock = *lowestRock();
    const Point place = rock.getPosition();
    manager.showRules("mine");
    tap(place);
    run(5);
    EXPECT_FALSE(rock.isEmpty());
    EXPECT_EQ(rock.getPosition().y, place.y);
    WindowManager::instance()->lastStackWindow()->clcClose(nullptr);
    run(0.5f);
    EXPECT_NEAR(rock.getPosition().y, place.y - 150, 60);
}

TEST_F(MineGame, QuittingSendsOneResultWhateverIsTappedWhileThePauseFades) {
    start(1);
    EXPECT_FALSE(isFarmShown());
    board->onBackKey();
    // Kept by reference, so that the late taps reach the same window while it fades. The game must
    // end once whatever they hit, and without any catch there are no chests to show.
    MinigamePause& pause = *MinigamePause::existing();
    choose(1);
    pause.clickOutsideWindow();
    pause.onButtonPressed(pause.buttonsController->getButtonByTag(1));
    run(1);
    EXPECT_THAT(takeSentCommands(), ElementsAre(StartsWith("minigameFinish")));
    EXPECT_TRUE(isFarmShown());
    EXPECT_FALSE(isOpen("MinigameChests"));
}

TEST_F(MineGame, QuittingKeepsWhatIsWon) {
    start(1);
    // For 4.5 seconds the tram follows the lowest rock, whatever it is worth, to score enough for
    // a chest before quitting.
    for (int step = 0; step < 45; ++step) {
        if (const Drop* const rock = lowestRock()) tap({rock->getPosition().x, -300});
        run(0.1f);
    }
    board->onBackKey();
    choose(1);
    run(1);
    EXPECT_TRUE(isOpen("MinigameChests") && isFarmShown());
    EXPECT_TRUE(WindowManager::instance()->lastStackWindow()->buttonsController->getIsActive());
}

// The list has two difficulties. The third is logged as wrong and the board still opens, but no
// rock ever starts to fall in these 3 seconds.
TEST_F(MineGame, ADifficultyBeyondTheListLeavesTheShaftEmpty) {
    const ErrorLog log;
    start(3);
    run(3);
    EXPECT_THAT(log.messages(), Contains("difficulty wrong value"));
    EXPECT_THAT(board->getActiveDrops(), IsEmpty());
}
