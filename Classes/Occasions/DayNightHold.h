#pragma once

// While one lives, neither night falls nor day breaks. They wait for an open window anyway: this is for what
// else they would interrupt.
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
