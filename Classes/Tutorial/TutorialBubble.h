#pragma once

#include "Classes/FarmWindow/FarmWindow.h"
#include "NQ/NQSingleton.h"

#include <string>

class SkeletAnimation;

// Somebody says something in a large balloon. A tap anywhere closes it.
class TutorialBubble : public FarmWindow, public NQSingleton<TutorialBubble> {
public:
    enum Side { Left, Right };

    // The courier speaks for an id below 1. With advance, the tap also moves the tutorial on. The figure
    // stands at that side of the screen.
    static void show(int guestId, const std::string& text, bool advance, Side side = Left);
    void initialize(int guestId, const std::string& text, bool advance, Side side = Left);

    // Never moves the tutorial on.
    void clcClose(Node* sender) override;
    void windowOpened() override;
    void touchesBegan(const engine::TouchSet& touches) override;
    void touchesEnded(const engine::TouchSet& touches) override;
    bool onBackKey() override { return true; }

private:
    bool takesTouches() const;

    SkeletAnimation* figure_ = nullptr;
    bool advance_ = false;
    bool isTouchStarted_ = false;
};
