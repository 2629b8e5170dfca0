/*
 * Builds the elements of the map interface and works out their places from the size of the screen.
 * The origin is the middle of the window, so an edge is reached by adding or subtracting corner().
 * addFixedElements makes what stays for good, and its groups depend on each other: the offers line
 * up under the counters, and the day hint is made from the timer's frame. What belongs to one kind
 * of farm is entered in farmElements_, from which removeFarmElements takes it all down before the
 * next farm is built.
 */
#include "Classes/MainMap/MainMapInterface.h"

#include "Classes/BaseGameNode/BaseGameNode.h"
#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/Friends/FriendIcon.h"
#include "Classes/HintButton/PhraseHint.h"
#include "Classes/MainMap/DayNightTimer.h"
#include "Classes/Sale/SaleTimer.h"
#include "Classes/UserController/FarmTitle.h"
#include "Classes/UserController/UserController.h"
#include "Classes/Utils/Utils.h"
#include "EngineExtensions/Layout/Cropping.h"
#include "EngineExtensions/ProgressBar/ProgressBar.h"
#include "EngineExtensions/Skins/SkinPicture.h"
#include "NQ/NQDefine.h"
#include "NQ/Text.h"
#include "engine/file/Missing.h"

using engine::Node;
using engine::Point;
using engine::Size;
using engine::Sprite;
using std::trunc;

// Buttons hear of a touch before the map does.
static constexpr int kTouchPriority = -999;

static float edgeMargin() { return byDevice(4); }
static float wideGap() { return byDevice(24); }
static float gap() { return byDevice(16); }

// The upper right corner of the screen, in the window's units.
static Point corner() {
    // Dividing by the window scale turns screen points into window units, and half of that is the
    // way from the middle to the corner. A screen of 1024 by 768 at scale 2 gives 512 by 384,
    // hence 256 and 192.
    return truncated(truncated(Point{NQDefine::width(), NQDefine::height()} / Window::getWindowScale()) / 2);
}

// The corner with its signs turned, moved inwards by the margin: with a corner at 256, 192 and a
// margin of 4, the button's own lower left corner lands at -252, -188.
static Placement inLowerLeftCorner() { return at(Point{edgeMargin(), edgeMargin()} - corner()).anchor(0, 0); }

static Point halfOf(const Node* node) { return truncated(middleOf(node)); }

// Makes a picture just to measure it, because the resource bars need this height before any star
// button exists, and on visits too.
static float starHeight(Batch* batch) { return makePicture(batch, "exp_star.png")->getContentSize().height; }

// Gives the button back in its own type, so that the call can be nested in another.
// enableIterfaceButton later names buttons by this tag.
template <class Button>
static Button* tagged(int tag, Button* button) {
    button->setTag(tag);
    return button;
}

// --- On every farm ---

void MainMapInterface::addFixedElements() {
    // The batch comes first because the groups below take their pictures from it. addCounters has
    // to precede addOfferButtons, which reads the place and size of a plus button.
    batch_ = addBatch(this, "Interface");
    addSettingsAndChest();
    addCounters();
    addOfferButtons();
    addFriendsAndCountdown();
    longPressNode_ = addTo(this, engine::autoreleased(new Node), at(0, 0));
    // The bars leave room for the star. With a corner at 384, a star 80 high and a margin of 4,
    // they start at 384 - 100 - 8 = 276.
    if (batch_)
        resourceBars_.addBars(batch_, {0, trunc(corner().y - 1.25f * starHeight(batch_) - 2 * edgeMargin())});
}

void MainMapInterface::changeBCPriority() {
    // The constructor calls this with a delay, for the controller that the window already has. The
    // controller of the owner's plate gets the same priority when it is created.
    buttonsController->reregisterTouchDispatcherWithPriority(kTouchPriority);
}

void MainMapInterface::addSettingsAndChest() {
    // Made without a place at first: its distance from the edges includes half its own size, which
    // is known only once it exists.
    ScaleButton* const settings =
        addButton(this, &MainMapInterface::openSettings, batch_, "btn_settings.png", {});
    const Point half = halfOf(silent(tagged(SettingsButton, settings)));
    const Point place{edgeMargin() + half.x - corner().x, corner().y - edgeMargin() - half.y};
    settings->setPosition(place);

    Sprite* const chest = orEmptySprite(Sprite::create("ad_chest_button.png"));
    // Both are placed by their middles, so the way down is half the button, the gap and half the
    // chest. From 350, with halves of 30 and 30 and a gap of 24, it ends at 266.
    const float chestY = trunc(place.y - wideGap() - half.y - chest->getContentSize().height / 2);
    silent(addTo(buttonsController, ScaleButton::create(chest, this, &MainMapInterface::showAds),
                 at(place.x, chestY)));
}

