#include "server/storage/FarmClock.h"

#include "server/rules/Calendar.h"
#include "server/storage/Database.h"

#include <algorithm>
#include <climits>
#include <utility>

namespace server {

// The longest upgrade takes as long: after that, whatever was begun on a farm is ready.
static constexpr std::int64_t kAllReady = 3 * kDay;
// Who comes back later has had his clock set.
static constexpr std::int64_t kLongestAbsence = 3 * 365 * kDay;
// After it the events, seasons and sales come round in the same order, on the same days.
static constexpr std::int64_t kCalendarCycle = 12 * kWeek;
// Who sets a clock back by mistake notices it sooner.
static constexpr std::int64_t kLongestMistake = 2 * kWeek;
// 2020. A clock that says less has lost its battery.
static constexpr std::int64_t kFirstTime = 1'577'836'800;
// The farms' dates have 32 bits, and lie up to a year ahead.
static constexpr std::int64_t kLastTime = INT_MAX - 365 * kDay;

static bool isPlausible(std::int64_t machineTime) {
    return kFirstTime <= machineTime && machineTime < kLastTime - kCalendarCycle;
}

static std::int64_t numberIn(Database& database, const char* query) {
    const auto rows = database.run(query);
    return rows.empty() ? 0 : rows[0].number(0);
}

FarmClock::FarmClock(Clock machine, Database& database)
    : machine_(std::move(machine)), database_(database),
      time_(numberIn(database, "SELECT value FROM settings WHERE name = 'farmTime'")),
      machineTime_(numberIn(database, "SELECT value FROM settings WHERE name = 'machineTime'")),
      aheadSince_(numberIn(database, "SELECT value FROM settings WHERE name = 'farmsAheadSince'")) {
    if (time_ == 0) begin();
    time_ = Redating::unwrapped(time_);
    advance();
    const bool isLeadFalse = aheadSince_ != 0 && time_ - aheadSince_ >= kLongestMistake;
    if (time_ >= kLastTime || (isLeadFalse && machineTime_ >= kFirstTime)) takeBackLead();
}

void FarmClock::begin() {
    // Older files don't say it, but each of the first neighbours has a chore in every hour.
    const std::int64_t lastChore =
        numberIn(database_, "SELECT IFNULL(MAX(due_at), 0) FROM farms WHERE uid BETWEEN 1 AND 12");
    machineTime_ = machine_();
    time_ = machineTime_ > lastChore - kHour ? machineTime_ : lastChore;
    // A clock beyond 2038 says less than 0, and in dates 0 stands for none.
    time_ = std::max<std::int64_t>(time_, kDay);
}

std::int64_t FarmClock::passedSince(std::int64_t machineTime) const {
    // In 32 bits, as the machine's time begins anew in 2038.
    const std::int64_t step = std::max(0, static_cast<int>(machineTime - machineTime_));
    const std::int64_t lead = time_ - machineTime_;
    const std::int64_t behind = machineTime - time_;
    if (time_ < kFirstTime && isPlausible(machineTime)) return behind;
    if (step <= kAllReady) return step;
    // Either a long absence, after which all has to be ready that could be, or somebody has set the clock.
    // Who puts it right by hand may leave it short of the farms' time.
    const bool wasPutRight = lead > kAllReady && (behind >= -kDay || step > kLongestAbsence);
    const std::int64_t passed = std::max(behind, wasPutRight ? 0 : kAllReady);
    return passed > kLongestAbsence ? kAllReady : passed;
}

void FarmClock::advance() {
    const std::int64_t machineTime = machine_();
    time_ += passedSince(machineTime);
    machineTime_ = machineTime;
    if (time_ - machineTime_ < kCalendarCycle)
        aheadSince_ = 0;
    else if (aheadSince_ == 0)
        aheadSince_ = time_;
}

// By whole cycles, so that each day stays what it is in the calendar.
void FarmClock::takeBackLead() {
    const std::int64_t present = isPlausible(machineTime_) ? machineTime_ : kFirstTime - kCalendarCycle;
    const std::int64_t before = std::exchange(time_, present + (time_ - present) % kCalendarCycle);
    redating_.emplace(before, time_);
    aheadSince_ = 0;
}

int FarmClock::now() {
    advance();
    time_ = std::min(time_, kLastTime);
    return static_cast<int>(time_);
}

void FarmClock::save() {
    database_.run("REPLACE INTO settings VALUES ('farmTime', ?), ('machineTime', ?), ('farmsAheadSince', ?)",
                  {time_, machineTime_, aheadSince_});
}

}
