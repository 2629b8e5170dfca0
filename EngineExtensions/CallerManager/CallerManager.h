#pragma once

#include "EngineExtensions/CallerManager/BoundCall.h"

#include <unordered_map>
#include <vector>

// The deferred and repeating calls of the render thread.
class CallerManager {
public:
    // What breakFunc cancels.
    enum BreakType : int {
        ById = 0,
        ByOwner = 1,
        // The calls that compare equal to the given one.
        ByEqualCall = 2,
        AllCalls = 3,
        // The very call that is given.
        ByCall = 4,
    };

    static CallerManager* instance();

    // Delay and period are seconds; without a period the call runs once. To run again later, queue a
    // new call: one that queues itself leaves with its old entry.
    void addFunc(const BoundCallPtr& call, float delay, float period = 0, int id = -1);
    // Each kind looks at its own argument alone. Calls without an id have -1.
    void breakFunc(BreakType kind, const BoundCallPtr& call = {}, const CallerProtocol* owner = nullptr,
                   int id = 0);

    // Runs the calls that are due.
    void tick(float seconds);
    // Every call comes due so much sooner; a repeating one does not catch up on what it missed.
    void bringForward(float seconds);

private:
    CallerManager() = default;
    const std::vector<BoundCallPtr>& callsOf(const CallerProtocol* owner) const;
    void callerRemover();

    std::vector<BoundCallPtr> queue_;
    // The same calls. With thousands of owners, one who goes must not search them all.
    std::unordered_map<const CallerProtocol*, std::vector<BoundCallPtr>> byOwner_;
    // Leave the queue when the tick ends, so that calls may cancel each other while it runs.
    std::vector<BoundCallPtr> removalList_;
};
