/*
 * Builds the checks by which a window finds out whether its subject is still there. Each function
 * notes the present state when it is called and returns a closure that compares this with the
 * player's live data each time it runs. The closures keep their own copies, so they can outlive
 * the arguments.
 */
#include "Classes/GameLogic/Subjects.h"

#include "Classes/UserController/ServerTime.h"
#include "Classes/UserController/User.h"

namespace subject {

// Returns a copy, so later changes to the slot don't reach the remembered order. A slot that
// doesn't exist gives a default order.
static UserOrderSlot orderIn(int slotId) {
    const auto order = user().getOrders().find(slotId);
    return order == user().getOrders().end() ? UserOrderSlot() : order->second;
}

std::function<bool()> order(int slotId) {
    return [slotId, asked = orderIn(slotId)] {
        const bool hasRunOut = asked.isSpecialOrder() && asked.expires < serverTime();
        return !hasRunOut && orderIn(slotId) == asked;
    };
}

std::function<bool()> trainBox(int boxId) {
    // The arrival time tells one train from the next: a box with the same id on a later train
    // doesn't count as the same subject.
    return [boxId, arriving = user().getTrainData().arriving] {
        TrainData& train = user().getTrainData();
        // The train still counts as here in its last second: with leaving at 1600 the check holds
        // at 1600 and fails at 1601.
        const bool isHere = train.arriving == arriving && serverTime() <= train.leaving;
        return isHere && train.haveBox(boxId) && !train.getBoxById(boxId).done;
    };
}

std::function<bool()> wishes(const std::set<int>& slotIds) {
    // The ids are captured by value because the caller's set may be gone when the window asks.
    const auto wantedGoods = [slotIds] { return user().getWishData().getWantedGoods(slotIds); };
    return [wantedGoods, asked = wantedGoods()] { return wantedGoods() == asked; };
}

}
