/*
 * Calls receivers one after another while they may join, leave or be destroyed in the middle of
 * it. running_ counts the passes under way, and the list shrinks only when there is none.
 */
#include "engine/input/KeyDispatcher.h"

#include "engine/base/Ref.h"

#include <algorithm>

namespace engine {

KeyReceiver::~KeyReceiver() { KeyDispatcher::instance().removeReceiver(this); }

KeyDispatcher& KeyDispatcher::instance() {
    // Never destroyed: receivers of static lifetime may still leave it.
    static auto* const dispatcher = new KeyDispatcher;
    return *dispatcher;
}

void KeyDispatcher::addReceiver(KeyReceiver* receiver) {
    if (std::find(receivers_.begin(), receivers_.end(), receiver) == receivers_.end())
        receivers_.push_back(receiver);
}

void KeyDispatcher::removeReceiver(KeyReceiver* receiver) {
    std::replace(receivers_.begin(), receivers_.end(), receiver, static_cast<KeyReceiver*>(nullptr));
    if (running_ == 0) std::erase(receivers_, nullptr);
}

template <class Handle>
bool KeyDispatcher::offer(Handle handle) {
    bool handled = false;
    ++running_;
    // Receivers added meanwhile lie behind this count. An index stays valid when push_back moves
    // the list, as an iterator would not.
    const std::size_t count = receivers_.size();
    for (std::size_t i = 0; i < count && !handled; ++i) {
        KeyReceiver* const receiver = receivers_[i];
        if (!receiver) continue;
        // Keeps a receiver that is an Object alive until its handler returns; for others the cast
        // gives null.
        const Ref<Object> hold(dynamic_cast<Object*>(receiver));
        handled = handle(*receiver);
    }
    // A pass started by a handler ends with running_ above 0 and leaves the gaps to the outer one.
    if (--running_ == 0) std::erase(receivers_, nullptr);
    return handled;
}

bool KeyDispatcher::dispatchBack() {
    return offer([](KeyReceiver& receiver) { return receiver.onBackKey(); });
}

void KeyDispatcher::dispatchMenu() {
    offer([](KeyReceiver& receiver) {
        receiver.onMenuKey();
        return false;
    });
}

}
