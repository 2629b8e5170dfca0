#pragma once

#include "Classes/Bank/BankBase.h"
#include "NQ/NQSingleton.h"

#include <string>
#include <unordered_map>

class ScrollView2;

// The bank's offers that come with a gift.
class GoogleDiscountsWindow : public BankBase, public NQSingleton<GoogleDiscountsWindow> {
public:
    static void show();

    bool initWindow() override;
    bool filterProduct(const NQ::NQAmfCpp& rate) override;
    // Whether there is anything to show. The window opens all the same.
    virtual bool checkProducts();

private:
    bool build();
    void addCountdown();
    void addList();
    void addRow(const std::string& productId, Batch* icons, float y);
    void checkTime();

    std::unordered_map<std::string, int> bonusArtikuls_; // by product id
    ScrollView2* scrollView_ = nullptr;
    HtmlLabel* timeLabel_ = nullptr;
    int endTime_ = 0;
};
