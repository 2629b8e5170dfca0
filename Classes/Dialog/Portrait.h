#pragma once

#include "EngineExtensions/Layout/Placement.h"

#include <string>

class SkeletAnimation;
namespace engine {
class Node;
}

// The large moving figure of somebody who speaks in a window, in the size for the device. Null for none.
SkeletAnimation* addPortrait(engine::Node* parent, const std::string& model, const Placement& place);
// It stops at once. The pointer, which may be null, is null from then on.
void removePortrait(SkeletAnimation*& figure);
// The model of that guest's figure.
std::string portraitOfGuest(int guestId);
