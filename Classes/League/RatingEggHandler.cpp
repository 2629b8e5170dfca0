/*
 * Keeps the egg counts until a harvest takes them, and tells by the server's clock whether the
 * season runs.
 */
#include "Classes/League/RatingEggHandler.h"

#include "Classes/League/LeagueUtils.h"
#include "Classes/UserController/ServerTime.h"

static constexpr int kSecondsOfADay = 86400;

bool RatingEggHandler::check() const {
    const NQ::NQAmfCpp season = LeagueUtils::getRatingSettings(RatingType::Eggs);
    for (const char* key : {"levelMin", "timeStart", "timeEnd", "resourceId"}) {
        if (!season.isSet(key)) return false;
    }
    const int now = serverTime();
    // With an end of 1000000 the last second that passes is 1086399.
    return season.at("timeStart").intValue() <= now && now - kSecondsOfADay < season.at("timeEnd").intValue();
}

void RatingEggHandler::addRaitingEgg(int objectId, int slot, int count) {
    if (!isLocked_) eggs_.emplace(std::pair(objectId, slot), count);
}

int RatingEggHandler::takeEggs(int objectId, int slot) {
    if (isLocked_) return 0;
    // Extracting also removes the entry, so a second harvest of the slot gives 0.
    const auto eggs = eggs_.extract({objectId, slot});
    return eggs ? eggs.mapped() : 0;
}
