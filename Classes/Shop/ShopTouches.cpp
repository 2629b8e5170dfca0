/*
 * Follows a gesture from its first touch to its end and decides whether the shop or the map gets
 * it. A touch that begins beside the shop goes to the map; one on an item may end as a tap on the
 * ad or, pulled to the right, become a new map object. touchStart_, isMapTouch_ and
 * pressedArtikul_ carry the gesture from call to call, and startDrag can hand it over to the map
 * midway.
 */
#include "Ads/AdManager.h"
#include "Classes/Bank/ConfirmGoToBank.h"
#include "Classes/GameData/DataHolder.h"
#include "Classes/GameData/MapObjectData.h"
#include "Classes/MainMap/MainMap.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/MainMap/MapMessageController/MapMessageController.h"
#include "Classes/MainMap/MapObjects/YardMapObject.h"
#include "Classes/Shop/Shop.h"
#include "Classes/UserController/UserController.h"
#include "EngineExtensions/GameButtons/ScaleButton.h"
#include "NQ/ErrorReport.h"
#include "NQ/Localization/Phrase.h"

// A finger on the list, or on the map beside it.

using engine::Point;
using engine::Touch;
using engine::TouchSet;

// A finger that has come no further has only tapped.
static constexpr float kLongestTap = 20;

// With a quick step, or slowly.
static bool pullsToTheRight(const Touch& touch, Point start) {
    constexpr float leastStep = 5;
    const Point way = touch.getLocation() - start;
    // A quick step of 6 is enough after 12 units to the right and 4 up. With steps of 2 the finger
    // must first come more than 20 units. In both cases the way must be more level than steep,
    // which leaves vertical movements to the list.
    return (touch.getDelta().x > leastStep || way.x > kLongestTap) && std::abs(way.x) > std::abs(way.y);
}

// It stands far outside the farm until the finger takes it. Null when it can't be made.
static BaseMapObject* makeNewObject(int artikulId) {
    const NQ::NQAmfCpp* const artikul = DataHolder::instance()->getArtikulById(artikulId);
    if (!artikul) {
        reportError("artikul " + std::to_string(artikulId) + " not found");
        return nullptr;
    }
    UserController& user = *UserController::instance();
    // To the server an animal is only a slot of its yard.
    const auto record = user.createMapObjectData(artikul->at("typeInfo").at("choice").toStr() != "animal");
    record->setArtikul(artikulId);
    record->init();
    record->x = record->getWidth() / 2 - 15;
    record->y = 50;
    // What the player has in store counts as paid for.
    record->setIsPaid(user.getStoredObjectCount(artikulId) > 0);

    MapController& map = *MapController::instance();
    map.createMapObject(record);
    BaseMapObject* const object = map.getObjectFromContainer(record->objectId);
    // The record was made before the object, so it is taken back when the map has no object for
    // it.
    if (!object) user.removeMapObjectData(record->objectId);
    if (auto* const yard = dynamic_cast<YardMapObject*>(object)) yard->createYard();
    return object;
}

void Shop::touchesBegan(const TouchSet& touches) {
    // touchStart_ stays empty for a gesture refused here, so its later moves and its end do
    // nothing either.
    if (closeStarted || !buttonsController->getIsActive()) return;
    const Point point = touches.first()->getLocation();
    // A second finger goes where the first one went.
    if (!touchStart_) {
        touchStart_ = point;
        // Without a map the touch stays with the shop, even beside it. The other methods rely on
        // this when they use the map for a map touch.
        isMapTouch_ = !covers(point) && MainMap::existing();
        pressedArtikul_.reset();
    }
    if (isMapTouch_) {
        MainMap::instance()->setLockMapClicking(this, false);
        return MainMap::instance()->touchesBeganRedirect(touches);
    }
    const AButton* const button = itemButtons_->castTouchedButton(point);
    // The ad's tile is left out, so it can't be dragged; touchesEnded deals with it as a tap.
    if (button && button->isPressed() && button->getTag() != kAdArtikul) pressedArtikul_ = button->getTag();
}

void Shop::touchesMoved(const TouchSet& touches) {
    if (!touchStart_) return;
    if (isMapTouch_) return MainMap::instance()->touchesMovedRedirect(touches);
    if (pressedArtikul_ && pullsToTheRight(*touches.first(), *touchStart_)) startDrag(touches.first());
}

void Shop::touchesEnded(const TouchSet& touches) {
    const Point point = touches.first()->getLocation();
    // None if the list has moved.
    const AButton* const clicked = itemButtons_->castPressedButton(point);
    // The first finger lifted closes the gesture: until a new one begins, further ends find no
    // start and return.
    const std::optional<Point> start = std::exchange(touchStart_, std::nullopt);
    if (!start) return;
    if (!isMapTouch_) {
        const bool isTap = point.distance(*start) <= kLongestTap;
        if (isTap && clicked && clicked->getTag() == kAdArtikul) AdManager::instance()->showAd();
        return;
    }
    MainMap& map = *MainMap::instance();
    // A plain tap on the map closes the shop; dragging the map or using several fingers leaves it
    // open.
    if (!map.getIsMapDraggingStarted() && !map.isMultitouch()) onClose(nullptr);
    map.touchesEndedRedirect(touches);
    if (!closeStarted) map.setLockMapClicking(this, true);
}

// Tells the player what is in the way.
bool Shop::mayTakePressedItem() {
    // A stored item is only being put back on the map, so level, limit and money aren't asked.
    if (UserController::instance()->getStoredObjectCount(*pressedArtikul_) > 0) return true;
    const ShopDataItem* const item = ShopData::instance()->getItemByArtikulId(*pressedArtikul_);
    if (!item) return false;
    const Verdict verdict = canBuyArtikul(item);
    if (verdict == NotEnoughMoney) ConfirmGoToBank::openConfirmForPrice(item->getPrice());
    if (verdict == LimitReached) {
        const ScaleButton* const button = getShopItemButtonByArtikulId(item->artikulId);
        const Point middle = MapMessageController::convertToWorldCordsRelativeCenter(
            button, {button->getWidth() / 2, button->getHeight() / 2});
        MapMessageController::instance()->showOneInTime(phrase("shop_buy_limit_reached"), middle,
                                                        MessageShopItem, true);
    }
    return verdict == CanBuy;
}

void Shop::startDrag(Touch* touch) {
    BaseMapObject* const object = mayTakePressedItem() ? makeNewObject(*pressedArtikul_) : nullptr;
    // Cleared even when there is no object, or each further move of the finger would try again and
    // repeat the message. It must come after the line above, which still reads the value.
    pressedArtikul_.reset();
    if (!object) return;
    MainMap& map = *MainMap::instance();
    map.setClickedObject(object);
    map.processLongPressAction();
    map.handleMoving(touch);
    // From here on touchesMoved and touchesEnded pass this finger to the map, so the object
    // follows it while the shop closes.
    isMapTouch_ = wasItemDraggedOut_ = true;
    // It may be let go over a button.
    ButtonsController::setAlreadyReacted(true);
    onClose(nullptr);
}
