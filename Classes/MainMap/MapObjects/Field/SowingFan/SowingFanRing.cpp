/*
 * Keeps the ring of item buttons round the centre of the fan, each with its arrow, and works out
 * where the fan stands on the screen. addFanSlot gives a new item the next free place and appends
 * it to ring_, whose order is the only record of places: later loops count along it and ask
 * calcPosition again. The edges gathered on the way go to correctFanAndMapPos. While an item is
 * dragged enableSowingMode clears the others away, and disableSowingMode or
 * reposSowingFanToDefault brings them back, for which pressedItem_ must still be set.
 */
#include "Classes/GameData/MapObjectData.h"
#include "Classes/GameData/RecipeData.h"
#include "Classes/MainMap/MainMap.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/MainMap/MapObjects/Field/FreePlace.h"
#include "Classes/MainMap/MapObjects/Field/SowingFan/SowingButton.h"
#include "Classes/MainMap/MapObjects/Field/SowingFan/SowingFan.h"
#include "EngineExtensions/Layout/Widgets.h"
#include "NQ/NQDefine.h"
#include "engine/action/Composition.h"
#include "engine/action/Motion.h"
#include "engine/action/Tint.h"

#include <algorithm>

using namespace engine;

// An arrow stands at the ring's radius divided by this.
static constexpr float kArrowAtRest = 1.5f;
// The larger divisor brings the arrow nearer to the centre: with a radius of 400 it moves from
// about 267 to 160.
static constexpr float kArrowWhileDragging = 2.5f;

// The key hangs lower, by the lock of the chest.
static Point offsetOf(FanTool tool) {
    // Multiplied by the map's scale because the lock is drawn on the map and moves with its zoom:
    // at scale 0.5 the key hangs 42 lower.
    return tool == ToolChestKey ? truncated({0, MainMap::instance()->getMapScale() * -84}) : Point();
}

static Rect boundsOf(std::vector<float>& xs, std::vector<float>& ys, float scale) {
    std::ranges::sort(xs);
    std::ranges::sort(ys);
    const Point low{xs.empty() ? 0 : xs.front(), ys.empty() ? 0 : ys.front()};
    const Point high{xs.empty() ? 0 : xs.back(), ys.empty() ? 0 : ys.back()};
    return {low * scale, Size{high.x - low.x, high.y - low.y} * scale};
}

// --- Filling it ---

float SowingFan::calcDelay(int place) {
    // The pauses shrink from place to place: place 0 starts at once, place 1 after 0.06, place 2
    // after 0.09 and place 3 after 0.11 seconds.
    float delay = 0;
    for (int k = 1; k <= place; ++k) delay += 0.06f / static_cast<float>(k);
    return delay;
}

Point SowingFan::calcPosition(int place) const { return Point{byDevice(400), 0}.rotated(-calcAngle(place)); }

SowingButton* SowingFan::addFanSlot(FanTool tool, int itemId, int count, const std::string& picture,
                                    bool animated) {
    // Without a picture the item is left out and takes up no place, so the next one closes the
    // gap. Callers must be ready for null.
    Sprite* const image = iconBatch_ && !picture.empty() ? iconBatch_->addSprite(picture, 100) : nullptr;
    if (!image) return nullptr;
    const RecordPtr record = getCurrentData();
    const bool hasHint = record && record->typeChoice == "manufacture";
    // It needs no handler: the fan takes the touches itself.
    SowingButton* const item =
        SowingButton::create(itemBatch_, image, itemId, hasHint, count, tool, this, {});
    itemButtons_->addChild(item, 1000);

    const Point place = calcPosition(itemsCount());
    const Point target = place + offsetOf(tool);
    const Point half = truncated(middleOf(item));
    // The plate may stick out on the right beyond the image: with a half width of 40 and a reach
    // of 55 the edge is noted at 55.
    fanXs_.insert(fanXs_.end(), {target.x - half.x, target.x + std::max(half.x, item->getPlateReach())});
    fanYs_.insert(fanYs_.end(), {target.y - half.y, target.y + half.y});
    flyOut(item, target, animated);

    Sprite* const arrow = addPicture(itemBatch_, "item_arrow.png", at(0, 0));
    arrow->setRotation(270 - calcAngle(itemsCount()));
    // The button for the next page gets an arrow too, merely hidden, so that each entry of ring_
    // has both nodes and the loops need no test for null.
    arrow->setVisible(tool != ToolNextPage);
    // Only the place is divided, not the offset, so the arrow of a lowered item moves down by the
    // same amount as the item.
    flyOut(arrow, place / kArrowAtRest + offsetOf(tool), animated);

    // Comes last: the place, the angle and the delay above are all taken from the count before
    // this item.
    ring_.push_back({item, arrow});
    return item;
}

// From the centre to the next place of the ring, a little after those before it.
void SowingFan::flyOut(Node* node, Point target, bool animated) const {
    if (!animated || !animated_) return node->setPosition(target);
    // Starts from nothing and grows on the way. An item caught before the end must have its scale
    // set back to 1, as enableSowingMode does.
    node->setScale(0);
    node->runAction(
        Sequence::create({Delay::create(calcDelay(itemsCount())),
                          Parallel::create({MoveTo::create(0.1f, target), ScaleTo::create(0.1f, 1)})}));
}

