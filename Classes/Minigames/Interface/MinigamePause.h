#pragma once

#include "Classes/FarmWindow/HeaderWindow.h"
#include "Classes/Minigames/MinigameBase.h"
#include "NQ/NQSingleton.h"

// Stands over a paused game: go on, end it with what is won so far, or read the rules.
class MinigamePause : public HeaderWindow, public NQSingleton<MinigamePause> {
public:
    // The caller pauses the game.
    static bool show(MinigameBase* game);
    bool init() override;

    void onButtonPressed(Node* button);
    // The game goes on.
    void clcClose(Node* sender) override;

private:
    enum Choice { Resume, Quit, Rules };
    void addChoice(Choice choice, const std::string& caption);

    // Null once the window is closing.
    engine::WeakRef<MinigameBase> game_;
};
