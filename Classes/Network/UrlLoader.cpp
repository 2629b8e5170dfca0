/*
 * Runs each download as a background task and returns its outcome through the task's completion
 * callback. The shared pointer is passed along with the task and each callback, so the object
 * lives until the last of them has run.
 */
#include "Classes/Network/UrlLoader.h"

#include "NQ/Curl/NQCurl.h"
#include "NQ/ThreadManager/ThreadManager.h"

void UrlLoader::loadObject(ObjectPtr object) {
    ThreadManager::instance()->addTask(
        TaskCreate::create(this, &UrlLoader::threadLoadElement, nullptr, std::move(object)));
}

void UrlLoader::threadLoadElement(Task* task, ObjectPtr object) {
    NQ::Curl request(object->getUrl());
    // The address of the local pointer is enough, because perform returns only after the transfer
    // is over.
    if (object->needProgress()) request.setProgressFunction(onLoadProgress, &object);
    if (object->needFollowLocation()) request.setFollowLocation();
    const bool isLoaded = request.perform(object->getBuffer());
    task->addCompleteCallback(BoundCallCreator::create(
        this, isLoaded ? &UrlLoader::loadElementComplete : &UrlLoader::loadElementError, object));
}

int UrlLoader::onLoadProgress(void* object, double total, double received, double, double) {
    // The total is 0 while the size is unknown, and then there is no fraction to report.
    if (total > 0) {
        ThreadManager::instance()->performInMainThread(
            BoundCallCreator::create(instance(), &UrlLoader::loadElementProgress,
                                     *static_cast<ObjectPtr*>(object), static_cast<float>(received / total)));
    }
    // Another value would tell curl to abort the transfer.
    return 0;
}
