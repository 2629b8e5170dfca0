#pragma once

#include "NQ/NQSingleton.h"
#include "engine/node/Layer.h"

// The farm's map.
class MainMap : public engine::Layer, public NQSingleton<MainMap> {
public:
    // The place of the node's anchor, from the centre of the screen. (0, 0) for null.
    engine::Point getScreenCoordsOfNodeInWindow(const Node* node) const;
};
