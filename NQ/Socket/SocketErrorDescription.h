#pragma once

#include "NQ/NQSingleton.h"

#include <mutex>
#include <string>
#include <system_error>

// The last error of any socket, in words. Sockets of several threads write to it.
class SocketErrorDescription : public NQSingleton<SocketErrorDescription> {
public:
    static SocketErrorDescription* instance();

    // Keeps and reports "message (value)". The value 0 is no error and changes nothing.
    void setError(const std::error_code& error);
    void setDescription(const std::string& description);
    // Empty when there is no error.
    std::string description() const;
    bool isError() const { return !description().empty(); }
    void clearError() { setDescription(""); }

private:
    mutable std::mutex mutex_;
    std::string description_;
};
