#pragma once

#include <functional>

// Waits for what the background thread has been given so far, and runs its completions. False when that takes
// too long. `afterwards` runs on that thread, before it begins a task that those completions have added.
bool completeQueuedTasks(const std::function<void()>& afterwards = [] {});
