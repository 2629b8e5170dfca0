/*
 * Loads farms from records and checks what MapController puts on the map, keeps, moves and
 * replaces. The catalogue is set up first; a load then turns the records held by UserController
 * into live objects, in steps, and the controller finds them by id in its container. Many tests
 * compare the two sides through a census of live objects by catalogue item. When a farm is loaded
 * over another, objects that suit the new records are taken over instead of made anew. Work that
 * is put off, such as a replacement, needs the stage to run.
 */
#include "Classes/MainMap/MapController.h"

#include "Classes/GameData/MapObjectData.h"
#include "Classes/LoadingScreen/ProgressDispatcher.h"
#include "Classes/MainMap/MainMap.h"
#include "Classes/MainMap/MainMapModel.h"
#include "Classes/MainMap/MapObjects/BarnMapObject.h"
#include "Classes/MainMap/MapObjects/CarMapObject.h"
#include "Classes/MainMap/MapObjects/CourierBoxMapObject.h"
#include "Classes/MainMap/MapObjects/HouseMapObject.h"
#include "Classes/MainMap/MapObjects/NewspaperMapObject.h"
#include "Classes/Network/ServerConnection.h"
#include "Classes/SkeletAnimation/SkeletAnimation.h"
#include "tests/support/ErrorLog.h"
#include "tests/support/FarmStage.h"
#include "tests/support/Player.h"
#include "tests/support/SentCommands.h"

#include <gmock/gmock.h>

#include <algorithm>
#include <functional>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// The values are the catalogue ids, counted from 1, and one stands in an expected text:
// WithoutModel is the artikulId = 17 of a message below. A new item therefore goes at the end.
enum Item {
    Bush = 1,
    House,
    Barn,
    BarnWithoutSkills,
    Newspaper,
    CourierBox,
    Ruin,
    Scaffold,
    Station,
    Mine,
    Car,
    Rabbit,
    Racoon,
    Bird,
    Bat,
    WithoutUse,
    WithoutModel,
    Dragon
};

class MapControllerTest : public testing::Test {
protected:
    static constexpr int kNight = 1000; // a server time; day breaks 100 s later

    MapControllerTest() {
        const auto building = [](const char* use) { return FarmStage::building(use); };
        const auto animal = [](const char* behavior) {
            return FarmStage::item({{"choice", "animal"}, {"behavior", behavior}});
        };
        const std::map<int, Record> items{
            {Bush, building("decor")},
            {House, building("house")},
            {Barn, FarmStage::building("barn", {{"storageBarnCapacity", 50}})},
            {BarnWithoutSkills, building("barn")},
            {Newspaper, building("newspaper")},
            {CourierBox, building("courier")},
            {Ruin, building("trainStation")},
            {Scaffold, building("trainStation")},
            {Station, building("trainStation")},
            {Mine, building("mine")},
            {Car, FarmStage::item({{"choice", "vehicle"}})},
            {Rabbit, animal("rabbit")},
            {Racoon, animal("racoon")},
            {Bird, animal("bird")},
            {Bat, animal("bat")},
            {WithoutUse, FarmStage::item({{"choice", "decoration"}})},
            {WithoutModel, Record{{"typeInfo", Record{{"choice", "bed"}}}}},
            {Dragon, animal("dragon")},
        };
        Record catalogue;
        for (const auto& [id, item] : items) catalogue[std::to_string(id)] = item;
        setTable(&DataHolder::artikuls, catalogue);
        // The plus turns the enumerator into a plain int for the record.
        setTable(&DataHolder::trainSettings, Record{{"stationStage1", +Ruin},
                                                    {"stationStage2", +Scaffold},
                                                    {"stationStage3", +Station},
                                                    {"repairTime", 60}});
        setPlayer(10);
        user.setEnvConfig(Record{{"firstNightStemp", kNight}, {"nightInterval", 100}, {"dayInterval", 100}});
        user.setIsNightShown(true);
        // Night lasts from 1000 to 1100 and day until 1200, so tests begin at 1150, in the middle
        // of a day.
        user.setServerTime(kNight + 150);
    }

