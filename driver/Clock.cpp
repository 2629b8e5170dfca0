/*
 * Keeps a time of day that moves only through advance(), and answers the game's gettimeofday and
 * time calls from it. Sleeping is different: nanosleep waits in real time, but wakeSleepers() ends
 * all such waits early.
 */
#include "driver/Clock.h"

#include <sys/time.h>

#include <atomic>
#include <condition_variable>
#include <ctime>
#include <mutex>

using namespace std::chrono_literals;

namespace driver::clock {

static std::atomic<std::chrono::microseconds> timeOfDay;
static std::mutex sleepMutex;
static std::condition_variable wakeUp;

std::chrono::microseconds now() { return timeOfDay; }

std::chrono::seconds wholeSeconds() { return std::chrono::floor<std::chrono::seconds>(now()); }

void advance(std::chrono::microseconds time) { timeOfDay = now() + time; }

void wakeSleepers() { wakeUp.notify_all(); }

// The linker puts these in the place of the system's own, for the game alone.
extern "C" {

int __wrap_gettimeofday(timeval* result, void*) {
    const std::chrono::microseconds time = now();
    *result = {time / 1s, (time % 1s).count()};
    return 0;
}

std::time_t __wrap_time(std::time_t* result) {
    const std::time_t seconds = wholeSeconds().count();
    if (result) *result = seconds;
    return seconds;
}

int __wrap_nanosleep(const timespec* length, timespec*) {
    std::unique_lock lock(sleepMutex);
    // There is no condition to check again, so a notification or a spurious wake-up ends the
    // sleep, and the caller is told that it slept in full.
    wakeUp.wait_for(lock, std::chrono::seconds(length->tv_sec) + std::chrono::nanoseconds(length->tv_nsec));
    return 0;
}
}

}
