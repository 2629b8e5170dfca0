#include "Classes/BaseGameNode/BaseGameNode.h"
#include "Classes/GameData/MapObjectData.h"
#include "Classes/GameData/RecipeData.h"
#include "Classes/GameLogic/GameLogic.h"
#include "Classes/MainMap/ConfirmDeletion.h"
#include "Classes/MainMap/MainMap.h"
#include "Classes/MainMap/MainMapModel.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/MainMap/MapObjects/Field/GrowProgress.h"
#include "Classes/MainMap/MapObjects/Field/SowingFan/SowingButton.h"
#include "Classes/MainMap/MapObjects/Field/SowingFan/SowingFan.h"
#include "Classes/NotEnoughRes/NotEnoughRes.h"
#include "EngineExtensions/Layout/Widgets.h"
#include "NQ/NQDefine.h"
#include "engine/input/KeyDispatcher.h"
#include "tests/support/ErrorLog.h"
#include "tests/support/FarmStage.h"
#include "tests/support/Finger.h"
#include "tests/support/Player.h"
#include "tests/support/SentCommands.h"
#include "tests/support/TestFont.h"

#include <gmock/gmock.h>

using engine::Point;
using engine::Rect;
using testing::ElementsAre;

static std::string plateOf(const SowingButton& item) {
    for (const auto& child : item.getChildren()) {
        const auto* const label = dynamic_cast<HtmlLabel*>(child.get());
        if (label && label->isVisible()) return label->getString();
    }
    return "";
}

// Five beds in a row, with the ids 1 to 5. Crop n grows from one of resource n, from level n on, and yields
// two.
class SowingFanTest : public testing::Test {
protected:
    enum Artikul { Bed = 1, Bench, Stump, Tree, Yard };
    static constexpr int Wheat = 1;
    static constexpr int Axe = 20;
    static constexpr int kNow = 1000;

    SowingFanTest() {
        NQDefine::setDeviceType(MediumDevice);
        BaseGameNode::instance()->setPosition(NQDefine::getScreenCenter());
        // In place of the interface's, which tells all buttons that a new touch has begun.
        BaseGameNode::instance()->addChild(ButtonsController::create(nullptr, true, 0));
        writePictures();
        setTables();
        setPlayer(3);
        user.setServerTime(kNow);
        List farm;
        for (int id = 1; id <= 5; ++id) farm.push_back(FarmStage::object(id, Bed, xOf(id), 16));
        for (const int id : {Bench, Stump, Tree, Yard})
            farm.push_back(FarmStage::object(10 + id, id, 24 + id, 22));
        stage.load(farm);
        user.setSiloCapacity(50);
        user.setResources(Record{{"1", 10}});
        stage.run(0.2f);
        takeSentCommands();
    }

    static void writePictures() {
        FarmStage::writeSquares("Interface", 100,
                                {"item_container", "item_container_blue", "item_arrow", "brill_micro",
                                 "brill", "money_shape", "growing_bar_shape", "xp_bar_bar", "level_bar_glass",
                                 "button_accelerate", "btn_close_window", "header_base", "header_ending"});
        FarmStage::writeSquares(
            "Icons", 72, {"thing", "btn_rotate", "btn_move_to_storage", "btn_delete", "button_more_items"});
        for (const char* const font : {Font::Default, Font::Caption, Font::Description}) writeFont(font);
    }

