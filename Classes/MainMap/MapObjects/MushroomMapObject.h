#pragma once

#include "Classes/MainMap/MapObjects/RainTraceMapObject.h"

// It shoots up under the rain cloud, grows for twelve seconds and is gone.
class MushroomMapObject : public RainTraceMapObject {
public:
    static MushroomMapObject* create(const std::string& name) {
        return createMapObject<MushroomMapObject>(name);
    }

    void start() override;

private:
    void onAppeared();
    void checkTime();
    void onLastPhaseComplete();
    void onDisappeared();

    int age_ = 0; // seconds
};
