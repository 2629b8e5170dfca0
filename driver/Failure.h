#pragma once

#include <stdexcept>

namespace driver {

// Why a command fails, in words that can follow the command's own.
struct Failure : std::runtime_error {
    using runtime_error::runtime_error;
};

// The game has done something wrong, which no second try makes good.
struct Fault : Failure {
    using Failure::Failure;
};

}
