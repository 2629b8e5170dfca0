#include "tests/support/QueuedTasks.h"

#include "NQ/ThreadManager/ThreadManager.h"
#include "tests/support/Eventually.h"

namespace {

// The background thread runs its tasks in order: when this one is complete, so are all before it.
class EndOfQueue : public CallerProtocol {
public:
    explicit EndOfQueue(std::function<void()> afterwards) : afterwards_(std::move(afterwards)) {}

    bool wait() {
        ThreadManager::instance()->addTask(TaskCreate::create(this, &EndOfQueue::work, nullptr));
        return eventually([this] {
            ThreadManager::instance()->mainThreadRunloop();
            return isReached_;
        });
    }

private:
    void work(Task* task) {
        afterwards_();
        task->addCompleteCallback(BoundCallCreator::create(this, &EndOfQueue::reach));
    }
    void reach() { isReached_ = true; }

    std::function<void()> afterwards_;
    bool isReached_ = false;
};

}

bool completeQueuedTasks(const std::function<void()>& afterwards) { return EndOfQueue(afterwards).wait(); }
