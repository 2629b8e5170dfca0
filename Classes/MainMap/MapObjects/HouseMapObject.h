#pragma once

#include "Classes/MainMap/MapObjects/AnimatedMapObject.h"

class Batch;

namespace engine {
class Sprite;
}

// The farmer's house. A tap leads to its upgrades and to the achievements.
class HouseMapObject : public AnimatedMapObject {
public:
    static HouseMapObject* create(const std::string& name) { return createMapObject<HouseMapObject>(name); }

    void start() override;
    void playDefaultAnimation() { playAnimation("phase_1"); }
    void onClick(engine::Touch* touch) override;
    engine::Rect touchFrame() override;

    ACCESSORS(int, AchievementPointsToLevelUp, achievementPointsToLevelUp_)
    // A pulsing badge tells that the reward of an achievement is waiting.
    virtual bool getIsSoldIconShow() const { return isSoldIconShow_; }
    void showSold(bool show);

private:
    Batch* pictures_ = nullptr;
    engine::Sprite* achievementIcon_ = nullptr; // null while it is not shown
    int achievementPointsToLevelUp_ = 0;
    bool isSoldIconShow_ = false;
};
