/*
 * Runs the engine's timed actions frame by frame on a node in a running scene, and checks what
 * they leave behind: its place, scale, rotation and opacity, or the order in which calls have
 * written into a log. A frame lasts 1/60 s unless a test gives another length, so 60 frames make a
 * second. Most waits are a little longer than the action, and those that stop halfway check the
 * values on the way. The fixture makes a new scene, node and log for each test.
 */
#include "engine/action/Composition.h"
#include "engine/action/Ease.h"
#include "engine/action/Instant.h"
#include "engine/action/Motion.h"
#include "engine/action/Tint.h"
#include "engine/node/ColorNode.h"
#include "engine/sprite/RadialTimer.h"
#include "tests/support/RunningScene.h"

#include <gmock/gmock.h>

#include <climits>
#include <cmath>

using namespace engine;
using testing::ElementsAre;

namespace {

// What the game's own timed actions look like: progress, and an end call of its own.
struct Progress : TimedAction {
    Progress(float duration, std::function<void(float)> show)
        : TimedAction(duration), shown(std::move(show)) {}
    void progress(float fraction) override {
        // A copy is called, so that the function lives to its end even if the call replaces or
        // drops the stored one.
        const std::function<void(float)> call = shown;
        call(fraction);
        // Only a fraction of exactly 1 counts as an end; a value just below or beyond it does not.
        if (fraction == 1) ++ends;
    }
    TimedAction* clone() const override { return nullptr; }
    std::function<void(float)> shown;
    int ends = 0;
};

struct Actions : testing::Test {
    Actions() { scene->addChild(node.get()); }
    // An action of no length that writes its number, so entries shows which calls have come and in
    // what order.
    TimedAction* log(int entry) {
        return Call::create([this, entry](Node*) { entries.push_back(entry); });
    }
    RunningScene scene;
    const Ref<ColorNode> node = ColorNode::create();
    std::vector<int> entries;
};

}

// The ends are compared exactly, though 0.3 s is no sum of float frames, so an action has to set
// its last value and not merely come near it. The columns that an action does not touch must keep
// their start: MoveBy turns (1, 1) into (11, -3) and leaves scale 2, rotation 30 and opacity 158.
// ScaleBy multiplies, 2 * 10 = 20, and RotateBy adds, 30 + 45 = 75.
TEST_F(Actions, ReachTheirEndExactly) {
    struct Case {
        const char* name;
        Ref<TimedAction> action;
        Point position;
        float scale;
        float rotation;
        int opacity;
    };
    const Case cases[] = {
        {"MoveBy", MoveBy::create(0.3f, {10, -4}), {11, -3}, 2, 30, 158},
        {"MoveTo", MoveTo::create(0.3f, {0.1f, 7}), {0.1f, 7}, 2, 30, 158},
        {"BezierTo", BezierTo::create(0.3f, {5, 50}, {9, 9}, {0.1f, 7}), {0.1f, 7}, 2, 30, 158},
        {"ScaleTo", ScaleTo::create(0.3f, 0.7f), {1, 1}, 0.7f, 30, 158},
        {"ScaleBy", ScaleBy::create(0.3f, 10), {1, 1}, 20, 30, 158},
        {"RotateTo", RotateTo::create(0.3f, -7), {1, 1}, 2, -7, 158},
        {"RotateBy", RotateBy::create(0.00001f, 45), {1, 1}, 2, 75, 158},
        {"FadeIn", FadeIn::create(0.3f), {1, 1}, 2, 30, 255},
        {"FadeTo", FadeTo::create(0, 128), {1, 1}, 2, 30, 128},
        {"eased", EaseOut::create(FadeOut::create(0.3f), 0.5f), {1, 1}, 2, 30, 0},
    };
    for (const Case& expected : cases) {
        SCOPED_TRACE(expected.name);
        // The cases share one node, so all four values are set anew for each.
        node->setPosition({1, 1});
        node->setScale(2);
        node->setRotation(30);
        node->setOpacity(158);
        node->runAction(expected.action.get());
        scene.frames(20);
        EXPECT_EQ(node->getRunningActionCount(), 0);
        EXPECT_EQ(node->getPosition(), expected.position);
        EXPECT_EQ(node->getScale(), expected.scale);
        EXPECT_EQ(node->getRotation(), expected.rotation);
        EXPECT_EQ(node->getOpacity(), expected.opacity);
    }
}

