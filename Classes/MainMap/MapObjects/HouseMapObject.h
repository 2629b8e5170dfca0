#pragma once

#include "Classes/MainMap/MapObjects/BaseMapObject.h"

namespace engine {
class Sprite;
}

// The farmer's house.
class HouseMapObject : public BaseMapObject {
public:
    // A pulsing badge tells that the reward of an achievement is waiting.
    virtual bool getIsSoldIconShow() const { return isSoldIconShow_; }
    void showSold(bool show);

private:
    engine::Sprite* achievementIcon_ = nullptr; // null until it is first shown
    bool isSoldIconShow_ = false;
};
