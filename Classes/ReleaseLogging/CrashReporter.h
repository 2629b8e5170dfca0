#pragma once

#include "EngineExtensions/CallerManager/BoundCall.h"
#include "EngineExtensions/CallerManager/CallerProtocol.h"
#include "NQ/NQSingleton.h"

#include <string>

class Task;

// Sends the reports of earlier crashes. This platform collects none, so none ever waits to be sent.
class CrashReporter : public NQSingleton<CrashReporter>, public CallerProtocol {
public:
    struct CarashDescription {
        std::string text;
    };

    // The call is to run when reportCrash has sent them all.
    virtual void init(BoundCallPtr callback) { submitCallback_ = std::move(callback); }
    virtual int getNonSendedCrashesCount() const { return 0; }
    virtual void reportCrash() {}
    // The first on the background thread; the other hears the server's answer.
    virtual void submitCrashToServer(Task*, CarashDescription) {}
    virtual void submitCrashToServerComplete(std::string) {}

    // Whose game it is that might crash.
    virtual std::string getUid() const { return uid_; }
    virtual void setUid(std::string uid) { uid_ = std::move(uid); }

private:
    BoundCallPtr submitCallback_;
    std::string uid_;
};
