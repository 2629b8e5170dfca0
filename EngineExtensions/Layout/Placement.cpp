/*
 * Cuts positions to whole units and picks lengths by the device's class.
 */
#include "EngineExtensions/Layout/Placement.h"

#include "NQ/NQDefine.h"

Placement Placement::whole() const { return {truncated(position), anchorPoint, zOrder}; }

float byDevice(float big, float medium, float small) { return NQDefine::choose(big, medium, small); }

// 30 gives 30, 15 or 7.5.
float byDevice(float big) { return byDevice(big, big / 2, big / 4); }
