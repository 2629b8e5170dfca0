#pragma once

#include "engine/node/Node.h"

// The place on the screen of a frame that is given around the node's anchor point, for a node in a
// window. The zero frame stands for the node's content size in its place.
engine::Rect frameOnScreen(const engine::Node& node, const engine::Rect& frame);
// Whether the node is in a window that takes no taps, as while another one covers it.
bool isInInactiveWindow(const engine::Node& node);
// Whether a finger at that point touches the frame. Never in such a window, nor at scale 0, as in one that is
// about to pop up.
bool isInFrameOnScreen(const engine::Node& node, const engine::Rect& frame, engine::Point point);
