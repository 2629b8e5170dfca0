/*
 * Checks the rules around the mine: building it, paying for attempts, and handing out the chests
 * that were won. The tests load a player's record with setMine, act through the manager or the
 * windows, and compare status, money, goods and queued commands. Starting a game takes an attempt
 * at once, while chests are sent when their window closes, and goods without room wait at the mine
 * as drops. Most outcomes hang on the clock, which starts at 1000, so the cases sit right at its
 * limits.
 */
#include "Classes/Minigames/Interface/MinigameAttempts.h"
#include "Classes/Minigames/Interface/MinigameChests.h"
#include "Classes/Minigames/Interface/MinigameResources.h"
#include "Classes/Minigames/Mine/MineBuildWindow.h"
#include "Classes/Minigames/Mine/MineMapObject.h"
#include "tests/Classes/Minigames/MiningFarm.h"

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;
using testing::StartsWith;
using enum MinigameStatus;

namespace {

class Minigames : public MiningFarm {
protected:
    static void clickMine() { MineMapObject::existing()->onClick(nullptr); }
    static void tapChest(int tag) {
        MinigameChests& window = *MinigameChests::existing();
        window.onChestClick(window.buttonsController->getButtonByTag(tag));
    }
};

}

// The limits differ by a second: buildTime 1000 is still Building at 1000, while regenTime 1000 is
// already over. A finished build is Ready even though its regenTime lies ahead. The map record is
// looked up as Closed throughout, and just the artikul it reports changes.
TEST_F(Minigames, ThePlayersRecordGivesTheStatusAndTheStageOnTheMap) {
    const struct {
        Record state;
        MinigameStatus status;
        int artikul;
    } cases[] = {
        {{}, Unbuilt, Closed},
        {{{"buildTime", 1000}}, Building, Scaffold},
        {{{"buildTime", 999}, {"regenTime", 2000}}, Ready, Entrance},
        {{{"regenTime", 1001}}, Cooldown, Entrance},
        {{{"regenTime", 1000}}, Ready, Entrance},
    };
    for (const auto& one : cases) {
        setMine(one.state);
        EXPECT_EQ(status(), one.status);
        EXPECT_EQ(record(Closed).getArtikulId(), one.artikul);
    }
}

// At level 2 the click opens nothing, at level 3 it offers the build. After 5 seconds the scaffold
// still stands, because the last second counts as building; the sixth brings the entrance.
TEST_F(Minigames, TheMineIsBuiltFromItsLevelOnAndIsReadyWhenItsTimeHasPassed) {
    setPlayer(2);
    clickMine();
    EXPECT_FALSE(isOpen("MineBuildWindow"));
    setPlayer(3);
    clickMine();
    MineBuildWindow::existing()->onClick(nullptr);
    EXPECT_EQ(user.getMoneyBrilliant(), 0);
    EXPECT_THAT(takeSentCommands(), ElementsAre(StartsWith("minigameBuild ")));
    pass(5);
    EXPECT_EQ(record(Closed).getArtikulId(), Scaffold);
    pass(1);
    EXPECT_EQ(record(Closed).getArtikulId(), Entrance);
}

// The count runs from 2 to -2: two free starts, then two paid ones at 4 and 5 brilliants, which
// leaves 1. Each refused start must log its reason and send nothing. After 100 seconds the count
// is back at 2, not raised by 2.
TEST_F(Minigames, PaidAttemptsGrowDearerUntilTheFreeOnesReturn) {
    setMine({{"attempts", 0}});
    for (const char* const payment : {"", "", "money", "money"}) manager.sendStart("mine", 1, payment);
    EXPECT_THAT(takeSentCommands(), SizeIs(4));
    EXPECT_EQ(user.getMoneyBrilliant(), 10 - 4 - 5);
    EXPECT_EQ(status(), Cooldown);

    const ErrorLog log;
    for (const char* const payment : {"", "money", "resource", "thanks"})
        manager.sendStart("mine", 1, payment);
    EXPECT_THAT(log.messages(),
                ElementsAre("Minigame no free attempts left", "Minigame not enough money for attempt",
                            "Minigame not enough resource for attempt", "Minigame unknown payment type"));
    EXPECT_THAT(takeSentCommands(), IsEmpty());

    pass(99);
    EXPECT_EQ(mine().getCurrentAttemptsCount(), -2);
    pass(1);
    EXPECT_EQ(mine().getCurrentAttemptsCount(), 2);
    pass(1);
    EXPECT_EQ(status(), Ready);
}

TEST_F(Minigames, AnAnswerWithoutDataOpensNoGame) {
    manager.sendStart("mine", 1, "");
    // The answer reports success but has no content. The waiting circle must go all the same, or
    // the player would be stuck behind it.
    manager.setCurrentGameParams({}, true);
    run(1);
    EXPECT_FALSE(isOpen("LoadingCircle") || isOpen("MinigameMine"));
}

