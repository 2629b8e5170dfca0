#pragma once

#include "Classes/MainMap/MapObjects/RainTraceMapObject.h"

// It grows while it rains on it, and dries up afterwards.
class PuddleMapObject : public RainTraceMapObject {
public:
    static PuddleMapObject* create(const std::string& name) { return createMapObject<PuddleMapObject>(name); }

    void start() override;
    void startWater() { isWatered_ = true; }
    void stopWater() { isWatered_ = false; }

private:
    void timer();
    void checkPhase();
    bool hasRoomToSpread() const;

    int waterLevel_ = 0; // the seconds that it takes to dry
    bool isWatered_ = false;
};
