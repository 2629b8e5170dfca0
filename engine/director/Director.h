#pragma once

#include "engine/geometry/Geometry.h"
#include "engine/node/Scene.h"

#include <chrono>

namespace engine {

// Runs the frames of the one scene. Order in a frame: actions, per-frame callbacks, interval
// callbacks, drawing, release of what was autoreleased.
class Director {
public:
    static Director& instance();

    // The drawing surface, in pixels. There is a view from the first call on.
    void setView(Size pixels);
    bool hasView() const { return viewSize_.width > 0; }

    // Never changes once the scene runs.
    Size getWindowSize() const { return viewSize_ / contentScale_; }
    Size getWindowSizeInPixels() const { return viewSize_; }
    float getContentScaleFactor() const { return contentScale_; }
    void setContentScaleFactor(float factor) { contentScale_ = factor; }
    int getMaxTextureSize() const;

    void setAnimationInterval(double seconds) { animationInterval_ = seconds; }

    void runScene(Scene* scene);
    Scene* getRunningScene() const { return scene_.get(); }

    // One frame of the given length; only draws while the animation is stopped.
    void runFrame(float seconds);
    // One frame as long as the time since the last one.
    void mainLoop();
    void stopAnimation();
    void startAnimation();
    bool isAnimating() const { return animating_; }

    // Blend function, projection and clear colour as the engine expects them. Needs a GL context; until
    // then frames run without clearing the screen.
    void resetGlDefaults();
    // Drops textures and fonts that nothing uses.
    void purgeCachedData();

private:
    void drawScene();

    Size viewSize_;
    float contentScale_ = 1;
    double animationInterval_ = 1.0 / 60;
    bool animating_ = true;
    bool hasGl_ = false;
    std::chrono::steady_clock::time_point lastFrame_ = std::chrono::steady_clock::now();
    Ref<Scene> scene_;
};

}
