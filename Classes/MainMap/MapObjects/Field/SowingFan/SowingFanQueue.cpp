/*
 * Builds the part of the fan that belongs to what is being produced: the title, a button for each
 * slot, the button that hurries the first slot, the one that buys another, and the stars of the
 * upgrades. The buttons of the queue go through addToQueueView, which also notes their edges in
 * fanXs_ and fanYs_; correctFanAndMapPos later reads these to place the whole fan. Order matters
 * in checkForSpecialSlots: the title gives slotRowY_, the row gives the slots their places, and
 * the edges must be complete before the fan is moved. removeSpecialSlots takes down what
 * checkForSpecialSlots has put up.
 */
#include "Classes/GameData/Icons.h"
#include "Classes/GameData/MapObjectData.h"
#include "Classes/GameData/RecipeData.h"
#include "Classes/GameLogic/Money.h"
#include "Classes/MainMap/MapObjects/Field/SowingFan/SowingFan.h"
#include "Classes/MainMap/MapObjects/Field/SowingFan/SowingSlotButton.h"
#include "Classes/UserController/ServerTime.h"
#include "EngineExtensions/GameButtons/UnreadPrices.h"
#include "EngineExtensions/HtmlLabel/Markup.h"
#include "EngineExtensions/Layout/Cropping.h"
#include "EngineExtensions/Layout/Widgets.h"

#include <algorithm>

using namespace engine;

// Beside the first one.
static constexpr int kSlotsInRow = 4;
static constexpr float kDegreesBetweenStars = 20;
static constexpr const char* kSpeedupPicture = "button_accelerate.png";

// The upper left one of the button that hurries what is in the slot.
static Point speedupCorner(const AButton& slotButton, Size speedup) {
    // A slot button is anchored at its top, so its y less its height is its lower edge. A quarter
    // of the picture's height is added, so the picture overlaps the slot by that much. Used both
    // to reserve the room and to place the button, so the two agree.
    const Size slot = slotButton.getContentSize();
    return {std::trunc(speedup.width / 3) - 2 * slot.width,
            slotButton.getPosition().y - slot.height + speedup.height / 4};
}

// Null when the factory has all its slots, or the next one has no price.
static const NQ::NQAmfCpp* priceOfNextSlot(const MapObjectDataBase& record) {
    const NQ::NQAmfCpp* const prices = record.getSlotPricesAmf();
    if (!prices || record.getSlotsCount() >= record.getSlotsMaxCount()) return nullptr;
    // Prices are numbered from the first slot beyond the default ones. With 2 default slots and 3
    // owned the ordinal is 3 - 2 + 1 = 2, the second purchase.
    const int ordinal = record.getSlotsCount() - record.getSlotsDefault() + 1;
    // Entries are matched by their "count", not by their place in the list. The search runs from
    // the end, so of two entries with the same count the later one wins. The result points into
    // the record's own prices.
    for (int i = prices->size(); i-- > 0;)
        if ((*prices)[i].at("count").intValue() == ordinal) return &(*prices)[i];
    return nullptr;
}

void SowingFan::checkForSpecialSlots(const MapObjectDataBase& record) {
    // Made only to be measured: the title's place depends on the size of a slot.
    const Size slotSize = makePicture(slotBatch_, "buy_slot.png")->getContentSize();
    HtmlLabel* const title = makeLabel(record.getTitle(), Font::Caption);
    const float titleHeight = title->getRealLabelHeight();
    titleLabel_ = addTo(this, title,
                        at(-2 * slotSize.width, -(slotSize.height + titleHeight) / 2).anchor(0, 0.5f).z(-1));
    const float halfTitle = title->getContentSize().width / 2;
    fanXs_.insert(fanXs_.end(), {-halfTitle, halfTitle});
    // The upper edge of the first row, which getPosForSlot reads, so it has to be set before any
    // slot is added. A title 40 high pushes the row down by 20.
    slotRowY_ = std::trunc(byDevice(-160) - titleHeight / 2);

    for (int slot = 1; slot <= record.getSlotsCount(); ++slot) {
        const productInfo& product = *record.getProductAtSlot(slot);
        const AButton* const button = addProductionButton(slot, product);
        // Only the first slot can be hurried, and only while its time lies ahead. An empty slot
        // has hTime 0 and fails this test, so its recipe is never looked up here.
        if (slot == 1 && product.hTime > serverTime())
            showSpeedupButton(*button, *RecipeData::instance()->getRecipeForId(product.recipeId));
    }
    // Needs the button of slot 1, so it follows the loop, and comes before the buy button, which
    // moves the fan by the edges gathered so far.
    reserveRoom(record);
    showBuyMoreSlotsButton(record);
}

