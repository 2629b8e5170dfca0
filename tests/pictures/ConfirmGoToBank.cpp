/*
 * Draws what openBankBrill() brings up, 0.65 seconds after the call, with the window manager
 * already on the stage.
 */
#include "Classes/Bank/ConfirmGoToBank.h"

#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
#include "tests/pictures/Picture.h"

static const Picture confirmGoToBank("go-to-bank", [](Stage& stage) {
    stage.root().addChild(WindowManager::instance());
    ConfirmGoToBank::openBankBrill();
    stage.run(0.65f);
});
