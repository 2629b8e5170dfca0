/*
 * Walks objects over the map cell by cell and keeps them out of each other's way. move() sets the
 * destination, and makeStep has tryGetNextStepPoint choose stepTarget_, then lets processMove set
 * the picture in motion. A walk ends in moveComplete, which also runs the callback left by
 * followObject. The shared list of instances lets a walker see which cells the others stand on or
 * are heading for.
 */
#include "Classes/MainMap/MapObjects/RoamingMapObject.h"

#include "Classes/GameData/MapObjectData.h"
#include "Classes/MainMap/MainMap.h"
#include "Classes/MainMap/MainMapModel.h"
#include "NQ/ErrorReport.h"
#include "NQ/NQDefine.h"
#include "NQ/Random.h"

#include <algorithm>
#include <optional>

using engine::Point;

// The steps to the neighbouring cells. Of two that are equally good, this order decides.
static constexpr Point kDirections[] = {{-1, -1}, {-1, 0}, {-1, 1}, {0, -1}, {0, 1}, {1, -1}, {1, 0}, {1, 1}};

// The fraction is cut off, so a diagonal neighbour at 1.41 counts as 1 cell away, just like a
// straight one.
static int wholeCellsBetween(Point from, Point to) { return static_cast<int>(from.distance(to)); }

RoamingMapObject::RoamingMapObject() {
    // Walkers do not own the cell they are on, which is why isPlaceEmpty has to ask the walkers
    // themselves.
    setIsPlaceholderOwner(false);
    instances.push_back(this);
}

RoamingMapObject::~RoamingMapObject() { std::erase(instances, this); }

// --- Who stands where ---

CellPlaceholder* RoamingMapObject::getPlaceholderAt(Point cell) {
    return MainMapModel::instance()->getPlaceholderAtPos(static_cast<int>(cell.x), static_cast<int>(cell.y));
}

// A walker claims two cells during a step, the one in its record and the one it is going to, so
// that two walkers do not choose the same target. The test for kNoCell keeps an unset target from
// matching.
bool RoamingMapObject::isIntersects(Point cell) const {
    const auto record = getObjectData();
    return record && (cell == record->getPosition() || (cell == stepTarget_ && cell != kNoCell));
}

bool RoamingMapObject::isPlaceEmpty(Point cell) {
    return std::ranges::none_of(
        instances, [cell](const RoamingMapObject* walker) { return walker->isIntersects(cell); });
}

bool RoamingMapObject::checkPlaceEmpty(Point cell) const {
    return isPlaceAvailable(cell) && isPlaceEmpty(cell);
}

bool RoamingMapObject::isPointInArea(Point point, Point origin, int width, int height) {
    // Rows count downwards from the origin. With origin (0, 9) and a height of 10, y = 9 is row 0
    // and y = 0 is row 9, while y = -1 falls outside.
    const Point inside{point.x - origin.x, origin.y - point.y};
    return inside.x >= 0 && inside.x < static_cast<float>(width) && inside.y >= 0 &&
           inside.y < static_cast<float>(height);
}

bool RoamingMapObject::isOnFarm(Point cell) {
    return isPointInArea(cell, {0, static_cast<float>(mapHeight - 1)}, mapWidth, mapHeight);
}

Point RoamingMapObject::getRandomNearEmptyPlace(Point cell) const {
    std::vector<Point> places;
    for (const Point direction : kDirections) {
        const Point place = cell + direction * static_cast<float>(getSearchDistance());
        if (isOnFarm(place) && checkPlaceEmpty(place)) places.push_back(place);
    }
    // The caller must be ready for kNoCell, which means that no neighbour is free.
    return places.empty() ? kNoCell : randomElement(places);
}

// --- Walking ---

void RoamingMapObject::move(Point destination) {
    destination_ = destination;
    const auto record = getObjectData();
    if (!record) return;
    leftCell_ = record->getPosition();
    path_.clear();
    leftCell_ == destination_ ? moveComplete(true) : makeStep();
}

