#pragma once

#include "Classes/Sale/SaleSteps.h"
#include "NQ/NQSingleton.h"

#include <string>
#include <vector>

// The setting with the server time at which the player last bought from the sale.
inline constexpr const char* kLastDiscountedProductBought = "last_discounted_product_bought";

// An offer of the sale: a cheaper product in the place of one of the bank.
struct DiscountData {
    std::string originalCode;
    std::string discountCode;
    std::string oldPrice; // only its digits
    std::string localizedPrice;
    int money = 0;
    int discountSize = 0; // per cent
    int moneyType = 0;
};

// The sale of coins and brilliants, which goes through the steps of the table "firstPaymentAction" from the
// time that the server has set for the player.
class SaleHelper : public NQSingleton<SaleHelper> {
public:
    // Finds the step for the present time, and its offers at the store's present prices.
    void refresh();
    // It takes two offers.
    bool isActive() const;
    int getCurrentStep() const { return currentStep_; }
    int getCurrentStepEndTime() const;
    int getMinLevel() const;
    // The seconds between two purchases.
    int getDiscountPurchaseCooldown() const;

    // A step is marked once its window has opened by itself.
    static std::string getMarkStringForStep(int step);
    bool isCurrentStepMarked() const;
    void markCurrentStep();

    // Empty when there is none.
    DiscountData discountForMoneyType(int type) const;
    DiscountData discountForProductId(const std::string& originalCode) const;
    bool hasDiscountForProductId(const std::string& originalCode) const;
    bool isDiscountProductId(const std::string& discountCode) const;

private:
    template <class Field>
    const DiscountData* find(Field DiscountData::* field, const Field& value) const;

    std::vector<DiscountData> discounts_;
    int currentStep_ = -1;
};
