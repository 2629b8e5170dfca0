/*
 * Shows the goods bought from the courier above a box and hands them over. showDelivery puts up a
 * glow, a star and the icon, and cleanDelivery takes them away at the start and after a successful
 * handover. takeDelivery leaves the decision to GameLogic and shows either the drop or a message.
 * A tap on the box is passed on to the courier.
 */
#include "Classes/MainMap/MapObjects/CourierBoxMapObject.h"

#include "Classes/GameData/Icons.h"
#include "Classes/GameData/Resource.h"
#include "Classes/GameLogic/GameLogic.h"
#include "Classes/MainMap/DropController/DropController.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/MainMap/MapMessageController/MapMessageController.h"
#include "Classes/MainMap/MapObjects/CourierMapObject.h"
#include "Classes/MainMap/MapObjects/ReadyHighlight.h"
#include "Classes/UserController/UserController.h"
#include "EngineExtensions/Layout/Widgets.h"
#include "NQ/ErrorReport.h"

#include <utility>

using namespace engine;

CourierBoxMapObject* CourierBoxMapObject::create(const std::string& name) {
    return createMapObject<CourierBoxMapObject>(name);
}

CourierBoxMapObject::CourierBoxMapObject()
    : interfaceBatch_(addBatch(this, "Interface", 100)), iconsBatch_(addBatch(this, "Icons", 101)) {}

void CourierBoxMapObject::start() {
    DecorMapObject::start();
    cleanDelivery();
}

void CourierBoxMapObject::onClick(Touch* touch) {
    DecorMapObject::onClick(touch);
    // The courier may be missing, and then only the box reacts. It gets null for the touch, so its
    // onClick must not rely on one.
    if (CourierMapObject* const courier = MapController::instance()->getCourier()) courier->onClick(nullptr);
}

void CourierBoxMapObject::showDelivery() {
    const auto& bought = UserController::instance()->getCourier().bought;
    // Nothing bought means nothing to show, which is no error; a purchase without an icon is one.
    if (!bought) return;
    const std::string iconName = resourceIcon(bought->resourceId);
    if (iconName.empty()) return reportError("iconName.length() == 0");

    // The map is the same size on all devices, and these pictures are not.
    const float scale = byDevice(0.5f, 1, 2);
    const auto add = [this, scale](Batch* batch, const std::string& name) {
        Sprite* const picture = addPicture(batch, name, at(0, 0));
        picture->setScale(scale);
        // Remembered for cleanDelivery, the only place that removes them; call it before showing
        // another delivery.
        deliverySprites_.push_back(picture);
        return picture;
    };
    add(interfaceBatch_, "ready_glow.png")->runAction(pulsingGlow(scale));
    add(interfaceBatch_, "ready_star.png")->runAction(turningStar());
    add(iconsBatch_, iconName);
}

void CourierBoxMapObject::cleanDelivery() {
    // The list is emptied as it is read, so no pointer to a removed picture stays behind and a
    // second call does nothing.
    for (Sprite* const picture : std::exchange(deliverySprites_, {})) picture->removeFromParent();
}

bool CourierBoxMapObject::takeDelivery(const OfferData* offer) {
    if (!offer) return false;
    // The offer ends with the delivery.
    const Resource goods{offer->resourceId, offer->count};
    // A refusal is told to the player as full storage. The pictures stay, so the delivery can be
    // tried again.
    if (!GameLogic::instance()->courierTakeDelivery(offer)) {
        MapMessageController& messages = *MapMessageController::instance();
        const auto [type, text] = messages.getFullStorageMessage(goods.id);
        messages.showOneInTime(text, getCellPlaceholder(), type, true);
        return false;
    }
    cleanDelivery();
    DropController::instance()->displayDropResource(
        goods, MapMessageController::convertToWorldCordsRelativeCenter(this, {}), 0);
    return true;
}