    static Record object(int id, Item item, int x = 0, int y = 0) {
        return FarmStage::object(id, item, x, y);
    }
    static Record bushes(int count) {
        Record objects;
        for (int id = 1; id <= count; ++id) objects[std::to_string(id)] = object(id, Bush, id, 5);
        return objects;
    }
    static BaseMapObject* ownerOf(int x, int y) {
        return MainMapModel::instance()->getPlaceholderAtPos(x, y)->getPlaceholderOwner();
    }

    BaseMapObject* live(int id) { return map.getObjectFromContainer(id); }
    MapController::RecordPtr record(int id) { return user.getMapObjectDataForObjectId(id); }
    // How many objects are on the map, by catalogue item.
    std::map<int, int> census() {
        std::map<int, int> counts;
        // Walks the records and counts those that have a live object, so a record that could not
        // be made into one is left out.
        for (const auto& [id, data] : *user.getMapObjects()) {
            if (live(id)) ++counts[data->getArtikulId()];
        }
        return counts;
    }
    void lift(int id) {
        MainMap::instance()->setClickedObject(live(id));
        MainMap::instance()->processLongPressAction();
    }
    void letNightFall() {
        // The time must be set first: switchDayNight goes by it and changes nothing while it is
        // still day.
        user.setServerTime(kNight + 200);
        map.switchDayNight();
    }

    // Comes first, so that the stage stands before the instances below are fetched.
    FarmStage stage;
    UserController& user = *UserController::instance();
    MapController& map = *MapController::instance();
};

using Census = std::map<int, int>;

}

TEST_F(MapControllerTest, MakesTwentyObjectsInAStepAndFillsTheRestOfTheBar) {
    ProgressProtocol bar;
    bar.setLoadingProgress(0.5f);
    user.setMapObjects(bushes(50), false);
    EXPECT_EQ(census()[Bush], 20);
    // Twenty of fifty objects fill 20 / 50 of the half that was left: 0.5 + 0.2.
    EXPECT_FLOAT_EQ(bar.getLoadingProgress(), 0.7f);
    EXPECT_TRUE(MainMap::instance()->getAreMapObjectsDisabled());

    user.removeMapObjectData(21); // the very record that is next
    stage.finishLoading();
    EXPECT_EQ(census()[Bush], 49);
    // The tolerance leaves room for the share of the removed record, 0.5 / 50 = 0.01.
    EXPECT_NEAR(bar.getLoadingProgress(), 1, 0.02);
    EXPECT_FALSE(map.getIsGameLoading());
    EXPECT_FALSE(MainMap::instance()->getAreMapObjectsDisabled());

    user.setMapObjects(bushes(65), false);
    // Only 65 - 49 = 16 are new, which is within one step of twenty.
    EXPECT_EQ(census()[Bush], 65) << "those that are there don't count";
}

TEST_F(MapControllerTest, ABrokenLoadKeepsWhatItMadeAndNeverEnds) {
    user.setMapObjects(bushes(50), false);
    map.breakLoading();
    stage.run(1);
    EXPECT_EQ(census()[Bush], 20);
    EXPECT_TRUE(map.getIsGameLoading());
    EXPECT_FALSE(map.getIsMapObjectsLoadingAtCurMoment());
}

TEST_F(MapControllerTest, TheCachedFarmStandsUntilTheServerTakesItOver) {
    map.loadUserFarmFromCache();
    EXPECT_TRUE(map.getIsStartOnLoadComplete()) << "there is no cache yet";
    setTable(&DataHolder::beastSettings, Record{{"rabbitCount", 1}});
    map.saveUserFarmInCache(bushes(2));
    map.loadUserFarmFromCache();
    stage.run(1);
    // No rabbit yet: the cached farm shows its records alone, and the animal comes with the farm
    // that the server sends.
    EXPECT_EQ(census(), (Census{{Bush, 2}}));
    EXPECT_TRUE(map.getIsGameLoading());

    const engine::WeakRef<BaseMapObject> cached = live(1);
    map.setIsStartOnLoadComplete(true);
    stage.load({object(1, Bush, 1, 5), object(3, House)});
    EXPECT_EQ(census(), (Census{{Bush, 1}, {House, 1}, {Rabbit, 1}}));
    // Bush 1 is in both farms, so its object is taken over, while bush 2 goes with its record.
    EXPECT_NE(cached.get(), nullptr);
}

