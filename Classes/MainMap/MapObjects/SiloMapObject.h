#pragma once

#include "Classes/MainMap/MapObjects/StorageMapObject.h"
#include "NQ/NQSingleton.h"

namespace engine {
class Sprite;
}

// Its gauge is a column of grain, cut off at the height of the fill.
class SiloMapObject : public NQSingleton<SiloMapObject>, public StorageMapObject {
public:
    // The stage is 1 to 4.
    static SiloMapObject* create(const std::string& animationName, int stage);
    SiloMapObject() : StorageMapObject("silo") {}

    ACCESSORS(int, StageSilo, stage_)
    void updateFilledSilo() { setSiloFillPercent(getFill()); }
    void setSiloFillPercent(float fill);

private:
    struct Gauge {
        engine::Sprite* full;
        engine::Sprite* limiter; // the top of the column
    };

    void initialization(int stage);
    void addGauge(Node& parent);
    void updateFilled() override { updateFilledSilo(); }
    void presentTo(BarnSilo& window) override;

    int stage_ = 0;
    std::vector<Gauge> gauges_; // one in each animation
};
