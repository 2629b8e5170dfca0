/*
 * Declares a collector of error reports that keeps a location and a message for each, can't be
 * copied and holds an ErrorHook besides.
 */
#pragma once

#include "NQ/ErrorReport.h"

#include <string>
#include <vector>

// Collects what failed checks report while it lives.
class ErrorLog {
public:
    struct Entry {
        std::string location;
        std::string message;
    };

    ErrorLog();
    ~ErrorLog();
    ErrorLog(const ErrorLog&) = delete;
    ErrorLog& operator=(const ErrorLog&) = delete;

    const std::vector<Entry>& entries() const;
    std::vector<std::string> messages() const;
    void clear();

private:
    ErrorHook previous_;
};
