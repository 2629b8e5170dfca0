/*
 * Reads the clock that UserController keeps, zero until it is set.
 */
#include "Classes/UserController/ServerTime.h"

#include "Classes/UserController/UserController.h"

int serverTime() { return UserController::instance()->getServerTime(); }
