#pragma once

#include "NQ/NQSingleton.h"
#include "engine/base/Object.h"

// What the offer wall pays its partners for.
enum TJC_ACTIONS : int {
    TJC_APP_INSTALL = 56473,
    TJC_LEVEL_UP = 56475,
};

class TapjoyPlatform : public NQSingleton<TapjoyPlatform>, public engine::Object {
public:
    // This platform has no offer wall to tell.
    void actionComplete(TJC_ACTIONS) {}
    // Once for each installation.
    void sendInstallActionToTapJoy();
};