TEST_F(MapControllerTest, BadRecordsAreReportedAndDoNotStopTheLoad) {
    // Done before the log is opened, so that the log holds messages of the second load alone.
    stage.load({});
    const ErrorLog errors;
    stage.load({object(1, WithoutUse), object(2, WithoutModel), object(3, Dragon), FarmStage::object(4, 77),
                object(5, Bush, 102, 0), object(6, BarnWithoutSkills)});
    // An expected text needs a message of its own, so the unknown type must be reported twice, for
    // records 1 and 3. Further messages are allowed. Record 5 lies in column 102, just outside the
    // grid, and makes no object either.
    EXPECT_THAT(
        errors.messages(),
        testing::IsSupersetOf({"Unknown map object type", "animation not set for objectId = 2 artikulId = 17",
                               "Unknown map object type", "artikul for object id 77 not found!"}));
    EXPECT_EQ(census(), (Census{{BarnWithoutSkills, 1}}));
    EXPECT_EQ(map.getBarn(), nullptr);
    EXPECT_EQ(user.getMapObjects()->size(), 6);
    EXPECT_FALSE(map.getIsGameLoading());
}

TEST_F(MapControllerTest, NightfallLeavesTheFarmAsItIsAndExchangesTheAnimals) {
    setTable(&DataHolder::beastSettings, Record{{"rabbitCount", 3}, {"birdCount", 2}});
    setTable(&DataHolder::ordersSettings, Record{{"carArtikulId", +Car}, {"levelMin", 1}});
    stage.load({object(1, Barn, 5, 5), object(2, Bush, 60, 5)});
    EXPECT_EQ(census(), (Census{{Barn, 1}, {Bush, 1}, {Car, 1}, {Rabbit, 3}, {Bird, 2}}));
    const std::vector<BaseMapObject*> byDay{live(1), live(2), map.getCar()};
    map.switchDayNight();
    EXPECT_EQ(census()[Rabbit], 3) << "it is still day";

    letNightFall();
    // The exchange is complete when switchDayNight returns, without a new load, and the objects
    // seen by day are still the same ones.
    EXPECT_FALSE(map.getIsGameLoading());
    EXPECT_EQ(census(), (Census{{Barn, 1}, {Bush, 1}, {Car, 1}, {Racoon, 1}, {Bat, 2}}));
    EXPECT_EQ((std::vector<BaseMapObject*>{live(1), live(2), map.getCar()}), byDay);
}

TEST_F(MapControllerTest, WhatStandsOutOfSightAlsoFollowsTheTimeOfDay) {
    user.setMapObjects(bushes(2), false);
    stage.finishLoading();
    const auto picture = [&] {
        return dynamic_cast<AnimatedMapObject&>(*live(1)).getAnimation()->getBatch()->getBatchName();
    };
    letNightFall();
    stage.run(0.1f);
    EXPECT_THAT(picture(), testing::HasSubstr("_night"));
    // 1200 + 100 = 1300, when the second night ends.
    user.setServerTime(user.getServerTime() + 100);
    map.switchDayNight();
    stage.run(0.1f);
    EXPECT_THAT(picture(), testing::Not(testing::HasSubstr("_night")));
}

TEST_F(MapControllerTest, WhatIsCarriedFromTheShopAtNightfallIsNoGift) {
    stage.load({object(1, Bush, 5, 5)});
    record(1)->setIsPlaced(false);
    lift(1);
    letNightFall();
    stage.finishLoading();
    // An object that was never placed is not the player's yet, so neither its record nor the
    // object may remain.
    EXPECT_EQ(record(1), nullptr);
    EXPECT_EQ(ownerOf(5, 5), nullptr);
}

