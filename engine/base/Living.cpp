/*
 * Records objects in a set guarded by a mutex. Until keepRoll has made the set, add and remove do
 * nothing and all gives an empty list.
 */
#include "engine/base/Living.h"

#include <mutex>
#include <unordered_set>

namespace engine::living {

static std::mutex mutex;
// Never destroyed: objects of static lifetime may still leave it.
static std::unordered_set<Object*>* roll = nullptr;

void keepRoll() {
    if (!roll) roll = new std::unordered_set<Object*>;
}

void add(Object* object) {
    if (!roll) return;
    const std::lock_guard lock(mutex);
    roll->insert(object);
}

void remove(Object* object) {
    if (!roll) return;
    const std::lock_guard lock(mutex);
    roll->erase(object);
}

std::vector<Object*> all() {
    if (!roll) return {};
    const std::lock_guard lock(mutex);
    // A copy of bare pointers, which keep nothing alive.
    return {roll->begin(), roll->end()};
}

}
