/*
 * Manages wishes_, which holds outgoing and incoming wishes by slot and cooldowns by user. Records
 * and events are passed on to wishes_, player actions change it directly, and then WishProtocol
 * listeners are told. Timeouts and cooldowns are moments in server time, so they are compared with
 * serverTime_ and not counted down.
 */
#include "Classes/UserController/UserController.h"
#include "Classes/Wishes/WishSettings.h"

#include <algorithm>

using NQ::NQAmfCpp;

// The player's wishes to his friends, and theirs to him.

void UserController::setWishes(const NQAmfCpp& record) {
    // The server lists each that runs. Another was never confirmed, or is that of another farm.
    wishes_.cooldowns.clear();
    wishes_.updateFromData(record);
}

int UserController::getNumFreeWishDogSlots() const {
    // The storage may hold more wishes than the capacity setting allows; the result still doesn't
    // go below 0.
    return std::max(0, wishesSetting("storageCapacity") - static_cast<int>(wishes_.outgoing.size()));
}

int UserController::getFreeWishDogSlot() const {
    return wishes_.getEmptySlot(wishesSetting("storageCapacity"));
}

void UserController::getOutWishStatusForCurrentNeighbour(int& coolDownEnd, WishReqData& wish) {
    // Has to come before the lookups, which would otherwise read cooldowns not yet checked against
    // the present time.
    wishes_.checkCooldowns(serverTime_);
    coolDownEnd = isUserFarm_ ? 0 : wishes_.getCooldownForUser(uid_);
    wish = isUserFarm_ ? WishReqData() : wishes_.getOutWishForUser(uid_);
}

void UserController::addNewWish(int resourceId, int resourceCount, int price, int userId, int slot) {
    WishReqData wish;
    wish.slot = slot;
    // For a user who isn't among the friends the wish keeps an empty person.
    if (const PersonalData* const person = getFriendByUid(std::to_string(userId))) wish.person = *person;
    wish.timeout = serverTime_ + wishesSetting("wishesLifetime");
    wish.price = Money(price, Money::Gold);
    wish.resourceId = resourceId;
    wish.resourceCount = resourceCount;
    // The player made this wish himself, so it isn't news to him.
    wish.seen = true;
    // emplace doesn't overwrite: a slot in use keeps its wish, and likewise a user's cooldown that
    // is still listed stays as it is.
    wishes_.outgoing.emplace(slot, wish);
    wishes_.cooldowns.emplace(userId, serverTime_ + wishesSetting("wishesPerUserCooldown"));
    notifyObservers<WishProtocol>(&WishProtocol::updateWishStatus);
    notifyObservers<WishProtocol>(&WishProtocol::onAddWish);
}

void UserController::removeOutgoingWish(int slot) {
    wishes_.outgoing.erase(slot);
    notifyObservers<WishProtocol>(&WishProtocol::updateWishStatus);
}

void UserController::removeWishCooldown(int userId) { wishes_.cooldowns.erase(userId); }

void UserController::answerIncominWishs(bool approve, const std::set<int>& slots) {
    for (const int slot : slots) {
        // Copied to granted before the removal below, after which the wish is gone from incoming.
        // The contains check keeps the index operator from making an empty wish for an unknown
        // slot.
        if (approve && wishes_.incoming.contains(slot)) wishes_.granted[slot] = wishes_.incoming[slot];
    }
    wishes_.removeIncominWishs(slots);
    notifyObservers<WishProtocol>(&WishProtocol::updateWishStatus);
    notifyObservers<WishProtocol>(approve ? &WishProtocol::onAcceptWish : &WishProtocol::onDeclineWish);
}

bool UserController::markWishesChangeSeen(bool outgoing, int slot) {
    // Set even when the slot has nothing new, because checkOutgoingWisesTimoutEnds measures from
    // this moment.
    wishes_.lastAccessTime = serverTime_;
    auto& wishes = outgoing ? wishes_.outgoing : wishes_.incoming;
    const auto wish = wishes.find(slot);
    if (wish == wishes.end() || wish->second.seen) return false;
    wish->second.seen = true;
    notifyObservers<WishProtocol>(&WishProtocol::onWishesViewed);
    return true;
}

void UserController::updateIngoingWishes(const NQAmfCpp& event) {
    wishes_.updateIngoingWishes(event.at("data"));
    notifyObservers<WishProtocol>(&WishProtocol::updateWishStatus);
}

void UserController::updateOutgoingWishes(const NQAmfCpp& event) {
    wishes_.updateOutgoingWishes(event.at("data"));
    notifyObservers<WishProtocol>(&WishProtocol::updateWishStatus);
}

void UserController::checkIngoingWishesCD() {
    const auto isOver = [this](const auto& wish) { return wish.second.timeout <= serverTime_; };
    // Listeners are told only when something was removed.
    if (std::erase_if(wishes_.incoming, isOver) == 0) return;
    notifyObservers<WishProtocol>(&WishProtocol::updateWishStatus);
}

void UserController::checkOutgoingWisesTimoutEnds() {
    bool isAnyNews = false;
    for (auto& [slot, wish] : wishes_.outgoing) {
        const bool isAnswered = wish.approved || wish.refused;
        // True when the wish ran out after the player last looked: with a last look at 400, a
        // timeout of 500 and the time 600 it becomes unseen again. Once he looks at 600, the
        // timeout lies before that and the wish isn't flagged a second time.
        const bool ranOutUnseen = wish.timeout > wishes_.lastAccessTime && wish.timeout < serverTime_;
        if (!wish.seen || isAnswered || !ranOutUnseen) continue;
        wish.seen = false;
        isAnyNews = true;
    }
    if (isAnyNews) notifyObservers<WishProtocol>(&WishProtocol::updateWishStatus);
}

int UserController::getOutogingWishStatus(int slot) const {
    const WishReqData wish = wishes_.getOutgoingWish(slot);
    // 0 no wish, 1 waiting, 2 approved, 3 refused, 4 run out. An answer is tested before the time,
    // so an approved wish stays 2 after its timeout.
    if (wish.slot == 0) return 0;
    if (wish.approved) return 2;
    if (wish.refused) return 3;
    return wish.timeout > serverTime_ ? 1 : 4;
}
