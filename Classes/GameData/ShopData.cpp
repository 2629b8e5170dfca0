/*
 * Joins each shop entry with its catalogue item and tells what is sold, at what price and up to
 * which count. ShopData::create builds the items, and each looks itself up in DataHolder, so the
 * catalogue must be loaded before. Price steps and limits are sorted while they are read, and the
 * lookups rely on that order. Price, limit and availability depend on the player's objects, his
 * level and the server time, so they are worked out on each call.
 */
#include "Classes/GameData/ShopData.h"

#include "Classes/GameData/ById.h"
#include "Classes/GameData/DataHolder.h"
#include "Classes/Shop/WeeklyOffers.h"
#include "Classes/UserController/ServerTime.h"
#include "Classes/UserController/UserController.h"
#include "NQ/ErrorReport.h"

#include <algorithm>
#include <tuple>

using NQ::NQAmfCpp;

static void report(int line, const char* function, const std::string& message) {
    reportErrorAt("Classes/GameData/ShopData", line, function, message);
}

ShopDataItem::ShopDataItem(const NQAmfCpp& record)
    : id(record.at("id").intValue()), artikulId(record.at("artikulId").intValue()),
      levelMin(record.at("levelMin").intValue()) {
    readPrices(record.at("price"));
    forEachById(record.at("countByLevel"), [this](int level, const NQAmfCpp& count) {
        countByLevel.emplace_back(level, count.intValue());
    });
    std::ranges::stable_sort(countByLevel, compare);

    const NQAmfCpp* const artikul = DataHolder::instance()->getArtikulById(artikulId);
    // Such an entry keeps its ids, prices and limits, the other fields stay at their defaults, and
    // create still lists it.
    if (!artikul) {
        report(45, "ShopDataItem", "artAmf for id is null " + std::to_string(artikulId));
        return;
    }
    isLocked = record.at("isLocked").intValue() > 0;
    isRemoved = record.at("isRemoved").intValue() > 0;
    week = record.at("week").intValue();
    tab = record.at("tab").toStr();
    initArt(*artikul);
}

// The rules "exact" and "byCountLinear" store a single price, the latter with a rise per owned
// object, while "byCount" stores a list of steps. Any other rule leaves the prices empty, which
// getPrice answers with 0 gold.
void ShopDataItem::readPrices(const NQAmfCpp& price) {
    const std::string rule = price.at("choice").toStr();
    isExact = rule == "exact";
    if (isExact || rule == "byCountLinear") prices.emplace_back(1, Money(price));
    if (rule == "byCountLinear") multiplier = price.at("multiplier").intValue();
    if (rule == "byCount") {
        const NQAmfCpp& steps = price.at("list");
        for (int i = 0; i < steps.size(); ++i) {
            prices.emplace_back(steps[i].at("count").intValue(), Money(steps[i]));
        }
        std::ranges::stable_sort(prices, comparePrices);
    }
}

void ShopDataItem::initArt(const NQAmfCpp& artikul) {
    artikulId = artikul.at("id").intValue();
    typeChoice = artikul.at("typeInfo").at("choice").toStr();
    title = artikul.at("title").toStr();
    description = artikul.at("description").toStr();
    const int iconId = artikul.at("icon").intValue();
    if (iconId != 0) icon = DataHolder::instance()->getGraphicNameById(iconId);
}

bool ShopDataItem::isSold() const { return !isRemoved && isWeekOf(week, serverTime()); }

Money ShopDataItem::getPrice() const {
    if (prices.empty()) return {0, Money::Gold};
    if (isExact) return prices.back().second;
    const int owned = UserController::instance()->getObjectsCountByArtikulId(artikulId);
    // A base price of 100 with a multiplier of 20 comes to 160 when 3 are owned. With a multiplier
    // of 0 the search below returns the one stored price.
    if (multiplier != 0) {
        Money price = prices.back().second;
        Money rise(multiplier, price.getType());
        rise.mult(static_cast<float>(owned));
        return price.add(rise);
    }
    // A step holds while fewer than its count are owned. With steps at 1, 5 and 10, owning none
    // takes the first, owning 1 to 4 the second, and owning more the last, even beyond 10.
    const auto step =
        std::ranges::find_if(prices, [owned](const Price& price) { return price.first > owned; });
    return step == prices.end() ? prices.back().second : step->second;
}