    static void setTables() {
        setTable(&DataHolder::clientResources,
                 Record{{"900", Record{{"image", "thing"}}}, {"1", Record{{"image", "thing.png"}}}});
        Record resources{{"20", Record{{"icon", 1}, {"price", 4}, {"storageType", "barn"}}}};
        Record recipes;
        List crops;
        for (int id = 1; id <= 12; ++id) {
            const std::string key = std::to_string(id);
            resources[key] = Record{{"icon", 1}, {"price", 5}, {"storageType", "silo"}};
            recipes[key] =
                Record{{"id", id},
                       {"icon", 1},
                       {"model", 900},
                       {"levelMin", id},
                       {"harvestTime", 60},
                       {"costs", Record{{key, 1}}},
                       {"production", Record{{"resources", List{Record{{"id", id}, {"count", 2}}}}}}};
            crops.push_back(id);
        }
        setTable(&DataHolder::resources, resources);
        const NQ::NQAmfCpp table = recipes;
        RecipeData::instance()->create(&table);

        const auto entry = [](Record typeInfo, int flags, int side = 1) {
            Record item = FarmStage::item(std::move(typeInfo), side, side);
            item["flags"] = flags;
            item["tool_icon"] = 1;
            item["destructResourceId"] = Axe;
            return item;
        };
        setTable(
            &DataHolder::artikuls,
            Record{
                {"1", entry({{"choice", "bed"}, {"slotsDefault", 1}, {"recipes", crops}}, 1, 2)},
                {"2", entry({{"choice", "decoration"}, {"use", "none"}}, 1 | 2 | 8)},
                {"3", entry({{"choice", "decoration"}, {"use", "none"}}, 4)},
                {"4", entry({{"choice", "tree"}, {"slotsDefault", 1}, {"stages", List{1, 2, 3}}}, 4)},
                {"5",
                 entry({{"choice", "yard"}, {"slotsDefault", 3}, {"animals", List{2}}, {"recipes", List{2}}},
                       0)}});
        setTable(&DataHolder::settings, Record{{"water_icon", 1},
                                               {"notify_icon", 1},
                                               {"mapSize", Record{{"width", 60}, {"height", 60}}}});
    }

    static int xOf(int bed) { return 24 + 2 * bed; }
    static Point screenOf(int x, int y) {
        return MainMap::instance()->toWorld(MainMapModel::getPositionOfPlaceholder(x, y));
    }
    static Point bed(int id) { return screenOf(xOf(id), 16); }
    MapObjectDataBase& record(int id) { return *user.getMapObjectDataForObjectId(id); }

    static std::vector<SowingButton*> items() {
        return SowingFan::existing() ? SowingFan::existing()->getItems() : std::vector<SowingButton*>();
    }
    static Point placeOf(std::size_t item) { return items().at(item)->anchoredToWorld({}); }
    static std::vector<int> each(auto property) {
        std::vector<int> values;
        for (const SowingButton* const item : items()) values.push_back((item->*property)());
        return values;
    }
    static std::vector<int> tools() { return each(&SowingButton::getTool); }
    std::vector<int> crops() {
        std::vector<int> growing;
        for (int id = 1; id <= 5; ++id) growing.push_back(record(id).getProductAtSlot(1)->recipeId);
        return growing;
    }

    void tap(Point point) {
        Finger::tap(point);
        stage.run(0.6f);
    }
    void open(int objectId) {
        SowingFan::instance()->showForObject(objectId, -1);
        stage.run(0.6f);
    }
    // The finger stays down.
    void drag(std::size_t item, const std::vector<Point>& way) {
        finger.press(placeOf(item));
        for (const Point point : way) finger.moveTo(point);
    }
    void ripenAll() {
        for (int id = 1; id <= 5; ++id) GameLogic::instance()->startProduction(id, Wheat, 1);
        user.setServerTime(kNow + 60);
    }
    void longPressBench() {
        finger.press(screenOf(24 + Bench, 22));
        stage.run(0.8f);
        finger.lift();
        stage.run(0.6f);
    }
    static bool isMapFree() {
        return !MainMap::instance()->getLockMapClicking() &&
               MainMap::instance()->getLockMapScrollingTargets().empty();
    }

    FarmStage stage;
    UserController& user = *UserController::instance();
    Finger finger;
};

TEST_F(SowingFanTest, AnEmptyBedOffersTheCropsOfTheLevelWithStockOrPrice) {
    tap(bed(2));
    ASSERT_THAT(each(&SowingButton::getRecipeId), ElementsAre(1, 2, 3));
    EXPECT_EQ(plateOf(*items()[0]), "10");
    EXPECT_EQ(plateOf(*items()[1]), "  5<img=brill_micro.png batch=Interface>");
    EXPECT_LT(items()[0]->getPosition().distance({-161.8f, 117.6f}), 0.1f);
    EXPECT_LT(items()[2]->getPosition().distance({61.8f, 190.2f}), 0.1f);
    EXPECT_EQ(items()[2]->getObjectImage()->getPosition(), items()[2]->getPosition());
}

TEST_F(SowingFanTest, ATapOnASeedSowsThatBedAlone) {
    tap(bed(2));
    tap(placeOf(0));
    EXPECT_THAT(crops(), ElementsAre(0, Wheat, 0, 0, 0));
    EXPECT_EQ(SowingFan::existing(), nullptr);
    EXPECT_TRUE(isMapFree());
}

