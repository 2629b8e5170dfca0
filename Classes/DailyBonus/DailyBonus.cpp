/*
 * Lets the player open one of three boxes and shows how far his row of daily visits has come. The
 * prize is fixed before he taps: the constructor takes the day, the given bonus and the lost ones
 * from DailyBonusHelper, and the box he picks only decides where the prize appears. openBox then
 * takes the bonus, clears the offer, disables the boxes and lets the lost bonuses appear in the
 * others. The boxes must be built before the given bonus is placed, and the row of days before a
 * day is highlighted, because the later steps use the positions stored by the earlier ones.
 */
#include "Classes/DailyBonus/DailyBonus.h"

#include "Classes/DailyBonus/DailyBonusHelper.h"
#include "Classes/DailyBonus/DailyBonusMapObject.h"
#include "Classes/DailyBonus/DaysInRow.h"
#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/GameData/GameBonus.h"
#include "NQ/ErrorReport.h"
#include "engine/action/Composition.h"
#include "engine/action/Ease.h"
#include "engine/action/Instant.h"
#include "engine/action/Motion.h"
#include "engine/action/Tint.h"

#include <algorithm>
#include <random>

using engine::Delay;
using engine::Hide;
using engine::Node;
using engine::Point;
using engine::RepeatForever;
using engine::ScaleTo;
using engine::Sequence;
using engine::Size;
using engine::Sprite;

static constexpr int kBoxes = 3;
static constexpr int kTextZOrder = 10;

static DailyBonusHelper& offer() { return *DailyBonusHelper::instance(); }

// Squashes, stretches and restores the node within 0.36 seconds after each pause, without end
// until its actions are stopped.
static void wobbleEvery(float seconds, Node* box) {
    box->runAction(RepeatForever::create(
        Sequence::create({Delay::create(seconds), ScaleTo::create(0.12f, 1.2f, 0.8f),
                          ScaleTo::create(0.12f, 0.9f, 1.1f), ScaleTo::create(0.12f, 1)})));
}

static void bounce(Node* arrow) {
    const auto moveBy = [](Point step) {
        return engine::EaseInOut::create(engine::MoveBy::create(0.3f, step), 2);
    };
    const Point away{-arrow->getContentSize().width / 2, arrow->getContentSize().height / 2};
    // The second step is the exact opposite of the first, so the arrow returns to its place each
    // time and does not drift.
    arrow->runAction(RepeatForever::create(Sequence::create({moveBy(away), moveBy(away * -1)})));
}

static void vanish(ScaleButton& box) {
    // The wobble may have left the sprite squashed, so its scale is reset for the last moment it
    // is seen.
    box.getSprite()->setScale(1);
    box.runAction(Sequence::create({Delay::create(0.1f), Hide::create()}));
}

// Also when the window has faded in.
static void makePale(HtmlLabel* label) {
    constexpr int opacity = 150;
    label->setOpacityLimit(opacity);
    label->setOpacity(opacity);
}

DailyBonus::DailyBonus() : day_(offer().getDay()) {
    initWithSize(1840, 1240);
    setTitle(phrase("daily_bonus_title"));
    addLabel(this, phrase("daily_bonus_choose"), Font::Default,
             at(0, innerSize.height * 0.48f).anchor(0.5f, 1).z(kTextZOrder));

    const float boardY = innerSize.height * 0.18f;
    const Sprite* const board = addPicture(batch, "daily_bonus_board.png", at(0, boardY).anchor(1, 0.5f));
    addPicture(batch, "daily_bonus_board.png", at(0, boardY).anchor(0, 0.5f))->setFlipX(true);
    const HtmlLabel* const visit =
        addLabel(this, centered(phrase("daily_bonus_visit")), Font::Default,
                 at(0, boardY - board->getContentSize().height / 4).anchor(0.5f, 1).z(kTextZOrder),
                 innerSize.width * 0.75f);
    for (int i = 0; i < kBoxes; ++i) addBox(i, boardY);

    ScaleButton* const ok = addButton(this, &DailyBonus::clcClose, batch, "btn_yes.png",
                                      phrase("daily_bonus_ok"), at(0, 0), Font::Caption);
    ok->setPosition({0, -innerSize.height / 2 + 0.55f * ok->getContentSize().height});
    // Midway between the middle of the visit text, which hangs from its upper edge, and the
    // position of the button.
    addDays((visit->getPosition().y - visit->getContentSize().height / 2 + ok->getPosition().y) / 2);

    highlightDay(day_);
    addGivenBonus();
    addLostBonuses();
}

