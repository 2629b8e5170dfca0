/*
 * Records events from the player's state as lines of text, so a test can compare a whole sequence
 * at once. Each override passes a fixed word and its numbers to hear, which appends one line to
 * heard_; take hands the lines over and leaves the list empty. Lines stand in the order in which
 * the events came, and repeated events are kept.
 */
#pragma once

#include "Classes/Orders/OrdersStructs.h"
#include "Classes/UserController/UserControllerProtocols.h"

#include <string>
#include <vector>

// Writes down what the player's state tells its listeners, as "level 3".
class StateListener : public ExpProtocol,
                      public LevelProtocol,
                      public MoneyProtocol,
                      public ResourceProtocol,
                      public GuestProtocol,
                      public OrdersProtocol,
                      public CourierProtocol,
                      public TrainProtocol,
                      public FriendsProtocol,
                      public CollectionsProtocol,
                      public WishProtocol {
public:
    StateListener();
    ~StateListener() override;

    // What was heard since the last call.
    std::vector<std::string> take();

    void updateExp(int exp) override { hear("exp", exp); }
    void updateLevel(int level) override { hear("level", level); }
    // Coins come first: 100 gold and 10 brilliants give "money 100 10".
    void updateMoney(int gold, int brilliants) override { hear("money", gold, brilliants); }
    void updateResource(int resourceId) override { hear("resource", resourceId); }
    void updateGuests() override { hear("guests"); }
    void addGuest(int slotId) override { hear("guest", slotId); }
    // Of the order itself only the customer is written down.
    void newOrder(int slotId, UserOrderSlot order) override { hear("order", slotId, order.customer); }
    void collectOrder() override { hear("collected"); }
    void collectError() override { hear("not collected"); }
    void updateCourierOrder() override { hear("courier order"); }
    void updateTrain() override { hear("train"); }
    void sendTrain() override { hear("train sent"); }
    void buildStation() override { hear("station"); }
    // The type is written as its number, not its name.
    void updateFriend(_PersonalType type) override { hear("friends", type); }
    void updateLoginTime() override { hear("login times"); }
    void addCollectionItems(int itemId, int count) override { hear("items", itemId, count); }
    void requestCollectionItem(int slotId, int itemId) override { hear("request", slotId, itemId); }
    // A flag is written as 1 or 0, so a paid cancel of slot 2 gives "cancelled 2 1".
    void cancelCollectionItemWish(int slotId, bool paid) override { hear("cancelled", slotId, paid); }
    // Five numbers in the order of the parameters: user 8, slot 2, item 5, paid but failed, gives
    // "sent 8 2 5 1 0".
    void sendCollectionItemComplete(int userId, int slotId, int itemId, bool paid, bool ok) override {
        hear("sent", userId, slotId, itemId, paid, ok);
    }
    void takeGiftedCollectionItem(int slotId) override { hear("gift taken", slotId); }
    void takeGiftedCollectionItemThanks() override { hear("thanks taken"); }
    // The sender comes last, after the slot and the item.
    void newCollectionItemGift(int slotId, int itemId, int sender) override {
        hear("gift", slotId, itemId, sender);
    }
    void newCollectionThank(int index) override { hear("thank", index); }
    void updateCollectionsItemsRequests() override { hear("friend's requests"); }
    void realizedCollection(int collectionId) override { hear("collection", collectionId); }
    void updateWishStatus() override { hear("wishes"); }
    void onWishesViewed() override { hear("wish viewed"); }
    void onAddWish() override { hear("wish added"); }
    void onAcceptWish() override { hear("wish accepted"); }
    void onDeclineWish() override { hear("wish declined"); }

private:
    // Takes any count of numbers, none included; the event is then the bare word. It is passed by
    // value because the text is extended in place.
    template <class... Numbers>
    void hear(std::string event, Numbers... numbers) {
        ((event += " " + std::to_string(numbers)), ...);
        heard_.push_back(event);
    }

    std::vector<std::string> heard_;
};
