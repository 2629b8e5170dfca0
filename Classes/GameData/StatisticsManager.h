#pragma once

#include "NQ/AMF/NQAmfCpp.h"
#include "NQ/NQSingleton.h"

// Counts what the player has done.
class StatisticsManager : public NQSingleton<StatisticsManager> {
public:
    void addStatistics(const std::string& key, int amount) { counters_[key]["0"] += amount; }
    int getStatistics(const std::string& key, const std::string& subKey) const {
        return counters_.at(key).at(subKey).intValue();
    }

private:
    NQ::NQAmfCpp counters_;
};
