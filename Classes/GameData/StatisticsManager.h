#pragma once

#include "NQ/AMF/NQAmfCpp.h"
#include "NQ/NQSingleton.h"

#include <map>

// Hears of every change of the player's statistics, for as long as it lives.
class StatisticsProtocol {
public:
    StatisticsProtocol();
    virtual ~StatisticsProtocol();
    virtual void addStatistics(const std::string& /*key*/, const std::string& /*subKey*/, int /*amount*/) {}
    virtual void setStatistics(const std::string& /*key*/, const std::string& /*subKey*/, int /*value*/) {}
};

// Counts what the player has done. A counter has a key, as "RESOURCE_COLLECTED", and a sub-key: an id, a kind
// of item, or "0" where there is but one.
class StatisticsManager : public NQSingleton<StatisticsManager> {
public:
    // The counters of the key, by sub-key.
    const NQ::NQAmfCpp& getStatistics(const std::string& key) const { return counters_.at(key); }
    int getStatistics(const std::string& key, const std::string& subKey) const;
    // The sum over the sub-keys in the list, or over all when it is no list.
    int getStatisticsSum(const std::string& key, const NQ::NQAmfCpp& subKeys) const;
    // What the counter is called on the screen.
    std::string getStatisticsCaption(const std::string& key) const;

    // Counters of negative ids don't change.
    void setStatistics(const std::string& key, const std::string& subKey, int value);
    void setStatistics(const std::string& key, int id, int value);
    void addStatistics(const std::string& key, const std::string& subKey, int amount);
    void addStatistics(const std::string& key, int id, int amount);
    void addStatistics(const std::string& key, int amount) { addStatistics(key, "0", amount); }
    void addStatistics(const std::string& key, const std::map<int, int>& amountsById);
    void resetStatistics() { counters_.undef(); }

    // A listener that was added twice hears everything twice.
    void addObserver(StatisticsProtocol* observer) { observers_.push_back(observer); }
    void removeObserver(StatisticsProtocol* observer) { std::erase(observers_, observer); }
    bool hasObservers() const { return !observers_.empty(); }
    void notifyAddStatistics(const std::string& key, const std::string& subKey, int amount);
    void notifySetStatistics(const std::string& key, const std::string& subKey, int value);

private:
    using Message = void (StatisticsProtocol::*)(const std::string& key, const std::string& subKey,
                                                 int number);
    void notify(Message message, const std::string& key, const std::string& subKey, int number);

    NQ::NQAmfCpp counters_;
    std::vector<StatisticsProtocol*> observers_;
};
