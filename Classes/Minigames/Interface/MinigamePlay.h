#pragma once

#include "Classes/FarmWindow/HeaderWindow.h"
#include "Classes/GameLogic/Money.h"
#include "Classes/Minigames/MinigameProtocol.h"
#include "NQ/Listening.h"
#include "NQ/NQSingleton.h"

// Asks how a game is to be paid when no free attempt is left.
class MinigamePlay : public HeaderWindow, public NQSingleton<MinigamePlay>, public MinigameProtocol {
public:
    static bool show(const std::string& type, int difficulty);
    using HeaderWindow::init;
    // False for a type without a description.
    bool init(const std::string& type, int difficulty);

    void onButtonPressed(Node* button);
    void startMinigame(const std::string&) override { clcClose(this); }

private:
    enum Payment { ByResources, ByMoney };
    void addChoice(Payment payment, const std::string& caption);

    std::string minigameType_;
    int difficulty_ = 0;
    Money attemptPrice_{0, Money::Gold};
    Listening<MinigameProtocol> minigameListening_{this};
};
