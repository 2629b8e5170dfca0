#pragma once

#include <stdexcept>

namespace server {

// Ends a command that can't be true. It changes nothing then, is logged, and is confirmed all the same.
class Refusal : public std::runtime_error {
public:
    using runtime_error::runtime_error;
};

inline void require(bool condition, const char* otherwise) {
    if (!condition) throw Refusal(otherwise);
}

}
