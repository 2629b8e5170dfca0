#pragma once

#include "Classes/GameData/MapObjectData.h"
#include "NQ/AMF/NQAmfCpp.h"

#include <string>

// What the game data says of those who walk onto the farm.

// "spawnX" and "spawnY" for "spawn".
inline engine::Point readCell(const NQ::NQAmfCpp& table, const std::string& name) {
    return {static_cast<float>(table.at(name + "X").intValue()),
            static_cast<float>(table.at(name + "Y").intValue())};
}

inline int walkingSpeedOf(const MapObjectDataBase& record) {
    return record.getArtikulData()->at("typeInfo").at("npcSpeed").intValue();
}
