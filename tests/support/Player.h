#pragma once

#include "Classes/UserController/UserController.h"
#include "tests/support/GameTables.h"

// A player who is on his own farm.
inline void setPlayer(int level, int exp = 0) {
    constexpr int uid = 7;
    UserController& user = *UserController::instance();
    user.setSelfUid(uid);
    user.setUid(uid);
    user.updatePersonalData(Record{{"uid", uid}, {"level", level}, {"exp", exp}}, PersonalTypeFriend);
}

// After that, he is on a friend's.
inline void visitFriendOfLevel(int level) {
    constexpr int uid = 8;
    UserController& user = *UserController::instance();
    user.updatePersonalData(Record{{"uid", uid}, {"level", level}}, PersonalTypeFriend);
    user.setUid(uid);
    user.setIsUserFarm(false);
}

// A night without end, for a player who has been told of nights.
inline void makeItNight() {
    setPlayer(1);
    UserController& user = *UserController::instance();
    user.setEnvConfig(Record{{"nightInterval", 600}});
    user.setServerTime(1000);
    user.setIsNightShown(true);
    user.switchDayNight();
}
