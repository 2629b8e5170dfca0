/*
 * Fills a new local record with kind and cell, takes over its id, and only then places the object,
 * which starts only if that succeeds.
 */
#include "Classes/MainMap/MapObjects/OneCellMapObject.h"

#include "Classes/GameData/MapObjectData.h"
#include "Classes/MainMap/MainMapModel.h"
#include "Classes/UserController/UserController.h"

void OneCellMapObject::settleAt(int x, int y, const std::string& kind) {
    const auto record = UserController::instance()->createMapObjectData(false);
    record->typeChoice = kind;
    record->x = x;
    record->y = y;
    setObjectId(record->objectId);
    if (placeWholeObjectAtPlaceholder(MainMapModel::instance()->getPlaceholderAtPos(x, y))) start();
}
