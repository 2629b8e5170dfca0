/*
 * Shows the collections as a scrolling list of cards above a row of request slots. The constructor
 * lays out the window first, then showCollectionsList creates the cards in timed steps, outwards
 * from the first complete collection. Slots are redrawn through updateSlotNode, which reads the
 * slot's current state; the footer setup, the protocol callbacks and the one-second timer all use
 * it. A tap on a slot opens one of two windows, depending on whether a friend has given the item.
 */
#include "Classes/Collections/CollectionsWindow.h"

#include "Classes/Collections/CollectionNode.h"
#include "Classes/Collections/CollectionWidgets.h"
#include "Classes/Collections/CollectionsController.h"
#include "Classes/Collections/CollectionsFriendHelpWindow.h"
#include "Classes/Collections/CollectionsInfoWindow.h"
#include "Classes/Collections/CollectionsSlotWindow.h"
#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/MainMap/MapObjects/WaterClock.h"
#include "Classes/UserController/ServerTime.h"
#include "Classes/UserController/UserController.h"
#include "Classes/Utils/Utils.h"
#include "EngineExtensions/Layout/AtBig.h"
#include "EngineExtensions/ScrollView2/ScrollView2.h"

#include <algorithm>
#include <iterator>

using engine::Point;
using engine::Size;

static constexpr int kPassesInAStep = 10; // each makes two cards
static constexpr float kSecondsBetweenSteps = 0.2f;

// Zero or less means that the time is up; the value goes on falling below zero.
static int secondsLeft(const CollectionRequestSlot& slot) { return slot.timeout - serverTime(); }

CollectionsWindow::CollectionsWindow() {
    // Must come first: the cards need the scroll view and the batches that it makes.
    initInterface();
    showCollectionsList();
}

void CollectionsWindow::initInterface() {
    const Size size{byDevice(1700), byDevice(1138)};
    setWindowRect({truncated(-middleOf(size)), size});
    batch = addBatch(this, "Interface");
    frameMargin = marginOfFrame(batch);
    innerSize.width = size.width - 2 * frameMargin;
    baseSkin = addSkin(this, Skin::Base, size.width, size.height, at(0, 0).z(Skin::kBaseZOrder));
    // The header has to exist before the inner height is worked out, because its own height is
    // subtracted there.
    addHeader(size.height / 2 - frameMargin);

    const float footerHeight = byDevice(250);
    const float bottom = frameMargin - size.height / 2;
    // The three margins lie above the header, between header and frame, and below the footer. For
    // a height of 1138, a header of 100, margins of 20 and a footer of 250, the frame is 728 high
    // and runs from -299 to 429, and the header starts at 449.
    innerSize.height = size.height - header->getContentSize().height - 3 * frameMargin - footerHeight;
    const Placement frame = at(0, bottom + footerHeight + innerSize.height / 2).whole();
    frameSkin = addSkin(this, Skin::Frame, innerSize.width, innerSize.height, frame.z(Skin::kFrameZOrder));
    scrollView_ = addTo(
        this, ScrollView2::create({innerSize.width, innerSize.height - byDevice(28)}, ScrollVertical), frame);
    scrollView_->setCascadeOpacityEnabled(true);
    scrollView_->setCascadeColorEnabled(true);
    collectionsGroup_ = addBatch(scrollView_, "Collections");
    interfaceGroup_ = addBatch(scrollView_, "Interface");

    // The footer draws with collectionsGroup_, so it has to follow the batches above.
    initFooter(bottom + footerHeight / 2);
    callEvery(1, this, &CollectionsWindow::updateExpireTime);
}

void CollectionsWindow::addHeader(float top) {
    const float right = innerSize.width / 2;
    // The same room is kept free on both sides, for the info button on the left and the close
    // button on the right, so the plank stays centred.
    const float buttonRoom = closeButtonWidth(batch) + frameMargin;
    header = FarmHeaderBase::createAtBatch(batch.get(), innerSize.width - 2 * buttonRoom);
    const float y = top - header->getContentSize().height / 2;
    placePlank(*header, at(buttonRoom - right, y).whole().anchor(0, 0.5f));
    closeButton = addCloseButton(this, batch, at(right, y).whole().anchor(1, 0.5f));
    silent(addButton(this, &CollectionsWindow::onInfo, batch, "league_info_btn.png",
                     at(buttonRoom / 2 - right, y).whole()));
    titleLabel = addLabel(this, "", Font::Caption, at(-closeButton->getWidth() / 2, y));
    setTitle(phrase("collections_title"));
}

