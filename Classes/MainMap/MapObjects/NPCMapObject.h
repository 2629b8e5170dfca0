#pragma once

#include "Classes/MainMap/MapObjects/RoamingMapObject.h"

namespace NQ {
class NQAmfCpp;
}

// A visitor: he comes along the road, waits near his spot for an answer, and leaves again.
class NPCMapObject : public RoamingMapObject {
public:
    // Derived classes have further ones.
    enum State : int { Created = 0, Waiting = 1, Arriving = 2, Leaving = 3, Refused = 4, Served = 5 };

    // The record names his sounds.
    static NPCMapObject* create(const std::string& name, const NQ::NQAmfCpp& record);

    // Cells: where he comes from, where he stands, and where he leaves to.
    void setup(engine::Point entry, engine::Point spot, engine::Point exit, float startDelay, int speed);
    // For one who is put down at his spot.
    void setIdleState() { state_ = Waiting; }
    // That cell or a free one near it; kNoCell when there is none.
    engine::Point getEmptyPoint(engine::Point cell) const;

    void start() override;
    void onClick(engine::Touch* touch) override;
    void removeFromMap() override { leaveCell(); }

    void arrive();
    // He leaves after Refused and Served.
    void showState(int state);
    void goFromSpot();

    // The slot of a guest's order.
    ACCESSORS(int, SlotId, slotId_)
    virtual int getCurrentState() const { return state_; }

protected:
    // Does what belongs to the state that he is in.
    virtual void changeState();
    virtual void showIdleState();
    virtual void idleAnimationCallback();
    virtual void loadSounds(const NQ::NQAmfCpp& record);
    virtual int getIdleAnimNum();

    bool isPlaceAvailable(engine::Point cell) const override;
    void onStepStart(engine::Point offset) override;
    void moveComplete(bool arrived) override;
    int getSearchDistance() const override { return 2; }
    float getMoveSpeed() const override { return static_cast<float>(moveSpeed_); }

    void tryMoveToDestination() { move(destination_); }
    void walkTo(engine::Point cell, int state);
    void playSound(const std::string& name); // none for an empty name
    // A key that the record lacks leaves the sound as it is.
    static void readSound(const NQ::NQAmfCpp& record, const char* key, std::string& sound);

    int state_ = Created;
    engine::Point entry_;
    engine::Point spot_;
    engine::Point exit_;
    engine::Point destination_;

private:
    bool isNearSpot(engine::Point cell) const;
    void jumpToSpot();
    void walkAround();
    void react(const std::string& animation, const std::string& sound);

    int slotId_ = 0;
    float startDelay_ = 0;
    int moveSpeed_ = 5;
    int idleAnimationCount_ = 0; // 0 until they are counted
    std::string idleSound_;
    std::string positiveSound_;
    std::string negativeSound_;
};
