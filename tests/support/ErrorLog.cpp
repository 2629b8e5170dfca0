/*
 * Collects reported errors while an ErrorLog lives, then puts the previous handler back.
 */
#include "tests/support/ErrorLog.h"

// Kept outside the class because the handler captures nothing. All logs share it, and creating
// another empties it.
static std::vector<ErrorLog::Entry> reported;

ErrorLog::ErrorLog() : previous_(logErrReleaseFunc) {
    reported.clear();
    logErrReleaseFunc = [](const char* location, const char* message) {
        reported.push_back({location, message});
    };
}

ErrorLog::~ErrorLog() { logErrReleaseFunc = previous_; }

const std::vector<ErrorLog::Entry>& ErrorLog::entries() const { return reported; }

std::vector<std::string> ErrorLog::messages() const {
    std::vector<std::string> texts;
    for (const Entry& entry : reported) texts.push_back(entry.message);
    return texts;
}

void ErrorLog::clear() { reported.clear(); }