void CollectionsWindow::onInfo(Node*) { WindowManager::instance()->addWindow(new CollectionsInfoWindow); }

// --- The cards ---

void CollectionsWindow::showCollectionsList() {
    collectionsCount_ = CollectionsController::instance()->getCollectionsCount();
    // The full height is set before the cards exist, so the scroll bounds are right at once and
    // later cards do not shift the list.
    scrollView_->setContentSize({innerSize.width, collectionsCount_ * CollectionNode::cardHeight()});
    const int start = getAvailableCollectionIndex();
    // An empty range: neither end has been created yet, and the start card comes from the downward
    // side.
    showPartOfItems(start, start);
    setToAvailableCollection();
}

void CollectionsWindow::showPartOfItems(int up, int down) {
    const auto isLeft = [&] { return up > 0 || down < collectionsCount_; };
    // A pass makes one card above and one below, and once one end is reached both come from the
    // other. With 5 collections and a start of 2, the order is 1, 2, 0, 3, 4.
    for (int pass = 0; pass < kPassesInAStep && isLeft(); ++pass) {
        createCollectionNode(up > 0 ? --up : down++);
        if (isLeft()) createCollectionNode(down < collectionsCount_ ? down++ : --up);
    }
    // The progress lives only in the two arguments. A step makes up to 20 cards, so 45 cards take
    // three steps of 20, 20 and 5.
    if (isLeft()) callLater(kSecondsBetweenSteps, this, &CollectionsWindow::showPartOfItems, up, down);
}

void CollectionsWindow::createCollectionNode(int index) {
    const CollectionsController& collections = *CollectionsController::instance();
    if (index < 0 || index >= collections.getCollectionsCount()) return;
    // Measured from the top of the list: with a card height of 200, index 0 is centred at 100 and
    // index 3 at 700.
    const Point centre{innerSize.width / 2, (index + 0.5f) * CollectionNode::cardHeight()};
    CollectionNode::createWithCollection(*collections.getCollection(index), centre, collectionsGroup_,
                                         interfaceGroup_, scrollView_);
}

int CollectionsWindow::getAvailableCollectionIndex() {
    const CollectionsController& collections = *CollectionsController::instance();
    for (int index = 0; index < collections.getCollectionsCount(); ++index) {
        if (UserController::instance()->canRealizeCollection(collections.getCollection(index)->id))
            return index;
    }
    return 0;
}

void CollectionsWindow::setToAvailableCollection() {
    const float upper = scrollView_->getUpperScrollBound();
    // If the lower bound exceeded the upper one, std::clamp below would have undefined behaviour,
    // so it is capped here.
    const float lower = std::min(scrollView_->getLowerScrollBound(), upper);
    // The upper bound shows the start of the list, and each card further down takes off one card
    // height. With bounds of 0 and 1000 and cards of 300, index 2 gives 400 and an offset of -400;
    // index 4 gives -200, which is clamped to 0.
    const float fromItsTop = upper - getAvailableCollectionIndex() * CollectionNode::cardHeight();
    // A scroll still in motion could otherwise carry the list away from the offset set next.
    scrollView_->cancelMoving();
    scrollView_->setContentOffset({0, -std::clamp(fromItsTop, lower, upper)});
}

// --- The request slots ---

void CollectionsWindow::initFooter(float y) {
    const float gap = byDevice(26);
    addSkin(this, "orange_frame", innerSize.width, byDevice(216), at(0, y).whole().z(Skin::kFrameZOrder));

    const int count = static_cast<int>(UserController::instance()->getCollectionRequestsSlots().size());
    // This picture is made only to measure the slot's side.
    const float side = makePicture(collectionsGroup_, "element_frame.png")->getContentSize().width;
    // The slots are packed against the right edge, with a gap after the last. For an inner width
    // of 1500, three slots of 150 and gaps of 26, left is 222, the centres are 297, 473 and 649,
    // and the last slot ends at 724, which is 26 short of the edge at 750.
    const float left = innerSize.width / 2 - count * (side + gap);
    for (int slotId = 0; slotId < count; ++slotId) {
        ScaleButton* const button =
            addButton(this, &CollectionsWindow::onSlotClick, collectionsGroup_, "element_frame.png",
                      at(left + slotId * (side + gap) + side / 2, y).whole());
        button->setTag(slotId);
        engine::ColorNode* const graphics =
            addTo(button, engine::ColorNode::create(), at(side / 2, side / 2));
        graphics->setCascadeOpacityEnabled(true);
        // The node has to be in the list before updateSlotNode, which finds it by index and
        // returns early for an index out of range.
        slotNodes_.push_back({button, graphics, nullptr});
        updateSlotNode(slotId);
    }

    // The width left of the slots, where the prompt is centred: with left at 222 and an inner
    // width of 1500 it is 972, and the label stands at -264.
    const float room = left + innerSize.width / 2;
    addLabel(this, centered(phrase("collections_check_prompt")), Font::Default, at(left - room / 2, y),
             room - 4 * gap);
}

