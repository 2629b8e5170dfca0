#pragma once

#include "engine/input/KeyReceiver.h"

#include <vector>

namespace engine {

// Offers keys in the order of registration: the back key up to the first receiver that handles it,
// the menu key to all. Receivers that register during a press do not get that press. It owns none.
class KeyDispatcher {
public:
    static KeyDispatcher& instance();

    void addReceiver(KeyReceiver* receiver);
    void removeReceiver(KeyReceiver* receiver);

    bool dispatchBack();
    void dispatchMenu();

private:
    template <class Handle>
    bool offer(Handle handle);

    // Whoever leaves during a press leaves an empty place until it is over.
    std::vector<KeyReceiver*> receivers_;
    int running_ = 0;
};

}
