#pragma once

#include "Classes/FarmWindow/HeaderWindow.h"
#include "EngineExtensions/CallerManager/BoundCall.h"

namespace NQ {
class NQAmfCpp;
}

// Tells that a factory's next star needs a better house, and leads to the house's window.
class HouseSpeedupWindow : public HeaderWindow {
public:
    // The call runs when the player goes there.
    void initForObject(int houseObjectId, int neededLevel, BoundCallPtr onGo);
    void onUpgradeClick(Node* sender);

private:
    // To the left (-1) or the right (1) of the centre.
    void addHouse(const NQ::NQAmfCpp& artikul, int side);

    int objectId_ = 0;
    BoundCallPtr onGo_;
};