void RoamingMapObject::makeStep() {
    const auto record = getObjectData();
    if (!record) return reportError("getObjectData() == NULL");
    if (record->getPosition() == destination_) return moveComplete(true);
    // The second try ignores whether cells are taken, so a walker that is hemmed in can still get
    // out.
    const bool found = tryGetNextStepPoint(false) || tryGetNextStepPoint(true);
    // On the first step leftCell_ is the cell it stands on, so a choice to stay put ends the walk
    // as failed.
    if (!found || stepTarget_ == leftCell_) return moveComplete(false);

    leftCell_ = record->getPosition();
    const CellPlaceholder* const target = getPlaceholderAt(stepTarget_);
    if (!target || !getCellPlaceholder()) return;
    // Measured from where the picture really stands, including its shift within the cell, so that
    // such a shift does not carry over into the next step.
    const Point offset = target->getPosition() - (getCellPlaceholder()->getPosition() + getPosition());
    path_.push_back(leftCell_);
    onStepStart(offset);
    processMove(offset);
}

bool RoamingMapObject::isInPath(Point cell) const { return std::ranges::find(path_, cell) != path_.end(); }

bool RoamingMapObject::tryGetNextStepPoint(bool relaxed) {
    const auto record = getObjectData();
    if (!record) return false;
    const Point here = record->getPosition();
    if (wholeCellsBetween(here, destination_) <= getSearchDistance()) {
        // The walk is one step from its end. If the destination is taken, the walker stays where
        // it is.
        stepTarget_ = checkPlaceEmpty(destination_) ? destination_ : here;
        return true;
    }

    // Standing on a cell of the path again means that it walks in circles. From then on every cell
    // already visited is barred, not just the last one.
    const bool hasComeBack = isInPath(here);
    std::optional<Point> best;
    int bestScore = 0;
    for (const Point direction : kDirections) {
        const Point cell = here + direction * static_cast<float>(getSearchDistance());
        if (cell == leftCell_ || std::min(cell.x, cell.y) < MainMapModel::kFirstCell) continue;
        if (!relaxed && !checkPlaceEmpty(cell)) {
            if (cell == destination_) return false;
            continue;
        }
        const bool isDiagonal = direction.x != 0 && direction.y != 0;
        const int score = wholeCellsBetween(cell, destination_);
        // The nearest cell wins, and a straight step beats an equal diagonal one. From (5, 5) to
        // (9, 5) with a search distance of 1, (6, 4), (6, 5) and (6, 6) all score 3: the first is
        // replaced by the straight second, and the third is passed over.
        if (best && (score > bestScore || (score == bestScore && isDiagonal))) continue;
        // It does not squeeze between two taken cells.
        if (isDiagonal && !relaxed && !checkPlaceEmpty({cell.x, here.y}) &&
            !checkPlaceEmpty({here.x, cell.y}))
            continue;
        if (hasComeBack && isInPath(cell)) continue;
        best = cell;
        bestScore = score;
    }
    stepTarget_ = best.value_or(here);
    return best.has_value();
}

void RoamingMapObject::processMove(Point offset) {
    const float duration = moveToPoint(offset, getMoveSpeed());
    if (duration == 0) return moveComplete(true);
    // The map slides the opposite way in the same time, so the followed walker keeps its place on
    // the screen.
    if (following_) MainMap::instance()->moveMapToDistance(offset * -1, duration, {}, false);
}

void RoamingMapObject::moveComplete(bool) {
    // A step of no length is still under way, and would end the walk a second time.
    finishMoving();
    following_ = false;
    // The callback is cleared before it is called, because it may start another followed walk,
    // whose own callback must not be wiped out.
    if (const BoundCallPtr completion = std::exchange(completion_, nullptr)) completion->call();
}

// Call it before move(): a walker already at its destination completes inside move(), and a
// callback set afterwards would miss that.
void RoamingMapObject::followObject(const BoundCallPtr& callback) {
    following_ = true;
    completion_ = callback;
    if (!getCellPlaceholder()) return;
    MainMap& map = *MainMap::instance();
    const Point onScreen = map.toWorld(getCellPlaceholder()->getPosition());
    // Screen distance is turned into map distance: 200 points off centre at a scale of 2 is a
    // shift of 100.
    map.moveMapToDistance((NQDefine::getScreenCenter() - onScreen) / map.getMapScale(), 0);
}
