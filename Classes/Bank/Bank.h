#pragma once

#include "Classes/Bank/BankBase.h"
#include "Classes/GameLogic/Money.h"
#include "NQ/NQSingleton.h"

#include <map>
#include <vector>

// Where coins and brilliants are bought. A bank type is the type of the money on a tab.
class Bank : public BankBase, public NQSingleton<Bank> {
public:
    // Opens the bank at that tab; in an open one only the tab changes.
    static void showBank(int type);
    static void showBankGold() { showBank(Money::Gold); }
    static void showBankBrill() { showBank(Money::Brilliants); }

    bool initWindow() override;
    bool filterProduct(const NQ::NQAmfCpp& rate) override { return rate.at("discount").intValue() == 0; }
    void clickOutsideWindow() override {}

    virtual void closeBank() { clcClose(this); }
    ACCESSORS(int, BankType, bankType_)
    // Whether both tabs are full. A bank with fewer products opens all the same.
    virtual bool checkProducts();
    virtual void onTab(Node* tab);

private:
    void addProducts();
    void addTab(int type);
    void showTab(ScaleButton& tab, bool isSelected);

    int bankType_ = Money::Gold;
    ScaleButton* selectedTab_ = nullptr;
    // By bank type.
    std::map<int, std::vector<BankButton*>> products_;
    std::map<int, std::vector<HintButton*>> hints_;
    std::map<int, ScaleButton*> tabs_;
};