// Notes the edges of the hurry button and of the first row at its longest, whether or not they are
// shown now. The width of the fan therefore stays the same when production starts or a slot of
// that row is bought.
void SowingFan::reserveRoom(const MapObjectDataBase& record) {
    const AButton& first = *slotButtons_->getButtonByTag(1);
    const Size speedup = makePicture(slotBatch_, kSpeedupPicture)->getContentSize();
    const Point corner = speedupCorner(first, speedup);
    fanXs_.push_back(corner.x);
    fanYs_.push_back(corner.y - speedup.height);

    const float width = makePicture(slotBatch_, "buy_slot.png")->getContentSize().width;
    // With at most 3 slots this is slot 3; with 9 it is slot 5, the last of the first row. Slot 5
    // is in column 3, so its right edge lies at 3 * 1.12 + 0.5 = 3.86 widths.
    const int lastInRow = std::min(record.getSlotsMaxCount(), 1 + kSlotsInRow);
    fanXs_.push_back(getPosForSlot(lastInRow, width).x + width / 2);
}

// Expects the title to exist, so it may run only once after each checkForSpecialSlots. The
// pointers are cleared because other methods take a non-null one to mean that the node is shown.
void SowingFan::removeSpecialSlots(const MapObjectDataBase& record) {
    std::exchange(titleLabel_, nullptr)->removeFromParent();
    // The plate is made together with the button but put into slotBatch_, so it has to be removed
    // separately; one test is enough for both.
    if (speedupButton_) {
        std::exchange(speedupButton_, nullptr)->removeFromParent();
        std::exchange(speedupPlate_, nullptr)->removeFromParent();
    }
    if (buySlotButton_) std::exchange(buySlotButton_, nullptr)->removeFromParent();
    for (int slot = 1; slot <= record.getSlotsCount(); ++slot) slotButtons_->removeChildByTag(slot);
}

// --- Slots ---

Point SowingFan::getPosForSlot(int slot, float width) const {
    // The first slot stands alone, left of the centre. The others fill rows of four from x = 0:
    // slot 7 gives row 5 / 4 = 1 and column 5 % 4 = 1, which is 1.12 widths to the right and one
    // row down. The division must be done in integers, or the row would become 1.25.
    if (slot == 1) return {-1.05f * width, slotRowY_};
    const auto row = static_cast<float>((slot - 2) / kSlotsInRow);
    const auto column = static_cast<float>((slot - 2) % kSlotsInRow);
    return {column * 1.12f * width, slotRowY_ - row * 1.12f * width};
}

// The horizontal edges follow the button's anchor, but the vertical ones take the position for the
// top, so callers must pass an anchor with y = 1. A button 100 wide, centred on 0, adds -50 and
// 50. The anchor is read after addTo has applied the placement.
void SowingFan::addToQueueView(AButton* button, const Placement& place) {
    addTo(slotButtons_, button, place);
    const Size size = button->getContentSize();
    const float left = place.position.x - button->getAnchorPoint().x * size.width;
    fanXs_.insert(fanXs_.end(), {left, left + size.width});
    fanYs_.insert(fanYs_.end(), {place.position.y, place.position.y - size.height});
}

// Returns null for recipe 0, which is an empty slot, and for a recipe that has no icon.
Sprite* SowingFan::addRecipePicture(int recipeId) {
    const std::string picture = recipeId != 0 ? recipeIcon(recipeId) : "";
    return picture.empty() ? nullptr : addPicture(iconBatch_, picture, at(0, 0));
}