void DailyBonus::addBox(int number, float boardY) {
    ScaleButton* const box =
        addButton(this, &DailyBonus::openBox, batch, "daily_bonus_box.png", at(0, 0).anchor(0.5f, 0));
    const Size size = box->getContentSize();
    // The numbers 0, 1 and 2 give -0.3, 0 and 0.3 of the inner width, each moved right by 0.075 of
    // a box.
    const Point foot{innerSize.width * 0.3f * static_cast<float>(number - 1) + 0.075f * size.width,
                     boardY - size.height / 4};
    box->setPosition(foot);
    // The tag is the index in boxes_, by which openBox finds the box, so boxes must be added in
    // the order of their numbers.
    box->setTag(number);
    // Pauses of 3, 5 and 7 seconds keep the boxes from wobbling in step. The action runs on the
    // sprite, not on the button.
    wobbleEvery(static_cast<float>(2 * number + 3), box->getSprite());
    boxes_.push_back(box);

    arrows_.push_back(addPicture(this, batch, "daily_bonus_arrow.png",
                                 at(foot.x - 0.4f * size.width, foot.y + 0.6f * size.height).z(kTextZOrder)));
    bounce(arrows_.back());
}

void DailyBonus::addDays(float y) {
    const float rim = byDevice(6);
    float left = -0.47f * innerSize.width;
    for (int day = 1; day <= kDaysInRow; ++day) {
        const bool isEnd = day == 1 || day == kDaysInRow;
        // They overlap by a point.
        Sprite* const plate = addPicture(
            batch, isEnd ? "daily_bonus_line_left_element.png" : "daily_bonus_line_middle_element.png",
            at(left - 1, y).anchor(0, 0.5f));
        plate->setFlipX(day == kDaysInRow);
        const Size size = plate->getContentSize();
        const float x = left - 1 + size.width / 2;
        // Moves the texts of the first day to the left and those of the last to the right, by the
        // rim or twice the rim; the days between stay centred.
        const float outward = day == 1 ? rim : day == kDaysInRow ? -rim : 0;
        makePale(addLabel(this, phrase("daily_bonus_day"), Font::Default,
                          at(x - 2 * outward, y - 0.2f * size.height).z(kTextZOrder)));
        makePale(addLabel(this, std::to_string(day), Font::Caption,
                          at(x - outward, y + 0.15f * size.height).z(kTextZOrder)));
        // Stored in order, so day n is at index n - 1, as highlightDay expects.
        dayPoints_.push_back({x - outward, y - rim});
        // Advances by one point less than the width: a plate 100 wide placed at 0 ends at 100, and
        // the next begins at 99.
        left += size.width - 1;
    }
    addLastDaysPrize(left, y);
}

void DailyBonus::addLastDaysPrize(float left, float y) {
    Sprite* const plate = addPicture(batch, "daily_bonus_line_right_element.png", at(0, 0));
    const Size size = plate->getContentSize();
    rightPoint_ = {left + 0.43f * size.width, y};
    plate->setPosition(rightPoint_);
    const auto above = [&](float share) { return at(rightPoint_.x, y + share * size.height); };

    addLabel(this, centered(phrase("daily_bonus_row")), Font::Default, above(-0.2f).z(kTextZOrder),
             size.width)
        ->setScale(0.7f);
    brilliant_ = addPicture(batch, "brill.png", above(0.24f).z(100));
    const int count = offer().getBrillBonus() ? offer().getBrillBonus()->getCount() : 0;
    addLabel(this, "x" + std::to_string(count), Font::Default, above(0.03f).z(kTextZOrder))
        ->setColor(0, 174, 233);
}

