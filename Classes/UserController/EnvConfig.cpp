/*
 * Reads the settings of weather and daytime, and tells from a server time whether it is night and
 * when that changes. The cycle begins with the night: a phase below nightInterval is night, the
 * rest is day.
 */
#include "Classes/UserController/EnvConfig.h"

#include "Classes/GameData/ById.h"

#include <cmath>

using NQ::NQAmfCpp;

RainDrop::RainDrop(const NQAmfCpp& record)
    : model(record.at("model").intValue()), resourceId(record.at("resourceId").intValue()),
      weight(record.at("weight").intValue()), dropType(record.at("dropType").toStr()) {}

RainData::RainData(const NQAmfCpp& record)
    : start(record.at("start").intValue()), till(record.at("till").intValue()),
      growSeconds(record.at("growEffectLeft").intValue()) {
    forEachById(record.at("drop"), [this](int id, const NQAmfCpp& count) { drops[id] = count.intValue(); });
}

EnvConfig::EnvConfig(const NQAmfCpp& record)
    : rainEffectPerSecond(static_cast<float>(record.at("rainEffectPerSecond").doubleValue())),
      rainMaxEffect(static_cast<float>(record.at("rainMaxEffect").doubleValue())),
      nightInterval(record.at("nightInterval").intValue()), dayInterval(record.at("dayInterval").intValue()),
      firstNightStemp(record.at("firstNightStemp").intValue()),
      nightMinLevel(record.at("nightMinLevel").intValue()),
      rainMinLevel(record.at("rainMinLevel").intValue()) {
    const NQAmfCpp& drops = record.at("rainDrops");
    for (int i = 0; i < drops.size(); ++i) rainDrops.emplace_back(drops[i]);
}

int EnvConfig::getMaxWaterTime() const {
    // Without an effect per second there is no such time, and the division must not be reached.
    if (rainEffectPerSecond == 0) return 0;
    return static_cast<int>(std::floor(rainMaxEffect / rainEffectPerSecond));
}

// Seconds since a night began. Before the first night they are negative.
static int phaseAt(int serverTime, const EnvConfig& config) {
    // With a night of 100 and a day of 200, 450 seconds after the first night began the phase is
    // 150, which is day. The two intervals must not add up to 0.
    return (serverTime - config.firstNightStemp) % (config.dayInterval + config.nightInterval);
}

bool EnvConfig::checkIsNight(int serverTime) const {
    if (serverTime == 0 || nightInterval <= 0) return false;
    // Without a day it is night all the time. Tested first, so that phaseAt always gets two
    // positive intervals.
    return dayInterval <= 0 || phaseAt(serverTime, *this) < nightInterval;
}

int EnvConfig::timeBeforeChange(int serverTime) const {
    if (serverTime == 0 || nightInterval <= 0 || dayInterval <= 0) return 0;
    const int phase = phaseAt(serverTime, *this);
    // With a night of 100 and a day of 200, phase 40 has 60 seconds left until day, and phase 150
    // has 150 until night.
    return (phase < nightInterval ? nightInterval : nightInterval + dayInterval) - phase;
}
