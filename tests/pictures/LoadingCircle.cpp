/*
 * Draws the loading circle 0.65 seconds after show(), with the window manager put on the stage
 * before it.
 */
#include "Classes/LoadingCircle/LoadingCircle.h"

#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
#include "tests/pictures/Picture.h"

static const Picture picture("loading-circle", [](Stage& stage) {
    stage.root().addChild(WindowManager::instance());
    LoadingCircle::show();
    stage.run(0.65f);
});
