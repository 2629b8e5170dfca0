#pragma once

#include "Classes/Upgrade/RequirementsWindow.h"

// The goods and hours of work that a factory's next star needs.
class UpgradeResourceWindow : public RequirementsWindow {
public:
    // The time is in seconds. The call runs after the upgrade.
    void initWindow(int objectId, int neededTime, const std::map<int, int>& needed, BoundCallPtr onDone);

private:
    void addTimeRow(engine::Point place, int worked);
    void upgradeRecord(MapObjectDataBase& record) override;

    int neededTime_ = 0;
};
