#pragma once

#include "Classes/MainMap/MapObjects/OneCellMapObject.h"

// Base of what the rain leaves on a free cell for a little while. Taps pass through it.
class RainTraceMapObject : public OneCellMapObject {
public:
    RainTraceMapObject() { setNeedIgnoreClick(true); }

    void onClick(engine::Touch*) override {}
};
