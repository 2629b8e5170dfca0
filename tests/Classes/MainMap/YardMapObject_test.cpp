#include "Classes/MainMap/MapObjects/YardMapObject.h"

#include "Classes/MainMap/MainMapModel.h"
#include "Classes/MainMap/MapObjects/YardAnimalMapObject.h"
#include "Classes/SkeletAnimation/SkeletAnimation.h"
#include "tests/support/ProducingFarm.h"

#include <set>

using engine::Point;
using testing::IsEmpty;
using testing::SizeIs;

class Yards : public ProducingFarm {
protected:
    enum Artikul { HenYard = 21, CowShed, Garden, Pond, StillPond, Hen = 31, Cow, Bee, Fish, StillFish };
    static constexpr int kId = 1;
    static constexpr Point kOrigin{30, 30};

    Yards() {
        BaseMapObject::mapWidth = BaseMapObject::mapHeight = 60;
        const auto pen = [](int kept, int side, const char* type = "") {
            return FarmStage::item(
                {{"choice", "yard"}, {"animals", List(1, kept)}, {"slotsMax", 6}, {"yardType", type}}, side,
                side);
        };
        const auto kind = [](const char* behavior, int side, int speed) {
            return FarmStage::item({{"choice", "animal"}, {"behavior", behavior}, {"speed", speed}}, side,
                                   side);
        };
        stage.load({});
        setTable(&DataHolder::artikuls, Record{{"21", pen(Hen, 6)},
                                               {"22", pen(Cow, 6)},
                                               {"23", pen(Bee, 8, "beeGarden")},
                                               {"24", pen(Fish, 10)},
                                               {"25", pen(StillFish, 10)},
                                               {"31", kind("hen", 1, 35)},
                                               {"32", kind("cow", 2, 25)},
                                               {"33", kind("bee", 1, 0)},
                                               {"34", kind("fish", 1, 30)},
                                               {"35", kind("fish", 1, 0)}});
    }

    YardMapObject& build(Artikul artikul, int animals, bool mirrored = false) {
        stage.load({});
        const auto data = user.createMapObjectData(true);
        data->setArtikul(artikul);
        data->x = data->y = 30;
        data->isFlipped = mirrored;
        data->getProducts().resize(animals);
        map.createMapObject(data);
        yard().createYard();
        user.setSiloCapacity(50);
        return yard();
    }

    // As the shop makes it.
    YardAnimalMapObject& liftNew(Artikul artikul) {
        const auto data = user.createMapObjectData(false);
        data->setArtikul(artikul);
        data->x = -14;
        data->y = 50;
        map.createMapObject(data);
        auto& lifted = *map.getObject<YardAnimalMapObject>(data->objectId);
        lifted.enableMovingMode();
        return lifted;
    }

    YardMapObject& yard() { return *map.getObject<YardMapObject>(kId); }
    YardAnimalMapObject& animal(int number) { return *yard().getAnimal(number); }
    Point cellOf(int number) { return animal(number).getObjectData()->getPosition(); }
    std::string shows(int number) { return animal(number).getAnimation()->getAnimationId(); }
    void feed(int number) { ASSERT_TRUE(logic.startProduction(kId, Wheat, number)); }

    // Until it is in the middle of a step.
    void letWalk(int number) {
        for (int i = 0; i < 1000 && shows(number) != "walk"; ++i) stage.run(0.1f);
        stage.run(0.2f);
        ASSERT_EQ(shows(number), "walk");
    }

    std::vector<Point> availableCells() {
        std::vector<Point> cells;
        for (float x = -1; x <= 10; ++x) {
            for (float y = 1; y >= -10; --y) {
                if (yard().isCellAvailable(kOrigin + Point{x, y})) cells.push_back({x, y});
            }
        }
        return cells;
    }

    MapController& map = *MapController::instance();
    ErrorLog log;
};

TEST_F(Yards, AnimalsKeepOffFenceAndShedOnAGridOfTheirSize) {
    build(HenYard, 0);
    EXPECT_EQ(availableCells(), (std::vector<Point>{{1, -4}, {2, -4}, {3, -4}, {4, -2}, {4, -3}, {4, -4}}));
    build(CowShed, 0);
    EXPECT_EQ(availableCells(), (std::vector<Point>{{1, -4}, {3, -4}}));
}

TEST_F(Yards, AnAnimalShowsItsSlotFromFeedingToHarvest) {
    build(HenYard, 2);
    EXPECT_EQ(shows(1), "hungry");
    feed(1);
    std::set<std::pair<float, float>> visited;
    for (int i = 0; i < 40; ++i) {
        stage.run(1);
        EXPECT_THAT(shows(1), testing::AnyOf("stay", "walk"));
        visited.emplace(cellOf(1).x, cellOf(1).y);
    }
    EXPECT_GT(visited.size(), 1);
    EXPECT_EQ(animal(1).getParent(), yard().getParent());

    pass(601);
    stage.run(6);
    EXPECT_EQ(shows(1), "ready");
    EXPECT_TRUE(yard().isCellAvailable(cellOf(1)));
    EXPECT_EQ(shows(2), "hungry");

    animal(1).showHarvest();
    EXPECT_EQ(shows(1), "harvest");
    stage.run(2);
    EXPECT_EQ(shows(1), "hungry");
    EXPECT_THAT(log.messages(), IsEmpty());
}

