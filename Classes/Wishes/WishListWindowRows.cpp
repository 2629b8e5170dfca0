/*
 * Builds the rows of the wish list, one for each wish that can be shown. A row is placed first and
 * gets its labels and pictures as children, but what can be tapped is added to the list itself at
 * a place worked out from the row's position. For an outgoing wish its status picks an entry of
 * kStateLooks, which decides on the bubble, on goods or coins, and on the button for taking them.
 */
#include "Classes/Wishes/WishListWindow.h"

#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/Friends/FriendIcon.h"
#include "Classes/GameData/DataHolder.h"
#include "Classes/UserController/FarmTitle.h"
#include "Classes/UserController/UserController.h"
#include "Classes/Wishes/WishWidgets.h"
#include "EngineExtensions/ScrollView2/ScrollView2.h"
#include "EngineExtensions/Skins/GroupSprite3x.h"
#include "engine/file/Missing.h"

using engine::Point;
using engine::Sprite;

namespace {
// How an outgoing wish looks in one status. bringsGoods chooses between the good with its count
// and a coin with the price; canBeTaken adds the button.
struct StateLook {
    const char* caption;
    engine::Color tint;
    bool bringsGoods;
    bool canBeTaken;
};
}

// By UserController::getOutogingWishStatus, from 1.
static constexpr StateLook kStateLooks[] = {
    {"wish_status_waiting", {255, 213, 69}, true, false},
    {"wish_status_approved", {187, 245, 64}, true, true},
    {"wish_status_refused", {242, 104, 70}, false, true},
    {"wish_status_time_left", {227, 228, 224}, false, true},
};

// Anchors at the middle of the left edge, so texts of different length start at the same place.
static Placement leftAt(Point point) { return at(point).anchor(0, 0.5f); }

static void addStateBubble(engine::Node* row, const StateLook& look, Point middle) {
    const float length = byDevice(330, 165, 95);
    GroupSprite3x* const bubble = GroupSprite3x::create("rised_square_bubble", length);
    addTo(row, bubble, at(middle.x, middle.y + bubble->getContentSize().height / 2))->setColor(look.tint);
    // Captions depend on the language, so a long one is shrunk to nine tenths of the bubble: 297
    // for a length of 330.
    shrinkToFit(addLabel(row, phrase(look.caption), Font::Description, at(middle)), 0.9f * length);
}

// In a row of 1000 by 300, spot(-0.25, 0.35) is {-250, 105}. Truncating keeps the place on whole
// units.
Point WishListWindow::WishListBoxItem::spot(float across, float up) const {
    const auto [width, height] = getContentSize();
    return truncated({across * width, up * height});
}

// The row keeps a copy of the wish, so later changes to the data show after the next rebuild. The
// list holds the node; rows_ merely points to it.
WishListWindow::WishListBoxItem& WishListWindow::addRow(const WishReqData& wish) {
    const float width = list_->getViewSize().width;
    const float height = byDevice(300);
    auto* const row = engine::autoreleased(new WishListBoxItem);
    row->wish = wish;
    row->setContentSize({width, height});
    row->setAnchorPoint({0, 0});
    // The number of rows so far gives the place: with a height of 300 the third row has its middle
    // at 750. The row must therefore enter rows_ after this line, not before.
    list_->addChildAtPos(row, {width / 2, (static_cast<float>(rows_.size()) + 0.5f) * height});
    row->setTag(wish.slot);
    rows_.push_back(row);
    addTo(row, GroupSprite3x::create("split_line", width / 2), at(0, byDevice(4) - height / 2));
    return *row;
}

// Needs a row that addRow has placed, because the button is put on the list at the row's position
// plus the given offset.
void WishListWindow::addRowButton(const WishListBoxItem& row, ScaleButton* button, int tag, Point place) {
    list_->addChildAtPos(button, ScrollView2::pos(row.getPosition() + place));
    button->setTag(tag);
}

