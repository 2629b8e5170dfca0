/*
 * Advances the actions, per-frame updates and interval timers of nodes through one shared list of
 * runners. runFrame() makes three passes over that list and then drops the runners with nothing
 * left to do; wake() puts a runner back. Code called during a step may stop, start or destroy
 * things, so entries are emptied rather than erased while a loop runs, and removeStopped() clears
 * them out once stepping_ is off again. listed_ keeps a runner from standing in the list twice.
 */
#include "engine/node/NodeRunner.h"

#include <algorithm>
#include <cmath>

namespace engine {

// What the first step of an action or interval counts at most: it began somewhere within a frame, which
// may have been a slow one.
static constexpr float kLongestFirstStep = 1.0f / 60;

// Never destroyed: nodes of static lifetime may still leave it.
static std::vector<NodeRunner*>& runners() {
    static auto* const list = new std::vector<NodeRunner*>;
    return *list;
}

NodeRunner::~NodeRunner() {
    stopActions();
    // The entry is emptied, not erased, because forEachActive() may be going through the list by
    // index; runFrame() drops the null later.
    if (listed_) std::replace(runners().begin(), runners().end(), this, static_cast<NodeRunner*>(nullptr));
}

bool NodeRunner::isActive() const {
    return node_.inScene_ && !node_.paused_ && (updating_ || !actions_.empty() || !timers_.empty());
}

void NodeRunner::wake() {
    if (listed_ || !isActive()) return;
    listed_ = true;
    runners().push_back(this);
}

template <class Step>
void NodeRunner::forEachActive(Step step) {
    // Runners that come meanwhile stand behind these.
    const std::size_t count = runners().size();
    for (std::size_t i = 0; i < count; ++i) {
        // Looked up by index each time, since a step may wake another runner and make the vector
        // reallocate.
        NodeRunner* const runner = runners()[i];
        if (!runner || !runner->isActive()) continue;
        // Keeps the node alive until the step returns, even if the step drops the last other
        // reference to it.
        const Ref<Node> hold(&runner->node_);
        step(*runner);
    }
}

void NodeRunner::runFrame(float seconds) {
    forEachActive([seconds](NodeRunner& runner) { runner.stepActions(seconds); });
    forEachActive([seconds](NodeRunner& runner) {
        // A runner with only actions or timers is active too, hence this test.
        if (runner.updating_) runner.node_.update(seconds);
    });
    forEachActive([seconds](NodeRunner& runner) { runner.stepTimers(seconds); });
    // listed_ is cleared as an idle runner is dropped, so that a later wake() can list it again.
    std::erase_if(runners(), [](NodeRunner* runner) {
        if (runner) runner->listed_ = runner->isActive();
        return !runner || !runner->listed_;
    });
}

void NodeRunner::stepActions(float seconds) {
    stepping_ = true;
    // Actions run during a step land behind this count and get their first step in a later frame.
    // While stepping_ is set nothing is erased, so the indices stay valid.
    const std::size_t count = actions_.size();
    for (std::size_t i = 0; i < count && isActive(); ++i) {
        const Ref<Action> action = actions_[i].action;
        if (!action) continue;
        const bool started = std::exchange(actions_[i].started, true);
        action->step(started ? seconds : std::min(seconds, kLongestFirstStep));
        // The step may have stopped it, and even have run it again in another place.
        if (actions_[i].action != action || !action->isDone()) continue;
        // Emptied before stop() is called, so that code reached from there no longer finds the
        // action here; the local reference keeps it alive.
        actions_[i].action = nullptr;
        action->stop();
    }
    stepping_ = false;
    removeStopped();
}

void NodeRunner::stepTimers(float seconds) {
    stepping_ = true;
    const std::size_t count = timers_.size();
    for (std::size_t i = 0; i < count && isActive(); ++i) {
        Timer& timer = timers_[i];
        if (!timer.function) continue;
        const bool started = std::exchange(timer.started, true);
        timer.elapsed += started ? seconds : std::min(seconds, kLongestFirstStep);
        if (timer.elapsed < timer.interval) continue;
        // Gives one call per frame at most and keeps the remainder: with an interval of 0.5 and
        // 1.25 elapsed, 0.25 is carried over. An interval of 0 calls in each frame and must not
        // reach fmod, which would give NaN.
        timer.elapsed = timer.interval > 0 ? std::fmod(timer.elapsed, timer.interval) : 0;
        // Copied because the callback may schedule another timer, which can move this one in
        // memory.
        const Node::TimerFunction function = timer.function;
        (node_.*function)(static_cast<float>(timer.interval));
    }
    stepping_ = false;
    removeStopped();
}

void NodeRunner::removeStopped() {
    if (stepping_) return;
    std::erase_if(actions_, [](const RunningAction& running) { return !running.action; });
    std::erase_if(timers_, [](const Timer& timer) { return !timer.function; });
}

void NodeRunner::run(Action* action) {
    actions_.push_back({action});
    action->start(&node_);
    wake();
}

void NodeRunner::stop(const Action* action) {
    const auto running = std::find_if(actions_.begin(), actions_.end(),
                                      [action](const RunningAction& r) { return r.action == action; });
    // Emptied places hold null too, so a null argument could match one of them and has to be
    // turned away.
    if (!action || running == actions_.end()) return;
    // The reference is taken over first, because removeStopped() may erase the entry that running
    // points to.
    const Ref<Action> stopped = std::exchange(running->action, nullptr);
    removeStopped();
    stopped->stop();
}

void NodeRunner::stopActions() {
    // All places are emptied before the first stop() call, so that code reached from there cannot
    // disturb the loop over actions_.
    std::vector<Ref<Action>> stopped;
    for (RunningAction& running : actions_)
        if (running.action) stopped.push_back(std::exchange(running.action, nullptr));
    removeStopped();
    for (const Ref<Action>& action : stopped) action->stop();
}

Action* NodeRunner::findByTag(int tag) const {
    for (const RunningAction& running : actions_)
        if (running.action && running.action->getTag() == tag) return running.action.get();
    return nullptr;
}

int NodeRunner::actionCount() const {
    return static_cast<int>(std::count_if(actions_.begin(), actions_.end(),
                                          [](const RunningAction& running) { return bool(running.action); }));
}

void NodeRunner::setUpdating(bool on) {
    updating_ = on;
    wake();
}

void NodeRunner::schedule(Node::TimerFunction function, float interval) {
    // A function has one live timer at most; scheduling it again starts its elapsed time from
    // zero.
    unschedule(function);
    timers_.push_back({function, interval});
    wake();
}

void NodeRunner::unschedule(Node::TimerFunction function) {
    for (Timer& timer : timers_)
        if (timer.function == function) timer.function = nullptr;
    removeStopped();
}

void NodeRunner::unscheduleAll() {
    // Ends the per-frame update as well as the timers; actions go on running.
    updating_ = false;
    for (Timer& timer : timers_) timer.function = nullptr;
    removeStopped();
}

}
