#pragma once

#include "NQ/AMF/NQAmfCpp.h"

#include <map>
#include <string>
#include <vector>

// What the rain may leave behind on a cell.
struct RainDrop {
    int model = 0;
    int resourceId = 0;
    int weight = 0;
    std::string dropType;

    RainDrop() = default;
    explicit RainDrop(const NQ::NQAmfCpp& record);

    bool isMushroom() const { return dropType == "mushroom"; }
    bool isPuddle() const { return dropType == "puddle"; }
    bool isNothing() const { return dropType.empty() || dropType == "nothing"; }
};

// One rain. Times are server times.
struct RainData {
    int start = 0;
    int till = 0;
    int growSeconds = 0; // growth that it still gives to beds
    std::map<int, int> drops;

    RainData() = default;
    explicit RainData(const NQ::NQAmfCpp& record);

    int getDuration() const { return till - start; }
    void setGrowSeconds(int seconds) { growSeconds = seconds; }
};

// The settings of the weather and of the cycle of night and day.
struct EnvConfig {
    float rainEffectPerSecond = 0;
    float rainMaxEffect = 0;
    std::vector<RainDrop> rainDrops;
    int nightInterval = 0; // seconds
    int dayInterval = 0;
    int firstNightStemp = 0; // a server time at which a night begins
    int nightMinLevel = 0;
    int rainMinLevel = 0;

    EnvConfig() = default;
    explicit EnvConfig(const NQ::NQAmfCpp& record);

    // Seconds of rain until it has its whole effect.
    int getMaxWaterTime() const;
    bool checkIsNight(int serverTime) const;
    // Seconds until night or day begins, 0 when that never changes.
    int timeBeforeChange(int serverTime) const;
};
