/*
 * Sets up the farm's layer, draws only what is near the screen, and converts between cells, points
 * of the layer and points of the screen. Drawing uses a list of children gathered for an area
 * wider than the screen; the list serves until the screen leaves that area or a change resets
 * nearbyArea_. The conversions share one layout: cell (x, y) has its point at (30(x + y), 15(y -
 * x)), in the middle of a diamond 60 wide and 30 high.
 */
#include "Classes/MainMap/MainMap.h"

#include "Classes/MainMap/MainMapModel.h"
#include "Classes/MainMap/MapObjects/BaseMapObject.h"
#include "Classes/MainMap/MapScenery.h"
#include "Classes/SkeletAnimation/SkeletAnimation.h"
#include "Classes/UserController/UserController.h"
#include "EngineExtensions/Layout/Widgets.h"
#include "NQ/ErrorReport.h"
#include "NQ/NQDefine.h"

#include <numbers>

using engine::Node;
using engine::Point;
using engine::Rect;

static constexpr Point kMiddleOfFarm{28, 16};
// How far the view can move before the cells near it are gathered again.
static constexpr float kNearbyMargin = 240;

// Its axes are the steps from one cell to the next.
static Node* makeTouchGrid() {
    // Only the step along y is measured; the rotations lay the x axis as its mirror image, sloping
    // down. A step of (30, 15) would give a slope of about 26.6 degrees and a scale of about 33.5.
    const Point step = MainMapModel::getPositionOfPlaceholder(0, 1);
    const float slope = std::atan(step.y / step.x) * 180 / std::numbers::pi_v<float>;
    Node* const grid = Node::create();
    grid->setVisible(false);
    grid->setScale(step.length());
    grid->setRotationX(90 - slope);
    grid->setRotationY(slope);
    return grid;
}

// Keeps the pictures of the drops loaded.
static void preloadRain(Node& map) {
    SkeletAnimation* const rain =
        SkeletAnimation::checkName("rain") ? SkeletAnimation::create("rain") : nullptr;
    if (!rain) return;
    rain->playAnimation("rain_drop_1", false);
    rain->setVisible(false);
    map.addChild(rain);
}

MainMap::MainMap() {
    scenery_ = std::make_unique<MapScenery>(*this);
    preloadRain(*this);
    setPosition(getPosOfCell(kMiddleOfFarm.x, kMiddleOfFarm.y));
    // These are positions of the layer, not places in it, so they have the opposite sign to the
    // cells' own points.
    setGameFieldBounds({getPosOfCell(5, 0).x, getPosOfCell(102, 7).y},
                       {getPosOfCell(78, 135).x, getPosOfCell(0, 116).y});
    roadLayer_ = addTo(this, Node::create(), at(0, 0));
    touchGrid_ = addTo(this, makeTouchGrid(), at(0, 0));
    rainHolder_ = addTo(this, engine::autoreleased(new CellPlaceholder),
                        at(MainMapModel::positionOf(kMiddleOfFarm)).z(CellPlaceholder::kAboveAll));
}

MainMap::~MainMap() { resetInstance(); }

void MainMap::createStaticBack() {
    scenery_->rebuild(UserController::instance()->getIsNight());
    setTilesBatch(scenery_->getTilesBatch());
    updateViewportRectStat();
}

void MainMap::showMiddleOfFarm() {
    cancelMoving();
    setPosition(getPosOfCell(kMiddleOfFarm.x, kMiddleOfFarm.y));
    updateViewportRectStat();
}

void MainMap::updateViewportRectStat() {
    // Has to come first: the scenery is shown for the rectangle that this brings up to date.
    MainMapLayer::updateViewportRectStat();
    scenery_->show(getViewportRectStat());
}

void MainMap::zoomChanged() {
    for (CellPlaceholder* const cell : messageCells_) cell->setScale(1 / getMapScale());
}

// --- Drawing ---

static Rect widened(const Rect& rect, float margin) {
    return {rect.origin - Point{margin, margin},
            {rect.size.width + 2 * margin, rect.size.height + 2 * margin}};
}

static bool encloses(const Rect& outer, const Rect& inner) {
    return outer.contains(inner.origin) && outer.contains({inner.maxX(), inner.maxY()});
}

void MainMap::drawBranch() {
    for (const engine::Ref<Node>& child : getNearbyChildren()) {
        // The list holds references, so a child taken off the map lives on in it and must be kept
        // from being drawn.
        if (child->isVisible() && child->getParent() == this) child->drawBranch();
    }
}

const std::vector<engine::Ref<Node>>& MainMap::getNearbyChildren() {
    // With the screen from 0 to 1000 the area runs from -240 to 1240: a scroll of 200 uses the
    // same list, one of 250 gathers anew.
    if (!nearbyArea_ || !encloses(*nearbyArea_, BaseMapObject::screenRect)) gatherNearbyChildren();
    return nearbyChildren_;
}

