#include "driver/farmer/Ground.h"

#include "Classes/GameData/DataHolder.h"
#include "Classes/GameData/MapObjectData.h"
#include "Classes/MainMap/OpenGround.h"
#include "Classes/UserController/User.h"
#include "driver/farmer/Survey.h"

#include <algorithm>
#include <string>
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

}
