#include "Classes/MainMap/MapObjects/BaseMapObject.h"

#include "Classes/MainMap/MapController.h"

void BaseMapObject::removeFromMap() {
    cell_ = nullptr;
    removeFromParent();
    MapController::instance()->removeObjectFromContainer(this);
}
