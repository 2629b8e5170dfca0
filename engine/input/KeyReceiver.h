#pragma once

namespace engine {

// Gets the back and menu keys once it is registered with the KeyDispatcher.
class KeyReceiver {
public:
    virtual ~KeyReceiver();

    // Whether the key was handled: then nobody else is asked.
    virtual bool onBackKey() { return false; }
    virtual void onMenuKey() {}
};

}