// The limits belong to their tier: 10 and 100 both give 1 chest, 101 gives 3. A score below or
// beyond the tiers gives none.
TEST_F(Minigames, TheFirstTierThatHoldsTheScoreGivesTheChestsAndTheSeedTheirContents) {
    for (const auto& [score, chests] : {std::pair{9, 0}, {10, 1}, {100, 1}, {101, 3}, {1000, 0}}) {
        mine().setRewardCount(score);
        EXPECT_EQ(mine().getRewardCount(), chests) << score;
    }
    setMine(won(1));
    std::vector<Resource> chests;
    mine().getRewardChests(chests);
    // The second call appends to the same list and draws the same contents, because they follow
    // from the stored seed and not from a running generator.
    mine().getRewardChests(chests);
    EXPECT_THAT(chests, ElementsAre(Resource{kWheat, 4}, Resource{kWheat, 4}));
}

// Two chests are due, but the difficulty lists no rewards to draw from, so the list must stay
// empty.
TEST_F(Minigames, ADifficultyWithoutRewardsFillsNoChests) {
    MinigameMineDescription barren;
    barren.initWithAmf(Record{{"difficulties", List{Record{{"rpm", 60}}}}});
    barren.setGameParams(Record{{"rewardCnt", 2}, {"difficulty", 1}});
    std::vector<Resource> chests;
    barren.getRewardChests(chests);
    EXPECT_THAT(chests, IsEmpty());
}

// Two chests were won. After one tap the back key is refused, yet the buttons must stay active for
// the second. The taps themselves send nothing; both openings go out together when the window
// closes.
TEST_F(Minigames, ChestsMustBeOpenedBeforeTheirWindowCloses) {
    setMine(won(2));
    clickMine();
    tapChest(6);
    MinigameChests::existing()->onBackKey();
    ASSERT_TRUE(MinigameChests::existing());
    EXPECT_TRUE(MinigameChests::existing()->buttonsController->getIsActive());
    EXPECT_THAT(takeSentCommands(), IsEmpty());
    tapChest(1);
    MinigameChests::existing()->onBackKey();
    EXPECT_THAT(takeSentCommands(),
                ElementsAre(StartsWith("minigameOpenChest"), StartsWith("minigameOpenChest")));
    EXPECT_EQ(mine().getRewardCount(), 0);
}

TEST_F(Minigames, ACountThatTheChestsCannotShowLocksNobodyIn) {
    // Eight chests are more than the window's six can show, so six taps must be enough to leave.
    // In the second state there is nothing to open, and the window must close without a tap.
    for (const auto& [state, taps] : {std::pair{won(8), 6}, {won(2, 9), 0}}) {
        setMine(state);
        manager.showRewards("mine");
        for (int tag = 1; tag <= taps; ++tag) tapChest(tag);
        MinigameChests::existing()->clcClose(nullptr);
        EXPECT_FALSE(MinigameChests::existing());
    }
}

// A chest holds 4 wheat, and 17 + 4 exceeds the 20 that fit, so the reward waits as a drop. The
// first click on the mine is spent on it; the second opens the game's start window regardless.
// With one wheat less, 16 + 4 = 20 fits and the next click collects it.
TEST_F(Minigames, ARewardWithoutRoomWaitsAtTheMineAndBarsOnlyTheFirstClick) {
    user.setResources(Record{{"1", 17}});
    setMine(won(1));
    manager.takeRewards("mine");
    takeSentCommands();
    clickMine();
    EXPECT_FALSE(isOpen("MinigameStart"));
    clickMine();
    EXPECT_TRUE(isOpen("MinigameStart"));

    user.takeResource(kWheat, 1);
    clickMine();
    EXPECT_EQ(user.getResourceCount(kWheat), 20);
    EXPECT_EQ(mine().getDropsCount(), 0);
    EXPECT_THAT(takeSentCommands(), ElementsAre(StartsWith("minigameCollectDrop dropId=1")));
}

TEST_F(Minigames, MissingGoodsAreBoughtBeforeAGameIsPaidWithThem) {
    setTable(&DataHolder::resources,
             Record{{"1", Record{{"storageType", "silo"}, {"price", 2}, {"priceType", 2}}}});
    setMine({{"attempts", -1}, {"regenTime", 2000}});
    MinigameResources::show("mine", 1);
    MinigameResources& window = *MinigameResources::existing();
    // The play button is found by its place among the children, so this depends on the order in
    // which the window adds its buttons.
    const auto* const play = static_cast<AButton*>(window.buttonsController->getChildren().at(1));
    EXPECT_FALSE(play->getIsEnabled());
    // Buys what is missing, after which play becomes possible. The game then uses the goods up, so
    // the barn ends with no wheat.
    window.onBuyResource(window.buttonsController->getButtonByTag(0));
    EXPECT_TRUE(play->getIsEnabled());
    window.onPlayPressed(nullptr);
    EXPECT_EQ(user.getResourceCount(kWheat), 0);
    EXPECT_FALSE(isOpen("MinigameResources"));
}

TEST_F(Minigames, OffersAreRentedByTheirPlaceFromTheSmallestOn) {
    MinigameAttempts::show("mine");
    // The handler reads the offer from the tag alone, so a button outside the window will do. The
    // second press must not rent again: one command goes out and 9 of the 10 brilliants are spent.
    engine::Node* const button = engine::Node::create();
    button->setTag(2);
    MinigameAttempts::existing()->onButtonPressed(button);
    MinigameAttempts::existing()->onButtonPressed(button);
    EXPECT_EQ(user.getMoneyBrilliant(), 1);
    EXPECT_THAT(takeSentCommands(), Contains(StartsWith("minigameRentAttempt bundleId=2")).Times(1));
}
