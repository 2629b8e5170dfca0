/*
 * Draws the login window after letting the stage run for a moment once the window was added.
 */
#include "Classes/SocialNetwork/AuthorizationWindow.h"

#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
#include "tests/pictures/Picture.h"

static const Picture picture("login", [](Stage& stage) {
    stage.root().addChild(WindowManager::instance());
    WindowManager::instance()->addWindow(AuthorizationWindow::instance());
    stage.run(0.65f);
});