// Half of the way from 155 to 255 is 205. A fade that began at 0 would be near 128.
TEST_F(Actions, FadeFromThePresentOpacity) {
    node->setOpacity(155);
    node->runAction(FadeIn::create(1));
    scene.frames(30);
    EXPECT_NEAR(node->getOpacity(), 205, 1);
}

TEST_F(Actions, FillRadialTimers) {
    const Ref<RadialTimer> timer = RadialTimer::create(Sprite::create());
    scene->addChild(timer.get());
    timer->runAction(ProgressFromTo::create(1, 50, 100));
    // This node is no timer; the action must pass over it without harm.
    node->runAction(ProgressFromTo::create(1, 50, 100));
    // Half a second leads from 50 to 75. The 31 frames after it make 61, one more than the second
    // needs.
    scene.frames(30);
    EXPECT_NEAR(timer->getPercentage(), 75, 0.01);
    scene.frames(31);
    EXPECT_EQ(timer->getPercentage(), 100);
}

// Subclasses hang their own work on setPosition(). An action that wrote the position past the
// virtual call would leave the picture where it was.
TEST_F(Actions, GoThroughTheVirtualSetters) {
    struct Dragging : Node {
        void setPosition(Point position) override {
            Node::setPosition(position);
            picture = position;
        }
        Point picture;
    };
    const auto button = makeRef<Dragging>();
    scene->addChild(button.get());
    button->runAction(MoveTo::create(0.1f, {5, 5}));
    scene.frames(10);
    EXPECT_EQ(button->picture, (Point{5, 5}));
}

// The single entry 1 says two things: progress is called just once, and with the full fraction.
// Starting the action calls nothing yet.
TEST_F(Actions, OfNoLengthEndInTheFirstStepButNotBefore) {
    const auto action = makeRef<Progress>(0.0f, [this](float fraction) { entries.push_back(int(fraction)); });
    node->runAction(action.get());
    EXPECT_TRUE(entries.empty());
    EXPECT_EQ(node->getRunningActionCount(), 1);
    scene.frames(3);
    EXPECT_THAT(entries, ElementsAre(1));
    EXPECT_EQ(node->getRunningActionCount(), 0);
}

// The move makes 600 points a second. The first frame is longer than the whole action but counts
// as 1/60 s only, which gives 10; the second counts in full and adds 60.
TEST_F(Actions, ASlowFrameDoesNotSwallowTheBeginning) {
    node->runAction(MoveTo::create(0.2f, {120, 0}));
    scene.frames(1, 0.5f);
    EXPECT_NEAR(node->getPosition().x, 10, 0.01);
    scene.frames(1, 0.1f);
    EXPECT_NEAR(node->getPosition().x, 70, 0.01);
}

// EaseBackOut goes beyond 1 on its way and comes back, which must not be taken for the end.
TEST_F(Actions, GetExactlyOneEndWhateverTheEase) {
    const auto action = makeRef<Progress>(1.0f, [](float) {});
    const Ref<TimedAction> eases[] = {action, EaseOut::create(action.get(), 5),
                                      EaseBackOut::create(action.get()), EaseSineOut::create(action.get())};
    for (const Ref<TimedAction>& eased : eases) {
        action->ends = 0;
        node->runAction(eased.get());
        scene.frames(70);
        EXPECT_EQ(action->ends, 1);
    }
}

// The action is stopped from within its own last call, and the runner must neither end it again
// nor keep it. The Ref here keeps it alive for the checks.
TEST_F(Actions, MayStopThemselvesInTheirLastProgress) {
    const auto action = makeRef<Progress>(0.1f, [this](float fraction) {
        if (fraction == 1) node->stopActionByTag(112233);
    });
    node->runAction(action->setTag(112233));
    scene.frames(10);
    EXPECT_EQ(action->ends, 1);
    EXPECT_EQ(node->getActionByTag(112233), nullptr);
}

