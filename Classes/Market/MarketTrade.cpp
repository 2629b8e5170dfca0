/*
 * Carries out what a tap on a basket asks for: one more slot, a new sale, the details of an offer,
 * the income from a sold one, or a purchase from another player. The tag decides first, then whose
 * farm is on screen and what the slot holds. Slots and income are settled locally without waiting
 * for the server. A purchase does wait: buyGoods stores it in pendingPurchase, and
 * onBuyItemComplete or forgetPurchase takes it out again.
 */
#include "Classes/Bank/ConfirmGoToBank.h"
#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/Friends/SocialFriendInviteWindow.h"
#include "Classes/GameData/DataHolder.h"
#include "Classes/GameData/StatisticsManager.h"
#include "Classes/LoadingCircle/LoadingCircle.h"
#include "Classes/MainMap/DropController/DropController.h"
#include "Classes/MainMap/MainMapInterface.h"
#include "Classes/MainMap/MapMessageController/MapMessageController.h"
#include "Classes/MainMap/MapObjects/MarketMapObject.h"
#include "Classes/Market/Market.h"
#include "Classes/Market/MarketGoodsInfo.h"
#include "Classes/Market/MarketItem.h"
#include "Classes/Market/MarketRules.h"
#include "Classes/Market/MarketSettings.h"
#include "Classes/Market/SaleOfGoods.h"
#include "Classes/Network/ServerConnection.h"
#include "Classes/NewSettings/NewAccounts.h"
#include "Classes/ResourceBar/ResourceBarController.h"
#include "Classes/SocialNetwork/FacebookShareController.h"
#include "Classes/SocialNetwork/SocialNetworkPlatform.h"
#include "Classes/UserController/User.h"
#include "SocialSDK/KSSocial.h"

#include <optional>
#include <utility>

using engine::Point;

// What a tap on a basket does.

void Market::openSaleOfGoods(Node* node) {
    auto* const basket = dynamic_cast<MarketItem*>(node);
    if (!basket) return;
    switch (basket->getTag()) {
    case BuyForFriendsTag:
        return getSlotForFriends();
    case BuyForMoneyTag:
        return buySlot(basket);
    default:
        return processSlotClick(basket, basket->getTag());
    }
}

// --- More slots ---

Money Market::getSlotPrice() const {
    // The settings give the currency and the base price; marketSlotPrice then puts in the amount
    // with its steps. With 6 slots by default, 9 now and 1 of them from friends, 2 were bought: a
    // base of 10 and a step of 5 make 20.
    Money price = marketPrice("slotBuyPrice");
    if (const NQ::NQAmfCpp* const settings = DataHolder::instance()->marketSettings)
        price.setCount(marketSlotPrice(*settings, slotCount_, user().getMarket().slotCurrentFriends));
    return price;
}

void Market::buySlot(MarketItem* basket) {
    const Money price = getSlotPrice();
    // The maximum is tested here as well, because the basket for money can be on show when it has
    // been reached.
    if (slotCount_ >= marketSetting("slotMaxCount") || !ConfirmGoToBank::canPayElseOffer(price)) return;
    // Needs the basket's place on the screen, so it comes before updateScrollItems, which removes
    // the basket.
    DropController::instance()->displayCostAnimationMoney(price, DropController::coordFromWindowNode(basket),
                                                          nullptr);
    user().takeMoney(price);
    ServerConnection::instance()->buyMarketSlot();
    user().setMarketSlots(slotCount_ + 1);
    updateScrollItems();
}

void Market::getSlotForFriends() {
    const int needed = user().getFriendsCountForNextMarketSlot();
    // A need below 1 means that friends can't open a further slot.
    if (slotCount_ >= marketSetting("slotMaxCount") || needed < 1) return;
    // Enough friends open the slot at once. Otherwise a player without a login is led to the
    // accounts, and one with a login is asked to share.
    if (SocialNetworkPlatform::haveLoginAnywhere() && std::ssize(user().getFriendsList()) >= needed) {
        user().getMarketSlotUsingFriends(needed);
        updateScrollItems();
    } else if (SocialNetworkPlatform::getLoggedInNetworks().empty()) {
        // The portal has no friends to call.
        NewAccounts::show();
    } else {
        FacebookShareController::instance()->share(ShareCalledNewFriends, "", ShareAsksPlayer);
        // The invitation window works for Facebook alone, and it is opened only if its init
        // succeeds.
        if (!kssocial::KSSocial::isLoggedIn(kssocial::SocialNetwork::Facebook)) return;
        SocialFriendInviteWindow* const invitation = SocialFriendInviteWindow::instance();
        if (invitation->init()) WindowManager::instance()->addWindow(invitation);
    }
}

// --- Selling ---

