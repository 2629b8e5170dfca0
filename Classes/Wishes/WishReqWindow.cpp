/*
 * Lets the player choose a good, a count and a price, and asks for it as a wish. Choosing a good
 * sets the count, and setting the count sets the price, each kept within its limits and each
 * updating its pair of minus and plus buttons. A tap steps by one, while a button held down is
 * stepped by a timer. onMakeDeal sends the wish to the server, enters it for the user, takes the
 * gold and moves on to the status window.
 */
#include "Classes/Wishes/WishReqWindow.h"

#include "Classes/Bank/ConfirmGoToBank.h"
#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/GameData/DataHolder.h"
#include "Classes/GoodsScrollSelector/GoodsScrollSelector.h"
#include "Classes/MainMap/DropController/DropController.h"
#include "Classes/Network/ServerConnection.h"
#include "Classes/UserController/ServerTime.h"
#include "Classes/UserController/User.h"
#include "Classes/Wishes/WishRules.h"
#include "Classes/Wishes/WishSettings.h"
#include "Classes/Wishes/WishStatusWindow.h"
#include "Classes/Wishes/WishWidgets.h"
#include "EngineExtensions/Skins/GroupSprite3x.h"

#include <algorithm>
#include <cmath>
#include <utility>

using engine::Point;
using engine::Size;

// The count that each newly chosen good starts with, if the limit allows it.
static constexpr int kFirstCount = 10;
// How far one tick of the timer moves a value while its button is held.
static constexpr int kHoldingStep = 10;

static const NQ::NQAmfCpp& resourceOf(int id) { return *DataHolder::instance()->getResourceById(id); }

void WishReqWindow::show() {
    if (instance()->initWishReqWindow()) WindowManager::instance()->addWindow(instance());
}

// --- Building ---

bool WishReqWindow::initWishReqWindow() {
    if (std::exchange(isBuilt_, true)) return false;
    icons_ = addBatch(this, "Icons");
    initWithSize(1640, 1200);
    // Makes room for the tabs.
    setPosition(getPosition() + Point{byDevice(100), 0});
    setTitle(phrase("wish_req_caption"));
    const auto [width, height] = getContentSize();
    const float border = frameMargin;
    const float right = innerSize.width / 2;
    const float top = frameSkin->getPosition().y + innerSize.height / 2;

    // The grid takes the left three fifths, 984 of a width of 1640, and the panel gets the rest
    // less three margins.
    const Size grid{std::trunc(0.6f * width), innerSize.height};
    const Point gridMiddle = truncated({grid.width / 2 - right, top - grid.height / 2});
    // The base window's skin gives way to a narrower one. Its position has been read into top
    // before, and frameSkin is set again at once so that it doesn't point to the removed node.
    frameSkin->removeFromParent();
    frameSkin = addSkin(this, Skin::Frame, grid.width, grid.height, at(gridMiddle).z(Skin::kFrameZOrder));
    goods_ = GoodsScrollSelector::create({grid.width - 2 * border, grid.height - 2 * border}, this,
                                         &WishReqWindow::onArticleSelected);
    goods_->columnsCount = 3;
    goods_->showCount = false;
    addTo(this, goods_, at(gridMiddle));

    const Size panel{width - grid.width - 3 * border, byDevice(540)};
    const Point panelMiddle = truncated({right - panel.width / 2, top - panel.height / 2});
    addPanel(panelMiddle, panel);
    addButton(this, &WishReqWindow::onMakeDeal, batch, "btn_yes.png", phrase("wish_ask"),
              at(panelMiddle.x, -0.22f * height).whole());

    tabs_.addTo(this, &WishReqWindow::onTabSelected, batch.get(), {-right, top - byDevice(40)});
    // Has to follow the making of goods_ and tabs_, as it fills the one with the storage chosen in
    // the other.
    setTabMode(StorageSilo);
    callEvery(0.1f, this, &WishReqWindow::tapOnScedule);
    setWindowRect({});
    return true;
}