TEST_F(MapControllerTest, WhatIsLiftedWhenThePlayerIsCalledAwayStaysWhereItMayStand) {
    BaseMapObject::mapWidth = BaseMapObject::mapHeight = 60;
    const List farm{object(1, Bush, 5, 5), object(2, House, 9, 5)};
    const std::pair<const char*, std::function<void()>> calls[] = {
        {"night or day",
         [&] {
             user.setServerTime(user.getServerTime() + 100);
             map.switchDayNight();
             stage.finishLoading();
         }},
        {"a record that knows nothing of it",
         [&] {
             // These records still have the bush at (5, 5); the place where it was put down must
             // win over that.
             const Record reply{{"sq", "getMyInfo"}, {"uniqid", "1;1"}, {"user", Record{{"objects", farm}}}};
             ServerConnection::instance()->parseTovanCommand(std::make_shared<NQ::NQAmfCpp>(reply));
             stage.finishLoading();
         }},
        {"a visit",
         [&] {
             user.setIsUserFarm(false);
             stage.load({}, true);
         }},
    };
    // From (5, 5), a shift by 2 reaches the free cell (7, 5) and one by 4 the house at (9, 5).
    // Where the cell is free, the bush stays there turned and moveObject is sent once; otherwise
    // it goes back as it was and no such command is sent.
    for (const auto& [what, callAway] : calls) {
        for (const bool isFree : {true, false}) {
            // Brings the player home again after a round with the visit.
            user.setIsUserFarm(true);
            stage.load(farm);
            record(1)->artikulFlags = 1;
            lift(1);
            live(1)->rotateObject();
            live(1)->moveMovingPlaceholders(MainMapModel::positionOf({isFree ? 2.0f : 4.0f, 0}));
            // Empties the list, so that the count below sees what callAway sends.
            takeSentCommands();
            callAway();
            // During a visit the player's own records are the saved ones.
            const auto& records = user.getIsUserFarm() ? user.getMapObjects() : user.getSavedMapObjects();
            EXPECT_EQ(records->at(1)->x, isFree ? 7 : 5) << what;
            EXPECT_EQ(records->at(1)->isFlipped, isFree) << what;
            EXPECT_EQ(std::ranges::count(takeSentCommands(), "moveObject objectId=1 rotate=1 x=7 y=5"),
                      isFree)
                << what;
        }
    }
}

TEST_F(MapControllerTest, OnlyAnotherFarmOpensInItsMiddle) {
    const List farm{object(1, Bush)};
    MainMap& view = *MainMap::instance();
    stage.load(farm);
    const engine::Point middle = view.getPosition();
    view.moveMapToDistance({-500, 0}, 0);
    stage.run(0.1f);
    const engine::Point scrolled = view.getPosition();
    ASSERT_NE(scrolled, middle);
    stage.load(farm);
    EXPECT_EQ(view.getPosition(), scrolled);
    // A changed uid is what makes it another farm; the records are the same.
    user.setUid(user.getUid() + 1);
    stage.load(farm);
    EXPECT_EQ(view.getPosition(), middle);
}

TEST_F(MapControllerTest, TheCarComesAtItsLevelAndOnlyToTheOwnFarm) {
    setTable(&DataHolder::ordersSettings,
             Record{{"levelMin", 11}, {"carArtikulId", +Car}, {"carStayX", 26}, {"carStayY", 12}});
    stage.load({});
    EXPECT_FALSE(map.isCarStayEmpty());
    setPlayer(11);
    user.newOrder(1, Record{{"customer", 1}});
    user.newOrder(2, Record{{"customer", 1}});
    EXPECT_EQ(census(), (Census{{Car, 1}}));
    EXPECT_TRUE(map.isCarStayEmpty());
    EXPECT_EQ(map.getCar()->getCellPlaceholder(), MainMapModel::instance()->getPlaceholderAtPos(26, 12));

    user.setIsUserFarm(false);
    stage.load({}, true);
    EXPECT_EQ(map.getCar(), nullptr);
}

TEST_F(MapControllerTest, TheContainerKeepsTheFirstObjectOfAnId) {
    stage.load({object(1, Bush)});
    BaseMapObject* const first = live(1);
    const auto other = engine::makeRef<BaseMapObject>();
    const ErrorLog errors;
    // Refused without a message, as this very object is already there; the four messages belong to
    // the four calls after it.
    EXPECT_FALSE(map.addObjectInContainer(first));
    EXPECT_FALSE(map.addObjectInContainer(other.get()));
    other->setObjectId(1);
    EXPECT_FALSE(map.addObjectInContainer(other.get()));
    other->setObjectId(2);
    EXPECT_FALSE(map.removeObjectFromContainer(other.get()));
    map.removeObjectFromMap(other.get());
    EXPECT_EQ(live(1), first);
    EXPECT_THAT(errors.messages(),
                ElementsAre("adding incorrect object", "replace elment while adding object",
                            "removing object not found", "objectData not set for map object"));

    // Takes the record away and frees the cell along with the object.
    map.removeObjectFromMap(first);
    EXPECT_THAT(*user.getMapObjects(), IsEmpty());
    EXPECT_EQ(ownerOf(0, 0), nullptr);
}

