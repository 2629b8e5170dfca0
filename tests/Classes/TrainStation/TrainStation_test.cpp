/*
 * Follows a train from its announcement to its departure, together with the station, the crossing,
 * the windows and the orders for its boxes. A visit is a record of arriving, leaving and boxes;
 * once it is given to the user controller, the map and the windows act on it as server time moves
 * on. Tests therefore advance both clocks together through run(). What the player did is read from
 * the commands sent and from the wheat, money and experience left.
 */
#include "Classes/TrainStation/TrainStation.h"

#include "Classes/GameData/StatisticsManager.h"
#include "Classes/LoadingCircle/LoadingCircle.h"
#include "Classes/MainMap/MapObjects/CrossingController.h"
#include "Classes/MainMap/MapObjects/TrainMapObject.h"
#include "Classes/MainMap/MapObjects/TrainStationMapObject.h"
#include "Classes/NotEnoughRes/NotEnoughRes.h"
#include "Classes/TrainStation/StationBuildWindow.h"
#include "Classes/TrainStation/TrainWait.h"
#include "Classes/Tutorial/TutorialManager.h"
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
#include "tests/support/ProducingFarm.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// A farm with a station and a crossing. The player has 10 wheat.
class Railway : public ProducingFarm {
protected:
    // The values are artikul ids, and must agree with the text keys "21" to "25" of the table
    // below. Station and Crossing serve as object ids too: object 23 starts as artikul 21, the
    // ruin.
    enum Item { Ruin = 21, Scaffold, Station, Crossing, Train };
    static constexpr int kStop = 24;

    Railway() {
        const auto cell = [](int y) { return Record{{"x", 8}, {"y", y}}; };
        // The train runs along x = 8 with y falling from 32 to 20, and stops at 24.
        const Record path{{"start", cell(32)},
                          {"slow", cell(28)},
                          {"stop", cell(kStop)},
                          {"move", cell(20)},
                          {"finish", cell(20)}};
        // The unary plus turns an enumerator into the plain int that a record takes.
        setTable(&DataHolder::trainSettings, Record{{"stationStage1", +Ruin},
                                                    {"stationStage2", +Scaffold},
                                                    {"stationStage3", +Station},
                                                    {"artikulId", +Train},
                                                    {"pathPoints", path},
                                                    {"levelMin", 3},
                                                    {"repairTime", 3},
                                                    {"arriveSpeedUpPrice", 6},
                                                    {"arriveSpeedUpPriceType", 2}});
        Record items{{"24", FarmStage::item({{"choice", "decoration"}, {"use", "crossing"}}, 8, 7)},
                     {"25", FarmStage::item({{"choice", "vehicle"}}, 3, 15)}};
        for (const char* const id : {"21", "22", "23"}) items[id] = FarmStage::building("trainStation");
        setTable(&DataHolder::artikuls, items);
        stage.load({FarmStage::object(Station, Ruin, 12, 26), FarmStage::object(Crossing, Crossing, 4, 9)});
        user.setResources(Record{{"1", 10}});
    }

    // The flag is a key of the record, not a value. The default is a key that stands for neither
    // "helpMe" nor "done".
    static Record box(int good, int count, const char* flag = "unmarked") {
        return {{"resourceId", good}, {"count", count}, {"money", 30}, {"exp", 2}, {flag, 1}};
    }
    // The box given here always gets the id 1.
    static Record visit(int arriving, int leaving, const Record& first = box(kWheat, 4)) {
        return {{"arriving", arriving}, {"leaving", leaving}, {"boxes", Record{{"1", first}}}};
    }
    void visitFriendWith(const Record& train) {
        // Another uid and the farm flag are both set before the train, which goes to the friend's
        // slot and not to the player's own.
        user.setUid(8);
        user.setIsUserFarm(false);
        user.setFriendTrain(train);
    }
    void run(int seconds) {
        for (int second = 0; second < seconds; ++second) {
            // Server time and the stage advance by one second in turn. A single jump would skip
            // the moments at which trains and windows react.
            user.setServerTime(user.getServerTime() + 1);
            stage.run(1);
        }
    }
    static TrainStationMapObject& station() { return *TrainStationMapObject::existing(); }
    // They are numbered downwards.
    static std::vector<TrainMapObject*> trains() {
        std::vector<TrainMapObject*> found;
        // Looks through the ids -1 to -99 and skips objects of other kinds, so the result is in
        // order of creation and index 0 is the oldest train still there.
        for (int id = -1; id > -100; --id) {
            if (auto* train =
                    dynamic_cast<TrainMapObject*>(MapController::instance()->getObjectFromContainer(id)))
                found.push_back(train);
        }
        return found;
    }