SowingSlotButton* SowingFan::addProductionButton(int slot, const productInfo& product) {
    SowingSlotButton* const button = SowingSlotButton::create(
        slotBatch_, slot, product.hTime, addRecipePicture(product.recipeId), product.recipeId);
    // The tag is the slot's number, by which reserveRoom and removeSpecialSlots find the button
    // again.
    button->setTag(slot);
    addToQueueView(button, at(getPosForSlot(slot, button->getContentSize().width)).anchor(0.5f, 1));
    return button;
}

// --- What can be bought. The buttons need no handlers: the fan takes the touches itself. ---

void SowingFan::showSpeedupButton(const AButton& slotButton, const Recipe& recipe) {
    speedupButton_ = ScaleButton::create(addPicture(slotBatch_, kSpeedupPicture, at(0, 0).z(100)), this, {});
    markAsPriced(speedupButton_);
    const Size slot = slotButton.getContentSize();
    const Point corner = speedupCorner(slotButton, speedupButton_->getContentSize());
    addToQueueView(speedupButton_, at(corner).anchor(0, 1));

    speedupPlate_ = addPicture(slotBatch_, "money_shape.png", at(0, 0).anchor(0, 0));
    speedupPlate_->setFlipX(true);
    cropToWidth(speedupPlate_, slot.width);
    const float plateHeight = speedupPlate_->getContentSize().height;
    speedupPlate_->setPosition(corner + Point{0.95f * plateHeight, plateHeight / 4 - slot.height / 2});
    // The label hangs on the button, not on the plate, and so disappears with the button.
    addLabel(speedupButton_, priceText({recipe.getHarvestPrice(), Money::Brilliants}), Font::Default,
             at(0.6f * slot.width, 0));
}

void SowingFan::showBuyMoreSlotsButton(const MapObjectDataBase& record) {
    const NQ::NQAmfCpp* const price = priceOfNextSlot(record);
    if (!price) return;
    Sprite* const picture = addPicture(slotBatch_, "buy_slot.png", at(0, 0));
    buySlotButton_ = ScaleButton::create(picture, this, {});
    buySlotButton_->buttonData = *price;
    markAsPriced(buySlotButton_);
    const Size size = buySlotButton_->getContentSize();
    addPicture(picture, slotBatch_, "btn_plus.png", at(size.width / 2, 0.95f * size.height).anchor(0.5f, 1));
    Sprite* const plate = addPicture(buySlotButton_, slotBatch_, "money_shape_buy_slot.png",
                                     at(0, -size.height / 2).anchor(0.5f, 0));
    const Size plateSize = plate->getContentSize();
    shrinkToFit(addLabel(plate, priceText(Money(*price)), Font::Default, at(middleOf(plateSize))),
                0.9f * plateSize.width);

    // The next slot's own place: with 5 slots owned it is place 6, the start of the second row.
    addToQueueView(buySlotButton_, at(getPosForSlot(record.getSlotsCount() + 1, size.width)).anchor(0.5f, 1));
    // Comes last, so that the edges of this button count as well. The map stays where it is, and
    // the fan looks for a free place because it shows prices.
    setPosition(correctFanAndMapPos(fanXs_, fanYs_, false, true));
}

// On an arc over the title.
void SowingFan::showUpgrades(const MapObjectDataBase& record) {
    const NQ::NQAmfCpp* const artikul = record.getArtikulData();
    const int stars = artikul ? artikul->at("upgrade").at("levelMax").intValue() : 0;
    if (stars < 1) return;
    for (int star = 0; star < stars; ++star) {
        // Spreads the stars evenly about the vertical: three stand at -20, 0 and 20 degrees, two
        // at -10 and 10.
        const float clockwise = static_cast<float>(2 * star - (stars - 1)) * kDegreesBetweenStars / 2;
        // The arc's centre lies 300 below the origin and its radius is 320, so a star at 0 degrees
        // stands 20 above the origin. Stars are lit from the first one on, up to the production
        // level.
        addPicture(this, slotBatch_,
                   star < record.getProductionLevel() ? "production_star_on.png" : "production_star_off.png",
                   at(Point{0, byDevice(320)}.rotated(clockwise) - Point{0, byDevice(300)}));
    }
    upgradeButton_ = ScaleButton::create(makePicture(slotBatch_, "btn_info.png"), this, {});
    addTo(slotButtons_, upgradeButton_, at(byDevice(350), -0.4f * upgradeButton_->getContentSize().height));
}
