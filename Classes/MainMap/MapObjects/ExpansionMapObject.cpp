/*
 * Shows a piece of land that can be bought, with grass and a border along its outline, and answers
 * a tap with a message or the purchase window. setData() comes first: it reads the outline, claims
 * the cells and works out the frame. Pictures are made only when the frame is first on screen,
 * hidden when it leaves, and made anew when day and night change. Grass belongs to this object,
 * but each border piece belongs to the cell of its edge, so borders_ is needed to find and remove
 * them.
 */
#include "Classes/MainMap/MapObjects/ExpansionMapObject.h"

#include "Classes/Benchmark/Benchmark.h"
#include "Classes/ExpandFarm/ExpandFarm.h"
#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/MainMap/MainMap.h"
#include "Classes/MainMap/MainMapModel.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/MainMap/MapMessageController/MapMessageController.h"
#include "Classes/UserController/UserController.h"
#include "EngineExtensions/Batch/Batch.h"
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"

#include <algorithm>
#include <set>

using engine::Point;
using Cell = ExpansionOutline::Cell;
using Edge = ExpansionOutline::Edge;

static constexpr int kAreaLayerId = 1;

namespace {

// One frame of a group, with its shift from the position that addLazyPicture() is given.
struct Picture {
    int number = 0; // in the name of its frame
    Point anchor;
    Point offset;
    int zOrder = 0;
};

}

static constexpr Picture kGrass{1, {0.48f, 0.51f}, {-0.4f, 1}, 10};
static constexpr Picture kMarker{2, {0.45f, 0.6f}, {-1, 37.75f}, 20};

static Picture getImageData(const Edge& edge) {
    // The pictures of a side follow each other, for the lengths 1, 2, 3 and 7.
    struct Pieces {
        int firstNumber;
        Point offset;
        std::vector<Point> anchors;
    };
    // Indexed by edge.kind, so the rows must keep the order of the kinds. A row with a single
    // anchor can serve only edges of length 1.
    static const Pieces byKind[] = {
        {2, {-0.05f, 12.75f}, {{0.5f, 0.5f}}},
        {5, {11.9f, 7.9f}, {{0.5f, 0.5f}, {0.27f, 0.61f}, {0.19f, 0.67f}, {0.08f, 0.81f}}},
        {1, {10.6f, 2.3f}, {{0.5f, 0.5f}}},
        {13, {14, -4.25f}, {{0.5f, 0.5f}, {0.71f, 0.6f}, {0.8f, 0.67f}, {0.9f, 0.81f}}},
        {3, {0.5f, -4.1f}, {{0.5f, 0.5f}}},
        {17, {-13.15f, -4.35f}, {{0.51f, 0.5f}, {0.28f, 0.6f}, {0.19f, 0.68f}, {0.09f, 0.81f}}},
        {4, {-10.25f, 2.25f}, {{0.5f, 0.5f}}},
        {9, {-10.1f, 9.15f}, {{0.5f, 0.5f}, {0.7f, 0.61f}, {0.78f, 0.68f}, {0.9f, 0.81f}}},
    };
    const Pieces& pieces = byKind[edge.kind];
    // Lengths 1, 2 and 3 give 0, 1 and 2, and anything longer gives 3. An edge of length 7 in the
    // second row takes picture 5 + 3 = 8 and the anchor {0.08, 0.81}.
    const int index = std::min(edge.length, 4) - 1;
    return {pieces.firstNumber + index, pieces.anchors[index], pieces.offset};
}

static Batch* addGroup(engine::Node* parent, const std::string& name, std::size_t capacity) {
    // Day and night have separate libraries, so a group made by day can't be switched and has to
    // be replaced.
    const std::string suffix = UserController::instance()->getIsNight() ? "_night" : "";
    Batch* const group =
        Batch::create(parent, "GraphicDump/" + name + suffix + "/lib", static_cast<int>(capacity));
    if (group) group->setAllowToDestroyLazySpites(Benchmark::instance()->isLowMemoryDevice());
    return group;
}

static void addLazyPicture(Batch& group, const Picture& picture, Point position) {
    LazySprite* const sprite =
        group.addLazySprite(formatString("img_%d.png", picture.number), picture.zOrder);
    if (!sprite) return;
    sprite->setAnchorPoint(picture.anchor);
    sprite->setPosition(position + picture.offset);
}

static void enableAllLazySpritesForBatch(Batch& group, bool show) {
    for (const auto& sprite : group.getLazySprites()) sprite->setVisible(show);
    group.setVisible(show);
}

