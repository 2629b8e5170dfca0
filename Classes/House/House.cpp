/*
 * Shows the achievements of the chosen categories in a scrolling list that gets by with at most
 * four rows. shown_ holds the filtered achievements, first_ the index of the first that has a row,
 * and rows_[i] shows shown_[first_ + i]; scrolling moves rows from one end to the other to keep
 * this so. The constructor needs its order: the interface makes the list and the filter, then the
 * rows are created, then the refresh assigns them. Ticking a category repeats the last two steps,
 * and closing stores the filter.
 */
#include "Classes/House/House.h"

#include "Classes/AchievementController/AchievementController.h"
#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/House/AchievItem.h"
#include "EngineExtensions/ScrollView2/ScrollView2.h"
#include "NQ/NQSettings.h"

#include <algorithm>
#include <cmath>

// A bit for each category that is hidden.
static constexpr const char* kFilterKey = "achievements_filter";
// The list's view is 696 high and a row 300, both before byDevice, so no more than four rows can
// be in sight at once.
static constexpr int kMostRows = 4;

static AchievementController& achievements() { return *AchievementController::instance(); }

House::House() {
    initInterface();
    initAchievements();
    updateRaiting();
}

void House::initInterface() {
    batch_ = addBatch(this, "Interface", 10);
    medals_ = addBatch(this, "Achievments");
    buttonsController->setZOrder(20);
    WindowFrame outline(this, batch_, byDevice(1640));
    const float width = outline.width;
    const float height = byDevice(1120);
    outline.addOutline(phrase("HouseTitle"), height);
    outline.closeButton->setSelector(&House::onClose);

    const float margin = (width - 0.987f * width) / 2;
    const engine::Size frame{width - 2 * margin, byDevice(724)};
    const float frameY = byDevice(-418) + frame.height / 2;
    const float plankBottom = height / 2 - outline.margin - outline.plankHeight;
    const float headingY = (plankBottom + frameY + frame.height / 2) / 2;
    receivedLabel_ = addLabel(this, "", Font::Default, at(2 * margin - width / 2, headingY).anchor(0, 0.5f));
    ratingLabel_ = addLabel(this, "", Font::Default, at(width / 2 - 2 * margin, headingY).anchor(1, 0.5f));
    initFilterButtons({width, height}, margin);

    addSkin(this, Skin::Frame, frame.width, frame.height, at(0, frameY).z(Skin::kFrameZOrder));
    list_ = addTo(this, ScrollView2::create({frame.width, frame.height - byDevice(28)}, ScrollVertical),
                  at(0, frameY + byDevice(2)));
    list_->setDelegate(this);
    setWindowRect({width / -2, height / -2, width, height});
}

void House::initFilterButtons(engine::Size window, float margin) {
    const long hidden = NQ::NQSettings::instance()->intForKey(kFilterKey);
    const int count = achievements().getCategoriesCount();
    const float space = byDevice(10);
    std::vector<ScaleButton*> buttons;
    float spare = window.width;
    for (int i = 0; i < count; ++i) {
        const TAchCategory& category = achievements().getCategory(i);
        ScaleButton* const button = silent(addButton(this, &House::onFilterAchievements, batch_,
                                                     "chekbox_empty.png", at(0, 0).anchor(0, 0)));
        const auto [boxWidth, boxHeight] = button->getContentSize();
        const HtmlLabel* const caption = addLabel(button, category.title, Font::Default,
                                                  at(boxWidth + space, boxHeight / 2).anchor(0, 0.5f));
        Node* const tick = addPicture(button, batch_, "tick.png", at(boxWidth / 2, boxHeight / 2));
        button->setWidth(boxWidth + space + caption->getContentSize().width);

        // Bit i belongs to category i, and a set one hides it: 2 hides only the second.
        isShownByCode_[category.code] = (hidden >> i & 1) == 0;
        tick->setVisible(isShownByCode_[category.code]);
        filterNodes_.push_back({button, tick, category.code});
        buttons.push_back(button);
        spare -= space + button->getWidth();
    }

    // With three buttons 300 wide, a space of 10 and a window of 1640, 710 is spare and each of
    // the two gaps is 355. A single button has no gap to divide by.
    const float gap = count > 1 ? spare / (count - 1) : 0;
    float x = margin - window.width / 2;
    for (ScaleButton* const button : buttons) {
        button->setPosition(truncated({x, byDevice(20) - window.height / 2}));
        x += button->getWidth() + gap;
    }
}

