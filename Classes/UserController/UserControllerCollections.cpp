/*
 * Keeps the player's collection items and the request slots through which friends help him find
 * them. A slot is empty, asks for an item, or holds a gift once a sender is noted; taking the gift
 * moves the item into the stock and empties the slot. Buying, asking and taking change the data at
 * once, while sending an item and a paid cancellation wait for the server's answer.
 * initRequestsSlots has to run before records are read, because reading keeps the number of slots
 * it finds.
 */
#include "Classes/Bank/ConfirmGoToBank.h"
#include "Classes/Collections/CollectionsController.h"
#include "Classes/GameData/GameBonus.h"
#include "Classes/MainMap/DropController/DropController.h"
#include "Classes/Network/ServerConnection.h"
#include "Classes/UserController/UserController.h"

#include <algorithm>

using NQ::NQAmfCpp;

// Collection items, and the help of friends in finding them.

using RequestSlots = std::vector<CollectionRequestSlot>;

// Item 5 with sender -1 is an open request; with sender 42 the same slot holds a gift. Item -1 is
// neither, whatever the sender.
static bool isRequest(const CollectionRequestSlot& slot) { return slot.itemId != -1 && slot.sender == -1; }

static bool isGift(const CollectionRequestSlot& slot) { return slot.itemId != -1 && slot.sender != -1; }

// Slot ids come from server records and from callers, and are used directly as indexes, so they
// are checked here first.
static bool isSlotOf(const RequestSlots& slots, int slotId) {
    return slotId >= 0 && slotId < std::ssize(slots);
}

// The index of the first such slot, or -1.
template <class Condition>
static int findSlot(const RequestSlots& slots, Condition condition) {
    const auto found = std::find_if(slots.begin(), slots.end(), condition);
    return found == slots.end() ? -1 : static_cast<int>(found - slots.begin());
}

// The uid of the friend who sent a gift or thanks, if there is one.
static std::optional<int> senderOf(const NQAmfCpp& record) {
    return readId(record.at("sender").at("uid").toStr());
}

void UserController::initRequestsSlots() {
    // Both farms get the same number of slots, and what they held is dropped. A negative setting
    // counts as 0, since the vector would take it for a huge size.
    const int count = std::max(0, CollectionsController::instance()->getRequestsSlotsCount());
    own_.requestSlots.assign(count, {});
    visited_.requestSlots.assign(count, {});
}

bool UserController::hasRequestedCollectionsItems() const {
    return findSlot(getCollectionRequestsSlots(), isRequest) != -1;
}

bool UserController::hasGiftedCollectionsItems() const {
    return findSlot(getCollectionRequestsSlots(), isGift) != -1;
}

// Searches the player's own slots even while he is visiting, unlike the two checks above, which
// follow the farm on screen.
int UserController::getRequestSlotIdForCollectionItem(int itemId) const {
    return findSlot(own_.requestSlots,
                    [itemId](const CollectionRequestSlot& slot) { return slot.itemId == itemId; });
}

int UserController::getFreeCollectionRequestSlotId() const {
    return findSlot(own_.requestSlots, [this](const CollectionRequestSlot& slot) {
        // An empty slot rests until its timeout has passed: with a timeout of 1000 it is free from
        // 1001 on. clearRequest sets 0 and so ends the rest at once, while taking a gift leaves
        // the timeout as it was.
        return slot.itemId == -1 && slot.timeout < serverTime_;
    });
}

bool UserController::canRealizeCollection(int collectionId) const {
    const FarmCollection* const collection =
        CollectionsController::instance()->getCollectionById(collectionId);
    if (!collection) return false;
    // Each component is compared with its own count, so needing 3 and holding 2 fails. An item
    // missing from the map counts as not held, and a collection without components passes.
    return std::all_of(collection->items.begin(), collection->items.end(),
                       [this](const CollectionComponent& component) {
                           const auto held = collections_.items.find(component.item.id);
                           return held != collections_.items.end() && held->second >= component.count;
                       });
}