void Market::processSlotClick(MarketItem* basket, int slot) {
    // The record is asked, not the basket. At a friend's, a sold slot still has its resource here
    // though its basket looks empty; buyGoods turns that tap away.
    const bool isEmpty = user().getMarket().getItemInSlot(slot)->resourceId == 0;
    if (!user().getIsUserFarm()) {
        if (!isEmpty) buyGoods(basket, slot);
    } else if (isEmpty) {
        SaleOfGoods* const sale = SaleOfGoods::instance();
        WindowManager::instance()->addWindow(sale);
        sale->createWithStorageType(StorageBarn, slot);
    } else if (!basket->getIsSold()) {
        MarketGoodsInfo* const details = MarketGoodsInfo::instance();
        details->initWithMarketItem(basket);
        WindowManager::instance()->addWindow(details);
    } else {
        collectMoney(*basket, slot);
    }
}

void Market::clearSlot(int slot) {
    user().getMarket().getItemInSlot(slot)->clear();
    // The window can be closed when a purchase is answered, and the stall on the map can be absent
    // too.
    if (Market* const window = existing()) window->updateScrollItems();
    if (MarketMapObject* const stall = MarketMapObject::getMarketMapObject()) stall->updateSoldMarket();
}

void Market::collectMoney(const MarketItem& basket, int slot) {
    // Income and place are read before clearSlot, which rebuilds the baskets: the reference must
    // not be used after that call.
    const int income = basket.getPrice();
    const Point from = DropController::coordFromWindowNode(&basket) + middleOf(&basket);
    ServerConnection::instance()->getSoldMarketItemMoney(slot);
    clearSlot(slot);
    StatisticsManager::instance()->addStatistics("MARKET_SELL_INCOME", income);
    FacebookShareController::instance()->share(ShareMarketSale, "", ShareAsksPlayer);
    DropController::instance()->displayDropMoney({income, Money::Gold}, from, 0);
}

// --- Buying ---

namespace {
// Holds copies of all that the answer needs, since the basket and the whole window may be gone
// when it comes.
struct Purchase {
    int sellerId;
    int slot;
    Resource goods;
    Money price;
    Point from; // where its basket stood on the screen
};
}

// What waits for the server's answer.
static std::optional<Purchase> pendingPurchase;

void Market::buyGoods(MarketItem* basket, int slot) {
    // One purchase at a time: the answer doesn't say which it belongs to, so further taps are
    // ignored until it has come.
    if (pendingPurchase) return;
    const Resource goods{basket->getResourceId(), basket->getCount()};
    const Money price(basket->getPrice(), Money::Gold);
    if (user().getMoneyGold() < price.getCount()) return ConfirmGoToBank::openBankGold();
    // True for a basket that is drawn empty because its goods are sold.
    if (goods.id < 1) return;
    const Point place = DropController::coordFromWindowNode(basket);
    // Room is checked before the server is asked; if there is none, the message appears at the
    // basket and nothing is pending.
    if (!user().canAddResoource(goods.id, goods.count)) {
        MapMessageController& messages = *MapMessageController::instance();
        const auto [type, text] = messages.getFullStorageMessage(goods.id);
        return messages.showOneInTime(text, place, type, true);
    }
    // Stored before the request goes out. The seller is the owner of the farm on screen, and the
    // starting point is moved by half the basket's width to its middle.
    pendingPurchase = {user().getUid(), slot, goods, price,
                       place + Point{basket->getContentSize().width / 2, 0}};
    ServerConnection::instance()->buyMarketItem(goods.id, goods.count, slot, price.getCount(),
                                                std::to_string(user().getUid()));
    LoadingCircle::show();
}

// Needed when no usable answer comes, as buyGoods would otherwise refuse all later purchases.
void Market::forgetPurchase() { pendingPurchase.reset(); }

void Market::onBuyItemComplete(bool success) {
    LoadingCircle::hide();
    // Emptied before anything else is done, so that a second answer finds nothing to pay out and
    // the next purchase can begin.
    const std::optional<Purchase> purchase = std::exchange(pendingPurchase, std::nullopt);
    if (!purchase) return;
    const auto& [sellerId, slot, goods, price, from] = *purchase;
    // Slot numbers repeat from farm to farm, so the slot is cleared only while the seller's farm
    // is still on screen. This happens after a refusal too.
    if (user().getUid() == sellerId) clearSlot(slot);
    if (!success)
        return MapMessageController::instance()->showOneInTime(phrase("market_buy_error"), from, MessageTrade,
                                                               true);

    // The server had room for them, whatever has been harvested since.
    user().addResource(goods.id, goods.count, true);
    DropController& drops = *DropController::instance();
    drops.displayDropAnimation(DropResource, from, resourceIcon(goods.id), goods.count, 0, 1, {});
    drops.displayCostAnimationMoney(price, from, nullptr);
    if (MainMapInterface* const hud = MainMapInterface::existing()) hud->getResourceBarController()->sync();
    // The gold is taken only after a yes, so a refused purchase needs no refund.
    user().takeMoney(price);
}
