#pragma once

#include "engine/input/Touch.h"

namespace engine {

// Gets touches once it is registered with the TouchDispatcher, in one of two ways:
// as a receiver of all touches it gets every event with the set of fingers that it is about;
// as a targeted one it gets single fingers, and those only whose beginning it accepted.
class TouchReceiver {
public:
    virtual ~TouchReceiver();

    virtual void touchesBegan(const TouchSet&) {}
    virtual void touchesMoved(const TouchSet&) {}
    virtual void touchesEnded(const TouchSet&) {}
    virtual void touchesCancelled(const TouchSet&) {}

    virtual bool touchBegan(Touch*) { return false; }
    virtual void touchMoved(Touch*) {}
    virtual void touchEnded(Touch*) {}
    virtual void touchCancelled(Touch*) {}

private:
    friend class TouchDispatcher;
    int registrations_ = 0;
};

}
