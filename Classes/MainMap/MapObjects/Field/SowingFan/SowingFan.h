#pragma once

#include "EngineExtensions/GameButtons/ButtonsProtocol.h"
#include "NQ/NQSingleton.h"

// The ring of action buttons around a map object. There is one only while it is open.
class SowingFan : public ButtonsProtocol, public NQSingleton<SowingFan> {
public:
    // Closes it for good.
    void hideSowingFan();
};