// Only the scene holds this node, so RemoveSelf destroys it in the middle of a step. The rest of
// its sequence must not run, nor the other sequence that is due at the same moment. The pointer is
// not to be used after the frames.
TEST_F(Actions, MayDestroyTheirNode) {
    Node* const passing = Node::create();
    scene->addChild(passing);
    passing->runAction(Sequence::create({Delay::create(0.05f), RemoveSelf::create(), log(1)}));
    passing->runAction(Sequence::create({Delay::create(0.05f), log(2)}));
    scene.frames(10);
    EXPECT_EQ(scene->getChildren().count(), 1);
    EXPECT_TRUE(entries.empty());
}

// Neither the frames outside the scene nor those of the pause may be made up for later: after 30
// frames only the last ten count, which is 10 of 60 points.
TEST_F(Actions, WaitOutsideTheSceneAndThroughPauses) {
    node->removeFromParent(false);
    node->runAction(MoveBy::create(1, {60, 0}));
    scene.frames(10);
    EXPECT_EQ(node->getPosition().x, 0);
    node->pause();
    scene->addChild(node.get());
    scene.frames(10);
    EXPECT_EQ(node->getPosition().x, 0);
    node->resume();
    scene.frames(10);
    EXPECT_NEAR(node->getPosition().x, 10, 0.01);

    // A pause does not outlast stopAllActions(): the new action runs without a resume().
    node->pause();
    node->stopAllActions();
    node->runAction(MoveTo::create(0, {3, 0}));
    scene.frames(1);
    EXPECT_EQ(node->getPosition().x, 3);
}

// The weak reference shows that the calls alone hold the owner: it lives while the sequence does
// and goes when that is stopped. The sum tells that each form of call came once: 1, the tag 10 and
// the data 100. The functions belong to Base, so this also checks calls through a derived owner.
TEST_F(Actions, CallMemberFunctionsOfOwnersThatTheyKeepAlive) {
    struct Base : Object {
        void plain() { seen += 1; }
        void withNode(Node* node) { seen += node->getTag(); }
        void withData(Node*, int* data) { seen += *data; }
        int seen = 0;
    };
    struct Owner : Base {};
    node->setTag(10);
    int data = 100;
    const WeakRef<Owner> owner(autoreleased(new Owner));
    node->runAction(Sequence::create({Delay::create(0.05f), Call::create(owner.get(), &Owner::plain),
                                      Call::create(owner.get(), &Owner::withNode),
                                      Call::create(owner.get(), &Owner::withData, &data), Delay::create(1)}));
    scene.frames(10);
    ASSERT_TRUE(owner);
    EXPECT_EQ(owner.get()->seen, 111);
    node->stopAllActions();
    EXPECT_FALSE(owner);
}

// --- Sequences ---

TEST_F(Actions, SequencePassesPartsOfNoLengthInOneStep) {
    // The first frame runs through both calls and the empty Delay between them, and goes on into
    // the next part. The Delay of 0.1 s takes six frames of the seven.
    node->runAction(Sequence::create({log(1), Delay::create(0), log(2), Delay::create(0.1f), log(3)}));
    scene.frames(1);
    EXPECT_THAT(entries, ElementsAre(1, 2));
    scene.frames(6);
    EXPECT_THAT(entries, ElementsAre(1, 2, 3));
}

// MoveBy has to read its start when its turn comes. Had it done so when the sequence began, the
// node would end at (0, 5).
TEST_F(Actions, SequenceStartsEachPartFromTheStateBefore) {
    node->runAction(Sequence::create({MoveTo::create(0.1f, {10, 0}), MoveBy::create(0.1f, {0, 5})}));
    scene.frames(20);
    EXPECT_EQ(node->getPosition(), (Point{10, 5}));
}

