/*
 * Draws the window that asks before the game closes, 0.65 seconds after it was handed to the
 * window manager.
 */
#include "Classes/ConfirmClosingGame/ConfirmClosingGame.h"

#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
#include "tests/pictures/Picture.h"

static const Picture picture("close-game", [](Stage& stage) {
    stage.root().addChild(WindowManager::instance());
    WindowManager::instance()->addWindow(ConfirmClosingGame::instance());
    stage.run(0.65f);
});