TEST_F(MapControllerTest, BuildingsFollowToTheIdsAndPlacesOfAnotherFarm) {
    stage.load(
        {object(1, House, 1, 1), object(2, CourierBox, 2, 2), object(3, Newspaper, 3, 3), object(4, Barn)});
    const BaseMapObject* const house = map.getHouse();
    const BaseMapObject* const box = map.getCourierBox();
    const BaseMapObject* const newspaper = map.getNewspaper();
    const engine::Ref<BarnMapObject> barn = map.getBarn();
    ASSERT_TRUE(house && box && newspaper && barn);

    // Each takes the id that the next one had.
    stage.load({object(2, House, 8, 9), object(3, CourierBox, 2, 2), object(1, Newspaper, 3, 3)}, true);
    EXPECT_EQ(map.getHouse(), house);
    EXPECT_EQ(map.getCourierBox(), box);
    EXPECT_EQ(map.getNewspaper(), newspaper);
    EXPECT_EQ(map.getBarn(), nullptr) << "though it is still alive";
    EXPECT_EQ(ownerOf(8, 9), house);
    EXPECT_EQ(ownerOf(1, 1), nullptr);
    // The player's own record 1 is kept aside and not overwritten by the newspaper of the other
    // farm.
    EXPECT_EQ(user.getSavedMapObjects()->at(1)->x, 1);
}

TEST_F(MapControllerTest, MovesAnObjectWithItsRecord) {
    stage.load({object(1, Barn, 7, 7)});
    map.changeObjectPosition(record(1), {3.9f, -2.5f}, true);
    // Fractions are cut off towards zero, so -2.5 becomes -2 and not -3.
    EXPECT_EQ(record(1)->getPosition(), (engine::Point{3, -2}));
    EXPECT_TRUE(record(1)->isFlipped);
    EXPECT_EQ(ownerOf(7, 7), nullptr);
    ASSERT_NE(map.getBarn(), nullptr);
    EXPECT_EQ(ownerOf(3, -2), map.getBarn());
}

TEST_F(MapControllerTest, TheStationShowsTheStageOfItsBuilding) {
    const int now = user.getServerTime();
    const struct {
        int arriving, buildingTime;
        Item item;
    } cases[] = {{0, now + 1, Scaffold}, {0, now, Station}, {5, 0, Station}, {0, 0, Ruin}};
    // The record says Ruin in all four cases and the train data decide: a building time still
    // ahead gives the scaffold, one that has come or a train arriving gives the station, and two
    // zeros leave the ruin.
    for (const auto& [arriving, buildingTime, item] : cases) {
        user.setTrainData(Record{{"arriving", arriving}, {"buildingTime", buildingTime}});
        stage.load({object(1, Ruin)});
        EXPECT_EQ(census(), (Census{{item, 1}}));
    }

    user.buildStation();
    // The old object goes at once, the new one comes when the stage runs.
    EXPECT_THAT(census(), IsEmpty());
    stage.run(0.2f);
    EXPECT_EQ(census(), (Census{{Scaffold, 1}}));
    const BaseMapObject* const scaffold = live(1);
    map.setStationStage();
    EXPECT_EQ(live(1), scaffold);
}

TEST_F(MapControllerTest, AReplacementDoesNotOutliveItsFarm) {
    stage.load({object(1, Bush, 4, 4)});
    map.swapObjectArtikul(record(1), House);
    // Loaded while the house for (4, 4) is still pending; it must not appear on the new farm.
    stage.load({object(2, Bush, 6, 6)});
    stage.run(0.2f);
    map.swapObjectArtikul(record(2), House);
    letNightFall();
    stage.run(0.2f);
    // Nightfall during the second swap must neither double the house nor lose it, so the cell has
    // one child.
    EXPECT_EQ(MainMapModel::instance()->getPlaceholderAtPos(6, 6)->getChildren().count(), 1);
    EXPECT_EQ(ownerOf(6, 6), map.getHouse());
    EXPECT_EQ(ownerOf(4, 4), nullptr);
}

TEST_F(MapControllerTest, TheMineKeepsItsPlaceInTheOrderOfDrawing) {
    stage.load({object(1, Mine, 60, 3)});
    EXPECT_EQ(live(1)->getCellPlaceholder()->getZOrder(), 320);
}
