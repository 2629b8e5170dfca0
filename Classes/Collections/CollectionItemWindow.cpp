/*
 * Offers two ways to get a collection item: asking friends or buying it. The window is a single
 * shared object, so initWithCollectionItem must run before it is shown; it stores the item id and
 * the free request slot that the button handlers use later. Either handler closes the window once
 * its request or purchase has been passed to the user controller.
 */
#include "Classes/Collections/CollectionItemWindow.h"

#include "Classes/Collections/CollectionWidgets.h"
#include "Classes/Collections/CollectionsController.h"
#include "Classes/Collections/InviteFriendsFromCollectionsWindow.h"
#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/UserController/UserController.h"
#include "NQ/ErrorReport.h"

void CollectionItemWindow::initWithCollectionItem(const CollectionItem& item) {
    const UserController& user = *UserController::instance();
    itemId_ = item.id;
    freeSlot_ = user.getFreeCollectionRequestSlotId();
    // Here -1 means that no request for this item is open. Asking needs that and a free slot, so
    // one item can't take up two slots. Without the button the window is 185 lower.
    const bool canAsk = user.getRequestSlotIdForCollectionItem(item.id) == -1 && freeSlot_ >= 0;

    initWithSize(1050, canAsk ? 790 : 605);
    titleLabel->removeFromParent();
    titleLabel = addLabel(this, phrase("collections_item"), Font::Default, at(titleLabel->getPosition()));
    addItem(item, innerSize.height / 2 - byDevice(120));
    if (canAsk)
        silent(addButton(this, &CollectionItemWindow::onRequestItemButton, batch, "ambar_btn.png",
                         phrase("collections_ask_help"), at(0, byDevice(-30))));
    silent(addButton(this, &CollectionItemWindow::onBuyItemButton, batch, "ambar_btn.png",
                     pricedCaption(item.price, phrase("collections_buy")),
                     at(0, byDevice(100) - innerSize.height / 2).whole()));
}

// Centres the picture and the title as one block. With 100 for the picture, 30 for the gap and 200
// for the title, the block starts at -165, the title at -35, and it ends at 165.
void CollectionItemWindow::addItem(const CollectionItem& item, float y) {
    engine::Sprite* const picture = makeItemPicture(addBatch(this, "Collections"), item.id, 1);
    HtmlLabel* const title = makeLabel(item.title, Font::Description);
    const float pictureRoom = picture->getContentSize().width + byDevice(30);
    const float left = -(pictureRoom + title->getRealLabelWidth()) / 2;
    addTo(this, picture, at(left, y).whole().anchor(0, 0.5f));
    addTo(this, title, at(left + pictureRoom, y).anchor(0, 0.5f));
}

void CollectionItemWindow::onRequestItemButton(Node*) {
    if (freeSlot_ < 0) return reportError("Request item, but there is no free slot.");
    UserController& user = *UserController::instance();
    // With no friends to ask, the invitation window opens instead. The slot isn't used, and this
    // window stays open beneath it.
    if (user.getFriendsList().empty()) {
        WindowManager::instance()->addWindow(InviteFriendsFromCollectionsWindow::instance());
        return;
    }
    user.requestCollectionItem(freeSlot_, itemId_);
    clcClose(this);
}

void CollectionItemWindow::onBuyItemButton(Node*) {
    UserController::instance()->buyCollectionItem(itemId_);
    clcClose(this);
}
