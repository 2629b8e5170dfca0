/*
 * Runs the newspaper window, from opening through page turns to closing. show() starts the loading
 * and puts up the loading circle; once the adverts are there, displayNewspaper() fixes the page
 * count and the first page, and showCurrentPage() rebuilds the sheets at each turn. Swipes and
 * corner taps both end in showNextPage() or showPreviousPage(). All of them share currentPage_,
 * which names the left page when showCurrentPage() starts and the right one when it ends; page 0
 * has no partner.
 */
#include "Classes/Newspaper/Newspaper.h"

#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/LoadingCircle/LoadingCircle.h"
#include "Classes/Newspaper/NewsHelper.h"
#include "Classes/Newspaper/NewspaperUserItem.h"
#include "Classes/Utils/Utils.h"
#include "engine/input/Touch.h"

#include <algorithm>
#include <cmath>
#include <utility>

using engine::Point;

static constexpr int kAdvertsOnPage = 3;
static constexpr int kFewestPages = 4;
static constexpr float kLongestTap = 30;
static constexpr int kTimerZOrder = 100;
static constexpr int kPageGroupZOrder = 1000;
static constexpr int kButtonsZOrder = 2000;

static HtmlLabel* addGreyLabel(engine::Node* parent, const std::string& text) {
    HtmlLabel* const label = addLabel(parent, text, Font::Description, at(0, 0));
    label->setColor(170, 170, 170);
    return label;
}

static Point placeOf(const engine::TouchSet& touches) {
    return touches.first() ? touches.first()->getLocation() : Point();
}

void Newspaper::show(int count) {
    Newspaper* const paper = instance();
    paper->initialization(count);
    WindowManager::instance()->addWindow(paper);
    // Comes after initialization(), which must therefore not finish the loading on the spot, or
    // the circle would appear after displayNewspaper() had hidden it.
    LoadingCircle::show();
}

Newspaper::Newspaper()
    : interfaceBatch_(addBatch(this, "Interface")),
      pageBatch_(addBatch(this, "newspaper_page", kPageGroupZOrder)) {
    engine::Sprite* const timer =
        addPicture(this, interfaceBatch_, "newspaper_timer.png", at(0, 0).z(kTimerZOrder));
    timer->setCascadeOpacityEnabled(true);
    timer->setVisible(false);
    const auto [width, height] = timer->getContentSize();
    timerLabel_ = addGreyLabel(timer, Utils::getTimeStrCompact(0, false));
    timerLabel_->setPosition({0.6f * width, 0.5f * height});
    timerSprite_ = timer;
    setCascadeOpacityEnabled(true);
}

// --- Closing ---

void Newspaper::unshow() {
    setTouchEnabled(false);
    clcClose(this);
}

void Newspaper::clcClose(Node* sender) {
    // Once loading has ended, either completion has hidden the circle itself.
    if (loadState_ == Loading) LoadingCircle::hide();
    closeButton_ = nullptr;
    pages_.clear();
    clearNewsGraphic();
    // Left running, the timers would go on calling into a window that is closing.
    cancelCall(reloadTimer_);
    cancelCall(newsTimer_);
    FarmWindow::clcClose(sender);
}

void Newspaper::safeRemove() {
    // A download may keep it alive, and it must not be opened again.
    resetInstance();
    FarmWindow::safeRemove();
}

// --- The pages ---

void Newspaper::displayNewspaper() {
    if (loadState_ == Failed) return;
    // Unread news opens page 0; otherwise the paper opens at the first adverts.
    currentPage_ = NewsHelper::instance()->getUnreadCount() < 1 ? 1 : 0;
    isSwipe_ = false;
    closeButton_ =
        silent(addButton(this, &Newspaper::clcClose, interfaceBatch_, "btn_close_newspaper.png", at(0, 0)));
    realShowUserCount_ = advertsData_.size();
    // The added page is the one for the news. 12 adverts give 12 / 3 + 1 = 5, rounded up to the
    // even 6; with few adverts there are still 4 pages.
    pageCount_ = realShowUserCount_ / kAdvertsOnPage + 1;
    pageCount_ = std::max(pageCount_ + pageCount_ % 2, kFewestPages);
    setTouchEnabled(true);
    LoadingCircle::hide();
    // Last, as it may find the edition over and open the next one.
    showCurrentPage();
}

