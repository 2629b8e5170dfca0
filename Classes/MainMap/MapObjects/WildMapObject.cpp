/*
 * Picks where a roaming creature appears and where it goes next. Coming out moves its record to a
 * random free spawn place from the game data. After that a heading is kept between legs: each new
 * leg turns it by chance and follows it cell by cell, and a creature that is blocked takes a free
 * cell nearby and gets its new heading from that.
 */
#include "Classes/MainMap/MapObjects/WildMapObject.h"

#include "Classes/GameData/DataHolder.h"
#include "Classes/GameData/MapObjectData.h"
#include "Classes/MainMap/MapController.h"
#include "NQ/Random.h"

#include <cmath>
#include <vector>

using engine::Point;

static constexpr int kLongestLeg = 11; // cells

// In degrees.
static float randomTurn(std::span<const int, 7> chances) {
    static constexpr float turns[] = {0, 45, -45, 90, -90, 135, -135};
    // Takes the chances off the draw in turn until it falls below zero. With chances starting 50,
    // 20, a draw of 65 goes to 15 and then to -5, which gives 45 degrees.
    int drawn = randomPercent();
    for (std::size_t i = 0; i < chances.size(); ++i) {
        drawn -= chances[i];
        if (drawn < 0) return turns[i];
    }
    return 180;
}

static Point turned(Point direction, float degrees) {
    const Point exact = direction.rotated(-degrees);
    // Rounding keeps the direction on the grid: {1, 1} turned by 45 degrees has a part of 1.41,
    // which becomes 1, and one of 0.
    return {std::round(exact.x), std::round(exact.y)};
}

bool WildMapObject::comeOut() {
    const auto record = getObjectData();
    const Point place = getEmptyMapPlace();
    if (!record || place == kNoCell) return false;
    // It may have vanished in the middle of a step.
    setPosition({});
    forgetStep();
    MapController::instance()->changeObjectPosition(record, place, false);
    setVisible(true);
    return true;
}

Point WildMapObject::getEmptyMapPlace() const {
    const NQ::NQAmfCpp* const settings = DataHolder::instance()->beastSettings;
    if (!settings) return kNoCell;
    const NQ::NQAmfCpp& spawns = settings->at("spawns");
    std::vector<Point> places;
    for (int i = 0; i < static_cast<int>(spawns.size()); ++i) {
        const Point place{static_cast<float>(spawns[i].at("x").intValue()),
                          static_cast<float>(spawns[i].at("y").intValue())};
        if (checkPlaceEmpty(place)) places.push_back(place);
    }
    return places.empty() ? kNoCell : randomElement(places);
}

WildMapObject::Leg WildMapObject::findNewDestinaton(TurnChances chances) {
    Leg leg;
    const auto record = getObjectData();
    if (!record) return leg;
    const Point here = record->getPosition();
    if (heading != Point()) {
        heading = turned(heading, randomTurn(chances));
        for (int cells = 1; cells <= kLongestLeg; ++cells) {
            // This counts the blocked cell too. If the third cell is taken, the destination is the
            // second and this is 3.
            leg.lookedAhead = cells;
            const Point ahead = here + heading * static_cast<float>(cells);
            if (!checkPlaceEmpty(ahead)) break;
            leg.destination = ahead;
            if (randomPercent() > 60) break;
            if (cells == kLongestLeg) --leg.lookedAhead;
        }
    }
    // There is still no destination if it had no heading yet or the very first cell was taken.
    if (leg.destination != kNoCell) return leg;
    leg.destination = getRandomNearEmptyPlace(here);
    if (leg.destination != kNoCell) heading = leg.destination - here;
    return leg;
}

void WildMapObject::onStepStart(Point offset) {
    playAnimation("walk");
    setFlipX(offset.x > 0);
}
