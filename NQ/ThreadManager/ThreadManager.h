#pragma once

#include "EngineExtensions/CallerManager/CallerProtocol.h"
#include "NQ/NQSingleton.h"
#include "NQ/ThreadManager/Task.h"

#include <thread>

// Runs tasks on other threads and brings their results back to the render thread, which asks for the
// instance first and is never made to wait.
class ThreadManager : public NQSingleton<ThreadManager>, public CallerProtocol {
public:
    ThreadManager();
    ~ThreadManager() override;

    // --- From any thread ---

    // For the one background thread, which runs its tasks in order.
    void addTask(Task* task);
    // At once, on a thread of its own.
    void addOneTimeTask(Task* task);
    void performInMainThread(BoundCallPtr call);
    // How many tasks run or wait for their turn.
    static int unfinishedTasks();

    // --- On the render thread ---

    // Has mainThreadRunloop called every 0.2 seconds from now on.
    void scheduleThreadManagerRunloop();
    // Completes the finished tasks, then runs the calls for the render thread.
    void mainThreadRunloop();

    // Starts one more background thread.
    void scheduleThreadFunc();

private:
    std::thread worker_;
};
