#include "NQ/ThreadManager/Task.h"

bool Task::complete() {
    while (!completeCallbacks_.empty()) {
        const BoundCallPtr callback = completeCallbacks_.front();
        completeCallbacks_.pop_front();
        if (callback) callback->call();
    }
    if (infinite_ && body_->getOwner()) return true;
    delete this;
    return false;
}
