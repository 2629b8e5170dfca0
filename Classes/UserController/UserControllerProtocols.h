#pragma once

enum _PersonalType : int;
struct UserOrderSlot;

// Who listens to the player's state. Listeners join and leave through ObserverManager.

class ExpProtocol {
public:
    virtual void updateExp(int exp) = 0;
    virtual ~ExpProtocol() = default;
};

class LevelProtocol {
public:
    virtual void updateLevel(int level) = 0;
    virtual ~LevelProtocol() = default;
};

class MoneyProtocol {
public:
    virtual void updateMoney(int gold, int brilliants) = 0;
    virtual ~MoneyProtocol() = default;
};

class ResourceProtocol {
public:
    virtual void updateResource(int resourceId) = 0;
    virtual ~ResourceProtocol() = default;
};

class GuestProtocol {
public:
    virtual void updateGuests() = 0;
    virtual void addGuest(int slotId) = 0;
    virtual ~GuestProtocol() = default;
};

class OrdersProtocol {
public:
    virtual void newOrder(int slotId, UserOrderSlot order) = 0;
    // The reward of a completed order was taken, or there was no room for it.
    virtual void collectOrder() = 0;
    virtual void collectError() = 0;
    virtual ~OrdersProtocol() = default;
};

class CourierProtocol {
public:
    virtual void updateCourierOrder() = 0;
    virtual ~CourierProtocol() = default;
};

class TrainProtocol {
public:
    virtual void updateTrain() = 0;
    virtual void sendTrain() = 0;
    virtual void buildStation() = 0;
    virtual ~TrainProtocol() = default;
};

class FriendsProtocol {
public:
    // The profiles of that type changed.
    virtual void updateFriend(_PersonalType type) = 0;
    virtual void updateLoginTime() {}
    virtual ~FriendsProtocol() = default;
};

// Slots are those in which the player, or the friend whose farm is on screen, asks for an item.
class CollectionsProtocol {
public:
    virtual void addCollectionItems(int /*itemId*/, int /*count*/) {}
    virtual void requestCollectionItem(int /*slotId*/, int /*itemId*/) {}
    virtual void cancelCollectionItemWish(int /*slotId*/, bool /*paid*/) {}
    // The server's answer to an item that the player sent. He paid for it when he had none.
    virtual void sendCollectionItemComplete(int /*userId*/, int /*slotId*/, int /*itemId*/, bool /*paid*/,
                                            bool /*ok*/) {}
    virtual void takeGiftedCollectionItem(int /*slotId*/) {}
    virtual void takeGiftedCollectionItemThanks() {}
    virtual void newCollectionItemGift(int /*slotId*/, int /*itemId*/, int /*senderUid*/) {}
    virtual void newCollectionThank(int /*index*/) {}
    virtual void updateCollectionsItemsRequests() {} // the friend's slots
    virtual void realizedCollection(int /*collectionId*/) {}
    virtual ~CollectionsProtocol() = default;
};

class WishProtocol {
public:
    virtual void updateWishStatus() = 0;
    virtual void onWishesViewed() {}
    virtual void onAddWish() {}
    virtual void onAcceptWish() {}
    virtual void onDeclineWish() {}
    virtual ~WishProtocol() = default;
};
