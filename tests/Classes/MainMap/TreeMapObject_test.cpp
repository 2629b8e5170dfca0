#include "Classes/MainMap/CellPlaceholder/CellPlaceholder.h"
#include "Classes/MainMap/MapObjects/TreeMapObject.h"
#include "Classes/SkeletAnimation/SkeletAnimation.h"
#include "tests/support/ProducingFarm.h"

using testing::ElementsAre;
using testing::IsEmpty;

// The tree has a third stage here, which takes 600 seconds.
class TreeMapObjectTest : public ProducingFarm {
protected:
    static constexpr int kFriend = 9;
    static constexpr int kThirdStage = Wheat;

    TreeMapObjectTest() { setStages({int{FirstApples}, int{SecondApples}, kThirdStage}); }

    void setStages(const List& stages) {
        setTable(&DataHolder::artikuls,
                 Record{{"2", producer({{"choice", "tree"}, {"slotsDefault", 1}, {"stages", stages}})}});
        record(Tree).setArtikul(Tree);
    }
    void grow(int number) {
        record(Tree).startStage(number);
        tree().addRecipe(1);
    }
    void friendComes() {
        logic.firendHelpedMeWithTree(Record{{"objectId", int{Tree}}, {"helped", Record{{"uid", kFriend}}}});
    }

    static TreeMapObject& tree() { return *MapController::instance()->getObject<TreeMapObject>(Tree); }
    static std::string shown() { return tree().getAnimation()->getAnimationId(); }
};

TEST_F(TreeMapObjectTest, ItBearsInEachStageAndThenWithers) {
    grow(2);
    for (const auto& [seconds, phase] :
         {std::pair{99, "phase_1"}, {1, "phase_2"}, {99, "phase_2"}, {2, "phase_3"}}) {
        pass(seconds);
        EXPECT_EQ(shown(), phase);
    }
    ASSERT_TRUE(logic.harvestProduction(Tree, 1));
    tree().harvest(1, SecondApples);
    EXPECT_EQ(shown(), "harvest");
    EXPECT_EQ(tree().getFullAnimationName("idle"), "stage_2_idle") << "the third stage has none of its own";
    stage.run(1);
    EXPECT_EQ(shown(), "phase_1");

    pass(601);
    ASSERT_TRUE(logic.harvestProduction(Tree, 1));
    tree().harvest(1, kThirdStage);
    EXPECT_EQ(shown(), "wilting");
    stage.run(1);
    EXPECT_EQ(shown(), "phase_4");
}

TEST_F(TreeMapObjectTest, AHarvestBringsItsExperienceAlsoWhenTheMapGoesFirst) {
    grow(2);
    pass(201);
    ASSERT_TRUE(logic.harvestProduction(Tree, 1));
    tree().harvest(1, SecondApples);
    tree().removeFromMap();
    stage.run(4);
    EXPECT_EQ(user.getExp(), 5);
}

// The record that is about to be loaded would not know that the find was taken.
TEST_F(TreeMapObjectTest, AHarvestThatIsForgottenPaysNothingAndLeavesTheFindWaiting) {
    grow(2);
    pass(201);
    user.setResourceDrop(Record{{"resourceId", kThirdStage}, {"count", 2}});
    ASSERT_TRUE(logic.harvestProduction(Tree, 1));
    tree().harvest(1, SecondApples);
    tree().forgetHarvest();
    stage.run(4);
    EXPECT_EQ(user.getExp(), 0);
    EXPECT_TRUE(user.haveResourceDrop());
    EXPECT_EQ(shown(), "phase_1");
}

TEST_F(TreeMapObjectTest, TheOwnerAsksAndThanksOnce) {
    EXPECT_TRUE(logic.askHelpForTree(Tree));
    EXPECT_FALSE(logic.askHelpForTree(Tree));
    tree().askWater();
    EXPECT_EQ(shown(), "phase_5");
    const int children = tree().getChildren().count();
    friendComes();
    EXPECT_EQ(shown(), "phase_4");
    EXPECT_EQ(tree().getChildren().count(), children + 1);

    tree().onClick(nullptr);
    tree().onClick(nullptr); // must not break off the animation, at whose end it begins to grow
    EXPECT_EQ(tree().getChildren().count(), children);
    EXPECT_THAT(takeSentCommands(),
                ElementsAre("helpMeWithTree objectId=2", "helpMeWithTreeThankYou objectId=2"));
    EXPECT_EQ(slot(Tree), (productInfo{1600, kThirdStage}));
    stage.run(1);
    pass(300);
    EXPECT_EQ(shown(), "phase_2");
}

TEST_F(TreeMapObjectTest, AStageThatItLacksIsNotStarted) {
    setStages({int{FirstApples}, int{SecondApples}});
    record(Tree).needsHelp = true;
    friendComes();
    tree().onClick(nullptr);
    EXPECT_FALSE(record(Tree).helpUsed);
    EXPECT_THAT(takeSentCommands(), IsEmpty());

    EXPECT_TRUE(logic.restoreTree(Tree));
    EXPECT_EQ(slot(Tree), (productInfo{1200, SecondApples}));
    slot(Tree) = {1, Bread};
    EXPECT_FALSE(logic.restoreTree(Tree));
}

TEST_F(TreeMapObjectTest, HelpThatComesDuringAVisitWaitsAtHome) {
    const auto own = user.getMapObjectDataForObjectId(Tree);
    user.setIsUserFarm(false);
    stage.load({FarmStage::object(Tree, Tree, 30, 16)}, true);
    friendComes();
    EXPECT_EQ(own->helperUid, kFriend);
    EXPECT_EQ(record(Tree).helperUid, 0);
}

TEST_F(TreeMapObjectTest, AVisitorSeesHisWaterWorkUntilItIsUsedUp) {
    user.setIsUserFarm(false);
    EXPECT_TRUE(tree().ignoreClickIfNotUsersObject());
    record(Tree).needsHelp = true;
    EXPECT_FALSE(tree().ignoreClickIfNotUsersObject());

    record(Tree).helperUid = user.getSelfUid();
    tree().start();
    EXPECT_TRUE(tree().ignoreClickIfNotUsersObject());
    pass(300);
    EXPECT_EQ(shown(), "phase_2");

    slot(Tree) = {};
    record(Tree).helpUsed = true;
    tree().start();
    EXPECT_EQ(shown(), "phase_4");
}

TEST_F(TreeMapObjectTest, AFelledTreeStandsUntilItHasFallen) {
    const CellPlaceholder* const cell = tree().getCellPlaceholder();
    tree().removeTree();
    EXPECT_FALSE(user.getMapObjectDataForObjectId(Tree));
    EXPECT_FALSE(cell->isCellEmpty());
    EXPECT_EQ(cell->getPlaceholderOwner(), nullptr) << "its place is free at once";
    stage.run(1);
    EXPECT_TRUE(cell->isCellEmpty());
}
