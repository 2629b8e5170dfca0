#pragma once

#include "server/Value.h"

#include <cstdint>

namespace server {

class Transaction;

// The farms' time is set back, and all dates with it: what was to come in an hour still comes in an hour.
class Redating {
public:
    // One that has left its 32 bits lies before 1970.
    static std::int64_t unwrapped(std::int64_t time);

    // `before` and `now` are the same moment.
    Redating(std::int64_t before, std::int64_t now);

    int operator()(std::int64_t time) const;
    // Does it to all that the database holds.
    void apply(Transaction& transaction) const;

private:
    void apply(Value& value) const;

    std::int64_t lead_;
    // What was noted before it has its right date: the clock went wrong later.
    std::int64_t recent_;
};

}
