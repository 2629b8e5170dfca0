#pragma once

// While one lives, neither night falls nor day breaks: the map would be switched, and all windows closed. A
// window that must not go in this way has one as a member.
class DayNightHold {
public:
    DayNightHold() { ++count_; }
    ~DayNightHold() { --count_; }
    DayNightHold(const DayNightHold&) = delete;
    DayNightHold& operator=(const DayNightHold&) = delete;

    static bool isAny() { return count_ > 0; }

private:
    static inline int count_ = 0;
};
