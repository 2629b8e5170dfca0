#pragma once

#include <filesystem>
#include <optional>

namespace server {

struct Options {
    std::filesystem::path home;
    std::filesystem::path package;
    std::filesystem::path farm; // the plan for new players, in place of the first farm
    std::optional<int> clock;   // the time at which the clock stands, and the seed of chance
    int port = 0;
    bool isForDriver = false;
};

// Prints the authorisation address and serves until SIGINT or SIGTERM.
// What keeps it from starting is thrown as a sentence.
void serve(const Options& options);

}
