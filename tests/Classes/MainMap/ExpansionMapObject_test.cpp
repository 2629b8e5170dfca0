/*
 * Checks the locked land of an expansion: which cells it holds, the grass and fence drawn on it,
 * and how buying, visiting, moving things, nightfall and little memory change that. The fixture
 * describes one area as a polygon and loads a farm with a wild thing inside it. Ownership is read
 * from the cells, while the fence is judged by moving the view and drawing again. The area takes
 * its state from the user at each load, so a purchase is followed by one.
 */
#include "Classes/MainMap/MapObjects/ExpansionMapObject.h"

#include "Classes/MainMap/MainMapModel.h"
#include "Classes/MainMap/MapController.h"
#include "EngineExtensions/Batch/Batch.h"
#include "tests/support/ErrorLog.h"
#include "tests/support/FarmStage.h"
#include "tests/support/Player.h"

#include <gmock/gmock.h>

class ExpansionTest : public testing::Test {
protected:
    static constexpr int kArea = 401;

    explicit ExpansionTest(int memoryInMb = 2000, int right = 13) : stage(memoryInMb) {
        const auto vertex = [](int x, int y) { return Record{{"x", x}, {"y", y}}; };
        // Both edges belong to the area: x from 10 to 13 and y from 20 to 25 make 4 * 6 = 24
        // cells, the number of grass sprites expected below.
        const List polygon{vertex(10, 20), vertex(right, 20), vertex(right, 25), vertex(10, 25)};
        setTable(&DataHolder::expansions,
                 Record{{"401",
                         Record{{"levelMin", 6}, {"resources", Record{{"177", 2}}}, {"polygon", polygon}}}});
        setTable(&DataHolder::artikuls, Record{{"1", FarmStage::building("wild")}});
        setPlayer(3);
        stage.load({FarmStage::object(1, 1, 12, 22)});
    }

    static ExpansionMapObject& area() {
        // The area is kept among the map objects under -2 and not under its expansion id 401.
        return *MapController::instance()->getObject<ExpansionMapObject>(-2);
    }
    static CellPlaceholder& cell(int x, int y) {
        return *MainMapModel::instance()->getPlaceholderAtPos(x, y);
    }
    // Looks at direct children only and gives the first batch, or null if there is none.
    static const Batch* groupIn(const engine::Node& parent) {
        for (const auto& child : parent.getChildren()) {
            if (const auto* const group = dynamic_cast<const Batch*>(child.get())) return group;
        }
        return nullptr;
    }
    // Whether the right corner of the fence shows when the view is at that cell.
    static bool isFenceSeenFrom(int x, int y) {
        BaseMapObject::screenRect = {cell(x, y).getPosition(), {10, 10}};
        // Drawing has to follow the change of the view, since it decides what is visible. A lazy
        // sprite may have no real sprite yet, hence the check for null below.
        area().drawBranch();
        const Batch& group = *groupIn(cell(13, 25));
        const engine::Sprite* const sprite = group.getLazySprites().at(0)->getSprite();
        return group.isVisible() && sprite && sprite->isVisible();
    }

    FarmStage stage;
    UserController& user = *UserController::instance();
};

TEST_F(ExpansionTest, LockedLandHoldsItsCellsEvenUnderAWildThing) {
    EXPECT_EQ(area().getExpansionResources(), (std::map<int, int>{{177, 2}}));
    // The area is anchored at its lowest x and highest y.
    EXPECT_EQ(area().getCellPlaceholder(), &cell(10, 25));
    EXPECT_EQ(area().getSelfRect(), (engine::Rect{870, 90, 300, 150}));
    EXPECT_EQ(cell(12, 22).getPlaceholderOwner(), &area());
    EXPECT_EQ(cell(13, 20).getLayerId(), 1);
    EXPECT_EQ(cell(14, 20).getPlaceholderOwner(), nullptr);
    EXPECT_EQ(groupIn(area())->getLazySprites().size(), 24);
    EXPECT_EQ(cell(10, 24).getZOrder(), MainMapModel::zOrderOf(10, 22)) << "a piece of three cells";

    EXPECT_TRUE(isFenceSeenFrom(11, 22));
    EXPECT_FALSE(isFenceSeenFrom(60, 60));
    // Looking again after the view was elsewhere shows that a hidden fence comes back.
    EXPECT_TRUE(isFenceSeenFrom(11, 22));
}