void DailyBonus::highlightDay(int day) {
    // The upper bound protects the index into dayPoints_. Day 0 is accepted and highlights
    // nothing.
    if (day < 0 || day > kDaysInRow) {
        return reportErrorAt("jni/../../Classes/DailyBonus/DailyBonus", 179, "highlightDay",
                             "Incorrect day in DailyBonus highlightDay method");
    }
    // On day 3 the first two days turn green and the third orange. The last day also lights the
    // plate of the final prize.
    for (int i = 1; i <= day; ++i)
        addPicture(batch, i < day ? "daily_bonus_green.png" : "daily_bonus_orange.png",
                   at(dayPoints_[i - 1]));
    if (day == kDaysInRow) addPicture(batch, "daily_bonus_orange_right.png", at(rightPoint_));
}

void DailyBonus::addGivenBonus() {
    givenBonus_ = offer().getGivenBonus();
    // One height for all prizes, 0.6 of a box above its foot, where the boxes are anchored.
    bonusY_ = boxes_.front()->getPosition().y + 0.6f * boxes_.front()->getContentSize().height;
}

void DailyBonus::addLostBonuses() {
    // Static, so it is seeded once and goes on with its sequence when the window is built again.
    static std::mt19937 generator{std::random_device()()};
    lostBonuses_ = offer().getLostBonuses();
    std::ranges::shuffle(lostBonuses_, generator);
}

void DailyBonus::openBox(Node* box) {
    // Without a given bonus a tap does nothing, and the offer is left as it is.
    if (!givenBonus_) return;
    // Money and experience are credited when they have flown.
    if (givenBonus_->getType() == BonusCreator::BONUS_RESOURCE) givenBonus_->applyToUser();
    DailyBonusMapObject::remove();
    offer().takeDailyBonus();
    offer().clearOffer();

    // The hiding runs on the button itself, so stopping the actions of the sprites below does not
    // cancel it.
    vanish(*boxes_.at(box->getTag()));
    for (Sprite* const arrow : arrows_)
        arrow->runAction(Sequence::create({engine::FadeTo::create(0.5f, 0), Hide::create()}));
    for (ScaleButton* const each : boxes_) {
        each->getSprite()->stopAllActions();
        // All boxes are disabled, the opened one too, so that the bonus cannot be taken twice from
        // this window.
        each->setIsEnabled(false);
    }
    showLostBonuses(box);
    givenBonus_->showDrop({box->getPosition().x, bonusY_}, {});
    if (day_ == kDaysInRow && offer().getBrillBonus())
        offer().getBrillBonus()->showDrop(brilliant_->getPosition(), {});
}

// Hands the shuffled lost bonuses to the unopened boxes from left to right. A null bonus uses up
// its turn and leaves its box standing: with box 1 opened and the bonuses A and null, box 0 gives
// way to A and box 2 stays. Boxes also stay when the bonuses run out.
void DailyBonus::showLostBonuses(const Node* openedBox) {
    auto next = lostBonuses_.begin();
    for (ScaleButton* const box : boxes_) {
        if (box == openedBox || next == lostBonuses_.end()) continue;
        const std::shared_ptr<GameBonus>& bonus = *next++;
        if (!bonus) continue;
        vanish(*box);
        // The box has gone by now, so a bonus without a picture leaves an empty place.
        if (Sprite* const picture = bonus->getDropSprite(false))
            addTo(this, picture, at(box->getPosition().x, bonusY_));
    }
}