bool UserController::hasCollectionsThanks() const {
    return std::any_of(collections_.thanks.begin(), collections_.thanks.end(),
                       [](const CollectionItemThank& thank) { return !thank.taken; });
}

void UserController::setCollectionItemsFromAmf(const NQAmfCpp& record) {
    // The record replaces the stock, so an item that it doesn't name is gone.
    collections_.items.clear();
    forEachById(record, [this](int itemId, const NQAmfCpp& count) {
        collections_.items.emplace(itemId, count.intValue());
    });
}

void UserController::setCollectionItemDropFromAmf(const NQAmfCpp& record) {
    // Old drops go first, so a record without an item leaves nothing to take.
    collections_.drops.clear();
    processCollectionItemDrop(record);
}

void UserController::processCollectionItemDrop(const NQAmfCpp& record) {
    if (!record.isSet("itemId")) return;
    collections_.drops.emplace(record.at("itemId").intValue(), record.at("count").intValue());
}

void UserController::readRequestSlots(RequestSlots& slots, const NQAmfCpp& record,
                                      const std::source_location& caller) {
    // The number of slots stays, but each is reset, so a slot that the record leaves out doesn't
    // keep an old request.
    slots.assign(slots.size(), {});
    forEachById(record, [&](int slotId, const NQAmfCpp& request) {
        if (!isSlotOf(slots, slotId)) {
            // The caller's place is passed on, so the report tells which of the two readers met
            // the bad id. The other slots are still read.
            report("Slot index is wrong, slotId = " + std::to_string(slotId), caller);
            return;
        }
        const int itemId = request.at("itemId").intValue();
        // An item id of 0 in the record means none, which is -1 here: item 0 with timeout 500 and
        // no sender becomes {-1, 500, -1}, an empty slot that rests until 500 has passed.
        slots[slotId] = {itemId == 0 ? -1 : itemId, request.at("timeout").intValue(),
                         senderOf(request).value_or(-1)};
    });
}

void UserController::setRequestedCollectionItemsFromAmf(const NQAmfCpp& record) {
    readRequestSlots(own_.requestSlots, record);
    // The senders' profiles are updated before any gift is announced, so a listener can look them
    // up.
    forEachById(record, [this](int, const NQAmfCpp& request) {
        updatePersonalData(request.at("sender"), PersonalTypeNone);
    });
    const RequestSlots slots = own_.requestSlots; // a listener may take a gift at once
    for (int slotId = 0; slotId < std::ssize(slots); ++slotId) {
        const auto& [itemId, timeout, sender] = slots[slotId];
        if (!isGift(slots[slotId])) continue;
        notifyObservers<CollectionsProtocol>(&CollectionsProtocol::newCollectionItemGift, slotId, itemId,
                                             sender);
    }
}

void UserController::setFriendRequestedCollectionItemsFromAmf(const NQAmfCpp& record) {
    readRequestSlots(visited_.requestSlots, record);
    notifyObservers<CollectionsProtocol>(&CollectionsProtocol::updateCollectionsItemsRequests);
}

void UserController::processNewCollectionItemGift(const NQAmfCpp& record) {
    updatePersonalData(record.at("sender"), PersonalTypeNone);
    const std::optional<int> sender = senderOf(record);
    // Without a sender the slot could not be told from an open request, so the record is dropped.
    if (!sender) return;
    const int itemId = record.at("itemId").intValue();
    // The slot is found by its item, as no slot id is read from the record. There is none, for
    // instance, after the request was cancelled.
    const int slotId = getRequestSlotIdForCollectionItem(itemId);
    if (slotId == -1) {
        report("Slot for itemID = " + std::to_string(itemId) + " not exists.");
        return;
    }
    own_.requestSlots[slotId].sender = *sender;
    notifyObservers<CollectionsProtocol>(&CollectionsProtocol::newCollectionItemGift, slotId, itemId,
                                         *sender);
}

void UserController::setCollectionItemThanksFromAmf(const NQAmfCpp& record) {
    collections_.thanks.clear();
    if (!record.isArray()) return;
    // Each entry takes the same path as thanks that arrive singly, so listeners hear of them one
    // by one.
    for (const auto& [key, thank] : record) processNewCollectionThank(thank);
}

