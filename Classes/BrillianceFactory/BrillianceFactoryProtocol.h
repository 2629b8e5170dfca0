#pragma once

#include <set>

class PersonalData;

// Hears from GameLogic what happens to a joint factory of the player's.
class BrillianceFactoryProtocol {
public:
    virtual void productionStarted(int objectId) = 0;
    virtual void productionFinished(int objectId) = 0;
    virtual void productionStopped(int objectId) = 0;
    // The server has answered; with success he has joined the crew.
    virtual void friendInvited(int objectId, PersonalData* worker, bool success) = 0;
    virtual void friendsBecameInactive(int objectId, const std::set<int>& uids) = 0;
    virtual ~BrillianceFactoryProtocol() = default;
};
