#pragma once

#include "Classes/FarmWindow/HeaderWindow.h"
#include "NQ/NQSingleton.h"

#include <string>

// The two offers of the sale's present step.
class Sale : public HeaderWindow, public NQSingleton<Sale> {
public:
    Sale();

    // Opens the bank on the tab that the tag names.
    void onMoneyButtonClick(Node* button);

private:
    ScaleButton* addOffer(int moneyType, const std::string& caption, float y);
    engine::Sprite* createButtonSprite(const std::string& text, int percent);
    void placeSaleString(int count, bool isGold, const std::string& oldPrice, const std::string& newPrice,
                         engine::Point point);
    void addTimeLeft(float y);
    void checkTime();

    const int stepEndTime_;
    HtmlLabel* timeLabel_ = nullptr; // null on the last step
};
