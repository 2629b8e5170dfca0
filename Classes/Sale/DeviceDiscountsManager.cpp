/*
 * Keeps the bank's discounts that name this device's model and finds the discounted product for an
 * ordinary one. init stores the matching records and indexes them by both product codes. Lookups
 * by the ordinary code give nothing until parseUsed has run, and again after forgetPlayer, which
 * keeps the records. markPurchase goes by the discounted code and marks the whole record, so a
 * one-time discount ends for all its products together.
 */
#include "Classes/Sale/DeviceDiscountsManager.h"

#include "Classes/Bank/BankPlatform.h"
#include "Classes/GameData/ById.h"
#include "NQ/NQGSCpp/NQGSCpp.h"

#include <iostream>
#include <sstream>
#include <utility>

using NQ::NQAmfCpp;

// Names stand between commas, and may be any part of the model's.
static bool namesModel(const std::string& devices, const std::string& model) {
    std::istringstream names(devices);
    for (std::string name; std::getline(names, name, ',');) {
        // The match heeds case, and spaces around a comma count as part of the name. "AB,CD" fits
        // the model "XCD20".
        if (model.find(name) != std::string::npos) return true;
    }
    return false;
}

static bool isForThisStore(const std::string& platform) {
    // Each billing accepts only its own platform name; with neither of them, any platform passes.
    return (!BankPlatform::isGoogleBilling() || platform == "Android") &&
           (!BankPlatform::isSamsungBilling() || platform == "Samsung");
}

void DeviceDiscountsManager::init(const NQAmfCpp& bankDiscounts) {
    const std::string model = NQGSCpp::getModelName();
    std::cout << model << std::endl;
    for (const auto& [key, record] : bankDiscounts) {
        if (namesModel(record.at("typeInfo").at("devices").toStr(), model)) addRecord(record);
    }
}

void DeviceDiscountsManager::addRecord(const NQAmfCpp& record) {
    DeviceDiscountData data;
    data.id = record.at("code").intValue();
    data.onetime = record.at("typeInfo").at("onetime").intValue() != 0;
    const NQAmfCpp& offers = record.at("typeInfo").at("rates");
    for (int i = 0; i < offers.size(); ++i) {
        if (!isForThisStore(offers[i].at("platform").toStr())) continue;
        const std::string original = offers[i].at("originalCode").toStr();
        const std::string discount = offers[i].at("discountCode").toStr();
        data.discountCodes[original] = discount;
        // This is the index the record gets from the push_back below, so just one push may follow.
        // With two records stored, the codes point to 2. A code that occurs again points to the
        // later record.
        recordByOriginalCode_[original] = recordByDiscountCode_[discount] = records_.size();
    }
    records_.push_back(std::move(data));
}

void DeviceDiscountsManager::parseUsed(const NQAmfCpp& used) {
    std::cout << used << std::endl;
    usedLoaded_ = true;
    forEachById(used, [this](int id, const NQAmfCpp& mark) { used_[id] = mark.intValue() != 0; });
}

void DeviceDiscountsManager::forgetPlayer() {
    usedLoaded_ = false;
    used_.clear();
}

std::string DeviceDiscountsManager::getDiscountIdForProductId(const std::string& originalCode) const {
    if (!usedLoaded_ || !recordByOriginalCode_.contains(originalCode)) return {};
    const DeviceDiscountData& record = records_[recordByOriginalCode_.at(originalCode)];
    // A discount that is not one-time stays on offer even when marked as used.
    const bool isUsedUp = record.onetime && used_.contains(record.id) && used_.at(record.id);
    return isUsedUp ? "" : record.discountCodes.at(originalCode);
}

bool DeviceDiscountsManager::markPurchase(const std::string& discountCode) {
    // False stands both for a code that is no discount and for a discount that can be bought
    // again.
    if (!recordByDiscountCode_.contains(discountCode)) return false;
    const DeviceDiscountData& record = records_[recordByDiscountCode_.at(discountCode)];
    std::cout << record.id << std::endl;
    used_[record.id] = true;
    return record.onetime;
}