void WishReqWindow::addPanel(Point middle, Size size) {
    // Gives a height in the panel as a share of its size, counted from the middle: 0.5 is the
    // upper edge, and -0.1 of 540 lies 54 below the middle.
    const auto line = [&](float share, float shift = 0) {
        return truncated({middle.x, middle.y + share * size.height + shift});
    };
    const float border = frameMargin;
    const float reach = 0.3f * size.width;
    addSkin(this, Skin::Frame, size.width, size.height, at(middle).z(Skin::kFrameZOrder))
        ->setColor({255, 235, 235});

    goodTitle_ = addLabel(this, "Test text", Font::Description, at(line(0.5f, -border)).anchor(0.5f, 1));
    goodHolder_ = addPage(this, at(line(0.2f)));
    countStepper_ =
        addStepper(line(0.2f), reach, &WishReqWindow::onDealLessArticle, &WishReqWindow::onDealMoreArticle);
    // addStepper leaves value null, and setArticleCount writes to it even while no good is chosen,
    // so it is set right here.
    countStepper_.value =
        addLabel(this, timesText(kFirstCount), Font::Default, at(line(-0.1f, border)).anchor(0.5f, 0));

    addTo(this, GroupSprite3x::create("split_line", size.width - 2 * border), at(line(-0.1f)));
    addLabel(this, phrase("wish_cost"), Font::Description, at(line(-0.1f, -border)).anchor(0.5f, 1));
    const Point price = line(-0.3f, byDevice(-20));
    priceStepper_ = addStepper(price, reach, &WishReqWindow::onDealLessCost, &WishReqWindow::onDealMoreCost);
    priceStepper_.value = addPriceLabel(this, batch, 0, price);
}

WishReqWindow::Stepper WishReqWindow::addStepper(Point middle, float reach, Handler onLess, Handler onMore) {
    return {addButton(this, onLess, batch, "btn_minus.png", at(middle.x - reach, middle.y).whole()),
            addButton(this, onMore, batch, "btn_plus.png", at(middle.x + reach, middle.y).whole()), nullptr};
}

void WishReqWindow::windowOpened() {
    HeaderWindow::windowOpened();
    // Fading in has undone the dimming of its buttons.
    setArticleCount(count_);
}

// --- The good, its count and its price ---

void WishReqWindow::setTabMode(int mode) {
    if (mode != StorageBarn && mode != StorageSilo) return;
    tabs_.choose(tabs_.tabOf(static_cast<_StorageType>(mode)));
    // Filling may bring another scroll view, so the old one is let go first and whichever is there
    // afterwards is observed.
    if (goods_->scrollView) removeButtonStateObserver(goods_->scrollView.get());
    goods_->fillFromNeighbourStorage(tabs_.getStorageName());
    if (goods_->scrollView) addButtonStateObserver(goods_->scrollView.get());
}

void WishReqWindow::onArticleSelected(Node* cell) {
    // A tag of 0 stands for no good, as resourceId_ does.
    if (cell->getTag() != 0) setDealArticle(cell->getTag());
}

void WishReqWindow::setDealArticle(int resourceId) {
    const NQ::NQAmfCpp& resource = resourceOf(resourceId);
    if (resource.isUndef()) return;
    goodTitle_->setString(resource.at("title").toStr());
    engine::Sprite* const picture = makeGoodPicture(icons_, resourceId);
    if (!picture) return;
    goodHolder_->removeAllChildren();
    goodHolder_->addChild(picture);
    // Must be set before setArticleCount, which stops early at 0 and takes the market price from
    // this good.
    resourceId_ = resourceId;
    setArticleCount(kFirstCount);
}

void WishReqWindow::setArticleCount(int count) {
    const int most = wishesSetting("itemMaxCount");
    // The upper limit is applied last, so it wins should it be below 1.
    count = std::min(std::max(count, 1), most);
    countStepper_.value->setString(timesText(count));
    if (resourceId_ == 0) return;
    // Stored before the price is set, because setArticleCost works out its limits from count_.
    count_ = count;
    // Each change of count replaces the price by half of the highest one. Multiplying comes first:
    // 3 pieces at 7 give 21 / 2 = 10, where halving 7 first would give 9.
    setArticleCost(count * resourceOf(resourceId_).at("marketPriceMax").intValue() / 2);
    updateStepper(countStepper_, count, 1, most);
}

