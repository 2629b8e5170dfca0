/*
 * Shows the pause menu of a running minigame and carries out the choice. show stores the game
 * before init, which refuses to open without one. Closing the window lifts the pause and lets go
 * of the game.
 */
#include "Classes/Minigames/Interface/MinigamePause.h"

#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/Minigames/MinigameManager.h"

bool MinigamePause::show(MinigameBase* game) {
    MinigamePause* const window = instance();
    window->game_ = game;
    return showOrDiscard(window, window->init());
}

bool MinigamePause::init() {
    if (!game_.get()) {
        reportErrorAt("MinigamePause", 29, "init", "Minigame pointer is null, very bad!");
        return false;
    }
    initWithSize(1150, 890);
    setTitle(phrase("minigame_pause_title"));
    addChoice(Resume, phrase("minigame_pause_resume"));
    addChoice(Quit, phrase("minigame_pause_quit"));
    addChoice(Rules, phrase("minigame_pause_rules"));
    return true;
}

void MinigamePause::addChoice(Choice choice, const std::string& caption) {
    // Choices are stacked downwards by value: for a height of 800, value 0 is at 240, 1 in the
    // middle and 2 at -240.
    const float y = (1 - choice) * 0.3f * innerSize.height;
    addButton(this, &MinigamePause::onButtonPressed, batch, "ambar_btn.png", caption, at(0, y).whole())
        ->setTag(choice);
}

void MinigamePause::onButtonPressed(Node* button) {
    // Fetched before clcClose, which clears game_, as quitting still needs it afterwards.
    MinigameBase* const game = game_.get();
    if (!game) return;
    const int choice = button->getTag();
    // The rules open with this menu still there, so the game stays paused.
    if (choice == Rules) return MinigameManager::instance()->showRules(game->getMinigameType());
    clcClose(this);
    if (choice == Quit) game->gameFinished();
}

void MinigamePause::clcClose(Node* sender) {
    if (MinigameBase* const game = game_.get()) game->setIsPaused(false);
    game_ = nullptr;
    HeaderWindow::clcClose(sender);
}
