/*
 * Opens the window that suits the farm on a tap, and shows a sign while something waits. Four
 * flags hold the last answers from the user's data; each collections event asks again for the flag
 * it can change, and updateBoard then decides on the sign from the flags alone. On the player's
 * own farm thanks, gifts or a complete collection raise it, on a friend's farm only requests do.
 */
#include "Classes/MainMap/MapObjects/CollectionsBoardMapObject.h"

#include "Classes/Collections/CollectionsController.h"
#include "Classes/Collections/CollectionsFriendNeedHelpWindow.h"
#include "Classes/Collections/CollectionsThanksWindow.h"
#include "Classes/Collections/CollectionsWindow.h"
#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/MainMap/MapMessageController/MapMessageController.h"
#include "Classes/MainMap/MapObjects/PulsingSign.h"
#include "Classes/UserController/User.h"

#include <utility>

void CollectionsBoardMapObject::start() {
    playDefaultAnimation();
    updateUserGifts();
    updateUserThanks();
    updateFriendRequests();
    // Comes after the flags are read, since it does not ask the user's data for them.
    updateBoard();
    AnimatedMapObject::start();
}

void CollectionsBoardMapObject::onClick(engine::Touch* touch) {
    AnimatedMapObject::onClick(touch);
    // Without a "click" animation the default one simply goes on.
    if (haveAnimation("click"))
        playAnimation("click", true,
                      BoundCallCreator::create(this, &CollectionsBoardMapObject::playDefaultAnimation));

    WindowManager& windows = *WindowManager::instance();
    if (user().getIsUserFarm()) {
        windows.addWindow(CollectionsWindow::instance());
        // Added after the collections window, and only while there are thanks to show.
        if (user().hasCollectionsThanks()) windows.addWindow(CollectionsThanksWindow::instance());
    } else if (user().hasRequestedCollectionsItems()) {
        windows.addWindow(CollectionsFriendNeedHelpWindow::instance());
    } else {
        MapMessageController::instance()->showOneInTime(phrase("collections_friend_hasnt_requests"),
                                                        getCellPlaceholder(), MessageCollectionsBoard, true);
    }
}

// --- The sign ---

void CollectionsBoardMapObject::updateUserGifts() { hasGifts_ = user().hasGiftedCollectionsItems(); }

void CollectionsBoardMapObject::updateUserThanks() { hasThanks_ = user().hasCollectionsThanks(); }

void CollectionsBoardMapObject::updateFriendRequests() {
    // On the player's own farm this is false even if the player has requested items.
    hasFriendRequests_ = !user().getIsUserFarm() && user().hasRequestedCollectionsItems();
}

void CollectionsBoardMapObject::updateCollectionsRealized() {
    hasCompleteCollection_ = false;
    if (!user().getIsUserFarm()) return;
    const CollectionsController& collections = *CollectionsController::instance();
    // The loop stops at the first hit: if the third of ten collections can be realized, only
    // indices 0 to 2 are asked. The flag starts from false, so a collection that is no longer
    // complete drops out.
    for (int i = 0; i < collections.getCollectionsCount() && !hasCompleteCollection_; ++i)
        hasCompleteCollection_ = user().canRealizeCollection(collections.getCollection(i)->id);
}

void CollectionsBoardMapObject::updateBoard() {
    // On a friend's farm gifts and thanks are ignored, even when their flags are set.
    showNotify(user().getIsUserFarm() ? hasThanks_ || hasGifts_ || hasCompleteCollection_
                                      : hasFriendRequests_);
}

void CollectionsBoardMapObject::showNotify(bool isShown) {
    // The old sign goes in either case, so repeated calls never stack two. The pointer is cleared
    // with it, which also makes isNotifying false.
    if (notification_) std::exchange(notification_, nullptr)->removeFromParent();
    if (!isShown) return;

    notification_ = addTo(this, Node::create(), at(byDevice(13, 0, 13), 70));
    addPicture(notification_, addBatch(notification_, "Collections"), "element_frame.png", at(0, 0));
    addPicture(notification_, addBatch(notification_, "Interface"), "avatar_notify.png", at(0, 0));
    pulse(notification_, byDevice(0.4f, 0.8f, 0.8f));
}

void CollectionsBoardMapObject::addCollectionItems(int, int) {
    updateCollectionsRealized();
    updateBoard();
}

// The item sent may have met the last request.
void CollectionsBoardMapObject::sendCollectionItemComplete(int, int, int, bool, bool) {
    updateFriendRequests();
    updateBoard();
}

// More gifts may be left, so the flag is asked for again and not just cleared.
void CollectionsBoardMapObject::takeGiftedCollectionItem(int) {
    updateUserGifts();
    updateBoard();
}

void CollectionsBoardMapObject::takeGiftedCollectionItemThanks() {
    updateUserThanks();
    updateBoard();
}

void CollectionsBoardMapObject::newCollectionItemGift(int, int, int) {
    updateUserGifts();
    updateBoard();
}

void CollectionsBoardMapObject::newCollectionThank(int) {
    updateUserThanks();
    updateBoard();
}

void CollectionsBoardMapObject::updateCollectionsItemsRequests() {
    updateFriendRequests();
    updateBoard();
}

// Another collection may still be complete, so all are searched again.
void CollectionsBoardMapObject::realizedCollection(int) {
    updateCollectionsRealized();
    updateBoard();
}
