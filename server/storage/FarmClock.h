#pragma once

#include "server/storage/Redating.h"

#include <cstdint>
#include <functional>
#include <optional>

namespace server {

class Database;

// In UNIX seconds.
using Clock = std::function<int()>;

// The time on the farms. It passes like the machine's, also while the server is down. Where the machine's
// clock goes back, or further ahead than anybody stays away, the farms go on from where they are, and come to
// its time in the next long absence.
class FarmClock {
public:
    FarmClock(Clock machine, Database& database);

    // Never less than before.
    int now();
    // In the present transaction, so that nothing in the database is later than the time that it holds.
    void save();

    // Set when a false lead was found at the start and taken back: the times in the database are to follow.
    const std::optional<Redating>& redating() const { return redating_; }

private:
    void begin();
    std::int64_t passedSince(std::int64_t machineTime) const;
    void advance();
    void takeBackLead();

    const Clock machine_;
    Database& database_;
    // Both when they were last read.
    std::int64_t time_ = 0;
    std::int64_t machineTime_ = 0;
    // The farms' time when they were first found far ahead of the machine; 0 while they aren't.
    std::int64_t aheadSince_ = 0;
    std::optional<Redating> redating_;
};

}
