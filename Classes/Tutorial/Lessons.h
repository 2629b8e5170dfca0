#pragma once

#include <algorithm>

// What the lessons count on. The server knows it too.
namespace lesson {

// The steps at which the phases begin.
enum FirstStep : int {
    Beds = 0,
    Yard = 8,
    Mill = 34,
    Guest = 43,
    GuestOrder = 49,
    Car = 53,
    BeforeHelp = 56,
    Visit = 57,
    FriendsMarket = 60,
    BackHome = 66,
    SixthLevel = 68,
    Courier = 70,
    Station = 73,
    Move = 80,
    Destroy = 90,
    Shower = 100,
    Night = 110,
    Help = 120,
};

// Waits for level 2, which the beds alone don't bring.
inline constexpr int kSecondLevelStep = 7;

inline constexpr int kGuestLevel = 3;
inline constexpr int kCarLevel = 4;

inline constexpr int kTutorId = 67;
inline constexpr int kGuestId = 1322;
inline constexpr int kMillArtikul = 51;

// How long hens take that are fed at that step: their lesson waits for the eggs, and locks all else.
constexpr int secondsInYard(int step, int usualSeconds) {
    constexpr int longestWait = 20;
    return step >= Yard && step < Mill ? std::min(usualSeconds, longestWait) : usualSeconds;
}

// The first step of the lesson that comes with a level; 0 for none.
constexpr int firstStepAtLevel(int level, int courierLevel, int trainLevel) {
    if (level == trainLevel) return Station;
    if (level == courierLevel) return Courier;
    switch (level) {
    case kGuestLevel:
        return Guest;
    case kCarLevel:
        return Car;
    case 5:
        return Visit;
    case 6:
        return SixthLevel;
    default:
        return 0;
    }
}

}
