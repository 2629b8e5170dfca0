/*
 * Deals with those who take the farm's goods: the car with its orders, the guests and the buyers
 * at the market. Each chore looks in the user's data for something to do and returns false when
 * there is nothing; otherwise it works the windows through Hands and names the change that must
 * follow. canSpare guards the seed whenever goods are given away, and secondsToMake decides
 * whether an order or a guest is worth keeping. For the market, chooseOffer weighs all stock
 * against one Plan, and sellSurplus puts up the result.
 */
#include "Classes/GameData/Icons.h"
#include "Classes/GameData/MapObjectData.h"
#include "Classes/GameData/RecipeData.h"
#include "Classes/GoodsScrollSelector/StorageTabs.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/MainMap/MapObjects/CarMapObject.h"
#include "Classes/MainMap/MapObjects/NPCMapObject.h"
#include "Classes/Market/MarketRules.h"
#include "Classes/Market/MarketSettings.h"
#include "Classes/UserController/User.h"
#include "driver/Screen.h"
#include "driver/farmer/Chores.h"
#include "driver/farmer/Hands.h"
#include "driver/farmer/Materials.h"
#include "driver/farmer/Plan.h"

#include <algorithm>
#include <cstdlib>
#include <optional>
#include <string>

namespace driver::farmer {

static constexpr int kLeastInOneOffer = 5;
// With less room than this, a storage has to be relieved.
static constexpr int kTightRoom = 6;
// He keeps so many of each material and tool even then, and what he wants to build with.
static constexpr int kMaterialsKept = 3;
// In seconds.
static constexpr int kLongestForAnOrder = 24 * 3600;
static constexpr int kLongestForAGuest = 4 * 3600;
static constexpr const char* kBasket = "roadshop_basket.png";

static const char* paperOf(const UserOrderSlot& order) {
    return order.isSpecialOrder() ? "paper_sheet_blue.png" : "paper_sheet_white.png";
}

static int countToSell(int resourceId, const Plan& plan) {
    const std::string storage = user().getResurceStorage(resourceId);
    const bool isMade = recipeFor(resourceId) != nullptr;
    // Goods without a recipe keep the larger of the two amounts: with 9 in stock and 5 wanted, 4
    // can be sold.
    int count = isMade ? plan.spareOf(resourceId)
                       : stockOf(resourceId) - std::max(kMaterialsKept, materialsWanted()[resourceId]);
    // While there is room, materials aren't sold at all, and made goods only from five up. In a
    // tight storage smaller lots go too.
    if (roomIn(storage) >= kTightRoom && (!isMade || count < kLeastInOneOffer)) return 0;
    // Nothing moves in a storage that is full of what he waits to use.
    if (roomIn(storage) < kTightRoom / 2 && isMade) count = std::max(count, stockOf(resourceId) / 3);
    // In a nearly full storage, 12 in stock give at least 4 even if the plan spares none. The
    // count may also be negative here, when less is in stock than is to be kept, and then becomes
    // 0.
    count = std::min(count, kMostInOneOffer);
    return count > 0 && canSpare({{resourceId, count}}) ? count : 0;
}

// The largest count wins, and the first among equals. sellSurplus reads a count of 0 as nothing to
// sell.
static Resource chooseOffer() {
    const Plan plan;
    Resource offer;
    for (const auto& [id, stock] : user().getResources()) {
        const int count = stock > 0 ? countToSell(id, plan) : 0;
        if (count > offer.count) offer = {id, count};
    }
    return offer;
}

template <class Condition>
static std::optional<int> findMarketSlot(Condition holds) {
    // Below the market's level no slot is found, which keeps both market chores from opening the
    // window.
    if (user().getLevel() < marketSetting("levelMin")) return {};
    const auto& offers = user().getSelfMarket().slots;
    // Slots count from 1. One without an entry is judged as a default offer, so a search for
    // resource 0 finds it as free.
    for (int slot = 1; slot <= user().getMarketSlots(); ++slot)
        if (holds(offers.contains(slot) ? offers.at(slot) : MarketItemData())) return slot;
    return {};
}

bool takePay(Hands& hands) {
    const MapController& map = *MapController::instance();
    if (!map.isCarWaitCollecting() || !user().haveDoneOrder()) return false;
    // Pay that needs more room than the barn has stays with the car. An overfull barn counts as
    // room 0, so that pay without goods can still be taken.
    if (user().getLastDoneOrder().rewardResourceCount > std::max(roomIn("barn"), 0)) return false;
    hands.tap(*map.getCar()->getObjectData());
    hands.expect([] { return !user().haveDoneOrder(); }, "take the car's pay");
    return true;
}

static void openOrder(Hands& hands, int slot, const UserOrderSlot& order) {
    hands.open(*objectOfKind("ordersBoard"), "OrdersBoard");
    // The sheet that the board opens with is yellow.
    if (screen::findTagged(paperOf(order), slot)) hands.press(paperOf(order), slot);
}

bool fillOrder(Hands& hands) {
    if (!MapController::instance()->isCarStayEmpty()) return false;
    for (const auto& [slot, order] : user().getOrders()) {
        if (order.completed || user().checkOrderState(order) != OrderCanBeCompleted) continue;
        // An order that the game would accept is still passed over if it would take the last seed.
        if (!canSpare(goodsOf(order))) continue;
        openOrder(hands, slot, order);
        hands.perform("press wheel");
        hands.expect([] { return user().haveDoneOrder(); }, "deliver an order");
        return true;
    }
    return false;
}

// No time at all means that the farm can't make the goods, which counts as too long.
static bool canBeMadeWithin(int seconds, const Goods& goods) {
    const std::optional<int> needed = secondsToMake(goods);
    return needed && *needed <= seconds;
}

// What the farm won't make for long would only keep its place on the board.
bool dismissOrder(Hands& hands) {
    for (const auto& [slot, order] : user().getOrders()) {
        // Spared are orders that are completed, cooling down, special, ready to be filled or
        // within a day's work.
        if (order.completed || order.cooldown != 0 || order.isSpecialOrder() || canSpare(goodsOf(order)) ||
            canBeMadeWithin(kLongestForAnOrder, goodsOf(order)))
            continue;
        openOrder(hands, slot, order);
        hands.perform("press btn_delete_order");
        hands.expect([&] { return order.cooldown != 0; }, "dismiss an order");
        return true;
    }
    return false;
}

// Who would have to wait for long is sent away, as the next one comes in a few minutes.
bool answerGuest(Hands& hands) {
    for (const auto& [slot, wish] : user().getGuestsData()) {
        const NPCMapObject* const guest = MapController::instance()->getGuestBySlotId(slot);
        if (!guest || guest->getCurrentState() != NPCMapObject::Waiting) continue;
        // He sells if he can, lets the guest wait if the goods can be made within four hours, and
        // otherwise declines.
        const bool sells = canSpare({{wish.resourceId, wish.count}});
        if (!sells && canBeMadeWithin(kLongestForAGuest, {{wish.resourceId, wish.count}})) continue;
        const std::size_t guests = user().getGuestsData().size();
        hands.open(*guest->getObjectData(), "Dialog");
        hands.perform(sells ? "press Sell" : "press No, sorry");
        hands.expect([&] { return user().getGuestsData().size() < guests; }, "answer a guest");
        // The answer shrinks the list that the loop walks over, so it ends here, with one guest
        // for each call.
        return true;
    }
    return false;
}

bool emptyTill(Hands& hands) {
    const auto findSold = [] {
        return findMarketSlot([](const MarketItemData& offer) { return offer.sold; });
    };
    if (!findSold()) return false;
    hands.open(*objectOfKind("market"), "Market");
    // The search gives the lowest sold slot. If 2 and 4 are sold, emptying 2 changes the answer to
    // 4, and emptying 4 changes it to none, which ends the loop.
    while (const std::optional<int> slot = findSold()) {
        hands.press(kBasket, *slot);
        hands.expect([&] { return findSold() != slot; }, "take the money for an offer");
    }
    return true;
}

bool sellSurplus(Hands& hands) {
    // The slot comes first, so that no plan is made while there is no place for an offer.
    const auto slot = findMarketSlot([](const MarketItemData& offer) { return offer.resourceId == 0; });
    const Resource offer = slot ? chooseOffer() : Resource();
    if (offer.count == 0) return false;
    const int stock = stockOf(offer.id);

    hands.open(*objectOfKind("market"), "Market");
    hands.press(kBasket, *slot);
    hands.perform("wait 0.6");
    if (user().getResurceStorage(offer.id) == "silo") hands.press("shop_tab_inactive.png", StorageSilo);
    hands.scrollTo(resourceIcon(offer.id), offer.id, screen::pixelsAt({0.35f, 0.55f}));
    hands.press(resourceIcon(offer.id), offer.id);
    // The window proposes half of the stock.
    const int more = offer.count - std::clamp(stock / 2, 1, kMostInOneOffer);
    // With 9 in stock the window starts at 4, so an offer of 5 takes one press of plus, and an
    // offer of 2 takes two of minus.
    for (int step = 0; step < std::abs(more); ++step)
        hands.perform(more > 0 ? "press btn_plus" : "press btn_minus");
    if (user().getSelfMarket().haveFreeAdv()) hands.perform("press chekbox_empty");
    hands.perform("press btn_create_new_sale");
    hands.expect([&] { return stockOf(offer.id) < stock; }, "make an offer");
    return true;
}

}
