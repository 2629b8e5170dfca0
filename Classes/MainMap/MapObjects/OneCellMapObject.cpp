#include "Classes/MainMap/MapObjects/OneCellMapObject.h"

#include "Classes/GameData/MapObjectData.h"
#include "Classes/MainMap/MainMapModel.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/Utils/Utils.h"

void OneCellMapObject::settleAt(int x, int y, const std::string& kind) {
    const auto record = UserController::instance()->createMapObjectData(false);
    record->typeChoice = kind;
    record->x = x;
    record->y = y;
    setObjectId(record->objectId);
    if (placeWholeObjectAtPlaceholder(MainMapModel::instance()->getPlaceholderAtPos(x, y))) start();
}

bool OneCellMapObject::placeWholeObjectAtPlaceholder(CellPlaceholder* cell) {
    if (!cell) return false;
    cell->addMapObject(this);
    MapController::instance()->addObjectInContainer(this);
    return true;
}

void OneCellMapObject::removeFromMap() {
    if (!getCellPlaceholder()) return;
    const engine::Ref<OneCellMapObject> hold(this);
    Utils::stopAllForTraget(this, this);
    getCellPlaceholder()->removeMapObject(this);
    MapController::instance()->removeObjectFromContainer(this);
}
