#pragma once

#include "EngineExtensions/CallerManager/CallerManager.h"

// A new login (BaseGameNode::reconnect) cancels the calls of everybody, as nearly all owners go with the old
// farm. Who outlives it, and has calls that must go on, begins them again there.

// Calls a member function of the owner after so many seconds, unless he is gone by then.
template <class Owner, class Function, class... Arguments>
BoundCallPtr callLater(float seconds, Owner* owner, Function function, Arguments&&... arguments) {
    BoundCallPtr call = BoundCallCreator::create(owner, function, std::forward<Arguments>(arguments)...);
    CallerManager::instance()->addFunc(call, seconds);
    return call;
}

// The same again and again; the first call comes after one period.
template <class Owner, class Function, class... Arguments>
BoundCallPtr callEvery(float seconds, Owner* owner, Function function, Arguments&&... arguments) {
    BoundCallPtr call = BoundCallCreator::create(owner, function, std::forward<Arguments>(arguments)...);
    CallerManager::instance()->addFunc(call, seconds, seconds);
    return call;
}

// That very call, if there is one.
inline void cancelCall(const BoundCallPtr& call) {
    CallerManager::instance()->breakFunc(CallerManager::ByCall, call);
}

// All that the owner has queued.
inline void cancelCalls(const CallerProtocol* owner) {
    CallerManager::instance()->breakFunc(CallerManager::ByOwner, {}, owner);
}

// His calls of that function, whatever their arguments.
template <class Owner, class Class, class... Parameters>
void cancelCalls(Owner* owner, void (Class::*function)(Parameters...)) {
    CallerManager::instance()->breakFunc(
        CallerManager::ByEqualCall, BoundCallCreator::create(owner, function, std::decay_t<Parameters>{}...));
}
