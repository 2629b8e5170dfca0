#pragma once

#include <sys/time.h>

#include <cstdint>
#include <ctime>

// UNIX time in seconds.
int NQTime();
void getTimeVal(timeval& now);

// UNIX time in microseconds.
std::int64_t getmtime();
std::int64_t getmtime(std::int64_t seconds, std::int64_t microseconds);

// The local date and time; copy it before another thread asks.
std::tm* timeToDate(std::time_t time);
