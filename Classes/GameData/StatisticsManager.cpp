/*
 * Keeps counters in a table of two levels, key and then sub-key, and tells the registered
 * observers of the changes made by the set and add methods. These write the counter first and
 * notify afterwards, so an observer that reads it back gets the new number. Observers join and
 * leave through the constructor and destructor of StatisticsProtocol. Resetting empties the table
 * without a message.
 */
#include "Classes/GameData/StatisticsManager.h"

#include "Classes/GameData/DataHolder.h"

#include <algorithm>

using NQ::NQAmfCpp;

StatisticsProtocol::StatisticsProtocol() { StatisticsManager::instance()->addObserver(this); }

StatisticsProtocol::~StatisticsProtocol() { StatisticsManager::instance()->removeObserver(this); }

int StatisticsManager::getStatistics(const std::string& key, const std::string& subKey) const {
    return getStatistics(key).at(subKey).intValue();
}

int StatisticsManager::getStatisticsSum(const std::string& key, const NQAmfCpp& subKeys) const {
    const NQAmfCpp& counters = getStatistics(key);
    // A key may hold a plain number instead of a table; it is then the sum itself, whatever
    // sub-keys are asked for.
    if (!counters.isArray()) return counters.intValue();
    int sum = 0;
    if (subKeys.isArray()) {
        // A sub-key that is listed twice counts twice: with counters 1: 4 and 2: 5, the list [1,
        // 2, 2] gives 14.
        for (int i = 0; i < subKeys.size(); ++i) sum += getStatistics(key, subKeys[i].toStr());
    } else {
        for (const auto& [subKey, counter] : counters) sum += counter.intValue();
    }
    return sum;
}

std::string StatisticsManager::getStatisticsCaption(const std::string& key) const {
    const NQAmfCpp* const table = DataHolder::instance()->statistics;
    return table && table->at(key).isSet("title") ? table->at(key).at("title").toStr() : key;
}

void StatisticsManager::setStatistics(const std::string& key, const std::string& subKey, int value) {
    counters_[key][subKey] = value;
    notifySetStatistics(key, subKey, value);
}

void StatisticsManager::setStatistics(const std::string& key, int id, int value) {
    // The id becomes decimal text, so id 7 and sub-key "7" are the same counter. A negative id
    // sends no message either.
    if (id >= 0) setStatistics(key, std::to_string(id), value);
}

void StatisticsManager::addStatistics(const std::string& key, const std::string& subKey, int amount) {
    counters_[key][subKey] += amount;
    notifyAddStatistics(key, subKey, amount);
}

void StatisticsManager::addStatistics(const std::string& key, int id, int amount) {
    if (id >= 0) addStatistics(key, std::to_string(id), amount);
}

void StatisticsManager::addStatistics(const std::string& key, const std::map<int, int>& amountsById) {
    // Goes through the overload for one id, so a negative id is skipped alone and observers get a
    // message per id.
    for (const auto& [id, amount] : amountsById) addStatistics(key, id, amount);
}

void StatisticsManager::notifyAddStatistics(const std::string& key, const std::string& subKey, int amount) {
    notify(&StatisticsProtocol::addStatistics, key, subKey, amount);
}

void StatisticsManager::notifySetStatistics(const std::string& key, const std::string& subKey, int value) {
    notify(&StatisticsProtocol::setStatistics, key, subKey, value);
}

void StatisticsManager::notify(Message message, const std::string& key, const std::string& subKey,
                               int number) {
    // Walks a copy, because an observer may add or remove others while it is told, and that would
    // invalidate iterators into observers_. One that is added meanwhile is not part of this round.
    for (StatisticsProtocol* const observer : std::vector(observers_)) {
        // One that was told before may have ended it.
        if (std::ranges::find(observers_, observer) == observers_.end()) continue;
        (observer->*message)(key, subKey, number);
    }
}
