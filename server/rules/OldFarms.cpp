/*
 * Moves two roadside buildings of an old farm to their new places, but only while they still stand
 * where the old world put them, so one that has moved is left alone.
 */
#include "server/rules/OldFarms.h"

#include "server/rules/Farm.h"
#include "server/rules/Footprint.h"

#include <algorithm>

namespace server {

// Guests stood before the letterbox, and the orders board behind the courier's parcel.
static constexpr struct {
    int artikulId, oldX, x;
} kMovedBuildings[] = {{152, 35, 39}, {154, 32, 29}};
static constexpr int kRoadsideY = 8;

void renewOldFarm(Farm& farm) {
    std::vector<FarmObject> objects = farm.objects();
    for (const auto& [artikulId, oldX, x] : kMovedBuildings) {
        const auto building = std::ranges::find_if(objects, [&](const FarmObject& object) {
            return object.record.at("artikulId").intValue() == artikulId;
        });
        if (building == objects.end() ||
            footprintOf(*building) != footprintOf(building->artikul, oldX, kRoadsideY, false))
            continue;
        const Footprint place = footprintOf(building->artikul, x, kRoadsideY, false);
        // The building itself is among the objects, so a new place that overlaps its present one
        // counts as taken and it stays.
        const auto isInTheWay = [&](const FarmObject& other) { return footprintOf(other).overlaps(place); };
        if (std::ranges::none_of(objects, isInTheWay)) building->record["x"] = x;
    }
}

}
