/*
 * Checks the node tree: the order of children, their removal, entering and leaving a running
 * scene, and drawing while the tree changes. The tests build small trees and watch them through
 * tags, retain counts or counters in derived nodes. RunningScene supplies a live scene whose
 * frames advance actions and drawing. The drawing tests share the global list drawn, which the
 * fixture clears before each frame.
 */
#include "engine/action/Instant.h"
#include "engine/action/Motion.h"
#include "engine/node/Layer.h"
#include "tests/support/RunningScene.h"

#include <gmock/gmock.h>

#include <climits>

using namespace engine;
using testing::ElementsAre;

static std::vector<int> tagsOf(const Node* parent) {
    std::vector<int> tags;
    for (const Ref<Node>& child : parent->getChildren()) tags.push_back(child->getTag());
    return tags;
}

static Node* tagged(int tag) {
    Node* const node = Node::create();
    node->setTag(tag);
    return node;
}

// --- Order ---

namespace {

// Keeps its z order whatever others ask for, as long as it is not told by its own name.
struct FixedNode : Node {
    void setZOrder(int) override {}
    void fixZOrder(int zOrder) {
        // The value must be stored before the parent is told, because the parent sorts by the
        // stored value and not by the argument.
        storeZOrder(zOrder);
        if (getParent()) getParent()->reorderChild(this, zOrder);
    }
};

}

TEST(NodeOrder, ComparesTheWholeRangeAndKeepsTheOrderOfAdding) {
    const auto parent = makeRef<Node>();
    // Comparing these by subtraction would overflow, for example in INT_MAX - INT_MIN.
    const int zOrders[] = {INT_MAX, 0, -INT_MAX, 0, INT_MIN, INT_MAX - 1};
    for (int i = 0; i < 6; ++i) parent->addChild(Node::create(), zOrders[i], i);
    // The index doubles as the tag, so 4 (INT_MIN) comes first and 0 (INT_MAX) last; 1 and 3 are
    // equal and keep the order of adding.
    EXPECT_THAT(tagsOf(parent.get()), ElementsAre(4, 2, 1, 3, 5, 0));

    // A changed child goes behind those that already have the same z order, so 4 follows 1 and 3.
    parent->getChildByTag(4)->setZOrder(0);
    EXPECT_THAT(tagsOf(parent.get()), ElementsAre(2, 1, 3, 4, 5, 0));
}

TEST(NodeOrder, SortsByWhatTheChildStored) {
    const auto parent = makeRef<Node>();
    const auto fixed = makeRef<FixedNode>();
    parent->addChild(fixed.get(), 1, 1);
    parent->addChild(Node::create(), 2, 2);
    // FixedNode ignores setZOrder, so its stored value stays below 2 and the request for 3 changes
    // nothing.
    parent->reorderChild(fixed.get(), 3);
    EXPECT_THAT(tagsOf(parent.get()), ElementsAre(1, 2));
    fixed->fixZOrder(320);
    EXPECT_THAT(tagsOf(parent.get()), ElementsAre(2, 1));
}

TEST(NodeOrder, ShortFormsOfAddingEndInTheLongOne) {
    struct Counting : Node {
        using Node::addChild;
        // Overriding one overload hides the others, hence the using line above. The short forms
        // fill in the child's own z order and tag.
        void addChild(Node* child, int zOrder, int tag) override {
            seen = {zOrder, tag};
            Node::addChild(child, zOrder, tag);
        }
        std::pair<int, int> seen;
    };
    const auto parent = makeRef<Counting>();
    Node* const child = tagged(7);
    child->setZOrder(3);
    parent->addChild(child);
    EXPECT_EQ(parent->seen, std::make_pair(3, 7));
    parent->addChild(child, -5);
    EXPECT_EQ(parent->seen, std::make_pair(-5, 7));
    EXPECT_EQ(parent->getChildren().count(), 1);
}

TEST(NodeOrder, UntaggedNodesAreNotFoundByCommonNumbers) {
    const auto parent = makeRef<Node>();
    parent->addChild(Node::create());
    EXPECT_EQ(parent->getChildByTag(0), nullptr);
    EXPECT_EQ(parent->getChildByTag(-1), nullptr);
    parent->removeChildByTag(0);
    EXPECT_EQ(parent->getChildren().count(), 1);
}

