#pragma once

#include "engine/input/TouchReceiver.h"

#include <map>
#include <memory>
#include <vector>

namespace engine {

// Hands touches to its receivers in ascending order of priority; with equal priorities targeted ones
// come first, then the order of registration holds. It never owns a receiver: the receiver's destructor
// withdraws it. Receivers may come and go during a touch: those that left are skipped at once, new ones
// start with the next event.
class TouchDispatcher {
public:
    static TouchDispatcher& instance();

    // A receiver that is already registered in that way only changes its priority; it may be registered
    // in both.
    void addReceiver(TouchReceiver* receiver, int priority);
    void addTargetedReceiver(TouchReceiver* receiver, int priority, bool swallows);
    void removeReceiver(TouchReceiver* receiver);
    bool isRegistered(const TouchReceiver* receiver) const;
    void setPriority(TouchReceiver* receiver, int priority);

    enum class Phase { Began, Moved, Ended, Cancelled };
    // In pixels from the top left corner.
    struct Finger {
        int id;
        Point locationInView;
    };
    // One event of the platform, with all fingers that it is about.
    void dispatch(Phase phase, const std::vector<Finger>& fingers);
    // Ends every running touch, as when the game leaves the screen.
    void cancelAll();
    // The finger that has moved, come or gone last; null before the first.
    const Touch* getLatestTouch() const { return latestTouch_.get(); }

private:
    struct Registration;
    struct KnownFinger {
        Ref<Touch> touch;
        bool down = false;
    };

    void add(TouchReceiver* receiver, int priority, bool targeted, bool swallows);
    void insert(std::shared_ptr<Registration> registration);
    void serve(Registration& registration, Phase phase, TouchSet& touches);
    void dispatch(Phase phase, TouchSet& touches);

    // In the order of service.
    std::vector<std::shared_ptr<Registration>> registrations_;
    std::map<int, KnownFinger> fingers_;
    Ref<Touch> latestTouch_;
};

}
