/*
 * Builds the market window from the stall's pictures, a scrolling view of baskets and two arrows
 * to the markets of friends. The constructor lays all of it out once; after that updateScrollItems
 * rebuilds just the baskets, from the slot records that user() holds. The baskets share one
 * handler, openSaleOfGoods, which tells them apart by tag: a slot's number from 1 up, or a
 * negative Tag. An arrow's tag is the uid of the farm it leads to.
 */
#include "Classes/Market/Market.h"

#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/Friends/FriendIcon.h"
#include "Classes/GameLogic/GameLogic.h"
#include "Classes/Market/MarketItem.h"
#include "Classes/Market/MarketSettings.h"
#include "Classes/UserController/FarmTitle.h"
#include "Classes/UserController/User.h"
#include "Classes/Utils/Utils.h"
#include "EngineExtensions/ScrollView2/ScrollView2.h"
#include "NQ/NQDefine.h"

using engine::Size;
using engine::Sprite;

// From low to high: the baskets stand behind the stall's front, the plank and title before it, and
// the buttons come last.
static constexpr int kBasketsZOrder = 1;
static constexpr int kFrontZOrder = 5;
static constexpr int kInterfaceZOrder = 10;
static constexpr int kButtonsZOrder = 20;

Market::Market() { initialization(); }

Market::~Market() = default;

void Market::initialization() {
    batch_ = addBatch(this, "Interface", kInterfaceZOrder);
    // The front comes first because its size places the title, the arrows and the two side parts.
    const Sprite* const front =
        addPicture(addBatch(this, "roadshop_front", kFrontZOrder), "roadshop_front.png", at(0, 0));
    const Size stall = front->getContentSize();
    const float titleY = 0.51f * stall.height;
    const auto plank = FarmHeaderBase::createAtBatch(batch_, byDevice(1544));
    placePlank(*plank, at(0, titleY));
    setAnchorPoint({0, 0});
    setContentSize({byDevice(2430, 1664, 608), byDevice(1340, 1152, 335)});
    addLabel(this, farmTitle(), Font::Caption, at(0, titleY).z(kInterfaceZOrder));

    buttonsController->setZOrder(kButtonsZOrder);
    ScaleButton* const closeButton =
        addCloseButton(this, batch_, at(plank->getContentSize().width / 2, titleY).anchor(0, 0.5f).z(-1));
    // Slot tags start at 1, so this negative one can't be taken for a slot.
    closeButton->setTag(CloseTag);

    // Must exist before updateScrollItems runs, which takes the view's size and position from it.
    back_ = addPicture(addBatch(this, "roadshop_back"), "roadshop_back.png", at(0, byDevice(-100)));
    updateScrollItems();
    user().requestFriends();
    // The height passed is the lower edge of the close button: with the title at 500 and a button
    // 80 high, the arrows hang below 460.
    updateFriendsMarket(static_cast<int>(titleY - closeButton->getContentSize().height / 2));

    addPicture(batch_, "MarketLeftPart.png", at(-stall.width / 2, 0).anchor(1, 0.5f));
    addPicture(batch_, "MarketRightPart.png", at(stall.width / 2, 0).anchor(0, 0.5f));
}

// --- The baskets ---

void Market::updateScrollItems() {
    // On a rebuild the old view's offset is kept, so that the player stays where he had scrolled
    // to. On the first call there is no view and the offset is 0.
    if (scrollView_) {
        scrollOffsetX_ = static_cast<int>(scrollView_->getContentOffset().x);
        removeButtonStateObserver(scrollView_);
        scrollView_->removeFromParent();
    }
    const auto [width, height] = back_->getContentSize();
    const float viewHeight = 0.8f * height;
    scrollView_ = ScrollView2::create({width, viewHeight}, ScrollHorizontal);
    scrollView_->setContentOffset({static_cast<float>(scrollOffsetX_), 0});
    // As the window's child it takes no touches while another window covers this one.
    addTo(this, scrollView_, at(back_->getPosition()).z(kBasketsZOrder));

    const bool isOwn = user().getIsUserFarm();
    // The farm on screen decides which count holds. Slots that can still be gained are shown on
    // the player's own farm alone.
    slotCount_ = isOwn ? user().getMarketSlots() : user().getFriendMarketSlotCount();
    std::vector<MarketItem*> baskets;
    for (int slot = 1; slot <= slotCount_; ++slot) baskets.push_back(createSlot(slot));
    if (isOwn) {
        // A slot for friends brings the one for money along whatever the count is; buySlot checks
        // the maximum for itself.
        const bool friendsCanHelp = user().getFriendsCountForNextMarketSlot() >= 1;
        if (friendsCanHelp) baskets.push_back(createBuyForFriendsSlot());
        if (friendsCanHelp || slotCount_ < marketSetting("slotMaxCount"))
            baskets.push_back(createBuyForMoneySlot());
    }

    // Baskets fill column by column, two in each. Index 0 stands at 0.25 of the back's height,
    // index 1 above it at 0.5, and index 2 begins the next column. With a back 900 wide the pitch
    // is 200, so the first columns stand at x 170 and 370.
    const float pitch = width / 4.5f;
    for (std::size_t i = 0; i < baskets.size(); ++i) {
        const auto column = static_cast<float>(i / 2);
        const float row = i % 2 == 0 ? 0.55f : 0.3f;
        scrollView_->addChildAtPos(baskets[i], {(0.85f + column) * pitch, viewHeight - row * height});
        // The last basket settles the width that can be scrolled: five baskets end in column 2,
        // which gives three basket widths.
        scrollView_->setContentSize({(column + 1) * baskets[i]->getContentSize().width, viewHeight});
    }
}

