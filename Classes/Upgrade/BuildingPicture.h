#pragma once

#include "Classes/SkeletAnimation/SkeletAnimation.h"

namespace NQ {
class NQAmfCpp;
}

// The item's skeleton for a window, paused in that animation, with its middle at its place. The scale is
// that of big devices. Null when the item has no skeleton.
SkeletAnimation* makeBuildingPicture(const NQ::NQAmfCpp& artikul, const char* animation, float scale);