    ErrorLog log; // the windows miss their fonts
};

}

TEST_F(Railway, TheWindowOpensDuringTheStayAndForVisitorsOnlyToHelp) {
    // Server time starts at 1000. The first two cases show that both ends of the stay belong to
    // it: 1000 to 1001 and 999 to 1000 are open, while 1001 to 2000 and 1 to 999 are not. A
    // visitor also needs a box marked "helpMe".
    const struct {
        int arriving, leaving;
        const char* flag;
        bool own, visitor;
    } cases[] = {{1000, 1001, "helpMe", true, true},
                 {999, 1000, "done", true, false},
                 {1001, 2000, "helpMe", false, false},
                 {1, 999, "helpMe", false, false},
                 {1, 2000, "unmarked", true, false}};
    for (const auto& [arriving, leaving, flag, own, visitor] : cases) {
        const Record train = visit(arriving, leaving, box(kWheat, 4, flag));
        user.setIsUserFarm(true);
        user.setTrainData(train);
        EXPECT_EQ(TrainStation::canShowStation(), own) << arriving << flag;
        visitFriendWith(train);
        EXPECT_EQ(TrainStation::canShowStation(), visitor) << arriving << flag;
    }
}

TEST_F(Railway, TheRuinOffersItsRepairFromItsLevelAndIsInServiceWhenThatEnds) {
    // One level below the levelMin of 3, so the click must open nothing.
    setPlayer(2);
    station().onClick(nullptr);
    EXPECT_FALSE(StationBuildWindow::existing());
    setPlayer(3);
    station().onClick(nullptr);
    EXPECT_TRUE(StationBuildWindow::existing());

    user.buildStation();
    // The repair takes 3 seconds: after 2 the scaffold still stands, and after 5 in all the object
    // has become the station.
    run(2);
    EXPECT_EQ(record(Station).getArtikulId(), Scaffold);
    run(3);
    EXPECT_EQ(record(Station).getArtikulId(), Station);
}

TEST_F(Railway, TheLessonOfTheRepairIsPassedOverOnceThatHasBegun) {
    // A building time that is set means the repair has begun, so the lesson at step 73 goes
    // straight to 77 and ends.
    user.getTrainData().buildingTime = 2000;
    user.setTutorialStep(73);
    TutorialManager::instance()->start();
    EXPECT_EQ(user.getTutorialStep(), 77);
    EXPECT_FALSE(TutorialManager::instance()->isActive());
}

TEST_F(Railway, TheTrainWaitsForTheCrossingAndHoldsItUntilItIsGone) {
    CrossingController& crossing = *CrossingController::instance();
    // The train is due in 8 seconds; after the first 2 it is on the map but still hidden.
    user.updateTrainData(visit(1008, 1015));
    MapController::instance()->updateTrain();
    ASSERT_EQ(trains().size(), 1u);
    run(2);
    EXPECT_FALSE(trains()[0]->isVisible());
    crossing.retainCross();
    // Now it is 1018, three seconds past the departure at 1015. The train still stands at its
    // stop, because someone else holds the crossing.
    run(16);
    EXPECT_TRUE(trains()[0]->isVisible());
    EXPECT_EQ(trains()[0]->getObjectData()->y, kStop);

    crossing.releaseCross();
    run(3);
    // Once the crossing is free the train takes it, and keeps it closed until it has gone. If it
    // failed to let go, getIsEmpty below would stay false.
    EXPECT_FALSE(crossing.getIsOpened());
    run(6);
    EXPECT_THAT(trains(), IsEmpty());
    EXPECT_TRUE(crossing.getIsEmpty());
}

