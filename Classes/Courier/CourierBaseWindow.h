#pragma once

#include "Classes/FarmWindow/FarmWindow.h"

#include <string>

class Batch;
class ButtonText;
class CourierBubble;
class HtmlLabel;
class Money;

// What the courier's windows have in common. A tap beside them closes them.
class CourierBaseWindow : public FarmWindow {
public:
    CourierBaseWindow();

    // For every text button.
    virtual void onClick(Node* /*button*/) {}
    // Once a second.
    virtual void updateTime() {}
    void clickOutsideWindow() override { clcClose(this); }

protected:
    // From one button of a column to the next, in their heights.
    static constexpr float kButtonStep = 1.2f;

    // He says nothing, and has no balloon, without a text.
    CourierBubble* addBubble(const std::string& text);
    // Both are placed by their upper left corner.
    ButtonText* createTextButton(const std::string& text, int tag, engine::Point corner);
    ButtonText* createMoneyTextButton(const Money& price, const std::string& text, int tag,
                                      engine::Point corner);
    // Lets what was paid fly from that far to the right of the node's anchor.
    static void showCost(const Money& price, const Node* node, float shift = 0);
    // The phrase around the time, within that tag of the mark-up. False, and no text, when none is left.
    static bool showTimeLeft(HtmlLabel* label, const std::string& alignment, const char* phraseId,
                             int seconds);

    Batch* const batch;
};
