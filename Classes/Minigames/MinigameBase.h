#pragma once

#include "EngineExtensions/Windows/WindowManager/Window.h"

#include <string>

// The board of a running minigame.
class MinigameBase : public Window {
public:
    MinigameBase() { ++count_; }
    ~MinigameBase() override { --count_; }
    static bool isAnyOpen() { return count_ > 0; }

    // Null for an unknown type.
    static MinigameBase* createMinigameWithType(const std::string& type);

    virtual void setIsPaused(bool paused) = 0;
    // Before it is opened.
    virtual void initGame() = 0;
    virtual std::string getMinigameType() const = 0;
    // Hands in the result and closes the board, which may be gone afterwards.
    virtual void gameFinished() = 0;

    void onPause(Node* sender);
    bool onBackKey() override;

private:
    static inline int count_ = 0;
};
