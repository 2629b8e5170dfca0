/*
 * Handles the end of an object that is cleared away: the sound set for its item, and a removal
 * from the map that leaves the picture on its cell.
 */
#include "Classes/MainMap/MapObjects/Remains.h"

#include "Classes/GameData/DataHolder.h"
#include "Classes/GameData/MapObjectData.h"
#include "Classes/MainMap/CellPlaceholder/CellPlaceholder.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/MainMap/MapObjects/BaseMapObject.h"
#include "Classes/SoundController/SoundController.h"

void playDestroySound(BaseMapObject& object) {
    const auto record = object.getObjectData();
    const NQ::NQAmfCpp* const artikul = record ? record->getArtikulData() : nullptr;
    if (!artikul || !artikul->isSet("destroySound")) return;
    const std::string sound = DataHolder::instance()->getSoundNameById(artikul->at("destroySound").toStr());
    if (!sound.empty()) SoundController::instance()->playSound(sound, &object);
}

void removeAllButPicture(BaseMapObject& object) {
    CellPlaceholder* const cell = object.getCellPlaceholder();
    if (!cell) return;
    // The removal may drop the last reference, and the object is still used below.
    const engine::Ref<BaseMapObject> hold(&object);
    MapController::instance()->removeObjectFromMap(&object);
    // Its id may be given to the next thing that is bought.
    object.setNeedIgnoreClick(true);
    // Must come before it is added again, so that the leftover picture does not claim the cell.
    object.setIsPlaceholderOwner(false);
    cell->addMapObject(&object);
}
