/*
 * Moves tasks from the caller to a worker and back to the render thread. addTask fills the queue
 * that the worker empties, while a one-time task goes straight to its own thread. Both ways end in
 * the completed queue, which mainThreadRunloop empties, and tasks that are to repeat go through
 * addTask again. Each queue has its own mutex.
 */
#include "NQ/ThreadManager/ThreadManager.h"

#include "EngineExtensions/CallerManager/CallerManager.h"
#include "NQ/ErrorReport.h"
#include "NQ/ThreadManager/Mutex.h"

#include <atomic>
#include <chrono>
#include <mutex>

static constexpr int kRunloopCallId = 3451;
static constexpr float kRunloopPeriod = 0.2f;
static constexpr std::chrono::milliseconds kIdleSleep(200);
// For so many turns of the worker, other tasks go before yielding ones.
static constexpr int kYieldTurns = 10;

// The threads run until the process is gone, so these are never destroyed.
static auto& newTasksQueue = *new std::deque<Task*>;
static auto& newTasksmutex = *new Mutex;
static auto& completedTasksQueue = *new std::deque<Task*>;
static auto& completedTasksmutex = *new Mutex;
static auto& performInMainThreadQueue = *new std::deque<BoundCallPtr>;
static auto& performInMainThreadMutex = *new Mutex;
static std::atomic<int> unfinishedTasksCount = 0;

// The count drops when the work is over, before the completion calls have run. Once the lock is
// released the render thread may delete the task, so it must not be touched after that.
static void runTask(Task* task) {
    task->execute();
    const std::lock_guard lock(completedTasksmutex);
    completedTasksQueue.push_back(task);
    --unfinishedTasksCount;
}

static void workerThreadFunc() {
    int turnsToYield = 0;
    while (true) {
        // Each turn counts, idle ones too. After a yielding task sets 10, the next one is put back
        // while the counter goes from 9 to 1, and may run on the tenth turn.
        if (turnsToYield > 0) --turnsToYield;
        if (!newTasksmutex.trylock()) {
            std::this_thread::sleep_for(kIdleSleep);
            continue;
        }
        // Takes over the mutex that trylock has already locked; locking it again would hang.
        std::unique_lock lock(newTasksmutex, std::adopt_lock);
        if (newTasksQueue.empty()) {
            lock.unlock();
            std::this_thread::sleep_for(kIdleSleep);
            continue;
        }
        Task* const task = newTasksQueue.front();
        newTasksQueue.pop_front();
        const bool yielding = task->getTaskPriority() == TaskPriorityYielding;
        if (yielding && turnsToYield > 0) {
            // Goes behind the other tasks, so yielding tasks can lose their place in the order.
            // The lock ends with this turn.
            newTasksQueue.push_back(task);
            continue;
        }
        // Released before the work starts, or addTask would block its caller until the work is
        // done.
        lock.unlock();
        if (yielding) turnsToYield = kYieldTurns;
        runTask(task);
    }
}

static void oneTimeTaskThreadFunc(Task* task) {
    if (!task) {
        reportError("Failed reinterpret_cast!");
        return;
    }
    runTask(task);
}

ThreadManager::ThreadManager() {
    scheduleThreadFunc();
    scheduleThreadManagerRunloop();
}

// Destroying a std::thread that is still joinable ends the process.
ThreadManager::~ThreadManager() { worker_.detach(); }

void ThreadManager::addTask(Task* task) {
    // Counted before it is queued, so the worker can't finish the task and lower the count first.
    ++unfinishedTasksCount;
    const std::lock_guard lock(newTasksmutex);
    newTasksQueue.push_back(task);
}

void ThreadManager::addOneTimeTask(Task* task) {
    // A null task isn't counted, because its thread returns without reaching runTask, where the
    // count is lowered.
    if (task) ++unfinishedTasksCount;
    std::thread(oneTimeTaskThreadFunc, task).detach();
}

int ThreadManager::unfinishedTasks() { return unfinishedTasksCount; }

// Hands over the caller's own reference, so that the arguments end on the render thread as well.
void ThreadManager::performInMainThread(BoundCallPtr call) {
    const std::lock_guard lock(performInMainThreadMutex);
    performInMainThreadQueue.push_back(std::move(call));
}

void ThreadManager::scheduleThreadManagerRunloop() {
    CallerManager::instance()->breakFunc(CallerManager::ById, {}, nullptr, kRunloopCallId);
    CallerManager::instance()->addFunc(BoundCallCreator::create(this, &ThreadManager::mainThreadRunloop),
                                       kRunloopPeriod, kRunloopPeriod, kRunloopCallId);
}

void ThreadManager::mainThreadRunloop() {
    // When a worker holds the lock, the finished tasks wait for the next run instead of the render
    // thread waiting for the lock.
    if (completedTasksmutex.trylock()) {
        std::deque<Task*> tasksToRepeat;
        {
            const std::lock_guard lock(completedTasksmutex, std::adopt_lock);
            while (!completedTasksQueue.empty()) {
                Task* const task = completedTasksQueue.front();
                completedTasksQueue.pop_front();
                // The completion calls run under the lock of the completed queue, so a worker that
                // finishes meanwhile waits in runTask. A task that returns false is already
                // deleted.
                if (task->complete()) tasksToRepeat.push_back(task);
            }
        }
        // Added after the lock above is gone, so the mutexes of the two queues are not held
        // together.
        for (Task* task : tasksToRepeat) addTask(task);
    }

    if (performInMainThreadMutex.trylock()) {
        std::deque<BoundCallPtr> calls;
        {
            const std::lock_guard lock(performInMainThreadMutex, std::adopt_lock);
            // Swapped out so that the calls run without the lock. A call may then use
            // performInMainThread itself, and what it adds runs next time.
            calls.swap(performInMainThreadQueue);
        }
        for (const BoundCallPtr& call : calls) {
            if (call) call->call();
        }
    }
}

void ThreadManager::scheduleThreadFunc() {
    // Assigning to a joinable std::thread would end the process. A detached worker goes on and
    // shares the queue with the new one.
    if (worker_.joinable()) worker_.detach();
    worker_ = std::thread(workerThreadFunc);
}
