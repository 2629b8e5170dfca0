/*
 * Joins a failed check's location and message into one text and queues a yielding task that passes
 * it to ReleaseLogging::logIt.
 */
#include "Classes/ReleaseLogging/ReleaseLogging.h"

#include "NQ/ThreadManager/ThreadManager.h"

void LogErrReleaseFunc(const char* location, const char* message) {
    Task* const task = TaskCreate::create(ReleaseLogging::instance(), &ReleaseLogging::logIt, nullptr,
                                          std::string(location) + "\n\n" + message);
    task->setTaskPriority(TaskPriorityYielding);
    ThreadManager::instance()->addTask(task);
}