TEST_F(SowingFanTest, ATouchBesideItAndTheBackKeyCloseIt) {
    tap(bed(2));
    EXPECT_FALSE(isMapFree());
    tap({20, 20});
    EXPECT_EQ(SowingFan::existing(), nullptr);

    tap(bed(2));
    tap(bed(3));
    ASSERT_NE(SowingFan::existing(), nullptr);
    EXPECT_EQ(SowingFan::existing()->getCurrentObjectId(), 3);
    EXPECT_TRUE(engine::KeyDispatcher::instance().dispatchBack());
    EXPECT_EQ(SowingFan::existing(), nullptr);
    EXPECT_TRUE(isMapFree());
}

TEST_F(SowingFanTest, TheBackKeyClosesItWithThePopupThatOpenedBesideIt) {
    constexpr int yard = 10 + Yard;
    *record(yard).changeProductAtSlot(1) = {kNow + 60, Wheat};
    SowingFan::instance()->showForObject(yard, 1);
    ASSERT_TRUE(SowingFan::existing() && GrowProgress::existing());
    EXPECT_TRUE(engine::KeyDispatcher::instance().dispatchBack());
    EXPECT_FALSE(SowingFan::existing() || GrowProgress::existing());
}

TEST_F(SowingFanTest, AQuickStrokeLeavesOutNoBedAndKeepsCount) {
    tap(bed(1));
    const Point mapPlace = MainMap::instance()->getPosition();
    drag(0, {bed(1), bed(4)});
    EXPECT_THAT(crops(), ElementsAre(Wheat, Wheat, Wheat, Wheat, 0));
    EXPECT_EQ(plateOf(*items().at(0)), "6");
    EXPECT_LT(placeOf(0).distance(bed(4)), 0.1f);
    finger.lift();
    EXPECT_EQ(SowingFan::existing(), nullptr);
    EXPECT_EQ(MainMap::instance()->getPosition(), mapPlace);
}

TEST_F(SowingFanTest, AShakyTapIsATapAndASlowStrokeIsAStroke) {
    tap(bed(4));
    drag(0, {placeOf(0) + Point{4, 3}});
    finger.lift();
    EXPECT_THAT(crops(), ElementsAre(0, 0, 0, Wheat, 0));

    stage.run(0.6f);
    tap(bed(1));
    Point place = placeOf(0);
    finger.press(place);
    for (const Point target : {bed(1), bed(2)}) {
        const Point way = target - place;
        const int steps = static_cast<int>(way.length());
        for (int step = 1; step <= steps; ++step)
            finger.moveTo(place + way * (static_cast<float>(step) / static_cast<float>(steps)));
        place = target;
    }
    EXPECT_THAT(crops(), ElementsAre(Wheat, Wheat, 0, Wheat, 0));
    EXPECT_LT(placeOf(0).distance(bed(2)), 0.1f) << "it stays under the finger";
}

TEST_F(SowingFanTest, AStrokeReachesTheBedOnWhoseEdgeItEnds) {
    tap(bed(1));
    const Point edge = bed(2).midpoint(screenOf(xOf(2) - 1, 16));
    drag(0, {edge - Point{8, -4}, edge + Point{4, -2}});
    finger.lift();
    EXPECT_THAT(crops(), ElementsAre(Wheat, Wheat, 0, 0, 0));
}

TEST_F(SowingFanTest, AnItemThatIsCaughtEarlyClicksNothingBelowIt) {
    Finger::tap(bed(2));
    stage.run(0.15f);
    MainMap& map = *MainMap::instance();
    map.cancelMoving();
    map.setPosition(map.getPosition() + (placeOf(0) - bed(5)) / map.getMapScale());
    drag(0, {bed(2)});
    stage.run(0.3f);
    finger.lift();
    EXPECT_EQ(record(2).getProductAtSlot(1)->recipeId, Wheat);
    EXPECT_EQ(SowingFan::existing(), nullptr);
}

TEST_F(SowingFanTest, ASecondFingerDoesNotDisturbAStroke) {
    tap(bed(1));
    drag(0, {bed(1)});
    Finger other(1);
    other.press(bed(5));
    other.moveTo(bed(4));
    other.lift();
    finger.moveTo(bed(2));
    EXPECT_THAT(crops(), ElementsAre(Wheat, Wheat, 0, 0, 0));
}

