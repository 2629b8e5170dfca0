/*
 * Decides when a player of a low level, who keeps meeting a full silo or barn on his own farm, is
 * shown AssistanceWindow. processAction filters the events and countEvent counts them for each
 * storage, by number and by how closely they follow one another. After a hint both records of that
 * storage start anew.
 */
#include "Classes/Assistance/AssistanceManager.h"

#include "Classes/Assistance/AssistanceWindow.h"
#include "Classes/GameData/DataHolder.h"
#include "Classes/UserController/UserController.h"
#include "NQ/ErrorReport.h"

#include <utility>

static constexpr int kLastAssistedLevel = 24;

void AssistanceManager::init() {
    const NQ::NQAmfCpp* const settings = DataHolder::instance()->settings;
    if (!settings) return;
    const auto read = [settings](const char* key, int otherwise) {
        return settings->isSet(key) ? settings->at(key).intValue() : otherwise;
    };
    hintClickGroupSize_ = read("hintClickGroupSize", hintClickGroupSize_);
    hintClickGroupTime_ = read("hintClickGroupTime", hintClickGroupTime_);
    hintClickMaxCount_ = read("hintClickMaxCount", 1);
}

int AssistanceManager::getTimeSum(const std::deque<long>& times) {
    long sum = 0;
    // Adds up the distances from the first time, so 100, 102 and 105 give 0 + 2 + 5 = 7.
    for (const long time : times) sum += time - times.front();
    return static_cast<int>(sum);
}

void AssistanceManager::processAction(AssistanceType storage, long unixTime) {
    UserController& user = *UserController::instance();
    if (!user.getIsUserFarm() || user.getLevel() > kLastAssistedLevel) return;
    if (hintClickGroupSize_ == 0 || hintClickGroupTime_ == 0 || hintClickMaxCount_ == 0) {
        reportError("Assistance manager parameters are not initialized, check Settings amf");
        // Reads the settings again for later events; this one isn't counted.
        return init();
    }
    if (storage != AssistanceSilo && storage != AssistanceBarn) return;
    // One stroke of the sickle meets the full silo many times.
    if (unixTime <= std::exchange(lastActionTime_, unixTime)) return;
    if (!countEvent(storage, unixTime)) return;
    clickCounts_.erase(storage);
    clickTimes_.erase(storage);
    AssistanceWindow::show(storage);
}

// Gives whether it is time for the hint.
bool AssistanceManager::countEvent(AssistanceType storage, long unixTime) {
    // Compares the count before this event: with a maximum of 3, the fourth event brings the hint.
    if (clickCounts_[storage]++ >= hintClickMaxCount_) return true;
    std::deque<long>& times = clickTimes_[storage];
    times.push_back(unixTime);
    // With a group size of 3, the fourth event drops the first and the last three are measured.
    // This can bring the hint earlier only if the maximum is greater than the group size.
    if (std::ssize(times) <= hintClickGroupSize_) return false;
    times.pop_front();
    return getTimeSum(times) < hintClickGroupTime_;
}
