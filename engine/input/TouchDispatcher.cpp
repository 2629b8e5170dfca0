#include "engine/input/TouchDispatcher.h"

#include "engine/director/Director.h"

#include <algorithm>
#include <tuple>

namespace engine {

struct TouchDispatcher::Registration {
    // Null once it was withdrawn; a touch that is on its way then skips it.
    TouchReceiver* receiver;
    int priority;
    bool targeted;
    bool swallows;
    // The touches whose beginning a targeted receiver accepted.
    std::vector<Touch*> accepted;
};

TouchReceiver::~TouchReceiver() { TouchDispatcher::instance().removeReceiver(this); }

TouchDispatcher& TouchDispatcher::instance() {
    // Never destroyed: receivers of static lifetime may still leave it.
    static auto* const dispatcher = new TouchDispatcher;
    return *dispatcher;
}

void TouchDispatcher::addReceiver(TouchReceiver* receiver, int priority) {
    add(receiver, priority, false, false);
}

void TouchDispatcher::addTargetedReceiver(TouchReceiver* receiver, int priority, bool swallows) {
    add(receiver, priority, true, swallows);
}

void TouchDispatcher::add(TouchReceiver* receiver, int priority, bool targeted, bool swallows) {
    if (receiver->registrations_ > 0) {
        const auto known =
            std::find_if(registrations_.begin(), registrations_.end(), [=](const auto& registration) {
                return registration->receiver == receiver && registration->targeted == targeted;
            });
        if (known != registrations_.end()) return setPriority(receiver, priority);
    }
    ++receiver->registrations_;
    insert(std::make_shared<Registration>(Registration{receiver, priority, targeted, swallows, {}}));
}

void TouchDispatcher::insert(std::shared_ptr<Registration> registration) {
    const auto place = std::upper_bound(
        registrations_.begin(), registrations_.end(), registration, [](const auto& a, const auto& b) {
            return std::make_tuple(a->priority, !a->targeted) < std::make_tuple(b->priority, !b->targeted);
        });
    registrations_.insert(place, std::move(registration));
}

void TouchDispatcher::removeReceiver(TouchReceiver* receiver) {
    if (receiver->registrations_ == 0) return;
    receiver->registrations_ = 0;
    std::erase_if(registrations_, [receiver](const auto& registration) {
        if (registration->receiver != receiver) return false;
        registration->receiver = nullptr;
        return true;
    });
}

bool TouchDispatcher::isRegistered(const TouchReceiver* receiver) const {
    return receiver->registrations_ > 0;
}

void TouchDispatcher::setPriority(TouchReceiver* receiver, int priority) {
    std::vector<std::shared_ptr<Registration>> moved;
    std::erase_if(registrations_, [&](const auto& registration) {
        if (registration->receiver != receiver || registration->priority == priority) return false;
        moved.push_back(registration);
        return true;
    });
    for (const auto& registration : moved) {
        registration->priority = priority;
        insert(registration);
    }
}

void TouchDispatcher::dispatch(Phase phase, const std::vector<Finger>& fingers) {
    const auto touches = makeRef<TouchSet>();
    for (const Finger& finger : fingers) {
        const Point location = finger.locationInView / Director::instance().getContentScaleFactor();
        KnownFinger& known = fingers_[finger.id];
        // Fingers that were cancelled may still move on the screen.
        if (phase != Phase::Began && !known.down) continue;
        if (!known.touch) known.touch = Touch::create(finger.id, location);
        known.touch->moveTo(location);
        if (phase == Phase::Began) known.touch->setPreviousLocationInView(location);
        known.down = phase == Phase::Began || phase == Phase::Moved;
        touches->add(known.touch.get());
        latestTouch_ = known.touch;
    }
    dispatch(phase, *touches);
}

void TouchDispatcher::cancelAll() {
    const auto touches = makeRef<TouchSet>();
    for (auto& [id, finger] : fingers_)
        if (std::exchange(finger.down, false)) touches->add(finger.touch.get());
    dispatch(Phase::Cancelled, *touches);
}

void TouchDispatcher::dispatch(Phase phase, TouchSet& touches) {
    // Receivers that come meanwhile start with the next event.
    const std::vector<std::shared_ptr<Registration>> served = registrations_;
    for (const auto& registration : served) {
        if (touches.empty()) return;
        if (!registration->receiver) continue;
        const Ref<Object> hold(dynamic_cast<Object*>(registration->receiver));
        serve(*registration, phase, touches);
    }
}

// What a receiver is called with in each phase. Whether a single touch may begin is asked, not told.
struct Calls {
    void (TouchReceiver::*together)(const TouchSet&);
    void (TouchReceiver::*single)(Touch*);
};
static constexpr Calls kCalls[] = {{&TouchReceiver::touchesBegan, nullptr},
                                   {&TouchReceiver::touchesMoved, &TouchReceiver::touchMoved},
                                   {&TouchReceiver::touchesEnded, &TouchReceiver::touchEnded},
                                   {&TouchReceiver::touchesCancelled, &TouchReceiver::touchCancelled}};

void TouchDispatcher::serve(Registration& registration, Phase phase, TouchSet& touches) {
    const Calls& calls = kCalls[static_cast<int>(phase)];
    if (!registration.targeted) return (registration.receiver->*calls.together)(touches);

    std::vector<Touch*>& accepted = registration.accepted;
    const std::vector<Ref<Touch>> fingers(touches.begin(), touches.end());
    for (const Ref<Touch>& finger : fingers) {
        Touch* const touch = finger.get();
        if (!registration.receiver) return;
        if (phase == Phase::Began) {
            std::erase(accepted, touch);
            if (!registration.receiver->touchBegan(touch)) continue;
            accepted.push_back(touch);
        } else {
            if (std::find(accepted.begin(), accepted.end(), touch) == accepted.end()) continue;
            if (phase != Phase::Moved) std::erase(accepted, touch);
            (registration.receiver->*calls.single)(touch);
        }
        if (registration.swallows) touches.remove(touch);
    }
}

}
