/*
 * Finds the animation name for a map object by looking up its item's model in the catalogue.
 */
#include "Classes/MainMap/MapObjects/ItemPicture.h"

#include "Classes/GameData/DataHolder.h"
#include "Classes/GameData/MapObjectData.h"

std::string animationNameOf(const MapObjectDataBase& record) {
    const NQ::NQAmfCpp* const artikul = record.getArtikulData();
    return artikul ? DataHolder::instance()->getGraphicNameById(artikul->at("model").toStr()) : "";
}

std::string getAnimationNameWithArtikul(MapObjectDataBase& record, int artikulId) {
    // The item must be set first, because the name is read from the record.
    if (artikulId > 0) record.setArtikul(artikulId);
    return animationNameOf(record);
}
