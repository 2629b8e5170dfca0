#pragma once

#include "EngineExtensions/Layout/Placement.h"

#include <string>

class SkeletAnimation;
namespace engine {
class Node;
}

// The large moving figure of somebody who speaks in a window, in the size for the device. Null for none.
SkeletAnimation* addPortrait(engine::Node* parent, const std::string& model, const Placement& place);
// The model of that guest's figure.
std::string portraitOfGuest(int guestId);
