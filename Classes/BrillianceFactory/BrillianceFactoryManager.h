#pragma once

#include "NQ/AMF/NQAmfCpp.h"
#include "NQ/NQSingleton.h"

#include <unordered_map>
#include <vector>

// Takes the server's events about joint factories.
class BrillianceFactoryManager : public NQSingleton<BrillianceFactoryManager> {
public:
    void onFabricProductionStopped(const NQ::NQAmfCpp& event);
    void onFabricProductionIsFinished(const NQ::NQAmfCpp& event);
    // The player is told at once if he is at home, and else after the next load of a map.
    void onFabricUsersBecameInactive(const NQ::NQAmfCpp& event);

    // At the end of that load.
    void processBrillianceFactoryStop();
    void showFactoryStoppedWindow(int objectId, const std::vector<int>& uids) const;
    void forgetStops() { pendingStops_.clear(); }

private:
    std::unordered_map<int, std::vector<int>> pendingStops_; // who has left, by the factory's id
};
