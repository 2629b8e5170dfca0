/*
 * Runs a scene frame by frame with a started scheduler and counts how often a queued call is made,
 * until the scheduler is stopped.
 */
#include "EngineExtensions/CallerManager/CallerScheduler.h"

#include "EngineExtensions/CallerManager/CallerManager.h"
#include "engine/director/Director.h"

#include <gtest/gtest.h>

namespace {
struct Owner : CallerProtocol {
    void run() { ++runs; }
    int runs = 0;
};
}

TEST(CallerScheduler, TicksOnceAFrameUntilItIsStopped) {
    Owner owner;
    CallerManager::instance()->addFunc(BoundCallCreator::create(&owner, &Owner::run), 0, 0.01f);
    engine::Director& director = engine::Director::instance();
    engine::Scene* const scene = engine::Scene::create();
    director.runScene(scene);

    CallerScheduler* const scheduler = CallerScheduler::startScheduler(scene);
    EXPECT_EQ(CallerScheduler::startScheduler(scene), scheduler);
    for (int frame = 0; frame < 4; ++frame) director.runFrame(0.1f);
    // One frame waits and the next one runs.
    EXPECT_EQ(owner.runs, 2);

    CallerScheduler::stopScheduler();
    // It takes two frames to notice a scheduler that goes on: after four frames the next one would
    // only wait, and the one after it would run the call.
    director.runFrame(0.1f);
    director.runFrame(0.1f);
    EXPECT_EQ(owner.runs, 2);
    EXPECT_TRUE(scene->getChildren().empty());
}
