#pragma once

#include <functional>

namespace server {

class Database;

// In UNIX seconds.
using Clock = std::function<int()>;

// The time on the farms. It passes like the machine's, also while the server is down, but never goes back:
// when the machine's clock does, it goes on from where it stopped.
class FarmClock {
public:
    FarmClock(Clock machine, Database& database);

    int now();
    // In the present transaction, so that nothing in the database is later than the time that it holds.
    void save();

private:
    const Clock machine_;
    Database& database_;
    // Both when they were last read.
    int time_ = 0;
    int machineTime_ = 0;
};

}
