#pragma once

#include "EngineExtensions/CallerManager/BoundCall.h"
#include "engine/base/Ref.h"

#include <deque>

enum _TaskPriority : int {
    TaskPriorityOrdinary = 0,
    // After one of these the worker prefers other tasks for a while.
    TaskPriorityYielding = 1,
};

// Work for another thread, with calls that complete it on the render thread. ThreadManager runs it
// and deletes it.
//
// The owner of the work may go at any time; his completions then don't run. One that is reference-counted,
// such as a window, is kept until the work is over. The work of any other must leave his fields alone.
class Task {
public:
    Task() = default;
    Task(const Task&) = delete;
    Task& operator=(const Task&) = delete;
    virtual _TaskPriority getTaskPriority() const { return priority_; }
    virtual void setTaskPriority(_TaskPriority priority) { priority_ = priority; }
    virtual ~Task() = default;

    // An infinite task runs again after each completion, for as long as the owner of its work lives.
    void setInfinitTask(bool infinite) { infinite_ = infinite; }
    bool isInfinitTask() const { return infinite_; }

    // The work itself, on the worker's thread.
    void execute();
    // Also for the running work, to hand back what it found. The calls run once.
    void addCompleteCallback(const BoundCallPtr& call) { completeCallbacks_.push_back(call); }
    // Runs the completion calls. True when the task is to run again; otherwise it has deleted itself.
    bool complete();

protected:
    BoundCallPtr body_;
    engine::Ref<engine::Object> keptOwner_;

private:
    bool infinite_ = false;
    std::deque<BoundCallPtr> completeCallbacks_;
    _TaskPriority priority_ = TaskPriorityOrdinary;
};

class TaskCreate : public Task {
public:
    // The work calls the member function with the new task and copies of the arguments. The given
    // task is not used. For a reference-counted object, call this on the render thread.
    template <class Object, class Class, class... Parameters, class... Arguments>
    static Task* create(Object* object, void (Class::*function)(Task*, Parameters...), Task*,
                        Arguments&&... arguments) {
        auto* const task = new TaskCreate;
        task->body_ = BoundCallCreator::create(object, function, static_cast<Task*>(task),
                                               std::forward<Arguments>(arguments)...);
        if constexpr (std::is_convertible_v<Object*, engine::Object*>) task->keptOwner_ = object;
        return task;
    }
};
