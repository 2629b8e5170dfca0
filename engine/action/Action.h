#pragma once

#include "engine/base/Ref.h"
#include "engine/node/Node.h"

namespace engine {

// Something that a node does over time. One object runs on one node; clone() it for another.
class Action : public Object {
public:
    static constexpr int kNoTag = -1;

    int getTag() const { return tag_; }
    Action* setTag(int tag) {
        tag_ = tag;
        return this;
    }

    Node* getTarget() const { return target_; }
    virtual bool isDone() const = 0;

    // For the node that runs it, and for actions that contain others.
    virtual void start(Node* target) { target_ = target; }
    virtual void step(float seconds) = 0;
    // Also called when it was stopped before its end.
    virtual void stop() { target_ = nullptr; }

    // An autoreleased one that does the same, or the same backwards; null where there is no way back.
    virtual Action* clone() const = 0;
    virtual Action* reverse() const { return nullptr; }

protected:
    Node* target_ = nullptr;

private:
    int tag_ = kNoTag;
};

// An action of a known length: all that it does is a function of the fraction that has passed, so
// others can ease it, put it in a row or run it again.
class TimedAction : public Action {
public:
    explicit TimedAction(float duration) : duration_(duration) {}

    float getDuration() const { return duration_; }
    bool isDone() const override { return started_ && elapsed_ >= duration_; }

    void start(Node* target) override;
    void step(float seconds) override;
    // From 0 to exactly 1, which it gets once, at the end. Eases may swing beyond both in between.
    // An action of no length gets the 1 alone.
    virtual void progress(float fraction) = 0;

    TimedAction* clone() const override = 0;
    TimedAction* reverse() const override { return nullptr; }

protected:
    void setDuration(float duration) { duration_ = duration; }
    // As a float, but never exactly 1: that is kept for the end.
    static float beforeEnd(double fraction);

    double elapsed_ = 0;

private:
    float duration_;
    bool started_ = false;
};

}
