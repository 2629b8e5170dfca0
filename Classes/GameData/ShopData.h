#pragma once

#include "Classes/GameLogic/Money.h"
#include "NQ/NQSingleton.h"

#include <string>
#include <utility>
#include <vector>

// One thing that the shop sells.
struct ShopDataItem {
    using Price = std::pair<int, Money>; // and the count of owned objects below which it holds
    using Limit = std::pair<int, int>;   // a level, and how many the player may own from then on

    int id = 0;
    int artikulId = 0;
    int levelMin = 0;
    bool isExact = false; // the price never changes
    int multiplier = 0;   // what each owned object adds to the price
    std::string typeChoice;
    std::string title;
    std::string description;
    std::string icon; // the picture's name
    std::string tab;
    bool isLocked = false;
    bool isRemoved = false;
    int week = 0; // of four, if it is sold in that one only
    std::vector<Price> prices;
    std::vector<Limit> countByLevel;

    ShopDataItem() = default;
    explicit ShopDataItem(const NQ::NQAmfCpp& record);
    // Takes over what the catalogue says of the item.
    void initArt(const NQ::NQAmfCpp& artikul);

    bool isSold() const; // at present

    // What the next one costs that the player buys.
    Money getPrice() const;

    // How many the player may own. -1 stands for no limit, no such level and no count.
    int getMaxCountByUserLevel() const;
    int getNextLevel(int level) const; // at which the limit changes
    int getCountByExactLevel(int level) const;
    int getMinLevelForItem() const; // 95 without limits

    static bool comparePrices(const Price& a, const Price& b) { return a.first < b.first; }
    static bool compare(const Limit& a, const Limit& b) { return a.first < b.first; }

private:
    void readPrices(const NQ::NQAmfCpp& price);
};

// The order of the catalogue: locked items first, then by level.
bool comporator(const ShopDataItem& a, const ShopDataItem& b);

// What the shop sells. Pointers to items hold until the catalogue is read anew.
class ShopData : public NQSingleton<ShopData> {
public:
    void create(const NQ::NQAmfCpp* store);

    const std::vector<ShopDataItem>& getItems() const { return items_; }
    const ShopDataItem* getItemByArtikulId(int artikulId) const; // null for none
    bool haveItemWithArtikulId(int artikulId) const;

    // Catalogue items: of a kind, open to the player, and new at exactly that level.
    std::vector<int> getItemIdsByType(const std::string& type) const;
    std::vector<int> getItemIdsByUserLevel() const;
    std::vector<int> getItemIdsByExactUserLevel(int level) const;

private:
    std::vector<ShopDataItem> items_;
};
