/*
 * Runs queued calls once their delay is over, in the order of the queue, and queues repeating ones
 * anew by resetting their time. A second index by owner spares cancelling a search through the
 * whole queue. Cancelled and finished calls are only noted in the removal list, and leave the
 * queue and the index together after the pass, so that the queue does not shrink under the loop in
 * tick.
 */
#include "EngineExtensions/CallerManager/CallerManager.h"

#include "EngineExtensions/CallerManager/ClockCall.h"
#include "NQ/ErrorReport.h"

#include <algorithm>

// Keeps a cancelled call from coming due before it leaves the queue.
static constexpr float kCancelledTimeLeft = 2;

// Never deleted, so calls can still be cancelled while other statics are destroyed at exit.
CallerManager* CallerManager::instance() {
    static auto* const manager = new CallerManager;
    return manager;
}

// The times lie in the call itself: queuing the same call twice sets them anew for both places. A
// null call is queued too, and tick reports it.
void CallerManager::addFunc(const BoundCallPtr& call, float delay, float period, int id) {
    if (call) {
        call->timeLeft_ = delay;
        call->repeatPeriod_ = period;
        call->id_ = id;
        byOwner_[call->owner_].push_back(call);
    }
    queue_.push_back(call);
}

const std::vector<BoundCallPtr>& CallerManager::callsOf(const CallerProtocol* owner) const {
    static const std::vector<BoundCallPtr> none;
    const auto found = byOwner_.find(owner);
    return found == byOwner_.end() ? none : found->second;
}

void CallerManager::breakFunc(BreakType kind, const BoundCallPtr& call, const CallerProtocol* owner, int id) {
    const auto matches = [&](const BoundCallPtr& queued) {
        switch (kind) {
        case ById:
            return queued->id_ == id;
        case ByOwner:
            return owner && queued->getOwner() == owner;
        case ByEqualCall:
            return queued->compare(call);
        case AllCalls:
            return true;
        case ByCall:
            return queued == call;
        }
        return false;
    };
    if (kind != ByOwner) owner = call ? call->owner_ : nullptr;
    // The list may already hold calls from this tick; only those found now are cancelled below. An
    // index is kept because growing the list would invalidate an iterator.
    const auto earlier = static_cast<std::ptrdiff_t>(removalList_.size());
    for (const BoundCallPtr& queued : kind == ById || kind == AllCalls ? queue_ : callsOf(owner)) {
        if (queued && matches(queued)) removalList_.push_back(queued);
    }
    // The given call may be queued itself, so it keeps its owner until all are found.
    for (auto cancelled = removalList_.begin() + earlier; cancelled != removalList_.end(); ++cancelled) {
        (*cancelled)->timeLeft_ = kCancelledTimeLeft;
        (*cancelled)->ownerLife_.reset();
    }
}

void CallerManager::tick(float seconds) {
    if (queue_.empty()) return;
    // An overlong frame counts as no time, but calls that are already due still run.
    if (seconds > kLongestFrameSeconds) seconds = 0;
    // Calls that are added meanwhile are reached as well, except those that the last one adds.
    bool last = false;
    for (std::size_t i = 0; !last; ++i) {
        // A copy, as the call may add others, which can move the queue's storage.
        const BoundCallPtr call = queue_[i];
        last = i + 1 == queue_.size();
        if (!call) {
            removalList_.push_back(call);
            reportError("Wrong ptr!");
            break;
        }
        // A call runs in the tick after its time is used up: 0.03 with ticks of 0.02 goes to 0.01,
        // then -0.01, and runs in the third.
        if (call->timeLeft_ > 0) {
            call->timeLeft_ -= seconds;
        } else if (call->repeatPeriod_ > 0) {
            // This tick's seconds were not deducted, so the clock call takes them and the
            // overshoot off its next period. At -0.01 with a tick of 0.02 and a period of 1, 0.97
            // is left. Other calls start a full period.
            const float lateness = call->id_ == kClockCallId ? seconds - call->timeLeft_ : 0;
            // Set before the call, so that a cancelling from within it is not overwritten.
            call->timeLeft_ = call->repeatPeriod_ - lateness;
            call->call();
        } else {
            call->call();
            removalList_.push_back(call);
        }
    }
    callerRemover();
}

// Runs nothing itself; calls just come due sooner. It shortens the queue at once, so it belongs
// between ticks, not inside a queued call.
void CallerManager::bringForward(float seconds) {
    callerRemover();
    for (const BoundCallPtr& call : queue_) {
        if (call) call->timeLeft_ -= seconds;
    }
}

void CallerManager::callerRemover() {
    // Destroying a call destroys its arguments, and these may cancel calls of their own: the lists
    // are whole again before that happens.
    std::vector<BoundCallPtr> removed = std::exchange(removalList_, {});
    if (removed.empty()) return;
    // Sorted for the binary search below. A call that is listed twice does no harm.
    std::sort(removed.begin(), removed.end());
    std::erase_if(queue_, [&](const BoundCallPtr& call) {
        return std::binary_search(removed.begin(), removed.end(), call);
    });
    for (const BoundCallPtr& call : removed) {
        // The owner may be gone by now; his address serves only as a key.
        const auto calls = call ? byOwner_.find(call->owner_) : byOwner_.end();
        if (calls == byOwner_.end()) continue;
        std::erase(calls->second, call);
        if (calls->second.empty()) byOwner_.erase(calls);
    }
}
