#pragma once

#include "EngineExtensions/CallerManager/CallerProtocol.h"
#include "NQ/Accessors.h"
#include "NQ/NQSingleton.h"

#include <string>

class Task;

// Where the failed checks of a released game go, once logErrReleaseFunc is set to LogErrReleaseFunc.
class ReleaseLogging : public NQSingleton<ReleaseLogging>, public CallerProtocol {
public:
    void init() { platform_ = "android"; }
    const std::string& getPlatform() const { return platform_; }
    // Empty until the first authorisation.
    ACCESSORS(std::string, ContentUrl, contentUrl_)

    // Where a text goes to the server, and once more after a failure. This platform has none to send to.
    void logIt(Task*, std::string) {} // on the background thread
    void resendLog(std::string) {}
    void resendLogInPerform(std::string) {}
    void resendLogInThread(Task*, std::string) {}

private:
    std::string platform_;
    std::string contentUrl_;
};

// From any thread, after the render thread has made the instance.
void LogErrReleaseFunc(const char* location, const char* message);
