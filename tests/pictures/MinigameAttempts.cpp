/*
 * Draws the windows about attempts at the minigame "mine": the bought ones while there are none,
 * the same with two packs, and the one that MinigameAttempts shows. A helper saves each of the
 * first two and removes it, so that the next is not drawn over it.
 */
#include "Classes/Minigames/Interface/MinigameAttempts.h"

#include "Classes/Minigames/Interface/MinigameAttemptsBought.h"
#include "Classes/Minigames/MinigameManager.h"
#include "Classes/Network/AdminDataLoader.h"
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
#include "tests/pictures/Picture.h"
#include "tests/support/GameTables.h"

// No play can reach these windows.
static const Picture picture("minigame-attempts", [](Stage& stage) {
    AdminDataLoader::instance()->handOverTables();
    stage.root().addChild(WindowManager::instance());
    const auto save = [&stage](const char* step) {
        stage.run(0.65f);
        stage.save(step);
        WindowManager::instance()->lastStackWindow()->safeRemove();
    };
    MinigameAttemptsBought::show("mine");
    save("none");
    const Record packs{{"1", Record{{"count", 12}, {"dtime", 200'000}}},
                       {"2", Record{{"count", 1}, {"dtime", 4000}}}};
    // Naming the class in the call runs MinigameDescription's own version even where the game's
    // class overrides it, so the record needs no more than the attempts.
    MinigameManager::instance()->getMinigameDescription("mine")->MinigameDescription::parseUserInfo(
        Record{{"attemptsAdd", packs}});
    MinigameAttemptsBought::show("mine");
    save("rented");
    MinigameAttempts::show("mine");
    stage.run(0.65f);
});
