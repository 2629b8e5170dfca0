#pragma once

#include "NQ/Accessors.h"
#include "NQ/NQSingleton.h"

#include <deque>
#include <map>

enum AssistanceType : int {
    AssistanceSilo = 0,
    AssistanceBarn = 1,
};

// Shows a new player the way to a larger storage when he keeps running into a full one.
class AssistanceManager : public NQSingleton<AssistanceManager> {
public:
    AssistanceManager() { init(); }
    // Reads the limits from the game data.
    void init();

    // The player has found that storage full.
    void processAction(AssistanceType storage, long unixTime);
    // The sum of their distances from the first.
    static int getTimeSum(const std::deque<long>& times);

    // The hint comes when the time sum of so many events in a row is below that time,
    ACCESSORS(int, HintClickGroupSize, hintClickGroupSize_)
    ACCESSORS(int, HintClickGroupTime, hintClickGroupTime_)
    // and at the latest with the event after so many.
    ACCESSORS(int, HintClickMaxCount, hintClickMaxCount_)

private:
    bool countEvent(AssistanceType storage, long unixTime);

    // Since each storage's last hint.
    std::map<AssistanceType, std::deque<long>> clickTimes_;
    std::map<AssistanceType, int> clickCounts_;
    long lastActionTime_ = 0; // in either storage
    int hintClickGroupSize_ = 0;
    int hintClickGroupTime_ = 0;
    int hintClickMaxCount_ = 0;
};
