/*
 * Draws the demo windows of the tutorial, its bubble and the dialog for the farm's name on one
 * stage. The tables and the window manager come first, as the windows are shown on top of them;
 * the dialog is left open for the save in draw().
 */
#include "Classes/Network/AdminDataLoader.h"
#include "Classes/Settings/FarmNameDialog.h"
#include "Classes/Tutorial/TutorialBubble.h"
#include "Classes/Tutorial/TutorialDemoWindow.h"
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
#include "tests/pictures/Picture.h"

#include <string>

static constexpr int kTutor = 67;
static constexpr const char* kWords = "Tap a bed, then drag what pops up over all the beds beside it.";

static const Picture picture("tutorial", [](Stage& stage) {
    AdminDataLoader::instance()->handOverTables();
    stage.root().addChild(WindowManager::instance());
    // Each at two moments of its first loop, and in its second.
    for (const DemoMode mode : {DemoSowing, DemoHarvest, DemoFeeding, DemoMoving, DemoRain}) {
        TutorialDemoWindow::show(mode, kTutor, kWords, false);
        stage.run(1.25f);
        // The mode goes into the file's name as its number.
        stage.save("demo-" + std::to_string(mode) + "-early");
        stage.run(0.9f);
        stage.save("demo-" + std::to_string(mode) + "-late");
        stage.run(4);
    }
    TutorialBubble::show(kTutor, kWords, false);
    stage.run(0.65f);
    stage.save("bubble");
    // The bubble is closed before the dialog opens, so that the last picture is of the dialog.
    TutorialBubble::instance()->clcClose(nullptr);
    FarmNameDialog::show();
    stage.run(0.65f);
});
