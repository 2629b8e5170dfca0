/*
 * Turns places in the scene into touches of one id for the TouchDispatcher. It remembers the last
 * place, so lift() ends the touch where press() or moveTo() left it.
 */
#pragma once

#include "engine/director/Director.h"
#include "engine/input/TouchDispatcher.h"

// A finger on the screen. Places are in scene coordinates; touches go through the real dispatcher.
class Finger {
public:
    explicit Finger(int id = 0) : id_(id) {}

    void press(engine::Point place) { send(engine::TouchDispatcher::Phase::Began, place); }
    void moveTo(engine::Point place) { send(engine::TouchDispatcher::Phase::Moved, place); }
    void lift() { send(engine::TouchDispatcher::Phase::Ended, place_); }

    static void tap(engine::Point place) {
        Finger finger;
        finger.press(place);
        finger.lift();
    }

private:
    void send(engine::TouchDispatcher::Phase phase, engine::Point place) {
        place_ = place;
        const engine::Director& director = engine::Director::instance();
        // The view counts from the top and in pixels: at a height of 640 and a scale of 2, (100,
        // 40) becomes (100, 600) and then (200, 1200).
        const engine::Point inView{place.x, director.getWindowSize().height - place.y};
        engine::TouchDispatcher::instance().dispatch(phase,
                                                     {{id_, inView * director.getContentScaleFactor()}});
    }

    int id_;
    engine::Point place_;
};