void MainMap::gatherNearbyChildren() {
    nearbyArea_ = widened(BaseMapObject::screenRect, kNearbyMargin);
    nearbyChildren_.clear();
    std::vector<engine::Ref<CellPlaceholder>> leftBehind;
    for (const engine::Ref<Node>& child : getChildren()) {
        // A hidden child that has children stays a candidate, as drawBranch checks visibility anew
        // each time.
        if (child->getChildren().empty() && !child->isVisible()) continue;
        auto* const cell = dynamic_cast<CellPlaceholder*>(child.get());
        if (!cell || cell->showsAnythingIn(*nearbyArea_)) {
            nearbyChildren_.push_back(child);
        } else if (cell->isVisible() && !cell->isLeftUndrawn()) {
            leftBehind.emplace_back(cell);
        }
    }
    // Told only after the loop, so that what the cells do then can't disturb the pass over the
    // children.
    for (const engine::Ref<CellPlaceholder>& cell : leftBehind) cell->leaveUndrawn();
}

void MainMap::shownRectChanged(const Rect& from, const Rect& to) {
    // Only an entry from outside matters: what was inside is listed already, and what leaves does
    // no harm in the list.
    if (nearbyArea_ && to.intersects(*nearbyArea_) && !from.intersects(*nearbyArea_)) nearbyArea_.reset();
}

// --- Coordinates ---

Point MainMap::getPosOfCell(float x, float y) { return -MainMapModel::positionOf({x, y}); }

CellPlaceholder* MainMap::getCellAtPos(Point point) const {
    // Solves the layout for x and then y: (240, 30) gives (8 - 2) / 2 = 3 and (30 + 45) / 15 = 5.
    const float x = std::trunc((point.x / 30 - point.y / 15) / 2);
    const float y = (point.y + 15 * x) / 15;
    return MainMapModel::instance()->getPlaceholderAtPos(static_cast<int>(x), static_cast<int>(y));
}

CellPlaceholder* MainMap::getCellAtScreenPos(Point point) const {
    const Point cell = touchGrid_->toLocalFromAnchor(point);
    // Whole numbers are the middles of cells, hence the rounding. The floor takes -0.7 to -1,
    // where a bare cast would give 0 and pull touches from outside into the grid.
    const auto nearest = [](float value) { return static_cast<int>(std::floor(value + 0.5f)); };
    return MainMapModel::instance()->getPlaceholderAtPos(nearest(cell.x), nearest(cell.y));
}

Point MainMap::getCellMapCoords(const BaseMapObject* object) const {
    return object ? getRelativeCellMapCoords(object, object->getPosition()) : Point();
}

Point MainMap::getRelativeCellMapCoords(const BaseMapObject* object, Point offset) const {
    if (!object) return {};
    const CellPlaceholder* const cell = object->getCellPlaceholder();
    if (!cell) {
        reportErrorAt(kPath, 408, "getRelativeCellMapCoords",
                      "Can't get cell placeholder from object id " + std::to_string(object->getObjectId()));
        return {};
    }
    // Cuts the layer into boxes of 60 by 30 with a cell's point at each lower left corner, then
    // corrects by the rest. The point (280, 50) is in column 4, row 1, so at cell (3, 5); the rest
    // (40, 20) adds (0, 1) and gives (3, 6).
    const Point point = cell->getPosition() + offset;
    const float column = std::floor(point.x / 60);
    const float row = std::floor(point.y / 30);
    return Point{column - row, column + row} +
           getDeltaCellFromOffset(point.x - 60 * column, point.y - 30 * row);
}

// Finds which edge of the diamond the line from its middle to the offset crosses, and gives the
// step to the neighbour there; (10, 5) crosses none and stays. Offsets along an axis come first,
// because they leave through a corner, where two edges meet, and lead to the cell diagonally
// beyond.
Point MainMap::getDeltaCellFromOffset(float dx, float dy) {
    if (dx == 0) return dy > 15 ? Point{-1, 1} : dy < -15 ? Point{1, -1} : Point();
    if (dy == 0) return dx > 30 ? Point{1, 1} : dx < -30 ? Point{-1, -1} : Point();
    const auto crosses = [=](Point from, Point to) {
        return engine::segmentsIntersect({}, {dx, dy}, from, to);
    };
    if (crosses({0, 15}, {30, 0})) return {0, 1};
    if (crosses({0, -15}, {30, 0})) return {1, 0};
    if (crosses({0, -15}, {-30, 0})) return {0, -1};
    if (crosses({0, 15}, {-30, 0})) return {-1, 0};
    return {};
}

Point MainMap::getScreenCoordsOfObject(const BaseMapObject* object) const {
    const CellPlaceholder* const cell = object ? object->getCellPlaceholder() : nullptr;
    // An object's position is relative to its cell, so the cell has to convert it.
    return cell ? cell->toWorld(object->getPosition()) : Point();
}

Point MainMap::getScreenCoordsOfNodeInWindow(const Node* node) const {
    return node ? node->anchoredToWorld({}) - NQDefine::getScreenCenter() : Point();
}
