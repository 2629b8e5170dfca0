/*
 * Finds cells for new things and decides what to move when there is no room. Candidate cells are
 * walked in a fixed order, kept if the ground is open, and ranked by how closely the neighbours
 * enclose them, or for a bed by the distance to the first bed. If nothing fits, the site with the
 * fewest cells to clear is sought, and one thing standing there gets a new place elsewhere.
 * Nothing is moved or bought here; callers act on the answers.
 */
#include "driver/farmer/Ground.h"

#include "Classes/GameData/DataHolder.h"
#include "Classes/GameData/MapObjectData.h"
#include "Classes/MainMap/OpenGround.h"
#include "Classes/UserController/User.h"
#include "driver/farmer/Survey.h"

#include <algorithm>
#include <map>
#include <string>
#include <utility>
#include <vector>

using engine::Point;
using engine::Rect;

namespace driver::farmer {

// An object reaches from its cell to greater x and lesser y.
static bool isFree(int x, int y, int width, int height) {
    // Two by three cells from (10, 7) cover x 10 to 11 and y 7 down to 5.
    for (int column = x; column < x + width; ++column) {
        for (int row = y; row > y - height; --row)
            if (!isOpenGround(column, row)) return false;
    }
    return true;
}

// Calls it with each cell from which an object of that size stays on the map.
template <class Action>
static void forEachPlace(int width, int height, Action act) {
    // On a map 50 wide and 40 high, an object of two by three can start at x 0 to 48 and y 2 to
    // 39. The walk goes from the greatest y and x downwards, and as the first of equals wins in
    // the rankings, this order settles ties.
    const NQ::NQAmfCpp& size = DataHolder::instance()->settings->at("mapSize");
    for (int y = size.at("height").intValue() - 1; y >= height - 1; --y)
        for (int x = size.at("width").intValue() - width; x >= 0; --x) act(x, y);
}

static std::vector<Point> placesFor(int width, int height) {
    std::vector<Point> places;
    forEachPlace(width, height, [&](int x, int y) {
        if (isFree(x, y, width, height)) places.emplace_back(static_cast<float>(x), static_cast<float>(y));
    });
    return places;
}

// How many of the cells around the place are taken.
static int snugness(Point cell, int width, int height) {
    // The four sides count, the corners don't: two by three cells have at most ten neighbours.
    const int x = static_cast<int>(cell.x);
    const int y = static_cast<int>(cell.y);
    int taken = 0;
    for (int column = x; column < x + width; ++column)
        taken += !isOpenGround(column, y + 1) + !isOpenGround(column, y - height);
    for (int row = y; row > y - height; --row)
        taken += !isOpenGround(x - 1, row) + !isOpenGround(x + width, row);
    return taken;
}

static std::optional<Point> findYardFor(int animalId) {
    for (const Record& yard : objectsOfKind("yard")) {
        // The first animal in the yard's list decides whose yard it is.
        const bool isHis = yard->getArtikulData()->at("typeInfo").at("animals")[0].intValue() == animalId;
        // A full yard is passed over in favour of another of the same kind. The cell returned lies
        // two cells in from the yard's own.
        if (isHis && yard->getSlotsCount() < yard->getSlotsMaxCount())
            return yard->getPosition() + Point{2, -2};
    }
    return {};
}

Rect cellsOfArea(const NQ::NQAmfCpp& area) {
    const auto corner = [&area](int index) {
        // Corners 0 and 2 are opposite each other, so (10, 20) and (17, 27) make a rectangle from
        // (10, 20) with a size of 7 by 7.
        const NQ::NQAmfCpp& cell = area.at("polygon")[index];
        return Point(static_cast<float>(cell.at("x").intValue()),
                     static_cast<float>(cell.at("y").intValue()));
    };
    const Point extent = corner(2) - corner(0);
    return {corner(0), {extent.x, extent.y}};
}

bool isOwnLand(Point cell) {
    for (const auto& [id, area] : *DataHolder::instance()->expansions)
        if (cellsOfArea(area).contains(cell)) return user().haveExpansion(std::stoi(id));
    // Land that belongs to no area was his from the start, as far as building goes.
    return true;
}

int countFreeCells() { return static_cast<int>(placesFor(1, 1).size()); }

std::optional<Point> findPlaceFor(int artikulId) {
    MapObjectDataBase item;
    // This fills in the type and the size, which the rest depends on.
    item.setArtikul(artikulId);
    // Animals are settled before the search for open ground, since they need a slot in a yard
    // instead.
    if (item.typeChoice == "animal") return findYardFor(artikulId);
    const std::vector<Point> places = placesFor(item.width, item.height);
    if (places.empty()) return {};
    if (item.typeChoice != "bed")
        return std::ranges::max(places, {},
                                [&](Point cell) { return snugness(cell, item.width, item.height); });
    // At least one bed must stand already, for the distance is measured from it.
    const Point first = objectOfKind("bed")->getPosition();
    return std::ranges::min(places, {}, [&](Point cell) { return (cell - first).length(); });
}

using ThingsByCell = std::map<std::pair<int, int>, Record>;

// All that the player can easily carry elsewhere.
static ThingsByCell smallThings() {
    constexpr int mostCells = 16;
    ThingsByCell things;
    for (const auto& [id, record] : *user().getMapObjects()) {
        const int width = record->getWidth();
        const int height = record->getHeight();
        if (!record->canMove() || !record->haveSlots() || width * height > mostCells) continue;
        // A thing is entered under every cell it covers, so that any of them leads to it.
        for (int x = record->x; x < record->x + width; ++x)
            for (int y = record->y; y > record->y - height; --y) things[{x, y}] = record;
    }
    return things;
}

// One for each cell that is taken. Nothing where something else stands, too, or too many.
static std::vector<Record> obstaclesAt(int x, int y, const MapObjectDataBase& item,
                                       const ThingsByCell& things, std::size_t most) {
    // An empty answer means either that nothing is in the way or that the site is no use. The
    // caller treats both alike and passes on.
    std::vector<Record> obstacles;
    for (int column = x; column < x + item.width; ++column) {
        for (int row = y; row > y - item.height; --row) {
            if (isOpenGround(column, row)) continue;
            const auto thing = things.find({column, row});
            // A thing that covers two cells of the site counts twice, as it is cells that are
            // compared.
            if (thing == things.end() || obstacles.size() == most) return {};
            obstacles.push_back(thing->second);
        }
    }
    return obstacles;
}

static Rect cellsFrom(Point cell, int width, int height) {
    // Measured to the last cell rather than past it, so that things side by side don't overlap:
    // two by three from (10, 7) gives a rectangle from (10, 5) of size 1 by 2, which ends at x 11
    // while a neighbour begins at 12.
    const engine::Size toLastCell{static_cast<float>(width - 1), static_cast<float>(height - 1)};
    return {{cell.x, cell.y - toLastCell.height}, toLastCell};
}

std::optional<Move> findMoveFor(int artikulId) {
    MapObjectDataBase item;
    item.setArtikul(artikulId);
    const ThingsByCell things = smallThings();
    std::vector<Record> obstacles;
    // At first even a site with every cell taken will do.
    std::size_t most = item.width * item.height;
    Rect site;
    forEachPlace(item.width, item.height, [&](int x, int y) {
        std::vector<Record> found = obstaclesAt(x, y, item, things, most);
        if (found.empty()) return;
        // A later site must do with fewer: after one with four taken cells, three are the most
        // allowed.
        most = found.size() - 1;
        obstacles = std::move(found);
        site = cellsFrom({static_cast<float>(x), static_cast<float>(y)}, item.width, item.height);
    });
    if (obstacles.empty()) return {};

    // One thing is moved at a time, so clearing a whole site can take several calls.
    const int width = obstacles.front()->getWidth();
    const int height = obstacles.front()->getHeight();
    std::vector<Point> places = placesFor(width, height);
    // Its new place mustn't touch the site, or it would be in the way again.
    std::erase_if(places, [&](Point cell) { return cellsFrom(cell, width, height).intersects(site); });
    if (places.empty()) return {};
    const Point to = std::ranges::max(places, {}, [&](Point cell) { return snugness(cell, width, height); });
    return Move{obstacles.front(), to};
}

}
