/*
 * Builds a row for each request slot that has a known item and no sender yet, and lets the player
 * give that item. A click only sends the item through UserController and shows the loading circle;
 * the row stays until sendCollectionItemComplete answers. The answer hides the circle, then
 * removes the row, or closes the window if it was the last. The slot id ties click, answer and row
 * together, because positions in rows_ shift as rows go.
 */
#include "Classes/Collections/CollectionsFriendNeedHelpWindow.h"

#include "Classes/Bank/ConfirmGoToBank.h"
#include "Classes/Collections/CollectionWidgets.h"
#include "Classes/Collections/CollectionsController.h"
#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/LoadingCircle/LoadingCircle.h"
#include "Classes/MainMap/DropController/DropController.h"
#include "Classes/MainMap/MapMessageController/MapMessageController.h"
#include "Classes/UserController/UserController.h"
#include "EngineExtensions/ScrollView2/ScrollView2.h"

#include <algorithm>
#include <iterator>
#include <string>

using engine::Point;

static const CollectionItem* itemWithId(int id) {
    return CollectionsController::instance()->getCollectionItem(id);
}

void CollectionsFriendNeedHelpWindow::initInterface() {
    initWithSize(1610, 700);
    setTitle(phrase("collections_help_friend"));
    scrollView_ =
        addTo(this, ScrollView2::create({innerSize.width, innerSize.height - byDevice(28)}, ScrollVertical),
              at(frameSkin->getPosition()));
    scrollView_->addChildAtPos(makeLabel(phrase("collections_help_friend_desc"), Font::Default),
                               {innerSize.width / 2, byDevice(60)});
    rowsBatch_ = addBatch(scrollView_, "Collections");

    const auto& slots = UserController::instance()->getCollectionRequestsSlots();
    for (int slotId = 0; slotId < std::ssize(slots); ++slotId) {
        const CollectionItem* const item = itemWithId(slots[slotId].itemId);
        // Skipped slots make rows_ shorter than the slot list, so a row's position is not its slot
        // id.
        if (item && slots[slotId].sender == -1) rows_.push_back(makeRow(slotId, *item));
    }
    arrangeRows();
}

CollectionsFriendNeedHelpWindow::WishItemNode
CollectionsFriendNeedHelpWindow::makeRow(int slotId, const CollectionItem& item) {
    engine::ColorNode* const row = engine::ColorNode::create();
    row->setCascadeOpacityEnabled(true);
    scrollView_->addChild(row);
    const Placement frame = at(byDevice(134), 0);
    // Each row writes the same pitch, as all use the same frame picture. With no rows it stays 0.
    rowPitch_ =
        addPicture(row, rowsBatch_, "element_frame.png", frame)->getContentSize().height + byDevice(20);
    engine::Sprite* const picture = addTo(row, makeItemPicture(rowsBatch_, item.id, 0.8f), frame);

    const float left = byDevice(246);
    const float secondLine = byDevice(-34);
    const int held = heldCountOf(item.id);
    addLabel(row, item.title, Font::Description, at(left, byDevice(40)).anchor(0, 0.5f));
    const HtmlLabel* const youHave =
        addLabel(row, phrase("collections_you_has"), Font::Default, at(left, secondLine).anchor(0, 0.5f));
    // Placed by the measured width of the phrase before it, which differs between languages.
    addLabel(row, held == 0 ? inRed("0") : std::to_string(held), Font::Default,
             at(left + youHave->getRealLabelWidth() + byDevice(14), secondLine).anchor(0, 0.5f));

    const std::string caption = phrase("collections_gift");
    // The price is in the caption only if the player holds none of the item, the same case in
    // which onGiftClick checks his money.
    ButtonText* const button = ButtonText::create(
        makePicture(batch, "btn_ask_for_help.png"), this, &CollectionsFriendNeedHelpWindow::onGiftClick,
        held == 0 ? pricedCaption(item.price, caption) : caption, Font::Default);
    button->setTag(slotId);
    // The button is a child of the scroll view and not of the row, so moving or removing a row
    // must deal with both nodes.
    scrollView_->addChild(button);
    return {slotId, row, picture, button};
}

void CollectionsFriendNeedHelpWindow::arrangeRows() {
    float centre = byDevice(220);
    for (const WishItemNode& row : rows_) {
        row.graphics->setPosition(truncated(ScrollView2::pos({0, centre})));
        row.giftButton->setPosition(truncated(ScrollView2::pos({byDevice(1246), centre})));
        centre += rowPitch_;
    }
    // With a pitch of 200 and offsets of 220 and 110, three rows are centred at 220, 420 and 620
    // in a content height of 710, which leaves 90 below the last centre.
    scrollView_->setContentSize(
        {innerSize.width, static_cast<float>(rows_.size()) * rowPitch_ + byDevice(110)});
}

void CollectionsFriendNeedHelpWindow::onGiftClick(Node* button) {
    // The circle stands for an unanswered gift, so a second click cannot send another one
    // meanwhile.
    if (LoadingCircle::existing()) return;
    UserController& user = *UserController::instance();
    const int slotId = button->getTag();
    const CollectionItem* const item = itemWithId(requestSlotAt(slotId).itemId);
    const PersonalData* const owner = user.getCurrentPersData();
    if (!item || !owner) return;
    // An item in hand goes first: with one held, the money is not checked at all.
    if (heldCountOf(item->id) < 1 && !user.checkEnoughMoney(item->price))
        return ConfirmGoToBank::openBankBrill();
    LoadingCircle::show();
    user.sendCollectionItem(owner->getUid(), slotId, item->id);
}

void CollectionsFriendNeedHelpWindow::sendCollectionItemComplete(int, int slotId, int itemId, bool paid,
                                                                 bool success) {
    const auto row = std::ranges::find(rows_, slotId, &WishItemNode::slotId);
    // An answer for a slot without a row leaves the circle and the list as they are.
    if (row == rows_.end()) return;
    LoadingCircle::hide();
    row->giftButton->setIsEnabled(false);

    // Screen places are read while the row's nodes still exist; they are removed further down.
    const Point buttonPlace = DropController::coordFromWindowNode(row->giftButton);
    if (!success) {
        MapMessageController::instance()->showOneInTime(phrase("collections_send_error"),
                                                        Point{0, buttonPlace.y}, MessageCollectionItem, true);
    } else if (const CollectionItem* const item = itemWithId(itemId)) {
        DropController& drops = *DropController::instance();
        if (paid) drops.displayCostAnimationMoney(item->price, buttonPlace, nullptr);
        drops.displayDropAnimation(DropCollection, DropController::coordFromWindowNode(row->picture),
                                   item->image, 1, 0, 1, {});
    }

    // The last row stays in place while the window closes, and an empty list is not laid out.
    if (rows_.size() == 1) return clcClose(this);
    row->graphics->removeFromParent();
    row->giftButton->removeFromParent();
    // Erasing makes the iterator invalid, so both nodes have to be removed before this.
    rows_.erase(row);
    arrangeRows();
}
