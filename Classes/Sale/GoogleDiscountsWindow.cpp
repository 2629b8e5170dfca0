/*
 * Shows the discounted products of the bank in a scrolling list, each with its button and the
 * picture of its gift. filterProduct accepts the rates for which GoogleDiscountsManager has an
 * offer and notes their gifts, which addRow later looks up by product id. initWindow gets the data
 * first and builds the layout from it, discarding the window if either fails. A call every second
 * renews the time left and closes the window when it runs out.
 */
#include "Classes/Sale/GoogleDiscountsWindow.h"

#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/GameData/DataHolder.h"
#include "Classes/Sale/GoogleDiscountsManager.h"
#include "Classes/UserController/ServerTime.h"
#include "Classes/Utils/Utils.h"
#include "EngineExtensions/ScrollView2/ScrollView2.h"
#include "NQ/ErrorReport.h"

#include <cmath>

using engine::Point;
using std::trunc;

// The view puts what it is given into its corner.
static void addToList(ScrollView2* list, HtmlLabel* label, const Placement& place) {
    // The order matters: adding moves the label to the corner, so its place has to be set
    // afterwards.
    list->addChild(label);
    placed(label, place);
}

void GoogleDiscountsWindow::show() {
    if (existing()) return;
    GoogleDiscountsWindow* const window = instance();
    if (window->initWindow()) WindowManager::instance()->addWindow(window);
}

bool GoogleDiscountsWindow::filterProduct(const NQ::NQAmfCpp& rate) {
    const std::string id = rate.at("rateId").toStr();
    const GoogleDiscountsManager& action = *GoogleDiscountsManager::instance();
    if (!action.hasDiscountForProductId(id)) return false;
    // Noted now because the manager answers with an empty offer, whose gift is 0, once the action
    // is over.
    bonusArtikuls_[id] = action.getDiscountDataForProductId(id).bonusArtikul;
    return true;
}

bool GoogleDiscountsWindow::checkProducts() {
    if (productIds.empty()) reportError("No products to show as discounts");
    return !productIds.empty();
}

bool GoogleDiscountsWindow::initWindow() {
    const bool isBuilt = initData() && build();
    if (!isBuilt) discard();
    return isBuilt;
}

bool GoogleDiscountsWindow::build() {
    endTime_ = GoogleDiscountsManager::instance()->getDiscountsEndTime();
    // Exactly 0 seconds left counts as over too, as it does in checkTime, which would close the
    // window at once.
    if (secondsUntil(endTime_) <= 0) {
        reportError("Attempt to open Google Discounts window when the action has ended");
        return false;
    }
    if (!DataHolder::instance()->artikuls) {
        reportError("artikulsAmf is NULL");
        return false;
    }
    initWithSize(1360, 1138);
    setTitle(phrase("google_discounts_title"));
    addCountdown();
    addList();
    return true;
}

// On a plank of its own, for which that of the title makes room.
void GoogleDiscountsWindow::addCountdown() {
    const int length = static_cast<int>(0.3f * innerSize.width);
    const Point left = truncated({-innerSize.width / 2, getContentSize().height / 2 - frameMargin});
    placePlank(*FarmHeaderBase::createAtBatch(batch.get(), length), at(left).anchor(0, 0.5f));
    engine::Sprite* const clock = addPicture(batch, "timer_icon.png", at(left).z(1));
    const float clockWidth = clock->getContentSize().width;
    clock->setPosition(truncated({left.x + clockWidth, left.y}));
    timeLabel_ =
        addLabel(this, "", Font::Default,
                 at(clock->getPosition().x + clockWidth / 2 + frameMargin, left.y).anchor(0, 0.5f).whole());
    callEvery(1, this, &GoogleDiscountsWindow::checkTime);
    // Called directly as well, since the label starts empty and the first timed call is a second
    // away.
    checkTime();

    // Shortening the title's plank from the left moves its middle right by half of that, so the
    // title follows. With a length of 300 and a margin of 10, the plank loses 310 and the title
    // moves 155.
    const float taken = static_cast<float>(length + frameMargin);
    header->setLength(header->getLength() - length - frameMargin);
    placePlank(*header, at(left.x + taken, left.y).anchor(0, 0.5f));
    titleLabel->setPosition(truncated(titleLabel->getPosition() + Point{taken / 2, 0}));
}

void GoogleDiscountsWindow::addList() {
    HtmlLabel* const description =
        makeLabel(centered(phrase("google_discounts_text")), Font::Description, 0.8f * innerSize.width);
    // Heights in the list are negative, counted down from its top. The description starts 4
    // margins down, and the other 4 separate it from the rows.
    const float top = -trunc(description->getContentSize().height + 8 * frameMargin);
    const float halfRow = 2 * frameMargin + 0.5f * buttonHeight;
    // Rows lie two half rows apart: with top at -100 and halfRow at 50, the first two have their
    // middles at -150 and -250.
    const auto middleOfRow = [&](int row) { return trunc(top - static_cast<float>(2 * row + 1) * halfRow); };
    const int rows = static_cast<int>(productIds.size());

    scrollView_ = ScrollView2::create(innerSize, ScrollVertical);
    scrollView_->setContentOffset({0, 0});
    // The height reaches from the top to the last row's middle, plus half a button and a margin.
    // For a middle of -250, a button of 60 and a margin of 10 it is 290.
    scrollView_->setContentSize(
        {trunc(innerSize.width / 2), frameMargin + buttonHeight / 2 - middleOfRow(rows - 1)});
    addTo(this, scrollView_, at(frameSkin->getPosition()));
    addToList(scrollView_, description, at(innerSize.width / 2, -4 * frameMargin).anchor(0.5f, 1));
    Batch* const icons = addBatch(scrollView_, "ShopIcons");
    for (int row = 0; row < rows; ++row) addRow(productIds[row], icons, middleOfRow(row));
}

void GoogleDiscountsWindow::addRow(const std::string& productId, Batch* icons, float y) {
    const float width = innerSize.width;
    const auto rightOfMiddle = [&](float buttons) { return trunc(width / 2) + trunc(buttons * buttonWidth); };
    addButton(scrollView_->getButtons(), {width / 2 - 0.65f * buttonWidth, y}, productId);
    addToList(scrollView_, makeLabel("+", Font::Caption), at(rightOfMiddle(0.2f), y + trunc(0.025f * width)));

    engine::Sprite* const gift =
        icons ? icons->addSprite(artikulIcon(bonusArtikuls_[productId]), 0) : nullptr;
    // A row without a picture keeps its button and plus sign but gets no gift text.
    if (!gift) return reportError("Sprite for artikul is null");
    // One point serves both: the picture stands on it and the text hangs below it.
    const Placement foot = at(rightOfMiddle(0.75f), y - trunc(0.1f * width));
    placed(gift, foot.anchor(0.5f, 0));
    addToList(scrollView_, makeLabel(phrase("google_discounts_free"), Font::Default), foot.anchor(0.5f, 1));
}

void GoogleDiscountsWindow::checkTime() {
    const int left = secondsUntil(endTime_);
    if (left >= 1) return timeLabel_->setString(Utils::getTimeStr(left, true));
    // Cancelled before closing, so that the timer doesn't call into a window that is going away.
    cancelCalls(this, &GoogleDiscountsWindow::checkTime);
    clcClose(this);
}