// --- Removal ---

TEST(NodeRemoval, WithoutCleanupActionsGoOnUnderTheNextParent) {
    RunningScene scene;
    Node* const first = Node::create();
    Node* const second = Node::create();
    scene->addChild(first);
    scene->addChild(second);
    const Ref<Node> walker = Node::create();
    first->addChild(walker.get());
    walker->runAction(MoveTo::create(1, {60, 0}));
    // The walker moves one unit in a frame, so it stands at 20 now; the 50 frames without a parent
    // must not count.
    scene.frames(20);
    first->removeChild(walker.get(), false);
    scene.frames(50);
    EXPECT_NEAR(walker->getPosition().x, 20, 0.01);
    second->addChild(walker.get());
    scene.frames(20);
    EXPECT_NEAR(walker->getPosition().x, 40, 0.01);
    second->removeChild(walker.get(), true);
    EXPECT_EQ(walker->getRunningActionCount(), 0);
}

TEST(NodeRemoval, CleanupReachesTheWholeBranchAndDropsReferences) {
    RunningScene scene;
    const auto owner = makeRef<Object>();
    // The action owns a reference, so the owner's retain count tells whether the action still
    // exists.
    struct Holding : MoveBy {
        explicit Holding(Object* object) : MoveBy(1, {1, 1}), held(object) {}
        Ref<Object> held;
    };
    const Ref<Node> parent = Node::create();
    const Ref<Node> child = Node::create();
    scene->addChild(parent.get());
    parent->addChild(child.get());
    child->runAction(autoreleased(new Holding(owner.get())));
    child->scheduleUpdate();
    scene.frames(1);
    EXPECT_EQ(owner->retainCount(), 2);
    parent->removeFromParent();
    EXPECT_EQ(owner->retainCount(), 1);
    parent->removeFromParent();
}

TEST(NodeRemoval, ChildrenMayTakeTheirParentAlong) {
    RunningScene scene;
    Node* const parent = new Node;
    for (int i = 0; i < 2; ++i) parent->addChild(Node::create());
    // Its actions are all that still holds the parent.
    for (const Ref<Node>& child : parent->getChildren())
        child->runAction(Call::create([held = Ref<Node>(parent)](Node*) {}));
    const WeakRef<Node> known(parent);
    // Now the two actions alone hold the parent. Removing the children drops their actions, so the
    // last reference goes while removeAllChildren still runs, and that call must keep the parent
    // alive until it has finished.
    parent->release();
    drainAutoreleasePool();
    parent->removeAllChildren();
    EXPECT_FALSE(known);
}

TEST(NodeRemoval, ANodeThatMovesOnItsWayOutHasOneParent) {
    struct Restless : Node {
        void onExitScene() override {
            Node::onExitScene();
            // next is emptied first, so a later exit does not move the node again. Below,
            // other->addChild takes the node out of the scene, which runs this hook; home then has
            // it, and the outer call must not attach it a second time.
            if (const Ref<Node> home = std::exchange(next, nullptr)) home->addChild(this);
        }
        Ref<Node> next;
    };
    RunningScene scene;
    const Ref<Node> home = Node::create();
    const Ref<Node> other = Node::create();
    const auto restless = makeRef<Restless>();
    scene->addChild(restless.get());
    restless->next = home;
    other->addChild(restless.get());
    EXPECT_EQ(restless->getParent(), home.get());
    EXPECT_EQ(home->getChildren().count(), 1);
    EXPECT_EQ(other->getChildren().count(), 0);
}

// --- The running scene ---

