#pragma once

#include "Classes/UserController/UserController.h"
#include "EngineExtensions/CallerManager/DeferredCalls.h"

// Seconds go by for the server clock and for deferred calls; no frame is drawn.
inline void pass(int seconds) {
    UserController& user = *UserController::instance();
    for (int second = 0; second < seconds; ++second) {
        user.setServerTime(user.getServerTime() + 1);
        CallerManager::instance()->tick(1);
        CallerManager::instance()->tick(0); // what has come due runs with the next frame
    }
}
