/*
 * Keeps the text of the last socket error for all threads. An error code is first turned into
 * text, then stored under the mutex and reported after that lock is released.
 */
#include "NQ/Socket/SocketErrorDescription.h"

#include "NQ/ErrorReport.h"

// One thread at a time passes here, so simultaneous first calls reach the base class one after the
// other.
SocketErrorDescription* SocketErrorDescription::instance() {
    static std::mutex creation;
    const std::lock_guard lock(creation);
    return NQSingleton::instance();
}

void SocketErrorDescription::setError(const std::error_code& error) {
    if (!error) return;
    const std::string text = error.message() + " (" + std::to_string(error.value()) + ")";
    setDescription(text);
    reportErrorIn("NQ/Socket/Socket", text);
}

void SocketErrorDescription::setDescription(const std::string& description) {
    const std::lock_guard lock(mutex_);
    description_ = description;
}

std::string SocketErrorDescription::description() const {
    const std::lock_guard lock(mutex_);
    return description_;
}