TEST(NodeInScene, EachNodeEntersAndLeavesOnceWhateverIsAddedMeanwhile) {
    struct Counting : Node {
        void onEnterScene() override {
            Node::onEnterScene();
            ++entered;
            // The base call is done, so next is added to a node already in the scene and has to
            // enter through addChild, once.
            if (spawns) addChild(next.get());
        }
        void onExitScene() override {
            ++left;
            // Removed before the base call, so next leaves here and must not be told again when
            // the rest of the branch leaves.
            if (spawns) removeChild(next.get());
            Node::onExitScene();
        }
        bool spawns = false;
        int entered = 0;
        int left = 0;
        Ref<Counting> next;
    };
    RunningScene scene;
    const auto parent = makeRef<Counting>();
    const auto early = makeRef<Counting>();
    parent->next = makeRef<Counting>();
    parent->spawns = true;
    parent->addChild(early.get());
    EXPECT_FALSE(early->isInScene());
    scene->addChild(parent.get());
    for (const auto& node : {parent, early, parent->next}) {
        EXPECT_TRUE(node->isInScene());
        EXPECT_EQ(node->entered, 1);
    }
    scene->removeChild(parent.get());
    for (const auto& node : {parent, early, parent->next}) {
        EXPECT_FALSE(node->isInScene());
        EXPECT_EQ(node->left, 1);
    }
}

// --- Drawing ---

namespace {

std::vector<int> drawn;

struct DrawnNode : Node {
    explicit DrawnNode(int number) { setTag(number); }
    void draw() override {
        drawn.push_back(getTag());
        if (whenDrawn) whenDrawn();
    }
    std::function<void()> whenDrawn;
};

// Children 1 to 5 of the scene.
struct DrawingPass : testing::Test {
    DrawingPass() {
        for (int i = 1; i <= 5; ++i) scene->addChild(autoreleased(new DrawnNode(i)));
        drawn.clear();
    }
    // Gives null for a number that is gone. The cast holds because the tagged children of the
    // scene are DrawnNodes.
    DrawnNode* node(int number) { return static_cast<DrawnNode*>(scene->getChildByTag(number)); }
    std::vector<int> drawFrame() {
        drawn.clear();
        scene.frames(1);
        return drawn;
    }
    RunningScene scene;
};

}

TEST_F(DrawingPass, ChildrenBelowZeroComeBeforeTheNodeItself) {
    node(3)->addChild(autoreleased(new DrawnNode(31)), -1);
    node(3)->addChild(autoreleased(new DrawnNode(32)), 0);
    node(4)->setVisible(false);
    // 31 lies below zero and comes before its parent 3, 32 after it; the hidden 4 is left out.
    EXPECT_THAT(drawFrame(), ElementsAre(1, 2, 31, 3, 32, 5));
}

TEST_F(DrawingPass, NodesMayRemoveThemselvesAndOthers) {
    // The lambda is a member of node 2, so the pass must hold that node until draw returns. 1 has
    // already been drawn, while 4 goes before its turn.
    node(2)->whenDrawn = [this] {
        node(1)->removeFromParent();
        node(4)->removeFromParent();
        node(2)->removeFromParent();
    };
    EXPECT_THAT(drawFrame(), ElementsAre(1, 2, 3, 5));
    EXPECT_THAT(drawFrame(), ElementsAre(3, 5));
}

TEST_F(DrawingPass, NodesMayAddShowAndHideOthers) {
    node(4)->setVisible(false);
    node(2)->whenDrawn = [this] {
        node(5)->setVisible(false);
        node(4)->setVisible(true);
        scene->addChild(autoreleased(new DrawnNode(6)));
        node(2)->whenDrawn = nullptr;
    };
    // Visibility counts at a node's turn, so 4 appears and 5 does not; 6 joined during the pass
    // and is still drawn.
    EXPECT_THAT(drawFrame(), ElementsAre(1, 2, 3, 4, 6));
}

TEST_F(DrawingPass, NodesThatAreSortedAgainAreStillDrawnOnce) {
    node(2)->whenDrawn = [this] { scene->reorderChild(node(2), 0); };
    node(3)->whenDrawn = [this] { node(5)->setZOrder(-1); };
    // The order after a sort in mid-pass is left open; what matters is that each node appears
    // exactly once.
    EXPECT_THAT(drawFrame(), testing::UnorderedElementsAre(1, 2, 3, 4, 5));
    // Reordering 2 to zero put it behind its equals, and 5 at -1 goes first.
    EXPECT_THAT(drawFrame(), ElementsAre(5, 1, 3, 4, 2));
}