int ShopDataItem::getMaxCountByUserLevel() const {
    if (countByLevel.empty()) return -1;
    const int playerLevel = UserController::instance()->getLevel();
    // The last limit at or below the player's level wins. With limits from levels 3 and 10, level
    // 5 gets the first one. Level 2 gets 0, so none may be owned yet, unlike the -1 for no limit.
    int count = 0;
    for (const auto& [level, limit] : countByLevel) {
        if (level <= playerLevel) count = limit;
    }
    return count;
}

int ShopDataItem::getNextLevel(int level) const {
    const auto next =
        std::ranges::find_if(countByLevel, [level](const Limit& limit) { return limit.first > level; });
    return next == countByLevel.end() ? -1 : next->first;
}

int ShopDataItem::getCountByExactLevel(int level) const {
    const auto found = std::ranges::find(countByLevel, level, &Limit::first);
    return found == countByLevel.end() ? -1 : found->second;
}

int ShopDataItem::getMinLevelForItem() const {
    constexpr int withoutLimits = 95;
    return countByLevel.empty() ? withoutLimits : countByLevel.front().first;
}

bool comporator(const ShopDataItem& a, const ShopDataItem& b) {
    // False sorts before true, hence the negation to put locked items first.
    return std::tuple(!a.isLocked, a.levelMin, a.id) < std::tuple(!b.isLocked, b.levelMin, b.id);
}

void ShopData::create(const NQAmfCpp* store) {
    // Null leaves the items of the previous load in place.
    if (!store) {
        reportError("Shop is NULL!!");
        return;
    }
    items_.clear();
    constexpr int suspiciousSize = 19;
    if (store->assocSize() <= suspiciousSize) {
        report(160, "create", "Shop amf size is " + std::to_string(store->assocSize()));
    }
    for (const auto& [name, record] : *store) items_.emplace_back(record);
    std::ranges::stable_sort(items_, comporator);
}

const ShopDataItem* ShopData::getItemByArtikulId(int artikulId) const {
    const auto found = std::ranges::find(items_, artikulId, &ShopDataItem::artikulId);
    if (found != items_.end()) return &*found;
    report(185, "getItemByArtikulId",
           "shopItem with artikulId= " + std::to_string(artikulId) +
               " not found!!! Items count = " + std::to_string(items_.size()));
    return nullptr;
}

// Unlike getItemByArtikulId, this reports nothing when the item is absent.
bool ShopData::haveItemWithArtikulId(int artikulId) const {
    return std::ranges::find(items_, artikulId, &ShopDataItem::artikulId) != items_.end();
}

template <class Test>
static std::vector<int> artikulIdsOf(const std::vector<ShopDataItem>& items, Test test) {
    std::vector<int> ids;
    for (const ShopDataItem& item : items) {
        if (test(item)) ids.push_back(item.artikulId);
    }
    return ids;
}

std::vector<int> ShopData::getItemIdsByType(const std::string& type) const {
    return artikulIdsOf(items_, [&type](const ShopDataItem& item) { return item.typeChoice == type; });
}

std::vector<int> ShopData::getItemIdsByUserLevel() const {
    const int playerLevel = UserController::instance()->getLevel();
    // Only levelMin is tested, so locked and removed items are listed too.
    return artikulIdsOf(items_,
                        [playerLevel](const ShopDataItem& item) { return item.levelMin <= playerLevel; });
}

std::vector<int> ShopData::getItemIdsByExactUserLevel(int level) const {
    return artikulIdsOf(items_, [level](const ShopDataItem& item) {
        // An item is listed again at each level where one of its limits starts. With levelMin 3
        // and limits from 3 and 10, it appears for both levels while it is sold.
        return item.isSold() && (item.getCountByExactLevel(level) != -1 || item.levelMin == level);
    });
}
