/*
 * Saves a picture of each of four windows in turn on one stage, then leaves a fifth open. The
 * tables are handed over and the window manager is hung on the stage before anything else, and the
 * promo codes are loaded as server data before the first window opens.
 */
#include "Classes/Network/AdminDataLoader.h"
#include "Classes/NewSettings/PromoCodes.h"
#include "Classes/Settings/HelpDialog.h"
#include "Classes/Settings/InfoDialog.h"
#include "Classes/Settings/Rate.h"
#include "Classes/Settings/RateFeedback.h"
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
#include "NQ/NQGSCpp/NQGSCpp.h"
#include "tests/pictures/Picture.h"

#include <utility>

// The windows that a play meets late or never.
static const Picture picture("support", [](Stage& stage) {
    AdminDataLoader::instance()->handOverTables();
    stage.root().addChild(WindowManager::instance());
    NQGSCpp::loadServerDataDidFinished(R"({"Promos": [
        {"id": 1, "promo_level": 1, "promo_code": "4F0A-77C2-D913", "status": 1},
        {"id": 2, "promo_level": 2, "promo_code": "B86E-05AD-31F4", "status": 0}]})");
    for (const auto& [name, show] : {std::pair{"promo-codes", &PromoCodes::show},
                                     {"info", &InfoDialog::show},
                                     {"help", &HelpDialog::show},
                                     {"rate", &Rate::show}}) {
        show();
        stage.run(0.65f);
        stage.save(name);
        // Takes the window away before the next one is shown, so that a picture holds one window
        // only.
        WindowManager::instance()->lastStackWindow()->safeRemove();
    }
    // Not saved here: draw() saves the stage once more after this function, under the plain name.
    RateFeedback::show();
    stage.run(0.65f);
});
