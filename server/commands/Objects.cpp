/*
 * Places, moves, stores and removes the objects of a farm. What may be done with an object is
 * decided by flags of its artikul, while its place is checked against the map, the land the player
 * owns and the other objects. These checks read the position from the object's record, so the new
 * place is written first and checked afterwards. Objects fresh from storage go through
 * placeNewObject like new ones.
 */
#include "Classes/GameData/Flags.h"
#include "server/commands/Handlers.h"
#include "server/commands/Scoring.h"
#include "server/rules/Footprint.h"

#include <utility>

namespace server {

static bool allows(const FarmObject& object, ArtikulFlags flag) {
    return (object.artikul.at("flags").intValue() & flag) != 0;
}

// For an object whose record names its new place already.
static void requireRoomFor(Command& command, const FarmObject& object) {
    const Footprint place = footprintOf(object);
    const Value& size = command.tables["settings"].at("mapSize");
    // The column counts from the left edge of the place, the row from its far end: a place 2 wide
    // on a map 40 wide may have x from 0 to 38, and one 3 high needs y of at least 2.
    require(place.x >= 0 && place.x <= size.at("width").intValue() - place.width &&
                place.y >= place.height - 1 && place.y < size.at("height").intValue(),
            "not on the farm");
    // Looks just at land that is still closed: an area is no obstacle once its id is in the farm's
    // record.
    for (const auto& [id, area] : command.tables["expansions"]) {
        require(command.farm.record.at("expansions").isSet(id) || !boundsOfArea(area).overlaps(place),
                "the land is not his");
    }
    // The object is among the farm's objects already and would collide with itself, so it is left
    // out by the address of its record.
    for (const FarmObject& other : command.farm.objects())
        require(&other.record == &object.record || !footprintOf(other).overlaps(place), "the place is taken");
}

FarmObject placeNewObject(Command& command, int artikulId) {
    const Value& cell = command.request.at("params");
    FarmObject object = command.farm.addObject(artikulId, cell.at("x").intValue(), cell.at("y").intValue());
    requireRoomFor(command, object);
    // An object with stages begins the first one in slot 1 at once, without a command to start it.
    // Later stages follow in harvest.
    if (const auto stages = elementsOf(object.typeInfo("stages")); !stages.empty()) {
        const int first = stages.front().intValue();
        object.setProduct(1, {first, command.time + object.timeFor(command.tables.recipe(first))});
    }
    return object;
}

void moveObject(Command& command) {
    const FarmObject object = command.farm.object(command.number("objectId"));
    require(allows(object, ArtikulMoves), "it can't be moved");
    // Has to be worked out before the record changes, for the comparison below.
    const Footprint before = footprintOf(object);

    object.record["x"] = command.number("x");
    object.record["y"] = command.number("y");
    object.record["flags"] = command.number("rotate") != 0 ? ObjectIsMirrored : 0;
    // A turn that covers the same cells needs no check.
    if (footprintOf(object) != before) requireRoomFor(command, object);
}

void moveObjectToStorage(Command& command) {
    const int id = command.number("objectId");
    const FarmObject object = command.farm.object(id);
    require(allows(object, ArtikulCanBeStored), "it can't be stored");

    // Storage keeps a number for each artikul and nothing of the single object. What comes back is
    // a new object, which begins its stages from the start.
    increase(command.farm.record["artikulStorage"][keyOf(object.record.at("artikulId").intValue())], 1);
    command.farm.removeObject(id);
}

void moveObjectToFarm(Command& command) {
    const int artikulId = command.number("artikulId");
    Value& stored = command.farm.record["artikulStorage"][keyOf(artikulId)];
    require(stored.intValue() > 0, "none is stored");

    increase(stored, -1);
    placeNewObject(command, artikulId);
}

void removeObject(Command& command) {
    const int id = command.number("objectId");
    require(allows(command.farm.object(id), ArtikulCanBeThrownAway), "it can't be thrown away");
    command.farm.removeObject(id);
}

// The bonus that waits for the next harvest or clearing.
void takeResourceDrop(Command& command) {
    // Held by value, because the member is removed before it is read.
    const Value drop = command.farm.record.at("resourceDrop");
    command.farm.record.unset("resourceDrop");
    require(drop.at("count").intValue() > 0, "nothing is to drop");
    command.farm.give({{drop.at("resourceId").intValue(), drop.at("count").intValue()}});
}

void destructObject(Command& command) {
    Farm& farm = command.farm;
    const int id = command.number("objectId");
    const FarmObject object = farm.object(id);
    const int tool = object.artikul.at("destructResourceId").intValue();
    require(allows(object, ArtikulCanBeCleared) && tool != 0, "it can't be cleared");
    require(farm.level() >= command.tables.setting("destroyObjectLevelMin"), "the level is too low");

    farm.take({{tool, 1}});
    // Other things can be cleared too, but score and experience come from decorations alone.
    if (object.is("decoration")) {
        scoreDeed(command, "ratingValueDestroyObject");
        farm.gainExp(command.tables.setting("objectDestroyExp"));
    }
    farm.removeObject(id);
}

}
