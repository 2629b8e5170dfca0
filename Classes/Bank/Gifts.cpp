/*
 * Turns a purchase event into a promise under Occasion::Gift, with a closure that opens the
 * fitting window later. The closures copy id and isNew, as the event may be gone by then.
 */
#include "Classes/Bank/Gifts.h"

#include "Classes/Bank/BankRewardDrop.h"
#include "Classes/Occasions/Occasions.h"
#include "Classes/Sale/GoogleDiscountsDrop.h"
#include "Classes/UserController/User.h"

#include <functional>
#include <utility>

using NQ::NQAmfCpp;

static void await(const char* idKey, int id, std::function<void()> show) {
    Occasions::instance()->await(Promise{Occasion::Gift, NQAmfCpp::Members{{idKey, id}}}, std::move(show));
}

void awaitGift(const NQAmfCpp& event, bool isNew) {
    if (event.isSet("rewardId")) {
        const int id = event.at("rewardId").intValue();
        // Nothing is credited yet; the window does that when it opens.
        await("rewardId", id, [=] { BankRewardDrop::showDrop(id, isNew); });
    }
    if (event.isSet("artikulId")) {
        const int id = event.at("artikulId").intValue();
        // At once, as the next record may hold them.
        for (int i = 0; isNew && i < event.at("count").intValue(); ++i) user().addToObjectsStorage(id);
        // Needs no isNew, because the items have been stored above.
        await("artikulId", id, [=] { GoogleDiscountsDrop::showArtikulDrop(id, 0); });
    }
}
