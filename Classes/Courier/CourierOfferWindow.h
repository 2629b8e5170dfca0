#pragma once

#include "Classes/Courier/CourierBaseWindow.h"

#include <utility>

// What the courier has found. The player buys one of the offers, or sends him for something else.
class CourierOfferWindow : public CourierBaseWindow {
public:
    CourierOfferWindow();
    void onOfferSelect(Node* item);
    void onClick(Node* button) override;
    void updateTime() final;

private:
    // Gives the left and the right end of their row.
    std::pair<float, float> addOffers(const CourierBubble& bubble);

    HtmlLabel* timeLabel_ = nullptr;
};
