#pragma once

#include "engine/geometry/Geometry.h"

class ScrollView2;

// Learns how a scroll view moves.
class ScrollView2Protocol {
public:
    virtual ~ScrollView2Protocol() = default;

    // In each frame in which the content came to another place, with that place.
    virtual void scrollViewDidScroll(ScrollView2*, engine::Point) {}
    // The content came to rest after a finger let go of it.
    virtual void scrollViewDidEndDecelerating() {}
};