// On a friend's farm a sold offer is drawn as an empty basket, with resource 0 and no buyer, while
// the owner sees who bought it and for how much. The sold flag is set afterwards because neither
// create takes it; processSlotClick needs it to choose between details and income.
MarketItem* Market::createSlot(int slot) {
    MarketItemData& record = *user().getMarket().getItemInSlot(slot);
    MarketItem* const basket = record.sold && !user().getIsUserFarm()
                                   ? MarketItem::create(true, 0, 0, Money(0, Money::Gold), record.haveAdv(),
                                                        this, batch_, &Market::openSaleOfGoods)
                                   : MarketItem::create(true, record, this, batch_, &Market::openSaleOfGoods);
    basket->setIsSold(record.sold);
    basket->setTag(slot);
    return basket;
}

MarketItem* Market::createBuyForFriendsSlot() {
    return createExtraSlot(BuyForFriendsTag, std::to_string(user().getFriendsCountForNextMarketSlot()) + " " +
                                                 inlinePicture("roadshop_friends_icon.png"));
}

MarketItem* Market::createBuyForMoneySlot() {
    return createExtraSlot(BuyForMoneyTag, priceText(getSlotPrice()));
}

// An inactive basket gets its price plate while it is created, so the price label can't be null
// here. It keeps its handler in spite of the grey look: a tap reaches openSaleOfGoods, which goes
// by the tag.
MarketItem* Market::createExtraSlot(Tag tag, const std::string& price) {
    MarketItem* const basket =
        MarketItem::create(false, 0, 0, Money(0, Money::Gold), false, this, batch_, &Market::openSaleOfGoods);
    const auto [width, height] = basket->getContentSize();
    addPicture(basket, batch_, "btn_plus.png", at(0.45f * width, 0.75f * height));
    basket->getPriceLabel()->setString(price);
    basket->setTag(tag);
    return basket;
}

// Don't keep the result across updateScrollItems, which replaces the baskets.
MarketItem* Market::getMarketItemByTag(int tag) const {
    return dynamic_cast<MarketItem*>(scrollView_->getButtons()->getButtonByTag(tag));
}

// --- The markets of friends ---

void Market::updateFriendsMarket(int y) {
    const std::vector<PersonalData*> friends = user().getFriendsList();
    if (friends.empty()) return;
    // The friends form a ring around the farm on screen. With friends A, B and C and the player at
    // C, the left arrow leads to B and the right one back to A. On a farm that isn't in the list,
    // such as his own, the arrows lead to the last and the first.
    const auto here = std::ranges::find(friends, user().getUid(), &PersonalData::getUid);
    if (here == friends.end()) {
        addArrow(*friends.front(), -1, y);
        addArrow(*friends.back(), 1, y);
    } else if (friends.size() > 1) {
        // A lone friend whose farm is on screen gets no arrows, as both would lead to himself.
        addArrow(here == friends.begin() ? *friends.back() : **(here - 1), -1, y);
        addArrow(here + 1 == friends.end() ? *friends.front() : **(here + 1), 1, y);
    }
}

// The side is -1 for the left one and 1 for the right.
void Market::addArrow(PersonalData& owner, int side, int y) {
    ScaleButton* const arrow = addButton(this, &Market::visitFriends, batch_, "roadshop_arrow.png", at(0, 0));
    const auto [width, height] = arrow->getContentSize();
    arrow->getSprite()->setFlipX(side < 0);
    // The distance from the middle is 0.3 of the screen's width with the window's scale divided
    // out: 600 for a screen of 1000 and a scale of 0.5.
    arrow->setPosition({side * 0.3f * NQDefine::width() / getWindowScale(), y - height});
    arrow->setTag(owner.getUid());

    // Portrait and name sit a little off the middle, at 0.56 of the width on the left arrow and
    // 0.44 on the right.
    const float middle = (0.5f - side * 0.06f) * width;
    FriendIcon* const avatar =
        addTo(arrow, FriendIcon::create(owner, batch_, nullptr), at(middle, 0.72f * height));
    const Size face = avatar->getContentSize();
    addPicture(avatar, batch_, "friends_avatar_frame.png", at(middleOf(face)).z(1));
    const Placement corner = at(0, face.height).z(2);
    addPicture(avatar, batch_, "level_star.png", corner);
    addLabel(avatar, std::to_string(owner.getLevel()), Font::Default, corner);
    avatar->setScale(0.75f);

    HtmlLabel* const name =
        addLabel(arrow, farmTitle(owner.getName()), Font::Default, at(middle, 0.2f * height));
    Utils::fitLabelContent(name, 0.8f * width);
}

void Market::visitFriends(Node* arrow) { visit(arrow->getTag()); }

void Market::visit(int uid) {
    // Nothing loads for the farm that is on screen already.
    if (uid == user().getUid()) {
        WindowManager::instance()->addWindow(instance());
        return;
    }
    // Another farm has to load first, so the window isn't opened here; the entry point records
    // that the market is wanted there.
    GameLogic::instance()->visitFriend(uid);
    user().setEntryPoint(EntryPointMarket);
}
