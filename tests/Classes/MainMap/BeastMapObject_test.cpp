/*
 * Lets a single rabbit loose inside a ring of rocks and runs the stage in small steps to see how
 * it roams, rests, vanishes and returns. The fixture fills the tables, loads the rocks and hands
 * back the beast which that load brings up. The tests then judge it by the cell in its object data
 * and by the id of the animation it shows.
 */
#include "Classes/MainMap/MapObjects/BeastMapObject.h"

#include "Classes/SkeletAnimation/SkeletAnimation.h"
#include "tests/support/ProducingFarm.h"

#include <set>

using engine::Point;

class Beasts : public ProducingFarm {
protected:
    enum Artikul { Rock = 1, Rabbit };

    // It comes out at or beside 10, 10, within a square of rocks that far from there.
    BeastMapObject& release(int distance) {
        stage.load({});
        BaseMapObject::mapWidth = BaseMapObject::mapHeight = 60;
        setTable(
            &DataHolder::artikuls,
            Record{{"1", FarmStage::item({{"choice", "bed"}})},
                   {"2", FarmStage::item({{"choice", "animal"}, {"behavior", "rabbit"}, {"speed", 120}})}});
        // The outer two places lie on the diagonal beside 10, 10. With a distance of 1 they are
        // corners of the ring and taken by rocks, which leaves 10, 10 as the one free place.
        const List spawns{Record{{"x", 11}, {"y", 11}}, Record{{"x", 10}, {"y", 10}},
                          Record{{"x", 9}, {"y", 9}}};
        setTable(&DataHolder::beastSettings, Record{{"rabbitCount", 1}, {"spawns", spawns}});
        List rocks;
        for (int x = -distance; x <= distance; ++x) {
            for (int y = -distance; y <= distance; ++y) {
                // Keeps the cells on the rim of the square. A distance of 4 gives 81 - 49 = 32
                // rocks with ids 2 to 33, a distance of 1 gives 8 with ids 2 to 9.
                if (std::max(std::abs(x), std::abs(y)) == distance)
                    rocks.push_back(
                        FarmStage::object(static_cast<int>(rocks.size()) + 2, Rock, 10 + x, 10 + y));
            }
        }
        stage.load(rocks);
        return *MapController::instance()->getObject<BeastMapObject>(user.getMapObjects()->begin()->first);
    }

    static Point cellOf(const BeastMapObject& beast) { return beast.getObjectData()->getPosition(); }
    static std::string shows(const BeastMapObject& beast) { return beast.getAnimation()->getAnimationId(); }

    ErrorLog log;
};

TEST_F(Beasts, WanderAndRestWithinWhatIsOpenToThem) {
    const BeastMapObject& rabbit = release(4);
    std::set<std::string> shown;
    for (int i = 0; i < 120; ++i) {
        stage.run(0.25f);
        shown.insert(shows(rabbit));
        // The area is named by its lowest x and highest y, so this spans 6 to 14 both ways, the
        // ring itself included.
        ASSERT_TRUE(RoamingMapObject::isPointInArea(cellOf(rabbit), {6, 14}, 9, 9));
    }
    EXPECT_THAT(shown, testing::IsSupersetOf({"walk", "idle"}));
    EXPECT_THAT(log.messages(), testing::IsEmpty());
}

TEST_F(Beasts, OneThatIsBoxedInWaits) {
    const BeastMapObject& rabbit = release(1);
    stage.run(10);
    EXPECT_EQ(cellOf(rabbit), Point(10, 10));
    EXPECT_EQ(shows(rabbit), "idle");
}

TEST_F(Beasts, OneThatVanishedComesBackHoweverOftenItsPlaceIsTapped) {
    BeastMapObject& rabbit = release(4);
    for (int taps = 0; taps < 500 && shows(rabbit) != "click_1"; ++taps) {
        rabbit.onClick(nullptr);
        stage.run(0.1f);
    }
    stage.run(1);
    ASSERT_FALSE(rabbit.isVisible());
    // A tap on the hidden rabbit must not keep it from returning, for which the loop below allows
    // 15 seconds.
    rabbit.onClick(nullptr);
    for (int i = 0; i < 150 && !rabbit.isVisible(); ++i) stage.run(0.1f);
    EXPECT_TRUE(rabbit.isVisible());
    EXPECT_EQ(shows(rabbit), "walk");
    EXPECT_THAT(log.messages(), testing::IsEmpty());
}