void UserController::processNewCollectionThank(const NQAmfCpp& record) {
    updatePersonalData(record.at("sender"), PersonalTypeNone);
    const std::optional<int> sender = senderOf(record);
    if (!sender) return;
    collections_.thanks.push_back({*sender, BonusCreator::create(record.at("item").at("bonus"))});
    // The listener gets the index of the entry just added: with 3 thanks in the list it is 2.
    notifyObservers<CollectionsProtocol>(&CollectionsProtocol::newCollectionThank,
                                         static_cast<int>(collections_.thanks.size()) - 1);
}

void UserController::addCollectionItems(int itemId, int count) {
    // An item not held so far starts from 0.
    collections_.items[itemId] += count;
    notifyObservers<CollectionsProtocol>(&CollectionsProtocol::addCollectionItems, itemId, count);
}

bool UserController::takeCollectionItems(int itemId, int count) {
    const auto held = collections_.items.find(itemId);
    // All or nothing: holding 2, a call for 3 returns false and leaves the 2 in place.
    if (held == collections_.items.end() || held->second < count) return false;
    held->second -= count;
    if (held->second == 0) collections_.items.erase(held);
    return true;
}

void UserController::takeCollectionItemsDrops(engine::Point from) {
    if (collections_.drops.empty()) return;
    ServerConnection::instance()->takeCollectionItemDrop();
    // The drops are moved out first, so the list is already empty when listeners hear of the
    // items, and a drop added meanwhile doesn't disturb the loop.
    for (const auto& [itemId, count] : std::exchange(collections_.drops, {})) {
        addCollectionItems(itemId, count);
        const CollectionItem* const item = CollectionsController::instance()->getCollectionItem(itemId);
        // An unknown item has no image to show, but it is already in the stock by now.
        if (!item) continue;
        DropController::instance()->displayDropAnimation(DropCollection, from, item->image, 1, 0, 1, {});
    }
}

void UserController::buyCollectionItem(int itemId) {
    const CollectionItem* const item = CollectionsController::instance()->getCollectionItem(itemId);
    if (!item) return;
    // Checked before anything is sent, because takeMoney itself doesn't refuse.
    if (!checkEnoughMoney(item->price)) {
        ConfirmGoToBank::openBankBrill();
        return;
    }
    ServerConnection::instance()->buyCollectionItems(itemId, 1);
    DropController::instance()->displayCostAnimationMoney(item->price, {}, nullptr);
    takeMoney(item->price);
    addCollectionItems(itemId, 1);
}

bool UserController::requestCollectionItem(int slotId, int itemId) {
    RequestSlots& slots = own_.requestSlots;
    // A slot that holds a request or a gift is not overwritten, and the server isn't asked.
    if (!isSlotOf(slots, slotId) || slots[slotId].itemId != -1) return false;
    ServerConnection::instance()->requestCollectionItem(slotId, itemId);
    const int lifetime = CollectionsController::instance()->getRequestSlotTimeout();
    // The timeout is a moment, not a span: at server time 1000 with a lifetime of 600 it becomes
    // 1600.
    slots[slotId] = {itemId, serverTime_ + lifetime, -1};
    notifyObservers<CollectionsProtocol>(&CollectionsProtocol::requestCollectionItem, slotId, itemId);
    return true;
}

void UserController::cancelCollectionItemRequest(int slotId, bool pay) {
    if (!isSlotOf(own_.requestSlots, slotId)) {
        report("Wrong slot id: " + std::to_string(slotId));
        return;
    }
    ServerConnection::instance()->cancelCollectionItemWish(slotId, pay);
    if (pay) {
        // The money and the slot stay untouched until the answer comes. The slot id is kept here
        // because the answer brings only success or failure.
        collections_.paidCancelSlot = slotId;
    } else {
        clearRequest(slotId, false);
    }
}

