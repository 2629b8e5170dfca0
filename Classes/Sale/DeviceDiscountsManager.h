#pragma once

#include "NQ/AMF/NQAmfCpp.h"
#include "NQ/NQSingleton.h"

#include <cstddef>
#include <string>
#include <unordered_map>
#include <vector>

struct DeviceDiscountData {
    int id = 0;
    bool onetime = true;
    // The product that is sold in the place of each product of the bank.
    std::unordered_map<std::string, std::string> discountCodes;
};

// Discounts in the bank for the players on certain models of device.
class DeviceDiscountsManager : public NQSingleton<DeviceDiscountsManager> {
public:
    // Adds those that are for this device.
    void init(const NQ::NQAmfCpp& bankDiscounts);
    // None is offered until the server has told which the player has had.
    void parseUsed(const NQ::NQAmfCpp& used);
    void forgetPlayer();

    // Empty when there is none.
    std::string getDiscountIdForProductId(const std::string& originalCode) const;
    // Whether that has used an offer up.
    bool markPurchase(const std::string& discountCode);

private:
    void addRecord(const NQ::NQAmfCpp& record);

    bool usedLoaded_ = false;
    std::unordered_map<std::string, std::size_t> recordByOriginalCode_;
    std::unordered_map<std::string, std::size_t> recordByDiscountCode_;
    std::unordered_map<int, bool> used_; // by id
    std::vector<DeviceDiscountData> records_;
};
