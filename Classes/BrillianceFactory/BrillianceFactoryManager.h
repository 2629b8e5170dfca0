#pragma once

#include "NQ/AMF/NQAmfCpp.h"
#include "NQ/NQSingleton.h"

#include <vector>

// Takes the server's events about joint factories.
class BrillianceFactoryManager : public NQSingleton<BrillianceFactoryManager> {
public:
    void onFabricProductionStopped(const NQ::NQAmfCpp& event);
    void onFabricProductionIsFinished(const NQ::NQAmfCpp& event);
    // The player is told when he is at home and free for it.
    void onFabricUsersBecameInactive(const NQ::NQAmfCpp& event);
    // The event with "wasRunning", as the factory has stopped by then. From the server it comes so when they
    // left while the player was away: his record shows what became of the factory.
    void awaitStoppedWindow(const NQ::NQAmfCpp& stop);
    // Looks at once whether he is free for what waits.
    void processBrillianceFactoryStop();
    void showFactoryStoppedWindow(int objectId, const std::vector<int>& uids, bool wasRunning = true) const;
};
