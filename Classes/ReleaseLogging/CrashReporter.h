#pragma once

#include "EngineExtensions/CallerManager/BoundCall.h"
#include "NQ/NQSingleton.h"

#include <string>

// Sends the reports of earlier crashes. This platform collects none, so none ever waits to be sent.
class CrashReporter : public NQSingleton<CrashReporter> {
public:
    // The call is to run when reportCrash has sent them all.
    void init(const BoundCallPtr&) {}
    int getNonSendedCrashesCount() const { return 0; }
    void reportCrash() {}

    // Whose game it is that might crash.
    std::string getUid() const { return uid_; }
    void setUid(std::string uid) { uid_ = std::move(uid); }

private:
    std::string uid_;
};
