/*
 * Draws the loading screen at two stages: half a second after the progress was set to 0.6, and
 * 10.3 seconds after it was set to 1.
 */
#include "Classes/LoadingScreen/LoadingScreen.h"

#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
#include "tests/pictures/Picture.h"

static const Picture loadingScreen("loading_screen", [](Stage& stage) {
    stage.root().addChild(WindowManager::instance());
    WindowManager::instance()->addWindow(LoadingScreen::instance());
    ProgressDispatcher::instance()->setLoadingProgress(0.6f);
    stage.run(0.5f);
    stage.save("half");
    ProgressDispatcher::instance()->setLoadingProgress(1);
    stage.run(10.3f);
});
