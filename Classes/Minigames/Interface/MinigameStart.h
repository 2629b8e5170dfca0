#pragma once

#include "Classes/FarmWindow/HeaderWindow.h"
#include "Classes/Minigames/MinigameProtocol.h"
#include "NQ/Listening.h"
#include "NQ/NQSingleton.h"

// The choice of a difficulty, and the time until the free attempts come back.
class MinigameStart : public HeaderWindow, public NQSingleton<MinigameStart>, public MinigameProtocol {
public:
    static bool show(const std::string& type);
    using HeaderWindow::init;
    // False for any type but the mine.
    bool init(const std::string& type);

    void onInfo(Node* sender);
    void onSelectDifficulty(Node* button);
    void startMinigame(const std::string&) override { clcClose(this); }

private:
    void addInfoButton();
    float addCountdown(); // gives the height of the line below it
    bool addDifficulty(Batch& pictures, int level, int levelMin, float top);
    void updateTimer();

    HtmlLabel* timerLabel_ = nullptr;
    int shownSeconds_ = -1;
    std::string minigameType_;
    int freeAttemptTime_ = 0;
    Listening<MinigameProtocol> minigameListening_{this};
};
