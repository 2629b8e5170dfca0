#pragma once

#include "EngineExtensions/TouchDispatcherExtension/FrameOnScreen.h"
#include "engine/input/Touch.h"
#include "engine/input/TouchDispatcher.h"

#include <utility>

// Base of a node class T that answers touches. It overrides selected, click, move and lost as needed.
// Every touch is claimed, also one that begins elsewhere.
template <class T>
class TouchDispatcherExtension : public virtual engine::TouchReceiver {
public:
    // The area that takes touches, around the node's anchor point. Zero stands for its content size.
    virtual engine::Rect getTouchFrame() const { return touchFrame_; }
    virtual void setTouchFrame(const engine::Rect& frame) { touchFrame_ = frame; }

    virtual void registerTouch() { engine::TouchDispatcher::instance().addTargetedReceiver(this, 0, false); }
    virtual void unregisterTouch() { engine::TouchDispatcher::instance().removeReceiver(this); }

    // A finger came onto the node.
    virtual void selected() {}
    // It was lifted there.
    virtual void click() {}
    // It moved on the node.
    virtual void move() {}
    // It left the node, or something has covered that.
    virtual void lost() {}

    bool isContains(const engine::Touch* touch) const {
        return isInFrameOnScreen(static_cast<const T&>(*this), getTouchFrame(), touch->getLocation());
    }

    bool touchBegan(engine::Touch* touch) override {
        if (isContains(touch)) {
            inside_ = true;
            selected();
        }
        return true;
    }

    void touchMoved(engine::Touch* touch) override {
        const bool wasInside = std::exchange(inside_, isContains(touch));
        if (inside_) {
            wasInside ? move() : selected();
        } else if (wasInside) {
            lost();
        }
    }

    void touchEnded(engine::Touch* touch) override {
        const bool wasInside = std::exchange(inside_, false);
        if (isContains(touch))
            click();
        else if (wasInside)
            lost();
    }

    void touchCancelled(engine::Touch*) override { inside_ = false; }

private:
    // Whether the finger is on the node.
    bool inside_ = false;
    engine::Rect touchFrame_;
};
