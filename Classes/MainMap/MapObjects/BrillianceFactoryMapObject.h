#pragma once

#include "Classes/MainMap/MapObjects/ManufactureMapObject.h"

#include <memory>
#include <set>
#include <string>
#include <vector>

class GameBonus;
class PersonalData;
namespace NQ {
class NQAmfCpp;
}

enum BrillianceFactoryState : int {
    FactoryStopped = 0,
    FactoryRunning = 1,
    FactoryFinished = 2, // the reward waits
};

// The joint factory, which makes brilliants while a crew of friends works in it. GameLogic has its rules.
class BrillianceFactoryMapObject : public ManufactureMapObject {
public:
    static BrillianceFactoryMapObject* create(const std::string& name, const NQ::NQAmfCpp& artikul);
    BrillianceFactoryMapObject();
    void setData(const NQ::NQAmfCpp& artikul);

    void onClick(engine::Touch* touch) override;
    // At its start and after a reconnection, state and picture follow the record.
    void updatePhases() override;

    ACCESSORS(BrillianceFactoryState, FactoryState, state_)
    int getFriendSlotsCount() const { return friendSlots_; }
    const std::vector<std::shared_ptr<GameBonus>>& getRewards() const { return rewards_; }
    // In seconds.
    int getMaxAbsenceTime() const { return maxAbsence_; }
    int getProductionTime() const { return productionTime_; }
    int calculateRemainsProductionTime() const;

    void startProduction() { showState(FactoryRunning); }
    void stopProduction() { showState(FactoryStopped); }
    void finishProduction() { showState(FactoryFinished); }
    void takeReward();

    // They change its record.
    void addFriend(const PersonalData* worker);
    void removeFriends(const std::set<int>& uids);

private:
    void initState();
    void showState(BrillianceFactoryState state);
    void playCurrentPhaseAnimation();
    void updateFinishedProductAnimation();

    BrillianceFactoryState state_ = FactoryStopped;
    int friendSlots_ = 0;
    int maxAbsence_ = 0;
    int productionTime_ = 0;
    Node* const rewardHolder_;
    Batch* const rewardBatch_;
    std::vector<std::shared_ptr<GameBonus>> rewards_;
};
