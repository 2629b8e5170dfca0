/*
 * Farm cells are made on demand and kept in one flat array. Callers use grid coordinates that
 * start at kFirstCell, and these are shifted to start at 0 before they reach the array. A cell
 * that is asked for the first time is stored, placed and added to MainMap, so MainMap::instance()
 * must be usable by then.
 */
#include "Classes/MainMap/MainMapModel.h"

#include "Classes/MainMap/MainMap.h"

using engine::Ref;

static std::size_t indexOf(int row, int column) {
    // Cell (-15, -14) is row 0, column 1 and has index 1; cell (-14, -15) has index 150.
    return static_cast<std::size_t>(row * CellPlaceholderArray::kColumns + column);
}

void CellPlaceholderArray::set(int row, int column, CellPlaceholder* cell) {
    if (contains(row, column)) cells_[indexOf(row, column)] = cell;
}

CellPlaceholder* CellPlaceholderArray::get(int row, int column) const {
    return contains(row, column) ? cells_[indexOf(row, column)].get() : nullptr;
}

static bool isInGrid(int coordinate) {
    return coordinate >= MainMapModel::kFirstCell && coordinate <= MainMapModel::kLastCell;
}

static Ref<CellPlaceholder> makeCell(bool fixedZOrder) {
    if (fixedZOrder) return engine::makeRef<CellPlaceholderWithCustomZOrder>();
    return engine::makeRef<CellPlaceholder>();
}

MainMapModel* MainMapModel::instance() {
    static auto* const model = new MainMapModel;
    return model;
}

CellPlaceholder* MainMapModel::getPlaceholderAtPos(int x, int y, bool fixedZOrder) {
    if (!isInGrid(x) || !isInGrid(y)) return nullptr;
    if (CellPlaceholder* const known = cells_.get(x - kFirstCell, y - kFirstCell)) return known;
    const Ref<CellPlaceholder> cell = makeCell(fixedZOrder);
    setPlaceholderAtPos(cell.get(), x, y);
    cell->setX(x);
    cell->setY(y);
    // Cell (2, 1) lands at (90, -15) with z-order 301, in front of cell (1, 1) with 300.
    cell->setPosition(getPositionOfPlaceholder(x, y));
    MainMap::instance()->addChild(cell.get(), zOrderOf(x, y));
    return cell.get();
}

void MainMapModel::setPlaceholderAtPos(CellPlaceholder* cell, int x, int y) {
    cells_.set(x - kFirstCell, y - kFirstCell, cell);
}

bool MainMapModel::isPlaceholderEmptyAtPos(int x, int y) const {
    if (!CellPlaceholderArray::contains(x - kFirstCell, y - kFirstCell)) return false;
    const CellPlaceholder* const cell = cells_.get(x - kFirstCell, y - kFirstCell);
    // A cell that was never made has nothing on it, so it counts as empty.
    return !cell || cell->isCellEmpty();
}