TEST_F(Railway, TheSpeedUpMovesTheWholeStay) {
    user.updateTrainData(visit(1600, 5200));
    station().onClick(nullptr);
    TrainWait::existing()->completeTrainClicked(TrainWait::existing());
    // The arrival moves from 1600 to the present 1000, so the departure moves by the same 600,
    // from 5200 to 4600, and the stay keeps its 3600 seconds.
    EXPECT_EQ(user.getTrainData().leaving, 4600);
    EXPECT_EQ(trains().at(0)->getArriving(), 1000);
    // The price of 6 is taken from 10.
    EXPECT_EQ(user.getMoneyBrilliant(), 4);
    EXPECT_THAT(takeSentCommands(), ElementsAre("speedUpTrainArrive"));
}

TEST_F(Railway, ABoxPaysOnceEvenIfTheWindowClosedBehindADialog) {
    // The box wants 11 wheat and the player has 10, so the order opens the dialog instead. The
    // train leaves at 1002, and after 3 seconds the station window has closed under it.
    user.setTrainData(visit(900, 1002, box(kWheat, 11)));
    station().onClick(nullptr);
    TrainStation::existing()->completeOrderClicked(nullptr);
    EXPECT_TRUE(NotEnoughRes::existing());
    run(3);
    EXPECT_FALSE(TrainStation::existing());

    user.setResources(Record{{"1", 30}});
    // completeBox is static and works without the window. The repeated 1 and the 2, which the
    // train does not have, must do nothing: 30 - 11 leaves 19 wheat, and the reward comes once.
    for (const int boxId : {1, 1, 2}) TrainStation::completeBox(boxId);
    EXPECT_THAT(takeSentCommands(), ElementsAre("completeTrainBoxOrder boxId=1"));
    EXPECT_EQ(user.getResourceCount(kWheat), 19);
    EXPECT_EQ(user.getMoneyGold(), 30);
    EXPECT_EQ(user.getExp(), 2);

    // The next train has a box 1 as well, but is not due before 2000. A late answer from the
    // dialog must not fill it.
    user.updateTrainData(visit(2000, 3000));
    TrainStation::completeBox(1);
    EXPECT_THAT(takeSentCommands(), IsEmpty()) << "that is a box of the next train";
}

TEST_F(Railway, AFriendsHelpLeavesTheDialogInFrontAndTheChosenBox) {
    Record train = visit(900, 2000);
    train["boxes"] = Record{{"1", box(kWheat, 4)}, {"2", box(kWheat, 5)}, {"3", box(kWheat, 11)}};
    user.setTrainData(train);
    station().onClick(nullptr);
    TrainStation& window = *TrainStation::existing();
    const auto choose = [&window](int boxId) {
        // The buttons of the boxes carry the tags 352, 353 and so on, 351 plus the box id.
        window.orderButtonClicked(window.buttonsController->getButtonByTag(351 + boxId));
    };
    // Plays the server's message that a friend has filled a box.
    const auto help = [](int boxId) {
        ServerConnection::instance()->parseTovanMessage(
            Record{{"ec", "trainBoxFriendDone"}, {"boxId", boxId}, {"helper", Record{{"uid", 8}}}});
    };
    // Box 3 wants 11 wheat, one more than there is, so this order opens the dialog.
    choose(3);
    window.completeOrderClicked(nullptr);
    // Box 1 is not the one the dialog asks about, so the dialog stays in front. Help for box 3
    // makes it pointless, and the station window is in front again.
    help(1);
    stage.run(1);
    EXPECT_EQ(WindowManager::instance()->lastStackWindow(), NotEnoughRes::existing());
    help(3);
    stage.run(1);
    EXPECT_EQ(WindowManager::instance()->lastStackWindow(), &window);

    choose(2);
    // The message refreshes the window, yet the choice of box 2 has to survive it, or the order
    // below would name another box.
    help(1);
    window.completeOrderClicked(nullptr);
    EXPECT_THAT(takeSentCommands(), ElementsAre("completeTrainBoxOrder boxId=2"));
}

