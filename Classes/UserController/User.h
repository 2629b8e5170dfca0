#pragma once

#include "Classes/UserController/UserController.h"

// For source files that ask the controller on every other line; not to be included by headers.
inline UserController& user() { return *UserController::instance(); }
