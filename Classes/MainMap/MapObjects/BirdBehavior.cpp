/*
 * Draws a bird's next state by chance, without keeping any state of its own; the caller passes in
 * the current one and acts on the answer.
 */
#include "Classes/MainMap/MapObjects/BirdBehavior.h"

#include "NQ/Random.h"

using enum BirdState;

BirdState SparrowBehavior::changeState(BirdState state) const {
    if (state == Flying) return randomPercent() < 5 ? Landing : Flying;
    if (state == Landing) return Resting;
    // A resting sparrow draws again after each rest, so it may sit through several in a row.
    if (state == Resting) return randomPercent() < 50 ? TakingOff : Resting;
    return state == TakingOff || state == Vanishing || state == Startled ? Flying : Parked;
}

BirdState SparrowBehavior::onClick(BirdState state) const {
    if (state == Flying) return randomPercent() < 91 ? TurningBack : Vanishing;
    return state == Resting ? TakingOff : state;
}

BirdState BatBehavior::changeState(BirdState state) const {
    if (state == Flying) return randomPercent() < 5 ? Posing : Flying;
    return state == Posing || state == Vanishing || state == Startled ? Flying : Parked;
}

BirdState BatBehavior::onClick(BirdState state) const {
    if (state != Flying) return state;
    const int drawn = randomPercent();
    // Below 71 it turns back, from 71 to 89 it is startled, and from 90 it vanishes.
    return drawn < 71 ? TurningBack : drawn < 90 ? Startled : Vanishing;
}
