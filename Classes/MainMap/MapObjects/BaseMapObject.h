#pragma once

#include "engine/node/ColorLayer.h"

class CellPlaceholder;

// Base of everything that stands on the map. It finds its record by the object id.
class BaseMapObject : public engine::ColorLayer {
public:
    int getObjectId() const { return objectId_; }
    void setObjectId(int id) { objectId_ = id; }

    // Null off the map.
    CellPlaceholder* getCellPlaceholder() const { return cell_; }
    void setCellPlaceholder(CellPlaceholder* cell) { cell_ = cell; }
    // Nothing is left of an object that nobody else keeps.
    virtual void removeFromMap();

private:
    int objectId_ = 0;
    CellPlaceholder* cell_ = nullptr;
};
