#pragma once

#include <chrono>
#include <thread>

// Waits for other threads and programs. False when they take so long that they must hang, also on a busy
// machine.
template <class Condition>
bool eventually(Condition isMet) {
    const auto deadline = std::chrono::steady_clock::now() + std::chrono::seconds(60);
    while (!isMet()) {
        if (std::chrono::steady_clock::now() > deadline) return false;
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return true;
}
