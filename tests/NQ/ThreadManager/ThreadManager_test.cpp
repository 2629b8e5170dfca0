/*
 * Drives the shared ThreadManager from the test's own thread and checks in which order tasks,
 * completions and calls come. A method of Worker or another CallerProtocol becomes the body of a
 * Task; the body hangs a completion on its task, and the completion arrives while the test turns
 * mainThreadRunloop(). Promises hold a body back where the outcome would otherwise depend on
 * timing. Several tests destroy the owner of queued work on purpose and watch a shared pointer's
 * use count to learn when the manager has let go of it.
 */
#include "EngineExtensions/CallerManager/CallerManager.h"
#include "NQ/ErrorReport.h"
#include "NQ/ThreadManager/Mutex.h"
#include "NQ/ThreadManager/ThreadManager.h"
#include "tests/support/Eventually.h"

#include <gmock/gmock.h>

#include <atomic>
#include <functional>
#include <future>
#include <memory>
#include <mutex>
#include <optional>
#include <string>
#include <vector>

using testing::ElementsAre;
using testing::IsEmpty;

static ThreadManager& threads() { return *ThreadManager::instance(); }

namespace {

// Written by several threads; a test reads it when the work is done.
class SharedLog {
public:
    void add(const std::string& text) {
        const std::lock_guard lock(mutex_);
        texts_.push_back(text);
    }
    // Returns a copy made under the lock, so a test can go through the texts while another thread
    // adds to the log.
    std::vector<std::string> texts() {
        const std::lock_guard lock(mutex_);
        return texts_;
    }

private:
    Mutex mutex_;
    std::vector<std::string> texts_;
};

class Worker : public CallerProtocol {
public:
    void work(Task* task, const std::string& name) {
        ran.add(name);
        task->addCompleteCallback(BoundCallCreator::create(this, &Worker::complete, name));
    }
    // Work that lasts until the test lets it go.
    void waitFor(Task*, std::shared_future<void> signal) { signal.wait(); }
    // Does nothing: it lets a task carry a shared pointer as an argument, whose use count then
    // tells whether the task still exists.
    void hold(Task*, const std::shared_ptr<std::string>&) {}
    void complete(const std::string& name) { completed.push_back(name); }
    // Lets a lambda be queued as if it were a method of the worker.
    void run(const std::function<void()>& action) { action(); }

    Task* task(const std::string& name) { return TaskCreate::create(this, &Worker::work, nullptr, name); }

    SharedLog ran;
    // Needs no lock, unlike ran: completions fill it inside the runloop, on the thread that also
    // reads it.
    std::vector<std::string> completed;
};

}

// The runloop is turned before each look at the condition, as completions arrive nowhere else. A
// failed ASSERT_TRUE leaves this helper alone; the calling test goes on to its own expectations.
template <class Condition>
static void runloopUntil(Condition condition) {
    ASSERT_TRUE(eventually([&] {
        threads().mainThreadRunloop();
        return condition();
    }));
}

TEST(ThreadManager, TasksRunInOrderAndCompleteInOrder) {
    Worker worker;
    threads().addTask(worker.task("a"));
    threads().addTask(worker.task("b"));
    threads().addTask(worker.task("c"));
    runloopUntil([&] { return worker.completed.size() == 3; });
    EXPECT_THAT(worker.ran.texts(), ElementsAre("a", "b", "c"));
    EXPECT_THAT(worker.completed, ElementsAre("a", "b", "c"));
}

