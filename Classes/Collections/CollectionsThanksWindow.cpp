/*
 * Lists the thanks that wait to be taken and hands out their rewards with one button. The thanks
 * themselves live in UserController; a row holds only an index into them, and isWaiting looks up
 * the present state. Taking therefore marks the entries first, and updateViewItems then drops the
 * pictures of those taken and closes the gaps. Rows stay in rows_ without graphics instead of
 * being erased.
 */
#include "Classes/Collections/CollectionsThanksWindow.h"

#include "Classes/Collections/CollectionWidgets.h"
#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/Friends/FriendIcon.h"
#include "Classes/GameData/GameBonus.h"
#include "Classes/MainMap/MapMessageController/MapMessageController.h"
#include "Classes/UserController/UserController.h"
#include "EngineExtensions/Layout/AtBig.h"
#include "EngineExtensions/ScrollView2/ScrollView2.h"
#include "NQ/ErrorReport.h"

#include <iterator>
#include <optional>
#include <string>

static std::vector<CollectionItemThank>& thanks() {
    return UserController::instance()->getCollectionsThanks();
}

// After a new login the list may be shorter.
static bool isWaiting(int index) { return index < std::ssize(thanks()) && !thanks()[index].taken; }

void CollectionsThanksWindow::initInterface() {
    initWithSize(1180, 1200);
    setTitle(phrase("collections_thanks_title"));

    const float strip = byDevice(190);
    // The frame gives up a strip at the bottom for the button, and moving its centre up by half
    // the strip keeps the upper edge in place. A height of 1000 around 0 with a strip of 190
    // becomes 810 around 95, from -310 to 500. The old skin's position has to be read before it is
    // removed.
    const Placement frame = at(0, frameSkin->getPosition().y + strip / 2).whole();
    innerSize.height -= strip;
    frameSkin->removeFromParent();
    frameSkin = addSkin(this, Skin::Frame, innerSize.width, innerSize.height, frame.z(Skin::kFrameZOrder));
    addButton(this, &CollectionsThanksWindow::onTakeBtnClick, batch, "btn_create_new_sale.png",
              phrase("collections_get_thanks"), at(0, byDevice(166) - getContentSize().height / 2).whole());

    scrollView_ = addTo(this, ScrollView2::create(innerSize, ScrollVertical), frame);
    listBatch_ = addBatch(scrollView_, "Interface");
    for (int index = 0; index < std::ssize(thanks()); ++index) {
        if (isWaiting(index)) rows_.push_back(createThankViewItem(index));
    }
    updateViewItems();
}

CollectionsThanksWindow::ThankViewItem CollectionsThanksWindow::createThankViewItem(int index) {
    const CollectionItemThank& thank = thanks()[index];
    FriendIcon* const avatar = makeNamedAvatar(thank.sender, batch, 0.8f, byDevice(530));
    // Such a row has no graphics and takes no room in the list, but its entry is still among the
    // thanks, so the button handles it like the others.
    if (!avatar || !thank.bonus) return {nullptr, 0, index};

    engine::ColorNode* const row = engine::ColorNode::create();
    row->setCascadeOpacityEnabled(true);
    scrollView_->addChild(row);
    addTo(row, avatar, at(byDevice(300), 0)); // with room for a long name below it
    addPicture(row, listBatch_, "arrow_right.png", at(byDevice(600), 0));
    // Smaller than elsewhere, or it would touch those of the next rows.
    addPicture(row, listBatch_, "Global_event_bonus.png", at(byDevice(900), 0))->setScale(0.85f);
    if (engine::Sprite* const icon = thank.bonus->getDropSprite(true)) addTo(row, icon, at(byDevice(900), 0));
    addLabel(row, "x" + std::to_string(thank.bonus->getCount()), Font::Default, atBig(985, 68));
    return {row, avatar->getContentSize().height, index};
}

void CollectionsThanksWindow::clearThankViewItemGraphic(ThankViewItem& row) {
    if (row.graphics) row.graphics->removeFromParent();
    row.graphics = nullptr;
}

void CollectionsThanksWindow::updateViewItems() {
    float top = 0;
    for (ThankViewItem& row : rows_) {
        if (!isWaiting(row.index)) clearThankViewItemGraphic(row);
        // Rows without graphics add nothing to top, so the next visible row moves up into their
        // place.
        if (!row.graphics) continue;
        const float height = row.avatarHeight + byDevice(100);
        // The position is the row's centre line. Two rows of height 250 are centred at 125 and
        // 375.
        row.graphics->setPosition(truncated(ScrollView2::pos({0, top + height / 2})));
        top += height;
    }
    scrollView_->setContentSize({innerSize.width, top + byDevice(32)});
}

void CollectionsThanksWindow::newCollectionThank(int index) {
    // A new login tells all of them again.
    for (ThankViewItem& row : rows_) {
        // Index 0 clears all rows drawn so far; index 1 then spares the new row 0. The old entries
        // remain with null graphics, so two rows with one index are not both drawn.
        if (row.index >= index) clearThankViewItemGraphic(row);
    }
    rows_.push_back(createThankViewItem(index));
    updateViewItems();
}

void CollectionsThanksWindow::onTakeBtnClick(Node* button) {
    UserController& user = *UserController::instance();
    const engine::Point from = DropController::coordFromWindowNode(button);
    bool isAnyTaken = false;
    std::optional<int> blockedResource;
    for (CollectionItemThank& thank : thanks()) {
        if (thank.taken) continue;
        const GameBonus* const bonus = thank.bonus.get();
        // Only resources need storage room; other kinds are handed out without this check.
        if (bonus && bonus->getType() == BonusCreator::BONUS_RESOURCE) {
            const auto* const goods = dynamic_cast<const ResourceBonus*>(bonus);
            if (!goods) return reportError("Wrong bonus type for thank");
            if (!user.canAddResoource(goods->getValue().id, goods->getCount())) {
                // The loop goes on, since later rewards may still fit. If several are blocked, the
                // message names the last one.
                blockedResource = goods->getValue().id;
                continue;
            }
        }
        // An entry that was skipped for lack of room stays unmarked, so it keeps its row and can
        // be taken by a later click.
        thank.taken = isAnyTaken = true;
        if (bonus) handOut(*bonus, from);
    }
    // One call covers all entries marked in this pass, and there is none if nothing was taken.
    if (isAnyTaken) user.takeGiftedCollectionItemThanks();
    // With nothing blocked no thanks are left to show. Otherwise the window stays open with the
    // remaining rows.
    if (!blockedResource) return clcClose(this);

    MapMessageController& messages = *MapMessageController::instance();
    const auto [type, text] = messages.getFullStorageMessage(*blockedResource);
    messages.showOneInTime(text, from, type, true);
    updateViewItems();
}