void House::createAchievementsList() {
    shown_.clear();
    for (int i = 0; i < achievements().getCount(); ++i) {
        // Only addresses are kept, so the controller's achievements have to stay in place while
        // they are shown.
        TAch& achievement = achievements().getAch(i);
        if (isShownByCode_[achievement.category.code]) shown_.push_back(&achievement);
    }
}

void House::initAchievements() {
    createAchievementsList();
    rows_.clear();
    list_->removeAllChildren();
    // The full length, though only a few rows exist, so that scrolling can reach the later
    // achievements.
    list_->setContentSize({list_->getViewSize().width, shown_.size() * AchievItem::height()});
    while (std::ssize(rows_) < std::min<int>(std::ssize(shown_), kMostRows))
        list_->addChild(rows_.emplace_back(AchievItem::create(medals_, batch_, list_)));
}

int House::firstClaimable() const {
    // With none to claim the result is 0, also for an empty list.
    const auto found = std::ranges::find_if(shown_, &TAch::canBeClaimed);
    return found == shown_.end() ? 0 : static_cast<int>(found - shown_.begin());
}

void House::assign(AchievItem* row, int index) {
    row->setAchievementAndPosition(shown_[index], {byDevice(916), (index + 0.5f) * AchievItem::height()});
}

void House::showAchievementsNodes(int index) {
    // Starts two before the wanted one. With ten shown and four rows, index 5 gives 3, and index 9
    // stops at 6 so that the last row still has an achievement. With four or fewer shown the upper
    // bound is 0.
    first_ = std::clamp<int>(index - 2, 0, std::ssize(shown_) - std::ssize(rows_));
    for (int i = 0; i < std::ssize(rows_); ++i) assign(rows_[i], first_ + i);
}

void House::scrollToNew(int index) {
    const float top = -list_->getUpperScrollBound();
    const float bottom = std::max(top, -list_->getLowerScrollBound());
    list_->cancelMoving();
    list_->setContentOffset({0, std::min(top + index * AchievItem::height(), bottom)});
    // The list tells neither its first place nor one where it was already.
    scrollViewDidScroll(list_, list_->getContentOffset());
}

void House::scrollViewDidScroll(ScrollView2* view, engine::Point offset) {
    const int count = static_cast<int>(rows_.size());
    const int atTop = static_cast<int>((offset.y + view->getContentSize().height) / AchievItem::height());
    const int wanted = std::clamp<int>(atTop, 0, std::ssize(shown_) - count);
    // Each step takes the first row to the end and gives it the achievement after the last: with
    // four rows and first_ at 2, the row of 2 goes on to 6. The other rows aren't rebuilt.
    for (; first_ < wanted; ++first_) {
        std::rotate(rows_.begin(), rows_.begin() + 1, rows_.end());
        assign(rows_.back(), first_ + count);
    }
    // The other way round: with first_ at 3, the row of 6 comes to the front and takes 2.
    for (; first_ > wanted; --first_) {
        std::rotate(rows_.begin(), rows_.end() - 1, rows_.end());
        assign(rows_.front(), first_ - 1);
    }
}

void House::updateRaiting() {
    receivedLabel_->setString(phrase("ReceivedAchiev") + " " +
                              std::to_string(achievements().getCountTaken()) + "/" +
                              std::to_string(achievements().getCountWithLevels()));
    ratingLabel_->setString(phrase("RatingFarm") + " " + std::to_string(achievements().getCurrentRaiting()));
    // Sets first_ and fills all rows before the scrolling compares with them.
    showAchievementsNodes(firstClaimable());
    scrollToNew(firstClaimable());
}

void House::onFilterAchievements(Node* checkBox) {
    const auto filter = std::ranges::find(filterNodes_, checkBox, &FilterNode::button);
    if (filter == filterNodes_.end()) return;
    bool& isShown = isShownByCode_[filter->code];
    isShown = !isShown;
    filter->tick->setVisible(isShown);
    initAchievements();
    updateRaiting();
}

void House::onClose(Node* sender) {
    long mask = 0;
    for (int i = 0; i < std::ssize(filterNodes_); ++i) {
        if (isShownByCode_[filterNodes_[i].code]) mask |= 1L << i;
    }
    // The mask has the shown ones set, its complement the hidden ones: of three categories with
    // the second hidden, the mask is 5, and bit 1 is set in what is stored.
    NQ::NQSettings::instance()->setInt(~mask, kFilterKey);
    clcClose(sender);
}
