/*
 * Builds the railway crossing from animated pieces on neighbouring cells and moves its barriers.
 * open() and close() play a movement once; its end sets the flag in CrossingController and starts
 * the looping picture of the barriers at rest. The flag therefore changes only after the movement.
 * pieces_ holds the references and barriers_ plain pointers to some of the same objects, so both
 * are emptied together.
 */
#include "Classes/MainMap/MapObjects/CrossingMapObject.h"

#include "Classes/GameData/MapObjectData.h"
#include "Classes/MainMap/MainMapModel.h"
#include "Classes/MainMap/MapObjects/CrossingController.h"
#include "Classes/MainMap/MapObjects/MapSkeleton.h"
#include "Classes/MainMap/MapObjects/RoadMapObject.h"

#include <utility>

static constexpr const char* kUp = "phase_1";
static constexpr const char* kLowering = "phase_2";
static constexpr const char* kDown = "phase_3";
static constexpr const char* kRaising = "phase_4";

// Around all four pieces, the barriers up or down, from the crossing's own cell.
static const engine::Rect kReach{-240, -240, 560, 420};

CrossingMapObject* CrossingMapObject::create(const std::string& name) {
    return createMapObject<CrossingMapObject>(name);
}

CrossingMapObject::~CrossingMapObject() { removePieces(); }

bool CrossingMapObject::placeWholeObjectAtPlaceholder(CellPlaceholder* cell) {
    if (!AnimatedMapObject::placeWholeObjectAtPlaceholder(cell)) return false;
    const auto record = getObjectData();
    const int x = record->x;
    const int y = record->y;
    RoadMapObject::markCells(*record);

    // A second placing must not leave the pieces of the first on their old cells.
    removePieces();
    // For a record at (20, 30) the barriers stand at (20, 24) and (27, 30), the columns at (21,
    // 30) and (27, 24).
    barriers_ = {addPiece("shlakbaum_01_2x2", kUp, x, y - 6), addPiece("shlakbaum_02_2x1", kUp, x + 7, y)};
    // addPiece() gives null for a missing cell or skeleton, and playBarriers() uses each entry
    // unchecked.
    std::erase(barriers_, nullptr);
    addPiece("column_01_1x1", "default", x + 1, y);
    addPiece("column_02_1x1", "default", x + 7, y - 6);
    CrossingController::instance()->setIsOpened(true);
    CrossingController::instance()->releaseCross();
    return true;
}

SkeletAnimation* CrossingMapObject::addPiece(const std::string& name, const std::string& animation, int x,
                                             int y) {
    CellPlaceholder* const cell = MainMapModel::instance()->getPlaceholderAtPos(x, y);
    SkeletAnimation* const piece = cell ? MapSkeleton::create(name) : nullptr;
    if (!piece) return nullptr;
    piece->playAnimation(animation, false);
    // Hidden until drawBranch() finds the crossing on screen.
    piece->setVisible(false);
    cell->addChild(piece);
    pieces_.emplace_back(piece);
    return piece;
}

void CrossingMapObject::removePieces() {
    barriers_.clear();
    for (const auto& piece : std::exchange(pieces_, {})) piece->removeFromParent();
}

void CrossingMapObject::removeFromMap() {
    // The pieces are children of other cells and have to be taken off one by one.
    removePieces();
    AnimatedMapObject::removeFromMap();
}

void CrossingMapObject::start() {
    CrossingController::instance()->releaseCross();
    onOpened();
}

void CrossingMapObject::updateSelfRect() {
    if (const CellPlaceholder* const cell = getCellPlaceholder())
        setSelfRect({cell->getPosition() + kReach.origin, kReach.size});
}

void CrossingMapObject::drawBranch() {
    AnimatedMapObject::drawBranch();
    for (const auto& piece : pieces_) piece->setVisible(getIsOnScreen());
}

void CrossingMapObject::open() { playBarriers(kRaising, &CrossingMapObject::onOpened); }

void CrossingMapObject::close() { playBarriers(kLowering, &CrossingMapObject::onClosed); }

void CrossingMapObject::onOpened() {
    CrossingController::instance()->setIsOpened(true);
    playBarriers(kUp);
}

void CrossingMapObject::onClosed() {
    CrossingController::instance()->setIsOpened(false);
    playBarriers(kDown);
}

void CrossingMapObject::playBarriers(const std::string& animation, void (CrossingMapObject::*atEnd)()) {
    for (SkeletAnimation* const barrier : barriers_) {
        // Only the last barrier carries the call, so two barriers still report one end.
        const bool tellsEnd = atEnd && barrier == barriers_.back();
        barrier->playAnimation(animation, atEnd != nullptr,
                               tellsEnd ? BoundCallCreator::create(this, atEnd) : BoundCallPtr());
    }
}
