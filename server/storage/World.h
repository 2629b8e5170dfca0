#pragma once

#include "server/rules/Chance.h"
#include "server/rules/Tables.h"
#include "server/storage/Database.h"
#include "server/storage/FarmClock.h"

#include <mutex>

namespace server {

// All farms, and what their fate depends on. The only way in is a Transaction.
class World {
public:
    World(const std::filesystem::path& databaseFile, const std::filesystem::path& package, Clock machineClock,
          Chance chance);

    int now() {
        const std::scoped_lock lock(mutex_);
        return clock_.now();
    }

private:
    friend class Transaction;

    std::mutex mutex_;
    Tables tables_;
    Database database_;
    FarmClock clock_;
    Chance chance_;
};

}