void WishListWindow::addAvatar(WishListBoxItem& row, float across) {
    constexpr float scale = 0.95f;
    FriendIcon* const avatar = FriendIcon::create(row.wish.person, batch.get(), nullptr);
    avatar->setTarget(this);
    avatar->setSelector(&WishListWindow::onAvatarClick);
    const float width = avatar->getContentSize().width;
    Sprite* const frame = addPicture(avatar, batch, "friends_avatar_frame.png", at(middleOf(avatar)).z(1));
    const engine::Size frameSize = frame->getContentSize();
    row.badge = addPicture(frame, shopIcons_, "shop_mark_new.png",
                           at(frameSize.width, frameSize.height).anchor(1, 1));
    // The badge exists for seen wishes too and is just hidden, so row.badge can be used once the
    // avatar is there.
    row.badge->setVisible(!row.wish.seen);
    avatar->setScale(scale);
    // Half the scaled width is added so that across marks the avatar's left edge: at a width of
    // 200 its middle moves 95 to the right.
    addRowButton(row, avatar, row.wish.person.getUid(), row.spot(across, 0) + Point{scale * width / 2, 0});
}

void WishListWindow::createIncomingWishListItem(const WishReqData& wish) {
    Sprite* const good = makeGoodPicture(icons_, wish.resourceId);
    // Leaves before addRow, so a good without a picture takes up no place in the numbering of
    // rows.
    if (!good) return;
    WishListBoxItem& row = addRow(wish);
    addAvatar(row, -0.375f);
    addLabel(&row, "<left>" + farmTitle(wish.person.getName()) + "</left>", Font::Description,
             leftAt(row.spot(-0.25f, 0.35f)));
    putOnPlate(addGoodPlate(&row, kRosyPlate, leftAt(row.spot(-0.25f, -0.075f))), good);
    addLabel(&row, timesText(wish.resourceCount), Font::Default, leftAt(row.spot(-0.1f, 0)));
    // Read once while the row is built; the text stays as it is until the list is built again.
    const int stock = UserController::instance()->getResourceCount(wish.resourceId);
    addLabel(&row, phrase("wish_list_you_have_count", stock), Font::Description,
             leftAt(row.spot(-0.1f, -0.25f)));
    addPriceLabel(&row, batch, wish.price.getCount(), row.spot(0.275f, 0));

    ScaleButton* const box = ScaleButton::create(makePicture(batch, "chekbox_empty.png"), this,
                                                 &WishListWindow::onIncomimgWishCheck);
    // The tick's visibility is the row's selection, which getIncomingSelectedSlots reads. The box
    // carries the slot as its tag, by which onIncomimgWishCheck finds this row again.
    row.tick = addPicture(box, batch, "tick.png", at(middleOf(box)));
    row.tick->setVisible(false);
    addRowButton(row, box, wish.slot, row.spot(0.44f, 0));
}

void WishListWindow::createOutgoingWishListItem(const WishReqData& wish) {
    Sprite* const good = makeGoodPicture(icons_, wish.resourceId);
    const int status = UserController::instance()->getOutogingWishStatus(wish.slot);
    // A status of 0 has no entry in kStateLooks and would give the index -1 below.
    if (!good || status == 0) return;
    WishListBoxItem& row = addRow(wish);
    addAvatar(row, -0.39f);
    const StateLook& look = kStateLooks[status - 1];
    addStateBubble(&row, look, row.spot(-0.155f, 0.35f));
    // An approved wish for 10 pieces at 500 shows the good and 10; once refused or run out it
    // shows a coin and 500.
    putOnPlate(addGoodPlate(&row, {255, 250, 250}, at(row.spot(-0.155f, -0.12f))),
               look.bringsGoods ? good : makePicture(batch, "large_coin.png"));
    addLabel(&row, timesText(look.bringsGoods ? wish.resourceCount : wish.price.getCount()), Font::Default,
             leftAt(row.spot(-0.08f, -0.12f)));
    // With a coin on the plate nothing else tells which good was asked for, so its title and count
    // are written out.
    if (!look.bringsGoods) {
        const std::string title =
            DataHolder::instance()->getResourceById(wish.resourceId)->at("title").toStr();
        // Titles come translated; only one that is a phrase's id is replaced.
        const engine::MayBeMissing mayBeMissing;
        addLabel(&row, phrase(title) + " " + timesText(wish.resourceCount), Font::Description,
                 leftAt(row.spot(-0.02f, 0.35f)));
    }
    // A waiting wish ends here without a button, in line with the check in onOutgoingTakeWish.
    if (!look.canBeTaken) return;
    addRowButton(row,
                 ButtonText::create(makePicture(batch, "btn_yes.png"), this,
                                    &WishListWindow::onOutgoingTakeWish, phrase("wish_take"), Font::Default),
                 wish.slot, row.spot(0.325f, -0.12f));
}
