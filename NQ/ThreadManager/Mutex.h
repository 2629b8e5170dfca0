#pragma once

#include <mutex>

// Not recursive.
class Mutex {
public:
    void lock() { mutex_.lock(); }
    void unlock() { mutex_.unlock(); }
    // False when another thread holds it.
    bool trylock() { return mutex_.try_lock(); }

private:
    std::mutex mutex_;
};