void MainMapInterface::addCounters() {
    constexpr float labelPad = 3;
    const float top = corner().y - wideGap();
    gold_ = addCounter(&MainMapInterface::onBankGold, "gold_coin.png", top, labelPad + 3 * gap());
    // Starts one plus button and one wide gap below the first counter, so gold_ must be filled
    // before this call.
    brilliants_ = addCounter(&MainMapInterface::onBankBrill, "brill.png",
                             top - gold_.plus->getContentSize().height - wideGap(),
                             labelPad + gap() + 2 * byDevice(10, 5, 2));
    // Crops both plates to an amount of 0, since they keep their full width until an amount is
    // shown.
    updateMoney(0, 0);
}

// Icon, plate and label are children of the plus button and are held by their right edges, so a
// longer number grows to the left and the button stays where it is.
MainMapInterface::Counter MainMapInterface::addCounter(void (MainMapInterface::*handler)(Node*),
                                                       const char* icon, float top, float padding) {
    ScaleButton* const plus =
        addButton(this, handler, batch_, "btn_plus.png", at(corner().x - wideGap(), top).anchor(1, 1));
    // Taken from the width but used below as the height of the middle, which counts on a plus
    // button as high as it is wide.
    const float half = halfOf(silent(tagged(BankButtons, plus))).x;
    const Sprite* const picture = addPicture(plus, batch_, icon, at(-gap(), half).anchor(1, 0.5f).z(1));
    return {
        .plus = plus,
        .plate = addPicture(plus, batch_, "money_shape.png", at(0, half).anchor(1, 0.5f)),
        .label = addLabel(plus, "", Font::Default, at(-half - wideGap(), half).anchor(1, 0.5f).z(10)),
        .widthBesideLabel = picture->getContentSize().width + padding,
    };
}

// Fits the plate to the number. The text must be set before the width is read: a label 60 wide
// with 91 for the icon and padding gives a plate of 151.
void MainMapInterface::Counter::show(int amount) const {
    label->setString(formatHugeNumber(amount));
    cropToWidth(plate, trunc(label->getContentSize().width + widthBesideLabel));
}

AButton* MainMapInterface::getBtnGold() const { return gold_.plus; }

AButton* MainMapInterface::getBtnBrills() const { return brilliants_.plus; }

static void greyOut(ScaleButton& button) {
    button.setIsEnabled(false);
    button.getSprite()->setColor({128, 128, 128});
}

void MainMapInterface::disableGoldPlus() { greyOut(*gold_.plus); }

void MainMapInterface::disableBrillsPlus() { greyOut(*brilliants_.plus); }

void MainMapInterface::addOfferButtons() {
    saleBadge_ = SaleTimer::create(batch_);
    const float height = trunc(saleBadge_->getContentSize().height);
    const Point plusCorner = brilliants_.plus->getPosition();
    const Size plusSize = brilliants_.plus->getContentSize();
    // The plus button is held by its upper right corner, so its middle lies half a width to the
    // left: from 488 with a width of 40, at 468.
    const float x = trunc(plusCorner.x - plusSize.width / 2);
    // Goes down from the upper edge of the plus button to the middle of the first offer. From 300,
    // with a button of 40, a gap of 16 and a badge 50 high, that is 219; the step of 66 then puts
    // the other two at 153 and 87.
    const float top = trunc(plusCorner.y - gap() - plusSize.height - trunc(height / 2));
    const float step = gap() + height;

    saleButton_ = addTo(buttonsController, ScaleButton::create(saleBadge_, this, &MainMapInterface::openSale),
                        at(x, top));
    googleDiscountsButton_ = addButton(this, &MainMapInterface::showGoogleDiscountsWindow, batch_,
                                       "star_decor.png", at(x, top - step));
    discountsButton_ =
        addButton(this, &MainMapInterface::openDiscounts, batch_, "blue_star.png", at(x, top - 2 * step));
    addPercentSign(*discountsButton_);
    // Each offer is shown and hidden separately and keeps its place, so the others do not move up
    // when one is hidden.
    for (AButton* const button : {saleButton_, googleDiscountsButton_, discountsButton_}) {
        button->setVisible(false);
        // It becomes the default only after this window is built.
        button->setClickSound(BaseGameNode::defaultButtonClickSound);
    }
}