// Nothing is kept from the spread before: the old sheets go, and the adverts are found anew from
// the page number.
void Newspaper::showCurrentPage() {
    clearNewsGraphic();
    cancelCall(newsTimer_);
    for (Node* const page : std::exchange(pages_, {})) page->removeFromParent();
    // Page 3 starts at advert 6. createSlotsByParams() moves the index on, so the right page
    // continues at 9. Page 0 gives -3, which is not used because the news page has no slots.
    nextAdvertIndex_ = kAdvertsOnPage * (currentPage_ - 1);
    const bool isNews = currentPage_ == 0;
    if (!isNews) {
        createSlotsByParams(addPage(true), advertsData_);
        ++currentPage_;
    }
    // The last left page stands alone: of 4 pages, page 3 moves currentPage_ to 4 and ends here.
    // The close button, the timer and its countdown stay as the spread before left them.
    if (currentPage_ >= pageCount_) return;

    Node* const page = addPage(false);
    const auto [width, height] = page->getContentSize();
    page->setPosition({isNews ? 0 : width / 2, 0});
    if (closeButton_)
        closeButton_->setPosition({page->getPosition().x + width / 2,
                                   height / 2 - std::trunc(closeButton_->getContentSize().height / 3)});
    buttonsController->setZOrder(kButtonsZOrder);
    timerSprite_->setVisible(!isNews);
    cancelCall(reloadTimer_);
    if (isNews) return showNews(page);

    createSlotsByParams(page, advertsData_);
    timerSprite_->setPosition({0, height / 2 - 0.6f * timerSprite_->getContentSize().height});
    reloadTimer_ = callEvery(1, this, &Newspaper::checkTime);
    // Fills in the time at once instead of a second later. It may close this window, so nothing
    // may follow it.
    checkTime();
}

engine::Node* Newspaper::addPage(bool isLeft) {
    engine::Sprite* const page = addPicture(this, pageBatch_, "newspaper_page.png", at(0, 0));
    page->setCascadeOpacityEnabled(true);
    page->setFlipX(isLeft);
    // One unit past half the width makes the left sheet overlap the right one at the fold.
    if (isLeft) page->setPosition({1 - page->getContentSize().width / 2, 0});
    return pages_.emplace_back(page);
}

void Newspaper::createSlotsByParams(Node* page, const NQ::NQAmfCpp& data) {
    const auto [width, height] = page->getContentSize();
    HtmlLabel* const number = addGreyLabel(page, std::to_string(currentPage_ + 1));
    number->setPosition({width / 2, height - 0.8f * number->getContentSize().height});
    // Stops early when the adverts run out, which leaves the rest of the page blank.
    for (int row = 0; row < kAdvertsOnPage && nextAdvertIndex_ < realShowUserCount_; ++row) {
        auto* const card = NewspaperUserItem::createWithParams(data[nextAdvertIndex_++], interfaceBatch_);
        card->setParentNewspaper(this);
        // The three rows lie at 0.783, 0.493 and 0.203 of the page's height, from the top down.
        addTo(page, card, at(width / 2, height * ((kAdvertsOnPage - row) * 0.29f - 0.087f)));
    }
}

// --- Turning them ---

void Newspaper::showNextPage() {
    // currentPage_ equals pageCount_ once the last left page is shown, and there is nothing beyond
    // it.
    if (loadState_ != Loaded || currentPage_ == pageCount_) return;
    if (currentPage_ > pageCount_) currentPage_ = pageCount_ - 1 - currentPage_ % 2;
    ++currentPage_;
    showCurrentPage();
}

void Newspaper::showPreviousPage() {
    if (loadState_ != Loaded) return;
    // Steps from the right page to the left page of the spread before: from 4 to 1. From 2 it
    // would reach -1, which becomes page 0, the news.
    currentPage_ = std::max(0, currentPage_ - 3);
    showCurrentPage();
}

void Newspaper::touchesBegan(const engine::TouchSet& touches) { touchStart_ = placeOf(touches); }

void Newspaper::touchesMoved(const engine::TouchSet& touches) {
    // Once set, the flag stays until the finger lifts, even if it returns to where it started.
    if (touchStart_.distance(placeOf(touches)) > kLongestTap) isSwipe_ = true;
}

void Newspaper::touchesEnded(const engine::TouchSet& touches) {
    // Reset before the check below, so that a swipe made while the buttons are inactive does not
    // mark the next touch.
    const bool isSwipe = std::exchange(isSwipe_, false);
    if (!buttonsController->getIsActive()) return;
    const Point finger = placeOf(touches);
    if (!isSwipe) return turnAtCorner(finger);
    // Pulling to the right turns back, as with a real paper.
    finger.x > touchStart_.x ? showPreviousPage() : showNextPage();
}

// At its foot each page has a folded one, below the adverts.
void Newspaper::turnAtCorner(Point finger) {
    const engine::Rect corner{0, 0, byDevice(140), byDevice(76)};
    for (const Node* const page : pages_) {
        // The news page stands at 0 and so counts as a right page, whose corner leads on.
        const bool isLeft = page->getPosition().x < 0;
        const Point place = page->toLocal(finger);
        const float fromOuterEdge = isLeft ? place.x : page->getContentSize().width - place.x;
        // Must leave the loop at once, since turning the page replaces pages_ while it is being
        // walked.
        if (corner.contains({fromOuterEdge, place.y})) return isLeft ? showPreviousPage() : showNextPage();
    }
}
