/*
 * Drives the frames: nodes advance by the time passed, the scene is drawn, then autoreleased
 * objects go. It also switches scenes and sets up the GL state.
 */
#include "engine/director/Director.h"

#include "engine/graphics/GlState.h"
#include "engine/graphics/Renderer.h"
#include "engine/graphics/TextureCache.h"
#include "engine/node/NodeRunner.h"
#include "engine/text/FontConfiguration.h"

namespace engine {

Director& Director::instance() {
    // Never destroyed: the scene would outlive what its nodes need.
    static auto* const director = new Director;
    return *director;
}

void Director::setView(Size pixels) { viewSize_ = pixels; }

int Director::getMaxTextureSize() const {
    GLint size = 4096; // until there is a context to ask
    glGetIntegerv(GL_MAX_TEXTURE_SIZE, &size);
    return size;
}

void Director::runScene(Scene* scene) {
    // scene_ already names the new scene while the old one leaves, and previous keeps the old one
    // alive through its cleanup.
    const Ref<Scene> previous = std::exchange(scene_, scene);
    if (previous == scene) return;
    if (previous) {
        previous->onExitScene();
        previous->cleanup();
    }
    if (scene) scene->onEnterScene();
}

void Director::runFrame(float seconds) {
    // A stopped director still draws, but its nodes stand still.
    if (animating_) NodeRunner::runFrame(seconds);
    drawScene();
    // Last, so that objects autoreleased during the frame survive the drawing.
    drainAutoreleasePool();
}

void Director::drawScene() {
    if (hasGl_) glClear(GL_COLOR_BUFFER_BIT);
    // Holds the scene even if it is replaced while drawing.
    const Ref<Scene> scene = scene_;
    if (scene && scene->isVisible()) scene->drawBranch();
    Renderer::instance().flush();
}

void Director::mainLoop() {
    const auto now = std::chrono::steady_clock::now();
    const std::chrono::duration<float> passed = now - std::exchange(lastFrame_, now);
    runFrame(passed.count());
}

void Director::stopAnimation() { animating_ = false; }

void Director::startAnimation() {
    animating_ = true;
    // Otherwise a pause of 60 seconds would reach the nodes as one step.
    lastFrame_ = std::chrono::steady_clock::now();
}

void Director::resetGlDefaults() {
    // From here on drawScene may clear the screen.
    hasGl_ = true;
    glClearColor(0, 0, 0, 1);
    gl::setProjection(getWindowSize());
    gl::setBlend({});
}

void Director::purgeCachedData() {
    FontConfiguration::purgeCache();
    TextureCache::instance().removeUnused();
}

}
