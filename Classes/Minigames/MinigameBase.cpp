/*
 * Makes the board for a type of minigame and turns the back key into a pause.
 */
#include "Classes/Minigames/MinigameBase.h"

#include "Classes/Minigames/Interface/MinigamePause.h"
#include "Classes/Minigames/Mine/MinigameMine.h"
#include "Classes/Minigames/Mine/MinigameMineDescription.h"

MinigameBase* MinigameBase::createMinigameWithType(const std::string& type) {
    return type == MinigameMineDescription::getMinigameType() ? new MinigameMine : nullptr;
}

void MinigameBase::onPause(Node*) {
    // The game stops only if the pause window was shown.
    if (MinigamePause::show(this)) setIsPaused(true);
}

bool MinigameBase::onBackKey() {
    // While the buttons are inactive the key is left unhandled.
    if (!buttonsController->getIsActive()) return false;
    onPause(this);
    return true;
}