// The second log has no length and would come in the same step, so the stop must work at once and
// not from the next frame on.
TEST_F(Actions, StoppingASequenceNeverRunsTheRest) {
    node->runAction(Sequence::create(
        {log(1), Call::create([this](Node*) { node->stopAllActions(); }), log(2), Delay::create(1), log(3)}));
    scene.frames(100);
    EXPECT_THAT(entries, ElementsAre(1));
}

// The sequence is started again while its own last call still runs. The new run begins in the next
// frame, not in the same step, so three frames give three entries.
TEST_F(Actions, TheLastCallMayStartTheNextSequenceEvenTheSameOne) {
    Ref<Sequence> loop;
    loop = Sequence::create({log(1), Call::create([&](Node*) { node->runAction(loop.get()); })});
    node->runAction(loop.get());
    scene.frames(3);
    EXPECT_THAT(entries, ElementsAre(1, 1, 1));
    // The call refers to the local variable, so the sequence must be stopped before that goes.
    node->stopAllActions();
    loop = nullptr;
}

// The longest part, 0.2 s, takes 12 frames. After 8 the move of 6 frames is over, but the sequence
// has not gone on; after 13 it has.
TEST_F(Actions, ParallelRunsAllToTheEndOfTheLongest) {
    node->runAction(Sequence::create(
        {Parallel::create({MoveTo::create(0.1f, {10, 0}), log(1), RotateTo::create(0.2f, 90)}), log(2)}));
    scene.frames(8);
    EXPECT_EQ(node->getPosition().x, 10);
    EXPECT_THAT(entries, ElementsAre(1));
    scene.frames(5);
    EXPECT_EQ(node->getRotation(), 90);
    EXPECT_THAT(entries, ElementsAre(1, 2));
}

// --- Repeating ---

TEST_F(Actions, RepeatCarriesTheRemainderOver) {
    // 20 turns of 0.03 s in 36 frames of 1/60 s.
    node->runAction(Repeat::create(Sequence::create({MoveBy::create(0.03f, {1, 0}), log(1)}), 20));
    // A turn rounded up to whole frames would take two of them, 40 in all. With the remainder
    // carried over, all 20 turns fit into 36, so they are not done after 35 frames but are after
    // 37.
    scene.frames(35);
    EXPECT_LT(entries.size(), 20u);
    scene.frames(2);
    EXPECT_EQ(entries.size(), 20u);
    EXPECT_EQ(node->getPosition().x, 20);
    EXPECT_EQ(node->getRunningActionCount(), 0);
}

// 45 frames are 0.75 s, one and a half turns of the move. A turn of no length could be repeated
// forever within one step; it has to come once in a frame, hence 45 entries.
TEST_F(Actions, EndlessRepeatsKeepTheirPaceAndDontHang) {
    node->runAction(Repeat::create(MoveBy::create(0.5f, {1, 0}), INT_MAX));
    node->runAction(Repeat::create(log(1), INT_MAX));
    node->runAction(RepeatForever::create(log(2)));
    scene.frames(45);
    EXPECT_NEAR(node->getPosition().x, 1.5, 0.01);
    EXPECT_EQ(std::count(entries.begin(), entries.end(), 1), 45);
    EXPECT_EQ(std::count(entries.begin(), entries.end(), 2), 45);
}

// --- Copies and the way back ---

TEST_F(Actions, CopiesRunOnOtherNodes) {
    // Both run at the same time, so the copy must not share its start or progress with the
    // original, down to the parts within the ease. They need 9 of the 12 frames.
    const Ref<Sequence> original =
        Sequence::create({Delay::create(0.05f), EaseIn::create(MoveBy::create(0.1f, {10, 0}), 2)});
    const Ref<Node> second = Node::create();
    scene->addChild(second.get());
    node->runAction(original.get());
    second->runAction(original->clone());
    scene.frames(12);
    EXPECT_EQ(node->getPosition().x, 10);
    EXPECT_EQ(second->getPosition().x, 10);
}