// Images live in iconBatch_, apart from their buttons, and are removed while the button can still
// name them. The arrows go with the rest of itemBatch_. pressedItem_ is not touched, so a caller
// that has one of these items pressed must clear it.
void SowingFan::removeAllButtonsFromFan() {
    for (const RingPlace& place : std::exchange(ring_, {})) {
        place.item->getObjectImage()->removeFromParent();
        place.item->removeFromParent();
    }
    itemBatch_->removeAllChildren();
}

std::vector<SowingButton*> SowingFan::getItems() const {
    std::vector<SowingButton*> items;
    for (const RingPlace& place : ring_) items.push_back(place.item);
    return items;
}

// --- Its place on the screen ---

Point SowingFan::correctFanAndMapPos(std::vector<float>& xs, std::vector<float>& ys, bool moveMap,
                                     bool showsPrices) {
    const Rect bounds = boundsOf(xs, ys, getScale());
    const float titleHeight = titleLabel_ ? titleLabel_->getContentSize().height : 0;
    // Reaches from twice the lowest edge up to the title's height: with a lowest edge of -200 and
    // a title of 40 it runs from -400 to 40.
    fanRect_ = {{bounds.minX(), 2 * bounds.minY()}, {bounds.size.width, titleHeight - 2 * bounds.minY()}};

    // First the whole object comes into view, and the fan goes to its middle.
    MainMap& map = *MainMap::instance();
    // The place of the touch serves when there is no object or its rectangle is empty.
    Point point = touchInScreenCoordsAtOpenTime_;
    Point objectOffset;
    BaseMapObject* const object =
        getCurrentData() ? MapController::instance()->getObjectFromContainer(currentObjectId_) : nullptr;
    if (object) object->updateSelfRect();
    if (const Rect shown = object ? object->getSelfRect() : Rect(); shown != Rect()) {
        const Rect& view = BaseMapObject::screenRect;
        objectOffset = offsetToFit(shown, view);
        // From map to screen: a middle at 500, shifted by 20, in a view that begins at 300, lies
        // at 110 with a scale of 0.5.
        point = (shown.origin.midpoint({shown.maxX(), shown.maxY()}) + objectOffset - view.origin) *
                map.getMapScale();
    }

    const Rect screen{{}, {NQDefine::width(), NQDefine::height()}};
    const Rect frame{point + bounds.origin, bounds.size};
    const Point fanOffset = showsPrices ? offsetToFreePlace(frame) : offsetToFit(frame, screen);
    if (moveMap && !map.getAreMapObjectsDisabled())
        map.moveMapToDistance(fanOffset / map.getMapScale() + objectOffset, 0.5f);
    return point + fanOffset - NQDefine::getScreenCenter();
}

// --- While an item is dragged, the others make way ---

void SowingFan::enableSowingMode() {
    // Otherwise the end of a drag could land on it.
    if (buySlotButton_) buySlotButton_->setIsEnabled(false);
    for (int i = 0; const auto& [item, arrow] : ring_) {
        const Point place = calcPosition(i++);
        if (item == pressedItem_) {
            // It may have been caught while it flew out.
            item->stopAllActions();
            item->setScale(1);
            item->setSowingMode(true);
            arrow->runAction(MoveTo::create(0.3f, place / kArrowWhileDragging + offsetOf(item->getTool())));
        } else {
            item->runAction(FadeOut::create(kFadeTime));
            arrow->runAction(FadeOut::create(kFadeTime));
        }
    }
}

// Called by tryApplyTool when the dragged tool first meets an object. Does nothing if no item of
// the ring is pressed.
void SowingFan::fadeOutPressedArrow() {
    const auto place = std::ranges::find(ring_, pressedItem_, &RingPlace::item);
    if (place != ring_.end()) place->arrow->runAction(FadeOut::create(kFadeTime));
}

void SowingFan::disableSowingMode() {
    if (buySlotButton_) buySlotButton_->setIsEnabled(true);
    for (int i = 0; const auto& [item, arrow] : ring_) {
        const Point place = calcPosition(i++);
        if (item == pressedItem_) {
            item->setSowingMode(false);
            // The arrow may still be moving inward and would go on after being set back. Its fade
            // below has to start after this, or it would be stopped too.
            arrow->stopAllActions();
            arrow->setPosition(place / kArrowAtRest);
        } else {
            item->runAction(FadeTo::create(kFadeTime, 255));
        }
        // Applies to the pressed item's arrow as well, since fadeOutPressedArrow may have hidden
        // it; the pressed item itself was never faded.
        arrow->runAction(FadeTo::create(kFadeTime, 255));
    }
}

void SowingFan::reposSowingFanToDefault() {
    // Must run while pressedItem_ still names the dragged item, or that item would stay in sowing
    // mode.
    disableSowingMode();
    for (int i = 0; const auto& [item, arrow] : ring_) {
        const Point place = calcPosition(i++);
        item->setPosition(place);
        arrow->setPosition(place / kArrowAtRest);
    }
    updateItemCounts();
}

void SowingFan::updateItemCounts() {
    RecipeData& recipes = *RecipeData::instance();
    for (SowingButton* const item : getItems()) {
        // Tools have recipe 0 and show no stock.
        if (const int recipeId = item->getRecipeId())
            item->setSowingItemsCount(
                recipes.getAvailableForSowingItemsCount(*recipes.getRecipeForId(recipeId)), 1);
    }
}