void MainMapInterface::addFriendsAndCountdown() {
    const Point place{corner().x - edgeMargin(), edgeMargin() - corner().y};
    friendsButton_ =
        addButton(this, &MainMapInterface::openFriends, batch_, "btn_friends.png", at(place).anchor(1, 0));
    silent(tagged(FriendsButton, friendsButton_));

    // The friends button is held by its lower right corner, so half its width is taken off to put
    // the countdown over its middle.
    const Placement above = at(place.x - halfOf(friendsButton_).x,
                               place.y + friendsButton_->getContentSize().height + 3 * wideGap())
                                .whole();
    // Has to exist before the hint, which uses its frame as picture and shares its place.
    dayNightTimer_ = addTo(this, DayNightTimer::create(batch_), above);
    constexpr int hintPriority = 100;
    dayNightHint_ =
        addTo(buttonsController,
              HintButton::createAsPhrase(dayNightTimer_->getFrame(), "", true, hintPriority), above);
    dayNightHint_->removeOnPurge = false;
    dayNightTimer_->setHint(dayNightHint_);
    // The hint was created with an empty text and gets its first one here.
    checkDayNightHint();
}

// --- On the player's own farm ---

void MainMapInterface::addExpBar() {
    // Without a batch the bar, its label and the star are all left out, and setExp and setLevel
    // then find null and return.
    if (!batch_) return;
    const float y = trunc(corner().y - starHeight(batch_) / 2 - edgeMargin());
    ProgressBar* const bar =
        ProgressBar::create(batch_, "xp_bar_back.png", "xp_bar_bar.png", 0.099f, NQDefine::choose(3, 1, 1));
    expBar_ = addTo(this, bar, at(0, y).z(-1));
    {
        // The block limits the life of this object, so the allowance for a missing picture covers
        // the glass and nothing after it.
        const engine::MayBeMissing optional;
        expBar_->setGlass(batch_->getSprite("level_bar_glass.png"));
    }
    expLabel_ = addLabel(this, "", Font::Default, at(0, y).z(11));

    ScaleButton* const star =
        silent(addButton(this, &MainMapInterface::openUserInfo, batch_, "exp_star.png", {}));
    const Size size = star->getContentSize();
    // The star sits on the left end of the bar, a tenth of its width further out: for a bar of 300
    // and a star of 80, at -158. removeFarmElements does not clear this value, so during a visit
    // it still gives the last place.
    xpButtonPos_ = {trunc(-expBar_->getContentSize().width / 2 - trunc(size.width / 10)),
                    y + trunc(size.height / 20)};
    star->setPosition(xpButtonPos_);
    levelLabel_ = addLabel(star, "", Font::Default, at(halfOf(star) + Point{byDevice(8, 2, 0), 0}));
    // The level label is not listed: it is a child of the star and goes with it.
    farmElements_.insert(farmElements_.end(), {expBar_, expLabel_, star});
}

void MainMapInterface::addShopButton() {
    shopButton_ = addButton(this, &MainMapInterface::openShop, batch_, "btn_shop.png", inLowerLeftCorner());
    silent(tagged(ShopButton, shopButton_));
    // 1.7 halves are 85 percent of the button's size, so on a button of 100 by 100 the badge is
    // centred at 85, 85, near the upper right corner.
    const Point onRim = halfOf(shopButton_) * 1.7f;
    shopBadge_ = addPicture(shopButton_, batch_, "btn_items.png", at(onRim).whole().z(10));
    shopBadgeLabel_ = addLabel(shopBadge_, "", Font::Default, at(halfOf(shopBadge_)).z(11));
    farmElements_.push_back(shopButton_);
}

// --- On a visited farm ---

