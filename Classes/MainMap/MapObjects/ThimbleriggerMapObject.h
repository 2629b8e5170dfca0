#pragma once

#include "Classes/MainMap/MapObjects/NPCMapObject.h"

#include <string>

// The man with the thimble game. He stands by the road for as long as its session lasts.
class ThimbleriggerMapObject : public NPCMapObject {
public:
    static ThimbleriggerMapObject* create(const std::string& name) {
        return createMapObject<ThimbleriggerMapObject>(name);
    }

    // One of the two comes between setup and start.
    void showAtStart() { showAt(entry_, Arriving); }
    void showAtSpot() { showAt(spot_, Waiting); }

    void start() override;
    void onClick(engine::Touch* touch) override;
    void showReaction(bool happy);
    // He takes his game with him, even in the middle of a try.
    void goAway();

protected:
    // He neither strolls nor makes a sound.
    void showIdleState() override;

private:
    void showAt(engine::Point cell, State state);
};