TEST_F(Railway, AFriendsBoxCostsNothingWhenTheServerRefusesIt) {
    visitFriendWith(visit(900, 2000, box(kWheat, 4, "helpMe")));
    station().updateNeedHelp();
    // The icon over the station stands for a box that asks for help.
    EXPECT_TRUE(station().getSoldIcon());
    station().onClick(nullptr);
    TrainStation::completeBox(1);
    EXPECT_TRUE(LoadingCircle::existing());

    // The refusal reaches both the window and the game logic. Neither may take the wheat, pay the
    // reward or count the help, but the wait ends and the icon goes.
    TrainStation::existing()->completeBoxCallback(1, false);
    logic.completeTrainBoxResult(1, false);
    run(3);
    EXPECT_FALSE(LoadingCircle::existing());
    EXPECT_FALSE(station().getSoldIcon());
    EXPECT_EQ(user.getResourceCount(kWheat), 10);
    EXPECT_EQ(user.getMoneyGold(), 0);
    EXPECT_EQ(StatisticsManager::instance()->getStatistics("TRAIN_FRIEND_BOX_DONE", "0"), 0);
}

TEST_F(Railway, AnAnswerWithoutAStatusOnlyEndsTheWait) {
    visitFriendWith(visit(900, 2000, box(kWheat, 4, "helpMe")));
    TrainStation::completeBox(1);
    ASSERT_TRUE(LoadingCircle::existing());
    // The answer names its command and says neither yes nor no. Unlike a refusal, it leaves the
    // box asking for help.
    ServerConnection::instance()->parseTovanCommand(
        std::make_shared<NQ::NQAmfCpp>(Record{{"sq", "completeTrainFriendBoxOrder"}}));
    run(3);
    EXPECT_FALSE(LoadingCircle::existing());
    EXPECT_TRUE(user.getTrainData().isAskingForHelp());
    EXPECT_EQ(user.getResourceCount(kWheat), 10);
}

TEST_F(Railway, AFriendsTrainThatHasLeftIsNotFilled) {
    // The departure at 999 is one second in the past.
    visitFriendWith(visit(900, 999, box(kWheat, 4, "helpMe")));
    TrainStation::completeBox(1);
    EXPECT_THAT(takeSentCommands(), IsEmpty());
}

TEST_F(Railway, TheMapShowsNoPastTrainAndMovesOnlyTheOneWhoseTimeChanged) {
    MapController& map = *MapController::instance();
    // A stay that is already over puts no train on the map.
    user.updateTrainData(visit(900, 999));
    EXPECT_THAT(trains(), IsEmpty());
    user.updateTrainData(visit(999, 1001));
    user.updateTrainData(visit(5000, 6000));
    ASSERT_EQ(trains().size(), 2u) << "the next is announced while the last is still there";

    user.getTrainData().arriving = 4000;
    // The argument is the old arrival time, which tells the map which train to move; the new one
    // is read from the train data and so has to be set first. The train of 999 keeps its time.
    map.changeTrainTime(5000);
    EXPECT_EQ(trains()[0]->getArriving(), 999);
    EXPECT_EQ(trains()[1]->getArriving(), 4000);
    // At 1025 the first train has gone. The other is due at 4000 and stays hidden.
    run(25);
    ASSERT_EQ(trains().size(), 1u);
    EXPECT_FALSE(trains()[0]->isVisible());
}
