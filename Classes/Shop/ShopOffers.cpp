/*
 * Decides whether the player may buy an item now and whether it counts as new to him.
 * canBuyArtikul checks level, then count limit, then money, and isNew builds on its verdict. The
 * seen items are one list of artikul ids in the settings, which clearNew and restoreNew replace as
 * a whole.
 */
#include "Classes/Shop/Shop.h"
#include "Classes/UserController/UserController.h"
#include "NQ/NQSettings.h"

#include <algorithm>

// What the player may buy, and what of it is new to him.

using NQ::NQAmfCpp;
using NQ::NQSettings;

// Despite its name, it lists the items that the player has seen.
static const std::string kSeenItems = "newItems";

static NQAmfCpp::Elements seenItems() {
    const NQAmfCpp& seen = NQSettings::instance()->arrayForKey(kSeenItems);
    NQAmfCpp::Elements items;
    // Copied one by one, so that callers can change the list before it goes back into the
    // settings.
    for (int i = 0; i < seen.size(); ++i) items.push_back(seen[i]);
    return items;
}

static bool wasSeen(int artikulId) {
    return std::ranges::count(seenItems(), artikulId, &NQAmfCpp::intValue) > 0;
}

Shop::Verdict Shop::canBuyArtikul(const ShopDataItem* item) {
    UserController& user = *UserController::instance();
    if (user.getLevel() < item->levelMin) return LevelTooLow;
    const int limit = item->getMaxCountByUserLevel();
    // The first obstacle decides: with a limit of 3, an owner of 3 gets LimitReached even if he
    // also lacks the money. A limit of -1 means none.
    if (limit != -1 && user.getObjectsCountByArtikulId(item->artikulId) >= limit) return LimitReached;
    return user.checkEnoughMoney(item->getPrice()) ? CanBuy : NotEnoughMoney;
}

bool Shop::isNew(const ShopDataItem* item) {
    if (!item || item->levelMin == 1 || !item->isSold()) return false;
    if (UserController::instance()->getStoredObjectCount(item->artikulId) > 0) return false;
    if (wasSeen(item->artikulId)) return false;
    const Verdict verdict = canBuyArtikul(item);
    // Lack of money doesn't keep an item from being new.
    return verdict != LimitReached && verdict != LevelTooLow;
}

int Shop::countNew(const std::string& tab) {
    return static_cast<int>(std::ranges::count_if(
        ShopData::instance()->getItems(), [&](const auto& item) { return item.tab == tab && isNew(&item); }));
}

void Shop::clearNew(int artikulId) {
    // For -1 this empty list is stored, which forgets all seen items.
    NQAmfCpp::Elements seen;
    if (artikulId != -1) {
        if (wasSeen(artikulId)) return;
        seen = seenItems();
        seen.emplace_back(artikulId);
    }
    NQSettings::instance()->setArray(seen, kSeenItems);
}

void Shop::restoreNew(int artikulId) {
    NQAmfCpp::Elements seen = seenItems();
    std::erase_if(seen, [artikulId](const NQAmfCpp& item) { return item.intValue() == artikulId; });
    NQSettings::instance()->setArray(seen, kSeenItems);
}
