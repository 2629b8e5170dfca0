#include "engine/node/Layer.h"

#include "engine/input/KeyDispatcher.h"
#include "engine/input/TouchDispatcher.h"

namespace engine {

Layer* Layer::create() { return autoreleased(new Layer); }

Layer::Layer() { setPlacedByOrigin(true); }

void Layer::registerTouches() { TouchDispatcher::instance().addReceiver(this, 0); }

void Layer::setTouchEnabled(bool on) {
    if (on == touchEnabled_) return;
    touchEnabled_ = on;
    if (!on)
        TouchDispatcher::instance().removeReceiver(this);
    else if (isInScene())
        registerTouches();
}

void Layer::setKeypadEnabled(bool on) {
    if (on == keypadEnabled_) return;
    keypadEnabled_ = on;
    if (!on)
        KeyDispatcher::instance().removeReceiver(this);
    else if (isInScene())
        KeyDispatcher::instance().addReceiver(this);
}

void Layer::onEnterScene() {
    if (touchEnabled_) registerTouches();
    if (keypadEnabled_) KeyDispatcher::instance().addReceiver(this);
    ColorNode::onEnterScene();
}

void Layer::onExitScene() {
    if (touchEnabled_) TouchDispatcher::instance().removeReceiver(this);
    if (keypadEnabled_) KeyDispatcher::instance().removeReceiver(this);
    ColorNode::onExitScene();
}

}
