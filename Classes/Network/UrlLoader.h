#pragma once

#include "Classes/Network/UrlLoadObject.h"
#include "EngineExtensions/CallerManager/CallerProtocol.h"
#include "NQ/NQSingleton.h"

#include <memory>

class Task;

// Downloads in the background, one after the other, and reports on the render thread.
class UrlLoader : public NQSingleton<UrlLoader>, public CallerProtocol {
public:
    using ObjectPtr = std::shared_ptr<UrlLoadObject>;

    // Ends in one call, of completion or of failure; the last progress may come after it. An error page with
    // a status from 400 to 499 completes.
    void loadObject(ObjectPtr object);

private:
    void threadLoadElement(Task* task, ObjectPtr object);
    static int onLoadProgress(void* object, double total, double received, double, double);

    void loadElementComplete(ObjectPtr object) { object->runComplete(); }
    void loadElementError(ObjectPtr object) { object->runError(); }
    void loadElementProgress(ObjectPtr object, float progress) { object->runProgress(progress); }
};
