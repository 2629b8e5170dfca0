#pragma once

#include "EngineExtensions/CallerManager/CallerProtocol.h"
#include "engine/node/Node.h"

class Batch;
class HtmlLabel;
class SkeletAnimation;

// Counts down the last minute before night falls or day breaks, and has the map switched as soon as the
// player is free for it.
class DayNightTimer : public engine::Node, public CallerProtocol {
public:
    // Hidden until that minute.
    static DayNightTimer* create(Batch* batch);

    // To be called once a second.
    void checkTime();

    // Around the sun or the moon.
    const Node* getFrame() const { return frame_; }
    // A node that comes and goes with the countdown.
    void setHint(Node* hint);

private:
    void initialize(Batch* batch);
    void switchInTime(int secondsLeft);
    bool appear(int secondsLeft);
    void disappear();
    void checkAnimation();

    Node* frame_ = nullptr;
    HtmlLabel* timeLabel_ = nullptr;
    SkeletAnimation* icon_ = nullptr;
    engine::WeakRef<Node> hint_;
    bool hasNights_ = false;          // a player of a low level has none
    bool isTransitionPlayed_ = false; // the icon shows what is to come
};
