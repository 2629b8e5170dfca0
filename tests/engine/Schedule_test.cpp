/*
 * Runs a node in a live scene for a counted number of frames and checks how often its callbacks
 * were called. Ticker counts the calls, and its `whenTicked` hook lets a test change the schedule,
 * the tree or the actions from inside a callback. A frame lasts 1/60 s unless a test gives another
 * length, so 30 frames make half a second.
 */
#include "engine/action/Composition.h"
#include "engine/action/Instant.h"
#include "tests/support/RunningScene.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

struct Ticker : Node {
    void update(float seconds) override {
        ++updates;
        time += seconds;
    }
    void tick(float seconds) {
        ++ticks;
        last = seconds;
        // The hook runs last, when the count is up to date, because it may read `ticks` or destroy
        // the node.
        if (whenTicked) whenTicked();
    }
    void other(float) { ++others; }

    int updates = 0;
    int ticks = 0;
    int others = 0;
    float time = 0;
    float last = 0;
    std::function<void()> whenTicked;
};

struct Schedule : testing::Test {
    Schedule() { scene->addChild(ticker.get()); }
    RunningScene scene;
    const Ref<Ticker> ticker = makeRef<Ticker>();
};

}

TEST_F(Schedule, IntervalsCarryTheirRemainderOver) {
    // The interval is 1/24 s, or 2.5 frames. 240 frames are 4 s and so 96 calls; dropping the
    // remainder would give one call in three frames, or 80.
    ticker->schedule(&Ticker::tick, 0.041666668f);
    scene.frames(240);
    EXPECT_EQ(ticker->ticks, 96);
    EXPECT_EQ(ticker->last, 0.041666668f);
}

TEST_F(Schedule, SlowFramesHaveTimeForOneCall) {
    ticker->schedule(&Ticker::tick, 0.2f);
    scene.frames(5, 1.1f);
    EXPECT_EQ(ticker->ticks, 4);
    // The 5.5 s so far would hold 27 intervals. These six frames add 0.1 s and at most one call,
    // so missed calls are not made up for.
    scene.frames(6);
    EXPECT_LE(ticker->ticks, 5);
}

TEST_F(Schedule, SchedulingAgainReplaces) {
    ticker->scheduleUpdate();
    ticker->scheduleUpdate();
    ticker->schedule(&Ticker::tick, 0.2f);
    ticker->schedule(&Ticker::tick, 0.5f);
    ticker->schedule(&Ticker::other, 0.5f);
    scene.frames(30);
    EXPECT_EQ(ticker->updates, 30);
    EXPECT_NEAR(ticker->time, 0.5, 1e-4);
    EXPECT_EQ(ticker->ticks, 1);
    ticker->unschedule(&Ticker::tick);
    ticker->unscheduleUpdate();
    scene.frames(30);
    EXPECT_EQ(ticker->updates, 30);
    EXPECT_EQ(ticker->ticks, 1);
    EXPECT_EQ(ticker->others, 2);
}

TEST_F(Schedule, CallbacksMayChangeTheirOwnSchedule) {
    ticker->whenTicked = [this] {
        ticker->unschedule(&Ticker::tick);
        // Zero means every frame. `other` is first scheduled during frame 1 and starts in frame 2,
        // hence 4 calls in 5 frames.
        ticker->schedule(&Ticker::other, 0);
        ticker->schedule(&Ticker::tick, 0);
    };
    ticker->schedule(&Ticker::tick, 0);
    scene.frames(5);
    EXPECT_EQ(ticker->ticks, 5);
    EXPECT_EQ(ticker->others, 4);
}

TEST_F(Schedule, CallbacksMayDestroyTheirNode) {
    auto* const passing = new Ticker;
    int ticks = 0;
    passing->whenTicked = [&] {
        ++ticks;
        passing->removeFromParent();
    };
    scene->addChild(passing);
    // The scene is now the sole owner, so removal in the callback destroys the node while `other`
    // is still due. The count is a local because the node cannot be read afterwards.
    passing->release();
    passing->schedule(&Ticker::tick, 0);
    passing->schedule(&Ticker::other, 0);
    scene.frames(3);
    EXPECT_EQ(ticks, 1);
}

// A walker changes its cell every 0.2 s out of its own callback.
TEST_F(Schedule, GoesOnUnderAnotherParent) {
    const Ref<Node> cells[] = {Node::create(), Node::create()};
    for (const Ref<Node>& cell : cells) scene->addChild(cell.get());
    ticker->whenTicked = [&] {
        // Passing false keeps the schedule, so the interval runs on and no update is lost or
        // doubled by the move.
        ticker->removeFromParent(false);
        cells[ticker->ticks % 2]->addChild(ticker.get());
    };
    ticker->schedule(&Ticker::tick, 0.2f);
    ticker->scheduleUpdate();
    scene.frames(60);
    EXPECT_EQ(ticker->ticks, 5);
    EXPECT_EQ(ticker->updates, 60);
}

TEST_F(Schedule, NothingIsCalledOutsideTheSceneOrPaused) {
    ticker->scheduleUpdate();
    ticker->schedule(&Ticker::tick, 0);
    ticker->pause();
    scene.frames(2);
    ticker->removeFromParent(false);
    ticker->resume();
    scene.frames(2);
    EXPECT_EQ(ticker->updates + ticker->ticks, 0);
    scene->addChild(ticker.get());
    scene.frames(2);
    EXPECT_EQ(ticker->updates + ticker->ticks, 4);
    // Passing true drops the schedule, so coming back to the scene starts nothing and the sum
    // stays at 4.
    ticker->removeFromParent(true);
    scene->addChild(ticker.get());
    scene.frames(2);
    EXPECT_EQ(ticker->updates + ticker->ticks, 4);
}

// A short delay that one tick begins is over at the next one, however long the frames are.
TEST_F(Schedule, ActionsComeBeforeIntervals) {
    // With frames of 0.1 s the two ticks fall in neighbouring frames, so the delay is over in time
    // only if actions are stepped before intervals.
    for (const float seconds : {1.0f / 60, 0.1f}) {
        std::vector<bool> overAtTick;
        bool over = false;
        ticker->whenTicked = [&] {
            overAtTick.push_back(over);
            if (overAtTick.size() > 1) return;
            ticker->runAction(
                Sequence::create({Delay::create(0.01f), Call::create([&](Node*) { over = true; })}));
        };
        ticker->schedule(&Ticker::tick, 0.041666668f);
        scene.frames(10, seconds);
        ASSERT_GT(overAtTick.size(), 1u);
        EXPECT_TRUE(overAtTick[1]);
    }
}

TEST_F(Schedule, AStoppedAnimationOnlyDraws) {
    struct Drawn : Node {
        void draw() override { ++draws; }
        int draws = 0;
    };
    const auto drawn = makeRef<Drawn>();
    scene->addChild(drawn.get());
    ticker->scheduleUpdate();
    Director::instance().stopAnimation();
    scene.frames(3);
    EXPECT_EQ(ticker->updates, 0);
    EXPECT_EQ(drawn->draws, 3);
    // The director is shared between tests, so it must not be left stopped.
    Director::instance().startAnimation();
    scene.frames(3);
    EXPECT_EQ(ticker->updates, 3);
}
