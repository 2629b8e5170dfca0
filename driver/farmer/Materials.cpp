/*
 * Adds up the materials for the next area, the next stage of both storages and the clearing of his
 * land, and compares them with the stock. Other code learns from it what is lacking and what is
 * free for other uses.
 */
#include "driver/farmer/Materials.h"

#include "Classes/GameData/DataHolder.h"
#include "Classes/GameData/MapObjectData.h"
#include "Classes/GameData/Upgrade.h"
#include "Classes/UserController/User.h"
#include "driver/farmer/Ground.h"

#include <algorithm>

namespace driver::farmer {

static constexpr int kToolsAtOnce = 4;

std::optional<Area> nextArea() {
    for (const auto& [key, record] : *DataHolder::instance()->expansions) {
        const int id = std::stoi(key);
        // Areas above his level are passed over, so a later one may be returned.
        if (user().haveExpansion(id) || record.at("levelMin").intValue() > user().getLevel()) continue;
        Area area{id, cellsOfArea(record), {}};
        for (const auto& [part, count] : record.at("resources"))
            area.parts[std::stoi(part)] = count.intValue();
        return area;
    }
    return {};
}

Goods partsToEnlarge(const std::string& storage) {
    return Upgrade(*objectOfKind(storage)->getArtikulData()).resources;
}

// For what stands in his way on his own land.
static Goods toolsWanted() {
    Goods tools;
    for (const Record& wild : objectsOfKind("wild")) {
        if (!isOwnLand(wild->getPosition())) continue;
        // A new entry starts at 0 and stops at the limit: six obstacles for one tool ask for 4.
        int& count = tools[toolFor(*wild)];
        count = std::min(count + 1, kToolsAtOnce);
    }
    return tools;
}

int toolFor(const MapObjectDataBase& object) {
    return object.getArtikulData()->at("destructResourceId").intValue();
}

Goods materialsWanted() {
    Goods wanted = partsToEnlarge("silo");
    for (const auto& [id, count] : partsToEnlarge("barn")) wanted[id] += count;
    if (const auto area = nextArea())
        for (const auto& [id, count] : area->parts) wanted[id] += count;
    for (const auto& [id, count] : toolsWanted()) wanted[id] += count;
    return wanted;
}

Goods materialsLacking() {
    Goods lacking;
    for (const auto& [id, count] : materialsWanted())
        if (count > stockOf(id)) lacking[id] = count - stockOf(id);
    return lacking;
}

bool hasLeftOver(const Goods& parts) {
    // Not const, as looking up a part that nobody wants adds it with 0. With 7 in stock and 4
    // wanted, 3 parts are left over, but not 4.
    Goods wanted = materialsWanted();
    return std::ranges::all_of(
        parts, [&](const auto& part) { return stockOf(part.first) - wanted[part.first] >= part.second; });
}

}
