#pragma once

#include "Classes/MainMap/MapObjects/StorageMapObject.h"
#include "NQ/NQSingleton.h"

namespace engine {
class Sprite;
}

// Its gauge is a marker that glides up as the barn fills.
class BarnMapObject : public NQSingleton<BarnMapObject>, public StorageMapObject {
public:
    // The stage is 1 to 4.
    static BarnMapObject* create(const std::string& animationName, int stage);
    BarnMapObject();
    ~BarnMapObject() override;

    ACCESSORS(int, StageBarn, stage_)
    void updateFilledBarn() { setBarnFillPercent(getFill()); }
    void setBarnFillPercent(float fill);

private:
    void initialization(int stage);
    void updateFilled() override { updateFilledBarn(); }
    void presentTo(BarnSilo& window) override;
    void playWithGauge(const std::string& name, bool once, const BoundCallPtr& callback) override;

    int stage_ = 1;
    engine::Ref<engine::Sprite> limiter_; // it hangs in the animation that is shown
    bool limiterPlaced_ = false;
};