// The avatar looks through a hole in the plate. Gives the label of the owner's level, which is still empty.
static HtmlLabel* showOwnerOn(AButton* plate, Batch* batch) {
    UserController& user = *UserController::instance();
    const Point avatarPos{byDevice(100), byDevice(100)};
    const float avatarSize = byDevice(160);

    // The icon is made from a record, so a small one is put together that holds just the uid of
    // the farm on screen, under two keys.
    NQ::NQAmfCpp record;
    record["user_id"] = user.getUid();
    record["uid"] = user.getUid();
    FriendIcon* const avatar = addTo(plate, FriendIcon::create(record, batch, nullptr), at(avatarPos).z(-10));
    // Brings the icon to the wanted height: one that is 80 high is doubled for a size of 160. A
    // height of 0 is left alone, as it would mean dividing by zero.
    if (const float height = avatar->getContentSize().height; height > 0)
        avatar->setScale(avatarSize / height);

    HtmlLabel* const name = addLabel(plate, farmTitle(), Font::Default,
                                     at(halfOf(plate).x + avatarSize / 2, byDevice(95, 47, 25)));
    Utils::fitLabelContent(name, byDevice(448)); // the board beside the avatar
    return addLabel(plate, "", Font::Default, at(avatarPos + Point{0.6f, 0.5f} * avatarSize));
}

void MainMapInterface::addOwnerPlate() {
    Node* const holder = engine::autoreleased(new Node);
    // The plate has a controller of its own inside the holder, so its buttons come and go with the
    // visit. As it is not the window's own controller, it is added as an observer to hear when
    // buttons go on and off.
    ownerButtons_ = ButtonsController::create(this, true, kTouchPriority);
    holder->addChild(ownerButtons_);
    addButtonStateObserver(ownerButtons_);

    UserController& user = *UserController::instance();
    const PersonalData* const owner = user.getCurrentPersData();
    // Without data about the owner the plain plate is used. followNeighbour relies on this choice
    // being made anew each time the plate is built.
    Sprite* const picture = makePicture(batch_, owner && owner->isFollowed() ? "visit_friend_plashka_blue.png"
                                                                             : "visit_friend_plashka.png");
    const float x = trunc(-picture->getContentSize().width * 0.3f);
    ownerPlate_ =
        addTo(ownerButtons_, ScaleButton::create(picture, this, &MainMapInterface::openExpStats), at(x, 0));
    levelLabel_ = showOwnerOn(ownerPlate_, batch_);

    if (user.getUid() != UserController::getSuperFriendId()) {
        Sprite* const heart = makePicture(batch_, "btn_follow.png");
        // Puts the heart just right of the plate with an eighth of its width between them. For a
        // plate 400 wide, whose x is -120, and a heart of 64: -120 + 200 + 8 + 32 = 120.
        const float followX =
            x + halfOf(picture).x + trunc(heart->getContentSize().width / 8) + halfOf(heart).x;
        addTo(ownerButtons_, ScaleButton::create(heart, this, &MainMapInterface::followNeighbour),
              at(followX, 0).anchor(0.5f, 0.6f));
    }

    // Half the plate's height is enough, because the plate is centred on the holder's lower edge.
    // Hung from the top of the screen, a plate 200 high has its middle 100 below it and its upper
    // edge level with it.
    holder->setContentSize({0, halfOf(picture).y});
    farmElements_.push_back(addTo(this, holder, at(trunc(corner().y / 10), corner().y).anchor(0.5f, 1)));
}

void MainMapInterface::addGoHomeButton() {
    farmElements_.push_back(tagged(GoHomeButton, addButton(this, &MainMapInterface::goHome, batch_,
                                                           "btn_back_to_home.png", inLowerLeftCorner())));
}

void MainMapInterface::removeFarmElements() {
    // Must happen while the controller still exists, since removing the holder takes it away too.
    if (ownerButtons_) removeButtonStateObserver(ownerButtons_);
    // The list is emptied before the first node goes, so nothing that runs during the removal
    // finds old elements in it.
    for (Node* const element : std::exchange(farmElements_, {})) element->removeFromParent();
    // The nodes are gone, and their children with them. The setters, updateBadge and
    // followNeighbour tell by null that this farm lacks an element.
    expBar_ = nullptr;
    expLabel_ = levelLabel_ = shopBadgeLabel_ = nullptr;
    shopButton_ = ownerPlate_ = nullptr;
    shopBadge_ = nullptr;
    ownerButtons_ = nullptr;
}
