#pragma once

#include "NQ/ObserversContainer.h"

// A member that keeps its owner among the listeners of interface P as long as he lives:
//   Listening<LevelProtocol> levelListening_{this};
template <class P>
class Listening {
public:
    explicit Listening(P* owner) : owner_(owner) { join(); }
    Listening(const Listening&) = delete;
    Listening& operator=(const Listening&) = delete;
    ~Listening() { leave(); }

    // For an owner who stops listening earlier, or for a while.
    void leave() { ObserversContainer<P>::remove(owner_); }
    void join() { ObserversContainer<P>::add(owner_); }

private:
    P* const owner_;
};
