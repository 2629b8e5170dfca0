#pragma once

#include "Classes/FarmWindow/HeaderWindow.h"
#include "NQ/NQSingleton.h"

class Money;

// Tells the player that his money does not suffice and sends him to the bank.
class ConfirmGoToBank : public HeaderWindow, public NQSingleton<ConfirmGoToBank> {
public:
    ConfirmGoToBank();

    static void openConfirmForPrice(const Money& price);
    static void openBankGold();
    static void openBankBrill();

    // Which currency is missing.
    virtual bool getIsGold() const { return isGold_; }
    virtual void setIsGold(bool isGold) { isGold_ = isGold; }

private:
    bool isGold_ = false;
};
