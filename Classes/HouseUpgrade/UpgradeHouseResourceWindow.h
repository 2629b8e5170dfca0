#pragma once

#include "Classes/Upgrade/RequirementsWindow.h"

// The goods and achievement points that the house's next level needs.
class UpgradeHouseResourceWindow : public RequirementsWindow {
public:
    // The call runs after the upgrade.
    void initWindow(int objectId, BoundCallPtr onDone);
};