TEST(ThreadManager, AYieldingTaskWaitsTenTurnsForTheNextOne) {
    struct Case {
        std::string queued;
        std::string ran;
    };
    // With nine tasks between them Z has the tenth turn after Y and runs where it stands. With
    // eight it has the ninth, which is too early, and it ends up behind a, b and c, although a
    // alone would have filled the gap.
    const Case cases[] = {
        {"Y123456789Zabc", "Y123456789Zabc"},
        {"Y12345678Zabc", "Y12345678abcZ"},
        {"YZabc", "YabcZ"},
    };
    for (const Case& example : cases) {
        SCOPED_TRACE(example.queued);
        Worker worker;
        // Holds the manager's thread until the whole row is queued. Otherwise it could reach Z
        // before a, b and c were there, and the order would depend on timing.
        std::promise<void> allQueued;
        threads().addTask(
            TaskCreate::create(&worker, &Worker::waitFor, nullptr, allQueued.get_future().share()));
        // Passes the turns that an earlier case left.
        for (int i = 0; i < 10; ++i) threads().addTask(worker.task(""));
        for (const char name : example.queued) {
            Task* const task = worker.task(std::string(1, name));
            if (name == 'Y' || name == 'Z') task->setTaskPriority(TaskPriorityYielding);
            threads().addTask(task);
        }
        allQueued.set_value();
        // The ten blank tasks complete too, so the first case waits for 14 + 10 = 24 completions.
        // The waiting task adds none, and the blank names leave no trace in the joined string.
        runloopUntil([&] { return worker.completed.size() == example.queued.size() + 10; });
        std::string ran;
        for (const std::string& name : worker.ran.texts()) ran += name;
        EXPECT_EQ(ran, example.ran);
    }
}

TEST(ThreadManager, OneTimeTasksDoNotWaitForTheWorker) {
    Worker worker;
    std::promise<void> done;
    threads().addTask(TaskCreate::create(&worker, &Worker::waitFor, nullptr, done.get_future().share()));
    threads().addOneTimeTask(worker.task("at once"));
    runloopUntil([&] { return !worker.completed.empty(); });
    EXPECT_THAT(worker.completed, ElementsAre("at once"));
    // Let go only after the expectation: earlier, a one-time task that had queued behind the
    // waiting one would pass as well.
    done.set_value();
}

TEST(ThreadManager, AMissingOneTimeTaskIsReported) {
    // Static, so that the lambda can reach it without a capture. Its future makes the test wait
    // for a report that comes from another thread.
    static std::promise<std::string> reported;
    logErrReleaseFunc = [](const char* location, const char* message) {
        reported.set_value(std::string(location) + ": " + message);
    };
    threads().addOneTimeTask(nullptr);
    EXPECT_THAT(reported.get_future().get(),
                testing::MatchesRegex("NQ/ThreadManager/ThreadManager:[0-9]+ oneTimeTaskThreadFunc: "
                                      "Failed reinterpret_cast!"));
    logErrReleaseFunc = nullptr;
}

namespace {

// Its task runs again and again until the third completion stops it.
class Repeater : public CallerProtocol {
public:
    void work(Task* task) {
        ++runs;
        task->addCompleteCallback(BoundCallCreator::create(this, &Repeater::complete, task));
    }
    void complete(Task* task) {
        if (++completions == 3) task->setInfinitTask(false);
    }
    // Atomic because the body counts on the manager's thread while the test reads on its own;
    // completions stays within the runloop.
    std::atomic<int> runs = 0;
    int completions = 0;
};

}

TEST(ThreadManager, AnInfiniteTaskRunsAgainUntilItIsStopped) {
    Repeater repeater;
    Task* const task = TaskCreate::create(&repeater, &Repeater::work, nullptr);
    task->setInfinitTask(true);
    threads().addTask(task);
    runloopUntil([&] { return repeater.completions == 3; });

    // A repeater that had not stopped would get its chance for a fourth run before this later task
    // completes.
    Worker worker;
    threads().addTask(worker.task("after"));
    runloopUntil([&] { return !worker.completed.empty(); });
    EXPECT_EQ(repeater.runs, 3);
}

TEST(ThreadManager, AnInfiniteTaskEndsWithTheOwnerOfItsWork) {
    const auto name = std::make_shared<std::string>("argument");
    std::optional<Worker> worker(std::in_place);
    Task* const task = TaskCreate::create(&*worker, &Worker::hold, nullptr, name);
    task->setInfinitTask(true);
    // The owner goes before the task is even queued, so the manager meets an endless task with
    // nobody left to work for.
    worker.reset();
    threads().addTask(task);
    // Deleting the task lets go of what was bound to it.
    runloopUntil([&] { return name.use_count() == 1; });
}

