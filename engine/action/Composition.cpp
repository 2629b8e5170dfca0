/*
 * Builds actions out of others by turning one fraction or time into calls on the parts. Sequence
 * finds the part whose span holds the time, Parallel gives each part a fraction of its own, Repeat
 * counts turns, and RepeatForever passes its steps to a Repeat. A part is started, brought to
 * progress 1 and stopped, in that order, unless the whole is stopped before. As a part's progress
 * may itself start or stop the whole, runs_ is compared after the calls that end a part, and a
 * changed count means that the old run must touch nothing more.
 */
#include "engine/action/Composition.h"

#include <algorithm>
#include <limits>

namespace engine {

Delay* Delay::create(float duration) { return autoreleased(new Delay(duration)); }
TimedAction* Delay::clone() const { return create(getDuration()); }
TimedAction* Delay::reverse() const { return clone(); }

// The copies are autoreleased, so they have to reach a create, which puts them into Refs, before
// the pool is emptied.
template <class Parts>
static std::vector<TimedAction*> clones(const Parts& parts) {
    std::vector<TimedAction*> result;
    for (const auto& part : parts) result.push_back(part.action->clone());
    return result;
}

// Empty when one of them has no way back.
template <class Parts>
static std::vector<TimedAction*> reverses(const Parts& parts) {
    std::vector<TimedAction*> result;
    for (const auto& part : parts) {
        result.push_back(part.action->reverse());
        if (!result.back()) return {};
    }
    return result;
}

// --- Sequence ---

Sequence* Sequence::create(std::initializer_list<TimedAction*> actions) {
    return autoreleased(new Sequence(actions));
}

Sequence* Sequence::create(const std::vector<TimedAction*>& actions) {
    return autoreleased(new Sequence(actions));
}

Sequence::Sequence(const std::vector<TimedAction*>& actions) : TimedAction(0) {
    double end = 0;
    for (TimedAction* const action : actions) {
        if (!action) continue;
        // Before the push, the size is the index that this part will get. Durations of 1, 0 and 2
        // give the spans 0 to 1, 1 to 1 and 1 to 3, and lastLong_ is 2.
        if (action->getDuration() > 0) lastLong_ = parts_.size();
        parts_.push_back({action, end, end + action->getDuration()});
        end = parts_.back().end;
    }
    setDuration(static_cast<float>(end));
}

void Sequence::start(Node* target) {
    TimedAction::start(target);
    ++runs_;
    current_ = 0;
    if (!parts_.empty()) parts_.front().action->start(target);
}

void Sequence::progress(float fraction) {
    const unsigned run = runs_;
    while (current_ < parts_.size()) {
        const Part& part = parts_[current_];
        // With parts of 1 and 3 seconds, a fraction of 0.5 is second 2: the first part is finished
        // and stopped, and the second is started and gets (2 - 1) / 3.
        const double time = fraction * parts_.back().end;
        // The last long part is held until the fraction is exactly 1. Parts of no length behind it
        // therefore wait for the true end, even if an ease passes 1 earlier.
        if (fraction != 1 && (time < part.end || current_ == lastLong_)) {
            const double length = part.end - part.begin;
            if (length > 0) part.action->progress(beforeEnd((time - part.begin) / length));
            return;
        }
        part.action->progress(1);
        // After a restart current_ belongs to the new run, and going on would stop a part that has
        // just begun.
        if (run != runs_) return;
        part.action->stop();
        if (++current_ < parts_.size()) parts_[current_].action->start(target_);
    }
}

// Without a target the sequence isn't running, and past the last part each one has been stopped
// already; in both cases no part is stopped again.
void Sequence::stop() {
    ++runs_;
    if (target_ && current_ < parts_.size()) parts_[current_].action->stop();
    TimedAction::stop();
}

TimedAction* Sequence::clone() const { return create(clones(parts_)); }

TimedAction* Sequence::reverse() const {
    std::vector<TimedAction*> actions = reverses(parts_);
    // The sizes differ only if a part has no way back. An empty sequence passes and gives an empty
    // one.
    if (actions.size() != parts_.size()) return nullptr;
    std::reverse(actions.begin(), actions.end());
    return create(actions);
}

// --- Parallel ---

Parallel* Parallel::create(std::initializer_list<TimedAction*> actions) {
    return autoreleased(new Parallel(actions));
}

Parallel* Parallel::create(const std::vector<TimedAction*>& actions) {
    return autoreleased(new Parallel(actions));
}

Parallel::Parallel(const std::vector<TimedAction*>& actions) : TimedAction(0) {
    for (TimedAction* const action : actions) {
        if (!action) continue;
        parts_.push_back({action});
        setDuration(std::max(getDuration(), action->getDuration()));
    }
}

void Parallel::start(Node* target) {
    TimedAction::start(target);
    ++runs_;
    for (Part& part : parts_) {
        part.running = true;
        part.action->start(target);
    }
}

// With parts of 1 and 4 seconds, a fraction of 0.5 is second 2: the short part gets its 1 and is
// stopped, and the long one gets 0.5.
void Parallel::progress(float fraction) {
    const unsigned run = runs_;
    const double time = double(fraction) * getDuration();
    for (Part& part : parts_) {
        if (!part.running) continue;
        const double length = part.action->getDuration();
        // The longest ones go on to the end, also where an ease swings beyond it.
        const bool done = fraction == 1 || (time >= length && length < getDuration());
        if (done)
            part.action->progress(1);
        else if (length > 0)
            part.action->progress(beforeEnd(time / length));
        if (run != runs_) return;
        // Cleared before the part is stopped, so that a stop of the whole from within that call
        // doesn't reach this part twice.
        part.running = !done;
        if (done) part.action->stop();
    }
}

void Parallel::stop() {
    ++runs_;
    for (Part& part : parts_)
        if (std::exchange(part.running, false)) part.action->stop();
    TimedAction::stop();
}

TimedAction* Parallel::clone() const { return create(clones(parts_)); }

TimedAction* Parallel::reverse() const {
    const std::vector<TimedAction*> actions = reverses(parts_);
    return actions.size() == parts_.size() ? create(actions) : nullptr;
}

// --- Repeat ---

Repeat* Repeat::create(TimedAction* action, int times) { return autoreleased(new Repeat(action, times)); }

Repeat::Repeat(TimedAction* action, int times)
    : TimedAction(action->getDuration() * static_cast<float>(std::max(times, 0))), action_(action),
      times_(times) {}

void Repeat::start(Node* target) {
    TimedAction::start(target);
    ++runs_;
    turn_ = 0;
    action_->start(target);
}

void Repeat::step(float seconds) {
    // Its own duration may be too long for a useful fraction.
    elapsed_ += seconds;
    const double length = action_->getDuration();
    // With turns of 2 seconds, second 5 is 2.5: two turns are finished and the third gets 0.5. A
    // turn of no length has nothing to divide by, so each step finishes just one.
    advanceTo(length > 0 ? elapsed_ / length : turn_ + 1.0);
}

void Repeat::progress(float fraction) { advanceTo(double(fraction) * times_); }

void Repeat::advanceTo(double turns) {
    const unsigned run = runs_;
    while (!isDone() && turns >= turn_ + 1.0) {
        action_->progress(1);
        if (run != runs_) return;
        action_->stop();
        if (++turn_ < times_) action_->start(target_);
    }
    // Nothing is passed on at the very start of a turn, so an action of no length gets its 1
    // alone. If an ease swings back, the current turn gets a fraction below 0, and finished turns
    // stay finished.
    if (!isDone() && turns != turn_) action_->progress(beforeEnd(turns - turn_));
}

void Repeat::stop() {
    ++runs_;
    // After the last turn advanceTo has stopped the action already.
    if (!isDone()) action_->stop();
    TimedAction::stop();
}

TimedAction* Repeat::clone() const { return create(action_->clone(), times_); }

TimedAction* Repeat::reverse() const {
    TimedAction* const action = action_->reverse();
    return action ? create(action, times_) : nullptr;
}

// --- RepeatForever ---

RepeatForever* RepeatForever::create(TimedAction* action) { return autoreleased(new RepeatForever(action)); }

// The total duration is enormous, but Repeat::step divides by the length of a single turn, so the
// fractions stay fine enough.
RepeatForever::RepeatForever(TimedAction* action)
    : turns_(Repeat::create(action, std::numeric_limits<int>::max())) {}

void RepeatForever::start(Node* target) {
    Action::start(target);
    turns_->start(target);
}

void RepeatForever::step(float seconds) { turns_->step(seconds); }

void RepeatForever::stop() {
    turns_->stop();
    Action::stop();
}

RepeatForever* RepeatForever::clone() const { return create(turns_->action()->clone()); }

RepeatForever* RepeatForever::reverse() const {
    TimedAction* const action = turns_->action()->reverse();
    return action ? create(action) : nullptr;
}

}
