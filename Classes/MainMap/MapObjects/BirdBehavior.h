#pragma once

enum class BirdState {
    Parked = 0,
    Flying = 1,
    Landing = 2,
    TakingOff = 3,
    Resting = 4,
    Vanishing = 8,
    Startled = 9,
    TurningBack = 10,
    Posing = 11,
};

// What a kind of bird does next.
class BirdBehavior {
public:
    // When it has finished what it did in that state.
    virtual BirdState changeState(BirdState state) const = 0;
    // The same state means that it takes no notice.
    virtual BirdState onClick(BirdState state) const = 0;
    virtual ~BirdBehavior() = default;
};

// Lands now and then.
class SparrowBehavior : public BirdBehavior {
public:
    BirdState changeState(BirdState state) const override;
    BirdState onClick(BirdState state) const override;
};

// Never lands, but stops in the air for a pose.
class BatBehavior : public BirdBehavior {
public:
    BirdState changeState(BirdState state) const override;
    BirdState onClick(BirdState state) const override;
};
