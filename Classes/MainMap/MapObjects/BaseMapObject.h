#pragma once

#include "engine/node/ColorLayer.h"

class CellPlaceholder;

// Base of everything that stands on the map.
class BaseMapObject : public engine::ColorLayer {
public:
    // Null off the map.
    CellPlaceholder* getCellPlaceholder() const { return cell_; }
    void setCellPlaceholder(CellPlaceholder* cell) { cell_ = cell; }

private:
    CellPlaceholder* cell_ = nullptr;
};
