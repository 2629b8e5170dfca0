#pragma once

#include "Classes/MainMap/MapObjects/WildMapObject.h"

// A rabbit, racoon or hedgehog. It wanders over the farm in mostly straight lines, and is only there for fun.
class BeastMapObject : public WildMapObject {
public:
    static BeastMapObject* create(const std::string& name) { return createMapObject<BeastMapObject>(name); }

    void start() override;
    // It runs off, does a trick, or vanishes for a while.
    void onClick(engine::Touch* touch) override;

protected:
    bool isPlaceAvailable(engine::Point cell) const override;
    bool checkPlaceEmpty(engine::Point cell) const override;
    void moveComplete(bool arrived) override;
    float getMoveSpeed() const override { return moveSpeed_; }

private:
    enum class State { Idle, Walking };

    // At one of the spawn places, if any is free.
    void appear();

    void chooseState();
    void changeState();
    void processIdle();
    void processWalk();

    void showClick1Reaction();
    void showClick2Reaction();
    void click1Callback();
    void click2Callback();

    float moveSpeed_ = 0;
    State state_ = State::Idle;
    bool reactionsOn_ = true;
};
