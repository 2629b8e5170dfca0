#pragma once

#include "engine/input/KeyReceiver.h"
#include "engine/input/TouchReceiver.h"
#include "engine/node/ColorNode.h"

namespace engine {

// A node that can receive touches and keys. Its position places its origin, whatever the anchor.
class Layer : public ColorNode, public virtual TouchReceiver, public virtual KeyReceiver {
public:
    static Layer* create();
    Layer();

    // While on, the layer is registered for touches as long as it is in the scene.
    virtual void setTouchEnabled(bool on);
    // How it registers: as a receiver of all touches with priority 0, unless overridden.
    virtual void registerTouches();

    // While on, the layer gets the back and menu keys as long as it is in the scene.
    virtual void setKeypadEnabled(bool on);

    void onEnterScene() override;
    void onExitScene() override;

private:
    bool touchEnabled_ = false;
    bool keypadEnabled_ = false;
};

}
