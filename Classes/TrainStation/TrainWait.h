#pragma once

#include "Classes/TrainStation/TrainWindow.h"
#include "NQ/NQSingleton.h"

// Tells when the next train comes and what it will ask for, and brings it at once for a price.
class TrainWait : public TrainWindow, public NQSingleton<TrainWait> {
public:
    TrainWait();

    // Whether the train on screen is still to come.
    static bool isWaiting();
    void completeTrainClicked(Node* button);

private:
    void addGoods();

    const int arrivalTime_;
};
