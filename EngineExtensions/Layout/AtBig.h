#pragma once

#include "EngineExtensions/Layout/Placement.h"

// A place that is given in the units of big devices.
inline Placement atBig(float x, float y) { return at(byDevice(x), byDevice(y)); }