TEST_F(SowingFanTest, TheLastSeedClosesItInTheMiddleOfAStroke) {
    user.setResources(Record{{"1", 3}});
    tap(bed(1));
    drag(0, {bed(1), bed(5)});
    EXPECT_THAT(crops(), ElementsAre(Wheat, Wheat, Wheat, 0, 0));
    EXPECT_EQ(SowingFan::existing(), nullptr);
    stage.run(0.1f);
    finger.moveTo(bed(4));
    finger.lift();
    EXPECT_EQ(SowingFan::existing(), nullptr);
    EXPECT_EQ(NotEnoughRes::existing(), nullptr);
    EXPECT_TRUE(isMapFree());
}

TEST_F(SowingFanTest, WithoutSeedsTheDialogOpensInItsPlace) {
    tap(bed(1));
    drag(1, {bed(1), bed(5)});
    EXPECT_NE(NotEnoughRes::existing(), nullptr);
    EXPECT_EQ(SowingFan::existing(), nullptr);
    EXPECT_THAT(crops(), testing::Each(0));
}

TEST_F(SowingFanTest, AStrokeHarvestsAsLongAsTheSiloHasRoom) {
    ripenAll();
    user.setSiloCapacity(11);
    tap(bed(1));
    ASSERT_THAT(tools(), ElementsAre(ToolHarvest));
    EXPECT_EQ(plateOf(*items()[0]), "");
    drag(0, {bed(1), bed(5)});
    EXPECT_THAT(crops(), ElementsAre(0, 0, 0, Wheat, Wheat));
    EXPECT_EQ(user.getResourceCount(Wheat), 11);
    EXPECT_NE(SowingFan::existing(), nullptr);
}

TEST_F(SowingFanTest, AGrowingBedGetsThePopupInstead) {
    GameLogic::instance()->startProduction(2, Wheat, 1);
    tap(bed(2));
    EXPECT_EQ(SowingFan::existing(), nullptr);
    EXPECT_NE(GrowProgress::existing(), nullptr);
    EXPECT_TRUE(isMapFree());
}

TEST_F(SowingFanTest, PagesTurnOnlyBeyondTenCropsAndWrapAround) {
    setPlayer(10);
    open(2);
    EXPECT_THAT(tools(), testing::AllOf(testing::SizeIs(10), testing::Each(ToolSow)));

    setPlayer(12);
    open(2);
    const std::vector<int> firstPage{0, 1, 2, 3, 4, 5, 6, 7, 8, 9};
    EXPECT_EQ(each(&SowingButton::getRecipeId), firstPage);
    drag(0, {placeOf(0) + Point{10, 0}});
    finger.lift();
    EXPECT_THAT(each(&SowingButton::getRecipeId), ElementsAre(0, 10, 11, 12)) << "it is never dragged";
    tap(placeOf(0));
    EXPECT_EQ(each(&SowingButton::getRecipeId), firstPage);
}

TEST_F(SowingFanTest, AtEveryEdgeItStaysOnTheScreenAndTheBedComesUnderIt) {
    setPlayer(12);
    MainMap& map = *MainMap::instance();
    map.setGameFieldBounds({9000, 9000}, {-9000, -9000});
    const Rect screen(-0.1f, -0.1f, NQDefine::width() + 0.2f, NQDefine::height() + 0.2f);
    for (const Point part : {Point{0, 0}, {1, 0}, {0, 1}, {1, 1}, {0.5f, 0.9f}, {0.9f, 0.5f}}) {
        map.moveMapToDistance(
            (Point{part.x * screen.maxX(), part.y * screen.maxY()} - bed(2)) / map.getMapScale(), 0);
        stage.run(0.1f);
        open(2);
        for (std::size_t i = 0; i < items().size(); ++i) {
            const float half = 50 * SowingFan::existing()->getScale();
            EXPECT_TRUE(screen.contains(placeOf(i) - Point{half, half}) &&
                        screen.contains(placeOf(i) + Point{half, half}));
        }
        const Rect picture = MapController::instance()->getObjectFromContainer(2)->getSelfRect();
        const Point middle = map.toWorld(picture.origin.midpoint({picture.maxX(), picture.maxY()}));
        EXPECT_LT(SowingFan::existing()->toWorld({}).distance(middle), 1);
    }
}