void WishReqWindow::setArticleCost(int price) {
    if (resourceId_ == 0) return;
    const int least = leastWishPrice(resourceOf(resourceId_), count_);
    const int most = count_ * resourceOf(resourceId_).at("marketPriceMax").intValue();
    // For 10 pieces at a highest price of 7 the limit is 70, so 80 becomes 70. Should the least be
    // above the most, the most wins.
    price_ = std::min(std::max(price, least), most);
    priceStepper_.value->setString(coinsText(price_));
    updateStepper(priceStepper_, price_, least, most);
}

void WishReqWindow::updateStepper(const Stepper& stepper, int value, int least, int most) {
    const auto update = [&](ScaleButton* button, bool canStep) {
        // At a limit the held button is let go, whichever it is, so that the timer stops stepping.
        if (!canStep) resetTapButton();
        // With equal limits there is nothing to choose, and both buttons disappear.
        button->setVisible(least != most);
        button->setIsEnabled(canStep);
        button->setOpacity(canStep ? 255 : 77);
    };
    update(stepper.less, value > least);
    update(stepper.more, value < most);
}

// --- Stepping ---

void WishReqWindow::ButtonPushed(AButton* button) {
    HeaderWindow::ButtonPushed(button);
    // Any button of the window is noted here; stepHeldButton later picks out the four that step.
    heldButton_ = button;
    pressTime_ = serverTime();
}

void WishReqWindow::stepHeldButton(int step) {
    // Read once, since a setter below may clear heldButton_ by way of updateStepper while the
    // comparisons still go on.
    const AButton* const held = heldButton_.get();
    // The setters keep the limits, so a big step near the end is cut short: 10 less 10 gives a
    // count of 1.
    if (held == countStepper_.less) setArticleCount(count_ - step);
    if (held == countStepper_.more) setArticleCount(count_ + step);
    if (held == priceStepper_.less) setArticleCost(price_ - step);
    if (held == priceStepper_.more) setArticleCost(price_ + step);
}

void WishReqWindow::onStep(const Node* button) {
    // Once a limit has let the button go, heldButton_ is null and the end of that press adds no
    // further step.
    if (button != heldButton_.get()) return;
    stepHeldButton(1);
    heldButton_ = nullptr;
}

void WishReqWindow::tapOnScedule() {
    const AButton* const held = heldButton_.get();
    // The server's clock must have moved on since the press, which keeps most short taps from
    // jumping by kHoldingStep.
    if (held && held->isPressed() && serverTime() > pressTime_) stepHeldButton(kHoldingStep);
}

void WishReqWindow::resetTapButton() {
    if (AButton* const held = heldButton_.get()) held->releaseButton();
    // Clearing it is what makes tapOnScedule and onStep pass over the rest of the press.
    heldButton_ = nullptr;
}

// --- Asking ---

void WishReqWindow::onMakeDeal(Node* button) {
    const int slot = user().getFreeWishDogSlot();
    // Without a free slot nothing is sent and nothing is paid.
    if (slot == 0) return;
    // Gold equal to the price is enough; with less the bank opens and the wish is not made.
    if (user().getMoneyGold() < price_) return ConfirmGoToBank::openBankGold();
    if (resourceId_ == 0) return;
    ServerConnection::instance()->addNewWish(resourceId_, count_, price_, user().getUid(), slot);
    // Gets the same slot and values as the server, so that both hold the same wish under the same
    // number.
    user().addNewWish(resourceId_, count_, price_, user().getUid(), slot);
    const Money price(price_, Money::Gold);
    DropController::instance()->displayCostAnimationMoney(price, DropController::coordFromWindowNode(button),
                                                          nullptr);
    user().takeMoney(price);
    // Comes last, because the animation above still needs the place of a button in this window.
    showStatusWindow();
}

void WishReqWindow::showStatusWindow() {
    clcClose(this);
    WishStatusWindow::show();
}
