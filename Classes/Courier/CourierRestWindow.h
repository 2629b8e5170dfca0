#pragma once

#include "Classes/Courier/CourierBaseWindow.h"

// Counts the courier's rest down, and offers to end it for a price.
class CourierRestWindow : public CourierBaseWindow {
public:
    enum Button : int { LetHimRest = 1, WakeHim = 2 };

    CourierRestWindow();
    void onClick(Node* button) override;
    void updateTime() final;

private:
    HtmlLabel* timeLabel_ = nullptr;
};