// Null outside the grid.
static CellPlaceholder* holderOf(Cell cell) {
    return MainMapModel::instance()->getPlaceholderAtPos(cell.x, cell.y);
}

static Point offsetBetween(Cell from, Cell to) {
    // Relies on positions growing evenly with x and y, so that the position of the difference is
    // the distance between the cells.
    return MainMapModel::getPositionOfPlaceholder(to.x - from.x, to.y - from.y);
}

static int withinGrid(const NQ::NQAmfCpp& place) {
    // A corner beyond the grid is moved to its edge, so every corner is a real cell.
    return std::clamp(place.intValue(), MainMapModel::kFirstCell, MainMapModel::kLastCell);
}

static ExpansionOutline readOutline(const NQ::NQAmfCpp& polygon) {
    std::vector<Cell> vertices;
    for (int i = 0; i < polygon.size(); ++i) {
        vertices.push_back({withinGrid(polygon[i].at("x")), withinGrid(polygon[i].at("y"))});
    }
    return ExpansionOutline(vertices);
}

// Around the diamonds of all its cells, seen from the anchor cell.
static engine::Rect frameOf(const ExpansionOutline& outline) {
    // On screen the lowest x and y lie furthest left and the highest furthest right, with the
    // lowest point at the highest x and lowest y. Half a cell, 30 by 15, is added on each side.
    const Cell min = outline.getMin();
    const Cell max = outline.getMax();
    const Cell anchor = outline.getAnchor();
    const float left = offsetBetween(anchor, min).x - 30;
    const float bottom = offsetBetween(anchor, {max.x, min.y}).y - 15;
    const float width = offsetBetween(anchor, max).x + 30 - left;
    const float height = offsetBetween(anchor, {min.x, max.y}).y + 15 - bottom;
    // The first two values are the middle of the frame, not its corner. A single cell has left
    // -30, bottom -15, width 60 and height 30, which gives {0, 0, 60, 30}.
    return {left + std::floor(width / 2), bottom + std::floor(height / 2), width, height};
}

ExpansionMapObject::ExpansionMapObject() = default;

ExpansionMapObject::~ExpansionMapObject() { removePictures(); }

void ExpansionMapObject::setData(const NQ::NQAmfCpp& data) {
    levelMin_ = data.at("levelMin").intValue();
    forEachById(data.at("resources"),
                [this](int id, const NQ::NQAmfCpp& count) { resources_[id] = count.intValue(); });
    createPolygon(data.at("polygon"));
    // Has to follow createPolygon(), which sets the frame and puts the object on its anchor cell.
    updateSelfRect();
}

void ExpansionMapObject::createPolygon(const NQ::NQAmfCpp& polygon) {
    outline_ = readOutline(polygon);
    visibleFrame_ = frameOf(outline_);
    takeCells();
    for (const Edge& edge : outline_.getEdges()) {
        // An upper side of length 3 raises its cell by 2, to the order of the last cell along it.
        CellPlaceholder* const holder = holderOf(edge.cell);
        // The upper sides are drawn with the last cell that they cover.
        if (holder && (edge.kind == ExpansionOutline::UpperRight || edge.kind == ExpansionOutline::UpperLeft))
            holder->setZOrder(MainMapModel::zOrderOf(edge.cell.x, edge.cell.y) + edge.length - 1);
    }
}

// Only the anchor cell holds the object itself. The others are linked to it, so each cell of the
// land leads to the same object.
void ExpansionMapObject::takeCells() {
    for (const Cell cell : outline_.getCells()) {
        CellPlaceholder* const holder = holderOf(cell);
        if (!holder) continue;
        if (cell == outline_.getAnchor())
            holder->addMapObject(this);
        else
            holder->setLinkedMapObject(this);
        holder->setLayerId(kAreaLayerId);
    }
}

void ExpansionMapObject::addGrass() {
    const std::set<Cell>& cells = outline_.getCells();
    grass_ = addGroup(this, "expansion_1x1", cells.size());
    if (!grass_) return;
    const Cell anchor = outline_.getAnchor();
    // With the anchor at (10, 20) the marker goes to (13, 18), or to the anchor if the land has no
    // such cell.
    const Cell inward{anchor.x + 3, anchor.y - 2};
    const Cell marked = cells.contains(inward) ? inward : anchor;
    for (const Cell cell : cells) {
        addLazyPicture(*grass_, cell == marked ? kMarker : kGrass, offsetBetween(anchor, cell));
    }
}

