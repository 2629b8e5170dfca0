/*
 * Spreads numbered pieces of work over threads that each draw the next number from a shared
 * counter until none is left, so a slow piece doesn't hold up the others.
 */
#pragma once

#include <algorithm>
#include <atomic>
#include <exception>
#include <thread>
#include <vector>

// Calls work(0) to work(count - 1) on all cores. The first exception comes out when all have ended.
template <typename Work>
void inParallel(std::size_t count, Work work) {
    std::atomic<std::size_t> next = 0;
    std::vector<std::exception_ptr> failures(count);
    auto run = [&] {
        for (std::size_t i; (i = next++) < count;) {
            try {
                work(i);
            } catch (...) {
                // Each number is drawn once, so no two threads write the same element and no lock
                // is needed.
                failures[i] = std::current_exception();
            }
        }
    };
    {
        // The helpers are joined at the end of this block, before the failures are read. Counting
        // starts at 1 because the calling thread works too.
        std::vector<std::jthread> helpers;
        std::size_t cores = std::max(1u, std::thread::hardware_concurrency());
        for (std::size_t i = 1; i < std::min(count, cores); ++i) helpers.emplace_back(run);
        run();
    }
    for (auto& failure : failures) {
        if (failure) std::rethrow_exception(failure);
    }
}