void CollectionsWindow::updateSlotNode(int slotId) {
    if (slotId < 0 || slotId >= std::ssize(slotNodes_)) return;
    RequestSlotNode& node = slotNodes_[slotId];
    // Clearing comes first in every case, and it also resets the countdown, so the timer does not
    // write to a removed label.
    clearSlotGraphics(node);
    const CollectionRequestSlot slot = requestSlotAt(slotId);
    // An item wins over the time: a slot with a request is drawn with its item even after its time
    // has run out. Only without an item does the time decide between cooling down and free.
    if (slot.itemId != -1) return drawSlotNodeWithRequestedItem(node, slot);
    if (secondsLeft(slot) > 0) return drawBusySlotNodeWithTimeout(node, slot);
    drawFreeSlotNode(node);
}

void CollectionsWindow::clearSlotGraphics(RequestSlotNode& node) {
    node.graphics->removeAllChildren();
    node.countdown = nullptr;
}

void CollectionsWindow::drawSlotNodeWithRequestedItem(RequestSlotNode& node,
                                                      const CollectionRequestSlot& slot) {
    // A free slot disables its button, so the other two states have to enable it again.
    node.button->setIsEnabled(true);
    node.graphics->addChild(makeItemPicture(collectionsGroup_, slot.itemId, 0.8f));
    if (slot.sender != -1) addPicture(node.graphics, batch, "tick.png", atBig(40, -40))->setScale(0.7f);
    if (secondsLeft(slot) < 1) return;

    // It slides out from here by the same way on every device.
    const float corner = (byDevice(0.75f, 0.59f, 0.28f) - 0.5f) * node.button->getContentSize().width;
    WaterClock* const clock = addTo(node.graphics, WaterClock::create(false), at(corner, corner));
    clock->setScale(0.7f);
    // The clock is given the time passed and the whole: with a lifetime of 3600 and 900 seconds
    // left it gets 2700 of 3600.
    const int lifetime = CollectionsController::instance()->getRequestSlotTimeout();
    clock->show(lifetime - secondsLeft(slot), lifetime);
}

void CollectionsWindow::drawBusySlotNodeWithTimeout(RequestSlotNode& node,
                                                    const CollectionRequestSlot& slot) {
    node.button->setIsEnabled(true);
    addPicture(node.graphics, batch, "hourglass.png", at(0, byDevice(14)))->setScale(0.8f);
    node.countdown =
        addLabel(node.graphics, Utils::getTimeStrCompact(secondsLeft(slot), true), Font::Description,
                 at(0, byDevice(32) - node.button->getContentSize().height / 2));
    node.countdown->setScale(0.8f);
}

void CollectionsWindow::updateExpireTime() {
    for (int slotId = 0; slotId < std::ssize(slotNodes_); ++slotId) {
        HtmlLabel* const countdown = slotNodes_[slotId].countdown;
        // Only slots that cool down have a countdown; those with an item are not redrawn by this
        // timer.
        if (!countdown) continue;
        const int left = secondsLeft(requestSlotAt(slotId));
        // At zero the slot is redrawn, which removes this label, so the pointer must not be used
        // after that call.
        left < 1 ? updateSlotNode(slotId) : countdown->setString(Utils::getTimeStrCompact(left, true));
    }
}

void CollectionsWindow::onSlotClick(Node* button) {
    const int slotId = button->getTag();
    const CollectionRequestSlot slot = requestSlotAt(slotId);
    // A sender of -1 means that nobody has given yet, so the window to clear the slot opens;
    // otherwise the gift is shown. Both windows are set up for the slot before they are added.
    if (slot.sender == -1) {
        CollectionsSlotWindow::instance()->initWithSlot(slotId);
        WindowManager::instance()->addWindow(CollectionsSlotWindow::instance());
    } else {
        CollectionsFriendHelpWindow::instance()->initWithFriendHelpInfo(slot.sender, slotId, slot.itemId);
        WindowManager::instance()->addWindow(CollectionsFriendHelpWindow::instance());
    }
}
