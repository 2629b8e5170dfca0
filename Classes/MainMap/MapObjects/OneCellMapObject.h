#pragma once

#include "Classes/MainMap/MapObjects/AnimatedMapObject.h"

// Base of what the client puts on a single cell for a while. Its record has no footprint, and it leaves no
// mark on the cell.
class OneCellMapObject : public AnimatedMapObject {
public:
    // Gives it a local record of that kind, places it and starts it.
    void settleAt(int x, int y, const std::string& kind);

    bool placeWholeObjectAtPlaceholder(CellPlaceholder* cell) override { return placeOnCell(cell); }
    void removeFromMap() override { leaveCell(); }
};
