/*
 * Declares the board as a map object, a singleton and a listener to collections events at once.
 * The handlers refresh stored flags, and the sign is shown or removed from those.
 */
#pragma once

#include "Classes/MainMap/MapObjects/AnimatedMapObject.h"
#include "Classes/UserController/UserControllerProtocols.h"
#include "NQ/Listening.h"
#include "NQ/NQSingleton.h"

#include <string>

// Opens the collections, or a friend's requests. A sign pulses over it while something waits for the player.
class CollectionsBoardMapObject : public NQSingleton<CollectionsBoardMapObject>,
                                  public AnimatedMapObject,
                                  public CollectionsProtocol {
public:
    static CollectionsBoardMapObject* create(const std::string& name) {
        return createSingletonMapObject<CollectionsBoardMapObject>(name);
    }

    void start() override;
    void onClick(engine::Touch* touch) override;
    // The board has a use on a friend's farm too, where onClick shows the friend's requests.
    bool ignoreClickIfNotUsersObject() const override { return false; }
    bool isNotifying() const { return notification_; }

    // The handlers leave their arguments unnamed, because they ask the user's data anew instead of
    // counting along.
    void addCollectionItems(int, int) override;
    void sendCollectionItemComplete(int, int, int, bool, bool) override;
    void takeGiftedCollectionItem(int) override;
    void takeGiftedCollectionItemThanks() override;
    void newCollectionItemGift(int, int, int) override;
    void newCollectionThank(int) override;
    void updateCollectionsItemsRequests() override;
    void realizedCollection(int) override;

private:
    void playDefaultAnimation() { playAnimation("default"); }
    void updateUserGifts();
    void updateUserThanks();
    void updateFriendRequests();
    void updateCollectionsRealized();
    void updateBoard();
    void showNotify(bool isShown);

    bool hasCompleteCollection_ = false;
    bool hasThanks_ = false;
    bool hasGifts_ = false;
    bool hasFriendRequests_ = false;
    // Null exactly while no sign is shown; showNotify alone changes it.
    Node* notification_ = nullptr;
    // Declared last, so it is built after the fields that the handlers write, and destroyed before
    // them.
    Listening<CollectionsProtocol> listening_{this};
};
