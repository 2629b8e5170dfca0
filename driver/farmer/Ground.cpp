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
    for (int column = x; column < x + width; ++column) {
        for (int row = y; row > y - height; --row)
            if (!isOpenGround(column, row)) return false;
    }
    return true;
}

static std::vector<Point> placesFor(int width, int height) {
    const NQ::NQAmfCpp& size = DataHolder::instance()->settings->at("mapSize");
    std::vector<Point> places;
    for (int y = size.at("height").intValue() - 1; y >= height - 1; --y) {
        for (int x = size.at("width").intValue() - width; x >= 0; --x)
            if (isFree(x, y, width, height))
                places.emplace_back(static_cast<float>(x), static_cast<float>(y));
    }
    return places;
}

// How many of the cells around the place are taken.
static int snugness(Point cell, int width, int height) {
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
        const bool isHis = yard->getArtikulData()->at("typeInfo").at("animals")[0].intValue() == animalId;
        if (isHis && yard->getSlotsCount() < yard->getSlotsMaxCount())
            return yard->getPosition() + Point{2, -2};
    }
    return {};
}

Rect cellsOfArea(const NQ::NQAmfCpp& area) {
    const auto corner = [&area](int index) {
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
    return true;
}

int countFreeCells() { return static_cast<int>(placesFor(1, 1).size()); }

std::optional<Point> findPlaceFor(int artikulId) {
    MapObjectDataBase item;
    item.setArtikul(artikulId);
    if (item.typeChoice == "animal") return findYardFor(artikulId);
    const std::vector<Point> places = placesFor(item.width, item.height);
    if (places.empty()) return {};
    if (item.typeChoice != "bed")
        return std::ranges::max(places, {},
                                [&](Point cell) { return snugness(cell, item.width, item.height); });
    const Point first = objectOfKind("bed")->getPosition();
    return std::ranges::min(places, {}, [&](Point cell) { return (cell - first).length(); });
}

// Cells of what the player can easily carry elsewhere.
static std::map<std::pair<int, int>, Record> cellsOfSmallThings() {
    constexpr int mostCells = 16;
    std::map<std::pair<int, int>, Record> cells;
    for (const auto& [id, record] : *user().getMapObjects()) {
        const int width = record->getWidth();
        const int height = record->getHeight();
        if (!record->canMove() || !record->haveSlots() || width * height > mostCells) continue;
        for (int x = record->x; x < record->x + width; ++x)
            for (int y = record->y; y > record->y - height; --y) cells[{x, y}] = record;
    }
    return cells;
}

std::optional<Move> findMoveFor(int artikulId) {
    MapObjectDataBase item;
    item.setArtikul(artikulId);
    const auto smallThings = cellsOfSmallThings();
    const NQ::NQAmfCpp& size = DataHolder::instance()->settings->at("mapSize");
    int fewestTaken = item.width * item.height / 2;
    Rect site;
    Record first;
    for (int left = 0; left <= size.at("width").intValue() - item.width; ++left) {
        for (int top = item.height - 1; top < size.at("height").intValue(); ++top) {
            int taken = 0;
            Record inTheWay;
            for (int x = left; x < left + item.width && taken < fewestTaken; ++x) {
                for (int y = top; y > top - item.height && taken < fewestTaken; --y) {
                    if (isOpenGround(x, y)) continue;
                    const auto thing = smallThings.find({x, y});
                    taken += thing == smallThings.end() ? fewestTaken : 1;
                    if (thing != smallThings.end()) inTheWay = thing->second;
                }
            }
            if (taken >= fewestTaken) continue;
            fewestTaken = taken;
            first = inTheWay;
            site = {static_cast<float>(left), static_cast<float>(top - item.height + 1),
                    static_cast<float>(item.width), static_cast<float>(item.height)};
        }
    }
    if (!first) return {};
    const int width = first->getWidth();
    const int height = first->getHeight();
    std::vector<Point> places = placesFor(width, height);
    std::erase_if(places, [&](Point cell) {
        return cell.x + static_cast<float>(width) > site.minX() && cell.x < site.maxX() &&
               cell.y >= site.minY() && cell.y - static_cast<float>(height) < site.maxY() - 1;
    });
    if (places.empty()) return {};
    return Move{first,
                std::ranges::max(places, {}, [&](Point cell) { return snugness(cell, width, height); })};
}

}