TEST_F(ExpansionTest, BoughtLandIsFreeButLockedAgainOnAFarmThatLacksIt) {
    user.addExpansion(kArea);
    stage.load({});
    EXPECT_EQ(cell(11, 22).getPlaceholderOwner(), nullptr);
    EXPECT_FALSE(isFenceSeenFrom(11, 22));

    user.setIsUserFarm(false);
    // The player's own purchase must not open the land of a farm whose owner lacks it.
    stage.load({}, true);
    EXPECT_EQ(cell(11, 22).getPlaceholderOwner(), &area());
    EXPECT_TRUE(isFenceSeenFrom(11, 22));
}

TEST_F(ExpansionTest, BoughtLandStaysBehindWhenSomethingOnItIsMoved) {
    user.addExpansion(kArea);
    // The thing stands on 10, 25, the very cell the area is anchored at, so moving it could
    // disturb the area.
    stage.load({FarmStage::object(1, 1, 10, 25)});
    const ErrorLog errors;
    BaseMapObject& thing = *MapController::instance()->getObjectFromContainer(1);
    // The first move stays on the bought land, the second leaves it.
    for (const auto& [x, y] : {std::pair(12, 22), std::pair(30, 30)}) {
        thing.enableMovingMode();
        thing.finishMovingModeAtPos(x, y);
    }
    EXPECT_THAT(errors.messages(), testing::IsEmpty());

    area().showExpansion();
    // The area takes back its anchor and its cells, and the thing moved away keeps its new one.
    EXPECT_EQ(area().getCellPlaceholder(), &cell(10, 25));
    EXPECT_EQ(cell(12, 22).getPlaceholderOwner(), &area());
    EXPECT_EQ(cell(30, 30).getPlaceholderOwner(), &thing);
}

TEST_F(ExpansionTest, NightfallDarkensItsFenceAndLeavesTheRestAsItWas) {
    static constexpr int kThing = 5;
    user.setEnvConfig(Record{{"firstNightStemp", 1000}, {"nightInterval", 100}, {"dayInterval", 100}});
    user.setIsNightShown(true);
    user.setServerTime(1150);
    stage.load({});
    // The thing is put on a fence cell, whose order and layer the switch below must leave alone.
    // Time 1150 is in the day from 1100 to 1200.
    stage.load({FarmStage::object(kThing, 1, 10, 24)});
    const int zOrder = cell(10, 24).getZOrder();
    EXPECT_TRUE(isFenceSeenFrom(11, 22));

    user.setServerTime(1200);
    MapController::instance()->switchDayNight();
    EXPECT_TRUE(isFenceSeenFrom(11, 22));
    EXPECT_THAT(groupIn(cell(13, 25))->getBatchName(), testing::HasSubstr("_night"));
    EXPECT_EQ(cell(10, 24).getZOrder(), zOrder);
    EXPECT_EQ(cell(10, 24).getLayerId(), kThing) << "beasts would walk through it";
}

class ExpansionWithAWrongCornerTest : public ExpansionTest {
protected:
    // The right edge lies far beyond the map. The area has to be cut off at the last cell, which
    // still belongs to it.
    ExpansionWithAWrongCornerTest() : ExpansionTest(2000, 268'435'455) {}
};

TEST_F(ExpansionWithAWrongCornerTest, EndsWithTheMap) {
    EXPECT_EQ(cell(MainMapModel::kLastCell, 22).getPlaceholderOwner(), &area());
}

TEST_F(ExpansionTest, LeavesNothingOnItsCells) {
    MapController::instance()->cleanupMap();
    for (int x = 10; x <= 13; ++x) {
        for (int y = 20; y <= 25; ++y)
            EXPECT_TRUE(cell(x, y).isCellEmpty() && cell(x, y).getChildren().empty());
    }
}

class ExpansionWithLittleMemoryTest : public ExpansionTest {
protected:
    // With 200 MB instead of 2000 the grass is left out, but the fence must stay to mark the
    // border.
    ExpansionWithLittleMemoryTest() : ExpansionTest(200) {}
};

TEST_F(ExpansionWithLittleMemoryTest, HasAFenceButNoGrass) {
    EXPECT_EQ(groupIn(area()), nullptr);
    EXPECT_TRUE(isFenceSeenFrom(11, 22));
}
