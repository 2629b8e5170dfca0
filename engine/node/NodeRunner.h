#pragma once

#include "engine/action/Action.h"

#include <vector>

namespace engine {

// The running actions and callbacks of one node. Runners that have something to do now stand in one
// list, which is all that a frame looks at: a node that is idle, paused or outside the scene costs nothing.
class NodeRunner {
public:
    explicit NodeRunner(Node& node) : node_(node) {}
    ~NodeRunner();

    // All actions of all nodes, then the callbacks of each frame, then those with an interval.
    static void runFrame(float seconds);

    // To be called when the node may have come to have something to do.
    void wake();

    void run(Action* action);
    void stop(const Action* action);
    void stopActions();
    Action* findByTag(int tag) const;
    int actionCount() const;

    void setUpdating(bool on);
    void schedule(Node::TimerFunction function, float interval);
    void unschedule(Node::TimerFunction function);
    void unscheduleAll();

private:
    struct RunningAction {
        Ref<Action> action;
        bool started = false;
    };
    struct Timer {
        Node::TimerFunction function;
        double interval;
        double elapsed = 0;
        bool started = false;
    };

    bool isActive() const;
    void removeStopped();
    void stepActions(float seconds);
    void stepTimers(float seconds);
    template <class Step>
    static void forEachActive(Step step);

    Node& node_;
    // What is stopped while they are gone through leaves an empty place until the end of that.
    std::vector<RunningAction> actions_;
    std::vector<Timer> timers_;
    bool stepping_ = false;
    bool updating_ = false;
    bool listed_ = false;
};

}