TEST_F(Actions, TheWayBackPassesTheSamePlacesAtTheSameTimes) {
    const Ref<TimedAction> there = Sequence::create(
        {EaseIn::create(MoveBy::create(0.5f, {60, 0}), 3), EaseSineOut::create(ScaleBy::create(0.5f, 4))});
    std::vector<float> places;
    const auto pass = [&](TimedAction* action) {
        node->runAction(action);
        places.clear();
        for (int i = 0; i < 60; ++i) {
            // One number is enough for both, since the node first moves and then grows: it goes
            // from 1 to 61 in the first half and on to 64 in the second.
            places.push_back(node->getPosition().x + node->getScaleX());
            scene.frames(1);
        }
        places.push_back(node->getPosition().x + node->getScaleX());
        return places;
    };
    // The way back begins where the way there has ended, so the two passes must run in this order.
    // Each gives 61 values, and the second list is turned round to compare them.
    const Ref<TimedAction> back = there->reverse();
    const std::vector<float> forwards = pass(there.get());
    std::vector<float> backwards = pass(back.get());
    std::reverse(backwards.begin(), backwards.end());
    for (std::size_t i = 0; i < forwards.size(); ++i) EXPECT_NEAR(forwards[i], backwards[i], 0.01) << i;
    EXPECT_NE(FadeIn::create(1)->clone()->reverse(), nullptr);
    // MoveTo knows only its goal and so has no way back, and neither has a sequence with such a
    // part.
    EXPECT_EQ(MoveTo::create(1, {})->reverse(), nullptr);
    EXPECT_EQ(Sequence::create({Delay::create(1), MoveTo::create(1, {})})->reverse(), nullptr);
}

// --- Eases ---

TEST_F(Actions, EasesBendTime) {
    // The move goes from 0 to 1 in a second, so its place after 15 frames is the eased value of
    // 0.25: 0.25² = 1/16, 1 - 0.75² = 7/16, and (2 * 0.25)² / 2 = 1/8.
    const auto move = [] { return MoveTo::create(1, {1, 0}); };
    const std::pair<Ref<TimedAction>, double> atAQuarter[] = {
        {EaseIn::create(move(), 2), 1 / 16.0},
        {EaseOut::create(move(), 2), 7 / 16.0},
        {EaseInOut::create(move(), 2), 1 / 8.0},
        {EaseSineOut::create(move()), std::sin(M_PI / 8)},
    };
    for (const auto& [action, place] : atAQuarter) {
        node->setPosition({});
        node->runAction(action.get());
        scene.frames(15);
        EXPECT_NEAR(node->getPosition().x, place, 1e-4);
        // Each action is only a quarter done, and would pull at the node during the next case.
        node->stopAllActions();
    }
}

// The swing leaves the range of the sequence's time, so the outer part has to go on beyond its
// end: a tenth of 100 points below 0. The log stands at the end of each sequence and must be
// called once, even where the swing crosses that end early.
TEST_F(Actions, BackEasesSwingATenthBeyondAlsoOverSequences) {
    float low = 0;
    float high = 0;
    node->runAction(EaseBackIn::create(
        Sequence::create({MoveTo::create(0.5f, {50, 0}), MoveTo::create(0.5f, {100, 0}), log(1)})));
    for (int i = 0; i < 61; ++i) {
        scene.frames(1);
        low = std::min(low, node->getPosition().x);
    }
    EXPECT_NEAR(low, -10, 1);
    EXPECT_EQ(node->getPosition().x, 100);
    node->runAction(EaseBackOut::create(
        Sequence::create({MoveTo::create(0.5f, {50, 0}), MoveTo::create(0.5f, {0, 0}), log(2)})));
    for (int i = 0; i < 61; ++i) {
        scene.frames(1);
        // Also a minimum: this way leads from 100 down to 0, so beyond the end means below 0.
        high = std::min(high, node->getPosition().x);
    }
    EXPECT_NEAR(high, -10, 1);
    EXPECT_EQ(node->getPosition().x, 0);
    EXPECT_THAT(entries, ElementsAre(1, 2));
}
