#pragma once

#include <csignal>
#include <filesystem>
#include <optional>
#include <vector>

namespace server {

struct Options {
    std::filesystem::path home;
    std::filesystem::path package;
    std::filesystem::path farm; // the plan for new players, in place of the first farm
    std::optional<int> clock;   // the time at which the clock stands, and the seed of chance
    int port = 0;
    bool isForDriver = false;
    std::vector<int> endSignals{SIGINT, SIGTERM};
};

// Prints the authorisation address and serves until one of the signals comes.
// What keeps it from starting is thrown as a sentence.
void serve(const Options& options);

}
