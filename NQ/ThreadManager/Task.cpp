/*
 * Runs a task's work, then its completion calls, and decides whether the task is repeated or
 * deleted. execute must have returned before complete is called.
 */
#include "NQ/ThreadManager/Task.h"

void Task::execute() {
    BoundCallBase::runningWork_ = body_.get();
    body_->call();
    BoundCallBase::runningWork_ = nullptr;
}

bool Task::complete() {
    // A count of 1 means that only this task still holds the owner, so he is let go before the
    // calls run.
    if (keptOwner_ && keptOwner_->retainCount() == 1) keptOwner_ = nullptr;
    while (!completeCallbacks_.empty()) {
        const BoundCallPtr callback = completeCallbacks_.front();
        // Taken out before it is called, so a repeated task starts its next round without it.
        completeCallbacks_.pop_front();
        if (callback) callback->call();
    }
    if (infinite_ && body_->getOwner()) return true;
    delete this;
    return false;
}
