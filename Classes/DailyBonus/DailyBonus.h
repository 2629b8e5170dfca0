#pragma once

#include "Classes/FarmWindow/HeaderWindow.h"
#include "NQ/NQSingleton.h"

#include <memory>
#include <vector>

class GameBonus;

// Three boxes, of which the player opens one, over the row of days that he has come.
class DailyBonus : public HeaderWindow, public NQSingleton<DailyBonus> {
public:
    DailyBonus();

    void openBox(Node* box);

private:
    void addBox(int number, float boardY);
    void addDays(float y);
    void addLastDaysPrize(float left, float y);
    void highlightDay(int day);
    void addGivenBonus();
    void addLostBonuses();
    void showLostBonuses(const Node* openedBox);

    std::vector<engine::Sprite*> arrows_;
    std::vector<ScaleButton*> boxes_;
    // Where the marks of the days go, and that of the last day's prize.
    std::vector<engine::Point> dayPoints_;
    engine::Point rightPoint_;
    engine::Sprite* brilliant_ = nullptr;
    const int day_;
    std::shared_ptr<GameBonus> givenBonus_;
    std::vector<std::shared_ptr<GameBonus>> lostBonuses_;
    // The height at which they come out of their boxes.
    float bonusY_ = 0;
};