void ExpansionMapObject::addEdge(const Edge& edge) {
    CellPlaceholder* const holder = holderOf(edge.cell);
    Batch* const group = holder ? addGroup(holder, "border_1x1", 1) : nullptr;
    if (!group) return;
    addLazyPicture(*group, getImageData(edge), {});
    group->setPosition({0, 15});
    // Kept because the group is a child of the cell and would outlive this object there.
    borders_.emplace_back(group);
    // What stands there stays above it.
    for (const engine::Ref<BaseMapObject>& object : holder->getCopyOfAllPlaceholderObjects())
        if (!object->isLand()) holder->reorderChild(object.get(), object->getZOrder());
}

void ExpansionMapObject::showExpansion() {
    // Has to be set before anything is drawn, since drawBranch() skips land that is bought.
    isBought_ = false;
    setIsPlaceholderOwner(true);
    showPictures(screenRect.intersects(getSelfRect()));
}

void ExpansionMapObject::hideExpansion() {
    isBought_ = true;
    setIsPlaceholderOwner(false);
    showPictures(false);
}

void ExpansionMapObject::removePictures() {
    for (const auto& border : std::exchange(borders_, {})) border->removeFromParent();
    if (grass_) std::exchange(grass_, nullptr)->removeFromParent();
    // Without this showPictures(true) would take the removed pictures for shown and return early.
    arePicturesShown_ = false;
}

void ExpansionMapObject::showPictures(bool show) {
    const bool isNight = UserController::instance()->getIsNight();
    // Must come before the comparison below. If night falls while the land is on screen, removal
    // resets arePicturesShown_ to false, so the same call goes on and builds the night pictures.
    if (std::exchange(areThoseOfNight_, isNight) != isNight) removePictures();
    if (show == arePicturesShown_) return;
    arePicturesShown_ = show;
    // Land that he owns or never sees has no pictures.
    if (show && borders_.empty()) {
        // Devices with little memory get the border alone, so grass_ may stay null.
        if (!Benchmark::instance()->isLowMemoryDevice()) addGrass();
        for (const Edge& edge : outline_.getEdges()) addEdge(edge);
    }
    // Off screen the pictures are only hidden, so coming back into view costs no rebuilding.
    for (const auto& border : borders_) enableAllLazySpritesForBatch(*border, show);
    if (grass_) enableAllLazySpritesForBatch(*grass_, show);
}

void ExpansionMapObject::drawBranch() {
    if (isBought_) return;
    showPictures(screenRect.intersects(getSelfRect()));
    BaseMapObject::drawBranch();
}

bool ExpansionMapObject::isForSale() const {
    return !isBought_ && UserController::instance()->getLevel() >= levelMin_;
}

Point ExpansionMapObject::getMiddleCell() const {
    const Cell min = outline_.getMin();
    const Cell max = outline_.getMax();
    // May fall between two cells: corners (4, 10) and (9, 14) give (6.5, 12).
    return Point(min.x + max.x, min.y + max.y) / 2;
}

void ExpansionMapObject::onClick(engine::Touch* touch) {
    if (UserController::instance()->getLevel() < levelMin_) {
        // Its own cell may lie beyond the screen.
        const CellPlaceholder* const cell =
            touch ? MainMap::instance()->getCellAtScreenPos(touch->getLocation()) : getCellPlaceholder();
        return MapMessageController::instance()->showOneInTime(phrase("expansion_need_level", levelMin_),
                                                               cell, MessageExpansion, true);
    }
    ExpandFarm* const window = ExpandFarm::instance();
    // The window is a shared instance, so it is filled with this land's id and price before it is
    // shown.
    window->initExpandFarm(getObjectId(), resources_);
    WindowManager::instance()->addWindow(window);
}

// The cell is ignored, because setData() has already claimed all cells. Only the entry in the
// container is left to make.
bool ExpansionMapObject::placeWholeObjectAtPlaceholder(CellPlaceholder*) {
    MapController::instance()->addObjectInContainer(this);
    return true;
}

void ExpansionMapObject::removeFromMap() {
    // The cells may give up the last reference to this object while the loop still reads outline_.
    const engine::Ref<ExpansionMapObject> hold(this);
    showPictures(false);
    for (const Cell cell : outline_.getCells()) {
        // Goes through every cell of the outline, so that neither the anchor nor a linked cell
        // still points here.
        if (CellPlaceholder* const holder = holderOf(cell)) holder->removeMapObject(this);
    }
    MapController::instance()->removeObjectFromContainer(this);
}
