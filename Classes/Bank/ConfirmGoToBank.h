#pragma once

#include "Classes/FarmWindow/HeaderWindow.h"
#include "NQ/NQSingleton.h"

class Money;

// Tells the player that his money does not suffice and sends him to the bank.
class ConfirmGoToBank : public HeaderWindow, public NQSingleton<ConfirmGoToBank> {
public:
    ConfirmGoToBank();

    // Whether the player has that much; if not, the dialog opens. Nothing is taken.
    static bool canPayElseOffer(const Money& price);
    static void openConfirmForPrice(const Money& price);
    static void openBankGold();
    static void openBankBrill();

    // Opens the bank on the tab of the missing currency.
    void onYes(Node* sender);

    // Which currency is missing.
    virtual bool getIsGold() const { return isGold_; }
    virtual void setIsGold(bool isGold) { isGold_ = isGold; }

private:
    bool isGold_ = false;
};
