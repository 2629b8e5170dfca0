#pragma once

#include "Classes/MainMap/MapObjects/OneCellMapObject.h"

// The gift chest that stands at the road while the day's bonus waits.
class DailyBonusMapObject : public OneCellMapObject {
public:
    // Unless one stands there already.
    static void place();
    static void remove();
    // The one that is on the map, or null.
    static DailyBonusMapObject* instance() { return current.get(); }

    void start() override;
    void onClick(engine::Touch* touch) override;
    void removeFromMap() override;

private:
    static inline engine::WeakRef<DailyBonusMapObject> current;
};
