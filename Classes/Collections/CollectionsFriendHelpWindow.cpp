/*
 * Shows who has sent the item of a request slot and lets the player settle that gift once. The
 * thank button, the close path and a tap outside meet in isDecided_, so the first of them wins and
 * later ones change nothing. initWithFriendHelpInfo has to run first, since it stores the slot
 * that takeGift passes on.
 */
#include "Classes/Collections/CollectionsFriendHelpWindow.h"

#include "Classes/Collections/CollectionWidgets.h"
#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/Friends/FriendIcon.h"
#include "Classes/UserController/UserController.h"
#include "EngineExtensions/Layout/AtBig.h"

#include <utility>

void CollectionsFriendHelpWindow::initWithFriendHelpInfo(int senderUid, int slotId, int itemId) {
    initWithSize(1480, 800);
    setTitle(phrase("collections_friend_has_helped"));
    slotId_ = slotId;
    engine::Sprite* const line = addPicture(batch, "auth_separating_line.png", at(0, byDevice(-100)));
    if (line->getContentSize().width > 0) line->setScaleX(innerSize.width / line->getContentSize().width);

    FriendIcon* const avatar = makeNamedAvatar(senderUid, batch, 0.9f, byDevice(640));
    // Without an avatar the window keeps only its title and line, yet closing it still takes the
    // gift.
    if (!avatar) return;
    addTo(this, avatar, atBig(-342, 132));
    addPicture(batch, "arrow_right.png", atBig(44, 126));

    Batch* const items = addBatch(this, "Collections");
    const Placement frame = atBig(410, 118);
    addPicture(items, "element_frame.png", frame)->setScale(1.33f);
    addTo(this, makeItemPicture(items, itemId, 1), frame.z(1));
    addThankButton();
}

void CollectionsFriendHelpWindow::addThankButton() {
    ButtonText* const button =
        addButton(this, &CollectionsFriendHelpWindow::onThankClick, batch, "ambar_btn.png",
                  phrase("collections_thank_friend"), atBig(34, -212));
    if (HtmlLabel* const caption = button->getLabel())
        caption->setPosition(caption->getPosition() + engine::Point{byDevice(38), 0});

    // A present in a rosette, on the button's left end.
    const float y = button->getContentSize().height / 2;
    addPicture(button, batch, "bank_prize_frame.png", at(0, y).anchor(1, 0.5f));
    addPicture(button, batch, "bank_prize_frame.png", at(0, y).anchor(0, 0.5f))->setFlipX(true);
    addPicture(button, batch, "bank_prize.png", at(0, y));
}

void CollectionsFriendHelpWindow::takeGift(bool withThanks) {
    // The exchange sets the flag and returns its old value, so one call at most gets through.
    // After a click on thanks, clcClose asks again with false and is ignored.
    if (!std::exchange(isDecided_, true))
        UserController::instance()->takeGiftedCollectionItem(slotId_, withThanks);
}

void CollectionsFriendHelpWindow::onThankClick(Node*) {
    takeGift(true);
    clcClose(this);
}

void CollectionsFriendHelpWindow::clickOutsideWindow() {
    // Set before the base class acts, so that a close started there cannot take the gift.
    isDecided_ = true;
    HeaderWindow::clickOutsideWindow();
}

void CollectionsFriendHelpWindow::clcClose(Node* sender) {
    takeGift(false);
    HeaderWindow::clcClose(sender);
}
