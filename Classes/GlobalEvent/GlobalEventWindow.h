#pragma once

#include "Classes/GlobalEvent/GlobalEventFrame.h"
#include "NQ/NQSingleton.h"

#include <string>

struct Placement;

// A running event that the player has joined: he hands in goods, and each box that they fill pays a reward.
class GlobalEventWindow : public GlobalEventFrame, public NQSingleton<GlobalEventWindow> {
public:
    void initInterface(const GlobalEventDescription& event, const NQ::NQAmfCpp& eventState, int eventId);

    void onMinusGood(Node*) { clickStepper(-1); }
    void onPlusGood(Node*) { clickStepper(1); }
    void onPlusMinusTouched(Node* minus) { holdStepper(minus, -1); }
    void onPlusGoodTouched(Node* plus) { holdStepper(plus, 1); }
    // Asks first when it would be the last of a crop.
    void takeProducts(Node*);
    void handIn();
    void touchesEnded(const engine::TouchSet& touches) override;

private:
    void addCommonGoal(int commonScore);
    void addCounter();
    void addOwnTotal();
    engine::Sprite* addGoods(const Placement& place);

    void clickStepper(int step);
    void holdStepper(Node* stepper, int direction);
    void queueStep(float seconds, int step, int acceleration);
    void takeCpuntUpdatePerform(int step, int acceleration);
    // Gives the part of it that the limits allow.
    int tryToPlusOrMinusTakeCount(int delta);
    int getMostTakeCount() const;
    void updateTakeProductsCount();
    void updateCounterButtonsState(bool force);
    void updateCounterButtonState(ScaleButton* button, const std::string& picture, bool enabled, bool force);

    void updateBoxes();
    engine::Point placeOfBox(int index) const;
    void addBox(int index, bool isFull, const std::string& progress, const std::string& need);
    void payBox(int index);
    void showBoxesCompleteView();
    BoxRewardRect getRewardForPlace(int place);
    void showReward(engine::Sprite* plate, const BoxRewardRect& reward, int tag);

    int takeCount_ = 0;
    // The last box that was paid, or full when the window opened; -1 for none.
    int lastRewardedBox_ = -1;
    bool boxesComplete_ = false;

    // Holds the boxes, and is made anew after each hand-in.
    Node* boxNodes_ = nullptr;
    HtmlLabel* descriptionLabel_ = nullptr;
    HtmlLabel* stockLabel_ = nullptr;
    HtmlLabel* counterLabel_ = nullptr;
    HtmlLabel* ownTotalLabel_ = nullptr;
    ScaleButton* minusButton_ = nullptr;
    ScaleButton* plusButton_ = nullptr;
};