void UserController::onCancelCollectionItemRequestComplete(bool ok) {
    // The slot id is used up by the first answer, so another one finds -1, fails the check below
    // and takes no money.
    const int slotId = std::exchange(collections_.paidCancelSlot, -1);
    if (!ok || !isSlotOf(own_.requestSlots, slotId)) return;
    // The back key may have closed the window that offered it.
    takeMoney(CollectionsController::instance()->getCancelRequestPrice());
    clearRequest(slotId, true);
}

// Expects a checked slot id, since it indexes without a test of its own.
void UserController::clearRequest(int slotId, bool paid) {
    own_.requestSlots[slotId].itemId = -1;
    own_.requestSlots[slotId].timeout = 0;
    notifyObservers<CollectionsProtocol>(&CollectionsProtocol::cancelCollectionItemWish, slotId, paid);
}

void UserController::sendCollectionItem(int userId, int slotId, int itemId) {
    // The answer carries no ids, so sends are matched to answers by order, the first sent to the
    // first answered. The entry is queued before the call so that it is there whenever the answer
    // comes.
    collections_.sends.push({userId, slotId, itemId});
    ServerConnection::instance()->sendCollectionItem(userId, slotId, itemId);
}

void UserController::onSendCollectionItemComplete(bool ok) {
    if (collections_.sends.empty()) return;
    const auto [userId, slotId, itemId] = collections_.sends.front();
    // A failed send is removed as well, or the next answer would be matched to the wrong entry.
    collections_.sends.pop();
    const CollectionItem* const item = CollectionsController::instance()->getCollectionItem(itemId);
    // The order of the conditions matters. A refused send takes nothing; an accepted one uses an
    // item from the stock, and only when there is none does it cost money. Holding 1 gives paid =
    // false and leaves none, holding 0 gives paid = true. An unknown item has no price to take.
    const bool paid = ok && !takeCollectionItems(itemId, 1) && item;
    if (paid) takeMoney(item->price);
    if (isSlotOf(visited_.requestSlots, slotId)) visited_.requestSlots[slotId].sender = selfUid_;
    notifyObservers<CollectionsProtocol>(&CollectionsProtocol::sendCollectionItemComplete, userId, slotId,
                                         itemId, paid, ok);
}

void UserController::forgetSentCollectionItem() {
    // Keeps the queue in step with the answers without touching stock or money and without telling
    // the listeners.
    if (!collections_.sends.empty()) collections_.sends.pop();
}

void UserController::takeGiftedCollectionItem(int slotId, bool thank) {
    // Once taken, the slot no longer holds a gift, so a repeated call sends nothing and adds
    // nothing.
    if (!isSlotOf(own_.requestSlots, slotId) || !isGift(own_.requestSlots[slotId])) return;
    ServerConnection::instance()->takeGiftedCollectionItem(slotId, thank);
    CollectionRequestSlot& slot = own_.requestSlots[slotId];
    addCollectionItems(slot.itemId, 1);
    slot.itemId = -1;
    slot.sender = -1;
    notifyObservers<CollectionsProtocol>(&CollectionsProtocol::takeGiftedCollectionItem, slotId);
}

// The list of thanks is not changed here; the listeners get only the notice.
void UserController::takeGiftedCollectionItemThanks() {
    ServerConnection::instance()->takeThanksForCollectionItem();
    notifyObservers<CollectionsProtocol>(&CollectionsProtocol::takeGiftedCollectionItemThanks);
}

// canRealizeCollection is the check to make beforehand: here a missing item is only reported, and
// the request still goes out.
void UserController::realizeCollection(const FarmCollection& collection) {
    for (const CollectionComponent& component : collection.items) {
        const auto held = collections_.items.find(component.item.id);
        // An entry may stand at 0, as the decrement below can leave it there; without this test it
        // would fall to -1.
        if (held != collections_.items.end() && held->second > 0) {
            --held->second; // stays when it is the last one
        } else {
            report("Absent item for realized collection. Collection id: " + std::to_string(collection.id) +
                   ", item id: " + std::to_string(component.item.id));
        }
    }
    ServerConnection::instance()->realizeCollection(collection.id);
    notifyObservers<CollectionsProtocol>(&CollectionsProtocol::realizedCollection, collection.id);
}
