/*
 * Installs a scene in the shared director for the lifetime of the object and takes it out again at
 * the end. Time moves only when a test calls frames.
 */
#pragma once

#include "engine/director/Director.h"

// A scene of 960 x 640 that runs while this lives, without a screen.
class RunningScene {
public:
    RunningScene() {
        engine::Director::instance().setView({960, 640});
        scene_ = engine::makeRef<engine::Scene>();
        engine::Director::instance().runScene(scene_.get());
    }
    ~RunningScene() {
        // The children go first, while the scene still runs; the pool is drained last, to release
        // what the teardown itself left there.
        scene_->removeAllChildren();
        engine::Director::instance().runScene(nullptr);
        engine::drainAutoreleasePool();
    }
    RunningScene(const RunningScene&) = delete;
    RunningScene& operator=(const RunningScene&) = delete;

    engine::Scene* operator->() const { return scene_.get(); }
    engine::Scene* get() const { return scene_.get(); }

    void frames(int count, float seconds = 1.0f / 60) {
        for (int i = 0; i < count; ++i) engine::Director::instance().runFrame(seconds);
    }

private:
    engine::Ref<engine::Scene> scene_;
};
