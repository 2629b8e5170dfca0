#pragma once

#include "NQ/AMF/NQAmfCpp.h"

// What the weekly league scores, and the argument that goes with it.
enum class RatingAction : int {
    Harvest = 1,     // the recipe id
    GuestOrder = 2,  // the guest's slot
    OwnTrainBox = 3, // the box id
    Order = 4,
    FullTrain = 5,
    DestroyedObject = 6,
    FriendsTrainBox = 7, // the box id
    FriendsTree = 8,
};

class RatingController {
public:
    // Adds the points that the action earns, and gives them.
    static int action(RatingAction kind, const NQ::NQAmfCpp& argument);
};
