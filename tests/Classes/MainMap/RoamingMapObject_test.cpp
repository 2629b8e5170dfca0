#include "Classes/MainMap/MapObjects/RoamingMapObject.h"

#include "Classes/MainMap/MainMap.h"
#include "Classes/MainMap/MainMapModel.h"
#include "tests/support/ProducingFarm.h"

using engine::Point;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

struct Walker : RoamingMapObject {
    std::vector<Point> walls;
    std::vector<Point> steps;
    std::vector<bool> ends;
    int callbacks = 0;

    Point cell() const { return getObjectData()->getPosition(); }
    void count() { ++callbacks; }

    bool isPlaceAvailable(Point place) const override { return std::ranges::count(walls, place) == 0; }
    void onStepStart(Point offset) override {
        const Point cells = Point{offset.x / 30 - offset.y / 15, offset.x / 30 + offset.y / 15} / 2;
        if (offset != Point()) steps.push_back(cell() + cells);
    }
    void moveComplete(bool arrived) override {
        ends.push_back(arrived);
        RoamingMapObject::moveComplete(arrived);
    }
};

class Walking : public ProducingFarm {
protected:
    Walking() { BaseMapObject::mapWidth = BaseMapObject::mapHeight = 60; }

    Walker& walkerAt(int x, int y) {
        const auto data = user.createMapObjectData(false);
        data->x = x;
        data->y = y;
        Walker* const walker = engine::autoreleased(new Walker);
        walker->setObjectId(data->objectId);
        walker->placeWholeObjectAtPlaceholder(MainMapModel::instance()->getPlaceholderAtPos(x, y));
        return *walker;
    }
};

} // namespace

TEST_F(Walking, TakesTheStepThatBringsItNearest) {
    struct Case {
        const char* name;
        std::vector<Point> walls;
        Point destination;
        std::vector<Point> steps;
    };
    const Case cases[] = {
        {"there already", {}, {10, 10}, {}},
        {"straight", {}, {13, 10}, {{11, 10}, {12, 10}, {13, 10}}},
        {"around a wall", {{11, 10}}, {13, 10}, {{11, 9}, {12, 9}, {13, 10}}},
        {"out of a box",
         {{9, 9}, {9, 10}, {9, 11}, {10, 9}, {10, 11}, {11, 9}, {11, 10}, {11, 11}},
         {12, 10},
         {{11, 10}, {12, 10}}},
    };
    for (const Case& way : cases) {
        Walker& walker = walkerAt(10, 10);
        walker.walls = way.walls;
        walker.move(way.destination);
        stage.run(5);
        EXPECT_EQ(walker.steps, way.steps) << way.name;
        EXPECT_EQ(walker.cell(), way.destination) << way.name;
        EXPECT_THAT(walker.ends, ElementsAre(true)) << way.name;
        MapController::instance()->removeObjectFromMap(&walker);
        engine::drainAutoreleasePool();
    }
}

TEST_F(Walking, ACellBelongsToWhoFirstStepsTowardsIt) {
    Walker& first = walkerAt(10, 10);
    Walker& second = walkerAt(12, 10);
    first.move({11, 10});
    second.move({11, 10});
    EXPECT_THAT(second.ends, ElementsAre(false));
    EXPECT_THAT(second.steps, IsEmpty());
    EXPECT_FALSE(RoamingMapObject::isPlaceEmpty({10, 10}));
    stage.run(1);
    EXPECT_TRUE(RoamingMapObject::isPlaceEmpty({10, 10}));
}

TEST_F(Walking, DoesNotSqueezeBetweenTwoTakenCells) {
    Walker& walker = walkerAt(10, 10);
    walker.walls = {{11, 10}, {10, 11}};
    walker.move({13, 13});
    EXPECT_THAT(walker.steps, ElementsAre(testing::Ne(Point(11, 11))));
}

TEST_F(Walking, StopsBesideADestinationThatWasTakenOnItsWay) {
    Walker& walker = walkerAt(10, 10);
    walker.move({13, 10});
    walkerAt(13, 10);
    stage.run(2);
    EXPECT_EQ(walker.cell(), Point(12, 10));
    EXPECT_THAT(walker.ends, ElementsAre(true));
}

TEST_F(Walking, ANearPlaceLiesOnTheFarm) {
    Walker& walker = walkerAt(59, 0);
    walker.walls = {{58, 0}, {58, 1}};
    EXPECT_EQ(walker.getRandomNearEmptyPlace(walker.cell()), Point(59, 1));
    walkerAt(59, 1);
    EXPECT_EQ(walker.getRandomNearEmptyPlace(walker.cell()), RoamingMapObject::kNoCell);
}

TEST_F(Walking, TheMapFollowsItForOneWalk) {
    Walker& walker = walkerAt(40, 30);
    const MainMap& map = *MainMap::instance();
    walker.followObject(BoundCallCreator::create(&walker, &Walker::count));
    stage.run(0.1f);
    const Point onScreen = map.getScreenCoordsOfObject(&walker);
    walker.move({42, 30});
    stage.run(2);
    EXPECT_LT(map.getScreenCoordsOfObject(&walker).distance(onScreen), 3);

    walker.move({44, 30});
    stage.run(2);
    EXPECT_GT(map.getScreenCoordsOfObject(&walker).distance(onScreen), 20);
    EXPECT_EQ(walker.callbacks, 1);
}