TEST_F(SowingFanTest, TheUniqueToolIsTheOnlyOneOffered) {
    SowingFan::uniqueTool = ToolHarvest;
    open(1);
    EXPECT_EQ(SowingFan::existing(), nullptr);
    SowingFan::uniqueTool = ToolPutAway;
    longPressBench();
    EXPECT_THAT(tools(), ElementsAre(ToolPutAway));
}

TEST_F(SowingFanTest, OtherKindsOfObjectsGetTheirOwnTools) {
    open(10 + Stump);
    ASSERT_THAT(tools(), ElementsAre(ToolDestroy));
    EXPECT_THAT(plateOf(*items()[0]), testing::StartsWith("  4<"));
    open(10 + Yard);
    EXPECT_THAT(plateOf(*items().at(0)), testing::StartsWith("  15<")) << "feed for three";
    open(10 + Bench);
    EXPECT_EQ(SowingFan::existing(), nullptr);
    open(77);
    EXPECT_EQ(SowingFan::existing(), nullptr);

    MapObjectDataBase& tree = record(10 + Tree);
    *tree.changeProductAtSlot(1) = {kNow - 1, 2};
    open(10 + Tree);
    EXPECT_THAT(tools(), ElementsAre(ToolHarvest));
    *tree.changeProductAtSlot(1) = {};
    open(10 + Tree);
    EXPECT_THAT(tools(), ElementsAre(ToolDestroy, ToolAskWater));
    tree.needsHelp = true;
    open(10 + Tree);
    EXPECT_THAT(tools(), ElementsAre(ToolDestroy, ToolPostHelp));
    tree.helperUid = 8;
    tree.helpUsed = true;
    open(10 + Tree);
    EXPECT_THAT(tools(), ElementsAre(ToolDestroy));
}

TEST_F(SowingFanTest, AfterALongPressAnObjectIsTurnedAndPutAway) {
    longPressBench();
    ASSERT_THAT(tools(), ElementsAre(ToolPutAway, ToolDelete, ToolRotate));
    tap(placeOf(2));
    EXPECT_TRUE(record(10 + Bench).isFlipped);

    drag(0, {{20, 20}});
    finger.lift();
    EXPECT_TRUE(user.getStoredObjects().empty()) << "the finger slid off";

    const ErrorLog errors;
    tap(placeOf(0));
    EXPECT_THAT(takeSentCommands(), ElementsAre("moveObjectToStorage objectId=12"));
    EXPECT_EQ(user.getStoredObjects().at(Bench), 1);
    EXPECT_FALSE(MapController::instance()->haveObjectInContainer(10 + Bench));
    tap(bed(1));
    EXPECT_THAT(tools(), testing::Contains(ToolSow));
    EXPECT_THAT(errors.messages(), testing::IsEmpty());
}

TEST_F(SowingFanTest, WhatIsThrownAwayIsAskedForAndNoLongerBeingMoved) {
    longPressBench();
    tap(placeOf(1));
    EXPECT_THAT(takeSentCommands(), ElementsAre("moveObject objectId=12 rotate=0 x=26 y=22"));
    ASSERT_TRUE(ConfirmDeletion::existing());
    ConfirmDeletion::existing()->onYes(nullptr);
    stage.run(1);
    const ErrorLog errors;
    EXPECT_THAT(takeSentCommands(), ElementsAre("removeObject objectId=12"));
    EXPECT_EQ(user.getMapObjectDataForObjectId(10 + Bench), nullptr);
    tap(bed(1));
    EXPECT_THAT(tools(), testing::Contains(ToolSow));
    EXPECT_THAT(errors.messages(), testing::IsEmpty());
}

TEST_F(SowingFanTest, BedsMayLeaveTheMapWhileItIsOpenAndAfterwards) {
    tap(bed(1));
    MapController& map = *MapController::instance();
    map.removeObjectFromMap(map.getObjectFromContainer(2));
    stage.run(0.1f);
    drag(0, {bed(1), bed(3)});
    finger.lift();
    EXPECT_EQ(user.getResourceCount(Wheat), 8);
    stage.run(0.1f);
    map.cleanupMap();
}
