#pragma once

#include "NQ/NQSingleton.h"

#include <map>
#include <utility>

// The eggs that count for the egg league: how many each production slot gives when it is harvested.
class RatingEggHandler : public NQSingleton<RatingEggHandler> {
public:
    // Whether the season runs; it lasts a day beyond its end.
    bool check() const;

    // The first count for a slot stays until it is taken.
    void addRaitingEgg(int objectId, int slot, int count);
    int takeEggs(int objectId, int slot);
    void resetRaiting() { eggs_.clear(); }

    // While it is locked, nothing is added or taken.
    void lockUpdates() { isLocked_ = true; }
    void unlockUpdates() { isLocked_ = false; }

private:
    std::map<std::pair<int, int>, int> eggs_; // by object and slot
    bool isLocked_ = false;
};