TEST(ThreadManager, CallsForTheRenderThreadMayQueueFurtherOnes) {
    Worker worker;
    const auto second = BoundCallCreator::create(&worker, &Worker::complete, "second");
    // The call queued from within a call waits for the next turn of the runloop. If it ran in the
    // same turn, a call that queues itself again would keep the runloop from returning.
    threads().performInMainThread(
        BoundCallCreator::create(&worker, &Worker::run, [&] { threads().performInMainThread(second); }));
    // A null call is taken without harm to its neighbours: "first", queued behind it, still runs.
    threads().performInMainThread(nullptr);
    threads().performInMainThread(BoundCallCreator::create(&worker, &Worker::complete, "first"));
    threads().mainThreadRunloop();
    EXPECT_THAT(worker.completed, ElementsAre("first"));
    threads().mainThreadRunloop();
    EXPECT_THAT(worker.completed, ElementsAre("first", "second"));
}

TEST(ThreadManager, CompletionsAndCallsEndWithTheirOwner) {
    Worker lasting;
    std::optional<Worker> gone(std::in_place);
    const auto toGone = BoundCallCreator::create(&*gone, &Worker::complete, "gone");
    Task* const task = lasting.task("task");
    // The same call hangs on the task and stands in the main thread's queue when its owner goes.
    // That the lasting worker still hears of its task shows that a dead call does not take the
    // others along.
    task->addCompleteCallback(toGone);
    threads().performInMainThread(toGone);
    gone.reset();
    threads().addTask(task);
    runloopUntil([&] { return !lasting.completed.empty(); });
}

namespace {

// Its work goes on only after the test has let go of it.
class Leaver : public CallerProtocol {
public:
    // Belongs to the test and the task together, so both can use it after the owner has gone.
    struct Progress {
        std::promise<void> begun;
        std::promise<void> ownerLeft;
        bool completed = false;
    };
    using Shared = std::shared_ptr<Progress>;

    void work(Task* task, const Shared& progress) {
        progress->begun.set_value();
        progress->ownerLeft.get_future().wait();
        task->addCompleteCallback(BoundCallCreator::create(this, &Leaver::complete, progress));
    }
    void complete(const Shared& progress) { progress->completed = true; }
};

class CountedLeaver : public engine::Object, public Leaver {
public:
    // Writes a member after the test has dropped its reference, so the object has to outlast that
    // reference until the work returns. Leaver::work writes no member of its own.
    void workWithFields(Task* task, const Shared& progress) {
        work(task, progress);
        result_ = "found";
    }

private:
    std::string result_;
};

}

// Takes the owner by value, so that setting it to null drops the test's last hold. The body has
// begun by then and goes on only afterwards. A use count of 1 means that the task and its callback
// are gone, and completed can be read without a race.
template <class Owner, class Work>
static void expectNoCompletionAfterLeaving(Owner owner, Work work) {
    const auto progress = std::make_shared<Leaver::Progress>();
    threads().addOneTimeTask(TaskCreate::create(owner.get(), work, nullptr, progress));
    progress->begun.get_future().wait();
    owner = nullptr;
    progress->ownerLeft.set_value();
    runloopUntil([&] { return progress.use_count() == 1; });
    EXPECT_FALSE(progress->completed);
}

TEST(ThreadManager, AnOwnerMayGoWhileHisWorkRuns) {
    expectNoCompletionAfterLeaving(std::make_unique<Leaver>(), &Leaver::work);
    expectNoCompletionAfterLeaving(engine::makeRef<CountedLeaver>(), &CountedLeaver::workWithFields);
}

TEST(ThreadManager, TheDeferredCallsRunTheRunloop) {
    Worker worker;
    threads().scheduleThreadManagerRunloop();
    threads().performInMainThread(BoundCallCreator::create(&worker, &Worker::complete, "done"));
    // This tick passes without the call; the next one brings it, though it adds no time.
    CallerManager::instance()->tick(0.2f);
    EXPECT_THAT(worker.completed, IsEmpty());
    CallerManager::instance()->tick(0);
    EXPECT_THAT(worker.completed, ElementsAre("done"));
}
