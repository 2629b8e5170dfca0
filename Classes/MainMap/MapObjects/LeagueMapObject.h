/*
 * Declares a building that opens the weekly league when tapped and returns to its default
 * animation after the click.
 */
#pragma once

#include "Classes/MainMap/MapObjects/AnimatedMapObject.h"

// The hall of fame, which opens the weekly league.
class LeagueMapObject : public AnimatedMapObject {
public:
    static LeagueMapObject* create(const std::string& name) { return createMapObject<LeagueMapObject>(name); }

    void onClick(engine::Touch* touch) override;
    void start() override;
    bool ignoreClickIfNotUsersObject() const override { return false; }

private:
    void playDefaultAnimation() { playAnimation("default"); }
    // Passed by onClick() as the callback that follows the click animation.
    void clickAnimationDidFinish() { playDefaultAnimation(); }
};
