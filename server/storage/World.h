#pragma once

#include "server/rules/Chance.h"
#include "server/rules/Tables.h"
#include "server/storage/Database.h"

#include <functional>
#include <mutex>

namespace server {

// In UNIX seconds.
using Clock = std::function<int()>;

// All farms, and what their fate depends on. The only way in is a Transaction.
class World {
public:
    World(const std::filesystem::path& databaseFile, const std::filesystem::path& package, Clock clock,
          Chance chance)
        : tables_(package), database_(databaseFile), clock_(std::move(clock)), chance_(chance) {}

private:
    friend class Transaction;

    std::mutex mutex_;
    Tables tables_;
    Database database_;
    Clock clock_;
    Chance chance_;
};

}
