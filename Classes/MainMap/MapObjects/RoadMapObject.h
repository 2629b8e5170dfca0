#pragma once

#include "Classes/MainMap/MapObjects/AnimatedMapObject.h"

// A piece of road. Its picture lies in the map's road layer, below all that stands or walks on it.
class RoadMapObject : public AnimatedMapObject {
public:
    // The mark of the cells on which visitors may walk.
    static constexpr int kLayerId = -100;

    // Never null: a road without a picture still marks its cells.
    static RoadMapObject* create(const std::string& animationName);
    // Makes the footprint a road.
    static void markCells(const MapObjectDataBase& record);

    void start() override {}
    void setColor(engine::Color) override {}
    bool placeWholeObjectAtPlaceholder(CellPlaceholder* cell) override;
    void removeFromMap() override;
    void drawBranch() override;

private:
    void moveToRoadLayer(const MapObjectDataBase& record);
    void showPictureIfInView();
};
