#pragma once

#include "Classes/MainMap/MapObjects/RoamingMapObject.h"

#include <span>

// Base of the beasts and birds, which come out at spawn places and roam in mostly straight legs.
class WildMapObject : public RoamingMapObject {
protected:
    // How likely it is, in percent, to go straight on and to turn by 45, -45, 90, -90, 135 and -135 degrees.
    // The rest is a turn about.
    using TurnChances = std::span<const int, 7>;
    struct Leg {
        engine::Point destination = kNoCell; // none when it is boxed in
        int lookedAhead = 1;                 // cells
    };

    // Moves it to a free spawn place and shows it. False when there is none.
    bool comeOut();
    // Turns its heading, and goes that way as far as it can and likes to; or else to any free neighbour cell.
    Leg findNewDestinaton(TurnChances chances);
    void onStepStart(engine::Point offset) override;

    engine::Point heading; // each of its parts is -1, 0 or 1

private:
    engine::Point getEmptyMapPlace() const;
};
