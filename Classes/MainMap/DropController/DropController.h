#pragma once

#include "EngineExtensions/Batch/BatchAgregator.h"
#include "EngineExtensions/CallerManager/CallerProtocol.h"
#include "NQ/NQSingleton.h"

class Money;

// What flies, and with that where to.
enum _DropType : int {
    DropRating = 0,
    DropEggLeague = 1,
    DropExp = 2,
    DropResource = 3,
    DropGold = 4,
    DropBrilliants = 5,
    DropArtikul = 6, // a catalogue item
    DropToPoint = 7, // anything, to a given point
    DropCollection = 8,
};

// Shows what the player gains, as icons that fly to their places on the heads-up interface. Points are
// relative to the centre of the screen.
class DropController : public engine::Node, public CallerProtocol, public NQSingleton<DropController> {
public:
    DropController();

    // The icon, with the count to the right of it (1), on it (0) or to the left (-1). Null for an unknown
    // name.
    engine::Sprite* getDropSprite(_DropType type, const std::string& iconName, int count, int labelSide,
                                  bool noLabel);
    // Money and experience are credited when their icon arrives.
    void displayDropAnimation(_DropType type, engine::Point from, const std::string& iconName, int count,
                              float delay, int labelSide, engine::Point target);
    // A spent price sinks from the point and fades. Without a parent it is on the controller itself.
    void displayCostAnimationMoney(const Money& cost, engine::Point from, engine::Node* parent);

private:
    void moneyDropAnimationFinishedCalc(int moneyType, int count);
    void expDropAnimationFinishedCalc(int count);

    engine::Node* dropLayer_;
    BatchAgregator* icons_;
};
