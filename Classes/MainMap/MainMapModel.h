#pragma once

#include "Classes/MainMap/CellPlaceholder/CellPlaceholder.h"

#include <array>

// The cells by row and column, from 0.
class CellPlaceholderArray {
public:
    static constexpr int kRows = 117;
    static constexpr int kColumns = 150;

    static bool contains(int row, int column) {
        return row >= 0 && row < kRows && column >= 0 && column < kColumns;
    }
    // Outside the array nothing is stored, and null is found.
    void set(int row, int column, CellPlaceholder* cell);
    CellPlaceholder* get(int row, int column) const;

private:
    std::array<engine::Ref<CellPlaceholder>, kRows * kColumns> cells_;
};

// The grid of the farm. A cell is a diamond 60 wide and 30 high; x runs to the lower right of the screen and
// y to the upper right.
class MainMapModel {
public:
    // Both x and y count the cells from here.
    static constexpr int kFirstCell = -15;
    static constexpr int kLastCell = 101;

    static MainMapModel* instance();
    virtual ~MainMapModel() = default;

    // Made and put on the map at the first request, which decides on its kind. Null outside the grid.
    CellPlaceholder* getPlaceholderAtPos(int x, int y, bool fixedZOrder = false);
    // Only stores it.
    void setPlaceholderAtPos(CellPlaceholder* cell, int x, int y);
    // Makes no cell. False outside the grid.
    bool isPlaceholderEmptyAtPos(int x, int y) const;

    // The middle of a cell in the map layer; also the offset of so many cells.
    static engine::Point getPositionOfPlaceholder(int x, int y) {
        return positionOf({static_cast<float>(x), static_cast<float>(y)});
    }
    static engine::Point positionOf(engine::Point cell) {
        return {30 * (cell.x + cell.y), 15 * (cell.y - cell.x)};
    }
    // Cells that are lower on the screen are drawn later.
    static int zOrderOf(int x, int y) { return x - y + 300; }

private:
    CellPlaceholderArray cells_;
};
