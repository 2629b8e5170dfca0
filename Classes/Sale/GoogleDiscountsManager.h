#pragma once

#include "NQ/AMF/NQAmfCpp.h"
#include "NQ/NQSingleton.h"

#include <string>
#include <vector>

// A product that is sold in the place of one of the bank, and the catalogue item that comes with it.
struct GoogleDiscountData {
    std::string originalCode;
    std::string discountCode;
    int bonusArtikul = 0;
};

// The action that makes some products of the bank cheaper for everybody. Times are the server's.
class GoogleDiscountsManager : public NQSingleton<GoogleDiscountsManager> {
public:
    void initWithAmf(const NQ::NQAmfCpp& actionSettings);
    bool isActive() const;
    // Empty unless the action is active.
    GoogleDiscountData getDiscountDataForProductId(const std::string& originalCode) const;
    bool hasDiscountForProductId(const std::string& originalCode) const;

    virtual int getgetMinLevel() const { return minLevel_; }
    virtual int getDiscountsStartTime() const { return startTime_; }
    virtual int getDiscountsEndTime() const { return endTime_; }

private:
    int minLevel_ = 0;
    int startTime_ = 0;
    int endTime_ = 0;
    std::vector<GoogleDiscountData> discounts_;
};