TEST_F(Yards, ACowThatIsMilkedInMidStepAndFedAtOnceWalksOn) {
    build(CowShed, 1);
    feed(1);
    letWalk(1);
    stage.run(1);
    animal(1).showHarvest();
    EXPECT_TRUE(yard().isCellAvailable(cellOf(1)));
    yard().onAnimalHarvestComplete(1);
    letWalk(1);
    stage.run(3);
    EXPECT_EQ(animal(1).getCurrentState(), YardAnimalState::Active);
}

TEST_F(Yards, AnimalsPanicWhileCarriedAndGoOnWhereTheYardLands) {
    build(HenYard, 2);
    feed(1);
    letWalk(1);
    yard().enableMovingMode();
    yard().updatePhase(1);
    yard().moveMovingPlaceholders(MainMapModel::positionOf({10, 1}));
    stage.run(6);
    EXPECT_EQ(shows(1), "active");
    EXPECT_EQ(shows(2), "active");

    yard().finishMovingModeAtPos(40, 31);
    EXPECT_TRUE(yard().isCellAvailable(cellOf(1)));
    EXPECT_TRUE(yard().isCellAvailable(cellOf(2)));
    EXPECT_EQ(shows(2), "hungry");
    letWalk(1);
    EXPECT_THAT(log.messages(), IsEmpty());
}

TEST_F(Yards, DisturbedAnimalsCalmDownByThemselves) {
    build(HenYard, 2);
    feed(1);
    yard().showDisturb();
    stage.run(2.9f);
    EXPECT_EQ(shows(1), "active");
    stage.run(2.2f);
    EXPECT_EQ(animal(1).getCurrentState(), YardAnimalState::Active);
    EXPECT_EQ(shows(2), "hungry");
}

TEST_F(Yards, ANewAnimalMovesInEvenWhenNoCellIsFree) {
    build(CowShed, 5);
    CellPlaceholder* const inside = MainMapModel::instance()->getPlaceholderAtPos(32, 28);
    EXPECT_FALSE(liftNew(Hen).canPlaceWholeObjectAtPlaceholder(inside));
    YardAnimalMapObject& cow = liftNew(Cow);
    EXPECT_FALSE(cow.canPlaceWholeObjectAtPlaceholder(MainMapModel::instance()->getPlaceholderAtPos(5, 5)));
    ASSERT_TRUE(cow.canPlaceWholeObjectAtPlaceholder(inside));

    yard().placeAnimal(cow.getObjectData(), 6);
    EXPECT_EQ(record(kId).getSlotsCount(), 6);
    EXPECT_EQ(yard().getAnimal(6), &cow);
    EXPECT_FALSE(cow.getMovingMode());
    EXPECT_TRUE(yard().isCellAvailable(cellOf(6)));
    EXPECT_FALSE(liftNew(Cow).canPlaceWholeObjectAtPlaceholder(inside)) << "it is full";
    EXPECT_THAT(log.messages(), IsEmpty());
}

TEST_F(Yards, ARemovedYardTakesItsPartsAndTheirRecordsAlong) {
    for (const bool lifted : {false, true}) {
        build(HenYard, 3);
        EXPECT_EQ(user.getObjectsCountByArtikulId(Hen), 3);
        if (lifted) yard().enableMovingMode();
        map.removeObjectFromMap(&yard());
        EXPECT_THAT(*user.getMapObjects(), IsEmpty());
        EXPECT_TRUE(MainMapModel::instance()->isPlaceholderEmptyAtPos(30, 30));
    }
    EXPECT_THAT(log.messages(), IsEmpty());
}

TEST_F(Yards, BeesKeepToFiveHivesThatTurnWithTheGarden) {
    build(Garden, 6, true);
    EXPECT_FALSE(yard().haveAnimalInSlot(6));
    EXPECT_EQ(animal(2).getPosition(), Point(-119, -124));
    EXPECT_TRUE(animal(2).getObjectData()->isFlipped);
    yard().rotateObject();
    feed(2);
    stage.run(10);
    EXPECT_EQ(animal(2).getPosition(), Point(119, -124));
    EXPECT_FALSE(animal(2).getObjectData()->isFlipped);
    EXPECT_EQ(shows(2), "stay");
    EXPECT_FALSE(build(Garden, 5).hasRoomFor(Bee));
}

TEST_F(Yards, ThePondsWaterTurnsWithIt) {
    build(Pond, 1);
    const std::vector<Point> water = availableCells();
    const Point fish = animal(1).getPosition();
    EXPECT_THAT(water, SizeIs(38));
    yard().rotateObject();
    EXPECT_EQ(animal(1).getPosition(), Point(-fish.x, fish.y));
    for (const Point cell : water) EXPECT_TRUE(yard().isCellAvailable(kOrigin + Point{9 - cell.x, cell.y}));
    yard().rotateObject();
    EXPECT_EQ(availableCells(), water);
}

TEST_F(Yards, AFishThatCanNeitherRestNorSwimWaits) {
    build(StillPond, 1);
    const auto fish = animal(1).getObjectData();
    fish->x = 35;
    fish->y = 25;
    yard().placeAnimal(fish, 1);
    feed(1);
    for (int i = 0; i < 20; ++i) {
        stage.run(1);
        EXPECT_EQ(shows(1), "walk");
    }
    EXPECT_EQ(cellOf(1), Point(35, 25));
}
