/*
 * Shows and hides placeholders of a batch and reads the effect from the bottom row of a 4 x 2
 * screen, one letter for each pixel. A placeholder makes its sprite when it is shown and normally
 * gives it up when it is hidden; the batch node that draws the sprites comes and goes with them.
 * The tests follow what outlives a sprite, such as its position, and the cases in which a sprite
 * or a batch node is kept.
 */
#include "EngineExtensions/Batch/LazySprite.h"

#include "EngineExtensions/Batch/Batch.h"
#include "tests/support/GlScreen.h"
#include "tests/support/TestAtlas.h"
#include "tests/support/TestFolders.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

class LazySpriteTest : public testing::Test {
protected:
    LazySpriteTest() {
        writeAtlas("Squares", {"RG"}, {{"red.png", {0, 0, 1, 1}}, {"green.png", {1, 0, 1, 1}}});
        batch = Batch::create(parent.get(), "Squares");
    }
    // Lets go of the nodes in the body, while the screen and the folders, which are members, still
    // exist. Without the drain, autoreleased nodes could outlive them.
    ~LazySpriteTest() override {
        parent = nullptr;
        drainAutoreleasePool();
    }

    std::string bottomRow() {
        screen.draw(parent.get());
        return lettersOf(screen.picture()).back();
    }
    // The group's one child is its batch node.
    bool hasBatchNode() const { return !batch->getChildren().empty(); }

    TestFolders folders;
    GlScreen screen{4, 2};
    Ref<Node> parent = makeRef<Node>();
    Batch* batch = nullptr;
};

}

TEST_F(LazySpriteTest, HasASpriteOnlyWhileItIsShownAndKeepsItsPlace) {
    LazySprite* const red = batch->addLazySprite("red.png", 2);
    LazySprite* const green = batch->addLazySprite("green.png", 1);
    green->setPosition({1, 0});
    EXPECT_FALSE(hasBatchNode());
    // If it were kept, this scale would stretch red over three columns and hide green, as red's
    // order of 2 puts it above green's 1.
    red->setScaleX(3);
    red->setVisible(true);
    green->setVisible(true);
    EXPECT_EQ(bottomRow(), "RG..") << "a scale without a sprite is lost, a position is not";

    // While it exists, the sprite is what counts.
    red->getSprite()->setPosition({1, 0});
    EXPECT_EQ(bottomRow(), ".R..");
    red->setVisible(false);
    EXPECT_EQ(red->getSprite(), nullptr);
    EXPECT_EQ(bottomRow(), ".G..");
    red->setVisible(true);
    // The place that was given to the sprite itself, column 1, was taken back when the sprite
    // went, so the new one stands there too.
    EXPECT_EQ(bottomRow(), ".R..");

    red->setVisible(false);
    EXPECT_TRUE(hasBatchNode());
    green->setVisible(false);
    EXPECT_FALSE(hasBatchNode());
    green->setVisible(true);
    EXPECT_EQ(bottomRow(), ".G..");
}

TEST_F(LazySpriteTest, KeepsItsSpriteWhereItMayNotGiveItUp) {
    LazySprite* const red = batch->addLazySprite("red.png", 0);
    // Holds for placeholders that are already in the batch, like red, as well as for those added
    // afterwards.
    batch->setAllowToDestroyLazySpites(false);
    LazySprite* const later = batch->addLazySprite("green.png", 0);
    for (LazySprite* const sprite : {red, later}) {
        sprite->setVisible(true);
        Sprite* const made = sprite->getSprite();
        sprite->setVisible(false);
        EXPECT_EQ(sprite->getSprite(), made);
    }
    EXPECT_EQ(bottomRow(), "....");
    EXPECT_TRUE(hasBatchNode());
    batch->setAllowToDestroyLazySpites(true);
    EXPECT_TRUE(red->getSprite()) << "only later hides count";
}

TEST_F(LazySpriteTest, ShowsAgainAfterTheGroupWasEmptied) {
    LazySprite* const red = batch->addLazySprite("red.png", 0);
    red->setVisible(true);
    batch->removeAllChildren();
    drainAutoreleasePool();
    EXPECT_EQ(bottomRow(), "....");
    red->setPosition({1, 0});
    // No hide comes between: showing once more is enough to make a new sprite for the one that the
    // group lost.
    red->setVisible(true);
    EXPECT_EQ(bottomRow(), ".R..");

    // Someone else takes the sprite over: it stays, and the placeholder makes another one.
    const Ref<Sprite> taken(red->getSprite());
    red->forgetSprite();
    red->setPosition({2, 0});
    red->setVisible(true);
    EXPECT_EQ(bottomRow(), ".RR.");
}

TEST_F(LazySpriteTest, GoesToTheBatchNodeThatTheGroupWasGiven) {
    LazySprite* const red = batch->addLazySprite("red.png", 0);
    SpriteBatch* const given = SpriteBatch::create("Squares.pvr");
    batch->setBatchNode(given);
    red->setVisible(true);
    EXPECT_EQ(bottomRow(), "R...");
    red->setVisible(false);
    EXPECT_EQ(batch->getBatchNode(), given) << "is never given up";
}

TEST_F(LazySpriteTest, MovesToAnotherParent) {
    Node* const other = Node::create();
    other->setPosition({2, 0});
    parent->addChild(other);
    LazySprite* const red = batch->addLazySprite("red.png", 0);
    red->setVisible(true);
    red->setSpriteParent(other);
    EXPECT_EQ(red->getSprite()->getParent(), other);
    // The sprite keeps its own position of 0 and shifts with its new parent, which stands at
    // column 2.
    EXPECT_EQ(bottomRow(), "..R.");
    red->setSpriteParent(static_cast<Node*>(nullptr));
    // The next sprite is made without a parent of its own choice, so it is back in the batch and
    // in column 0.
    red->setVisible(false);
    red->setVisible(true);
    EXPECT_EQ(bottomRow(), "R...");
}
