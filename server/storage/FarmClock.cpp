#include "server/storage/FarmClock.h"

#include "server/rules/Calendar.h"
#include "server/storage/Database.h"

#include <algorithm>
#include <cstdint>
#include <utility>

namespace server {

static int numberIn(Database& database, const char* query) {
    const auto rows = database.run(query);
    return rows.empty() ? 0 : rows[0].number(0);
}

FarmClock::FarmClock(Clock machine, Database& database)
    : machine_(std::move(machine)), database_(database),
      time_(numberIn(database, "SELECT value FROM settings WHERE name = 'farmTime'")),
      machineTime_(numberIn(database, "SELECT value FROM settings WHERE name = 'machineTime'")) {
    if (time_ != 0) return;
    // Older files don't say it, but each of the first neighbours has a chore in every hour.
    const int lastChore =
        numberIn(database, "SELECT IFNULL(MAX(due_at), 0) FROM farms WHERE uid BETWEEN 1 AND 12");
    const int machineTime = machine_();
    time_ = machineTime_ = machineTime > lastChore - kHour ? machineTime : lastChore;
}

int FarmClock::now() {
    const std::int64_t lead = std::int64_t{time_} - machineTime_;
    const int machineTime = machine_();
    std::int64_t passed = std::max<std::int64_t>(0, std::int64_t{machineTime} - machineTime_);
    // Who was away for less has to find all grown that could. After more the machine's clock, which had been
    // behind, is taken to be right again.
    if (lead > kWeek && passed >= lead) passed -= lead;
    machineTime_ = machineTime;
    return time_ = static_cast<int>(time_ + passed);
}

void FarmClock::save() {
    database_.run("REPLACE INTO settings VALUES ('farmTime', ?), ('machineTime', ?)", {time_, machineTime_});
}

}
