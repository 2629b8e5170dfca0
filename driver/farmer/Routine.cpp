/*
 * Lays out the sittings on a time line that starts at registration. startOf and endOf give the
 * bounds of a sitting, numbered from 0, and the public functions walk over them in order.
 */
#include "driver/farmer/Routine.h"

#include "Classes/UserController/User.h"

#include <algorithm>

namespace driver::farmer::routine {

static constexpr int kHour = 3600;
static constexpr int kDay = 24 * kHour;
static constexpr int kFirstSitting = 2 * kHour;
static constexpr int kLaterSitting = 600;
static constexpr int kSittingsADay = 5;
static constexpr int kBetweenSittings = 3 * kHour;

// Sitting 7 is the third of the second day: 86400 + 2 * 10800 = 108000.
static int startOf(int sitting) {
    return sitting / kSittingsADay * kDay + sitting % kSittingsADay * kBetweenSittings;
}

static int endOf(int sitting) { return startOf(sitting) + (sitting == 0 ? kFirstSitting : kLaterSitting); }

int now() { return user().getServerTime() - user().getRegisterTime(); }

int firstLookFrom(int time) {
    int sitting = 0;
    while (endOf(sitting) < time) ++sitting;
    return std::max(time, startOf(sitting));
}

// By 11000 he has played the first 7200 seconds and 200 of the sitting that began at 10800, so
// 7400.
int playedUntil(int time) {
    int seconds = 0;
    for (int sitting = 0; startOf(sitting) < time; ++sitting)
        seconds += std::min(time, endOf(sitting)) - startOf(sitting);
    return seconds;
}

}
