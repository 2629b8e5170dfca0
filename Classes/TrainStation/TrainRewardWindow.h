#pragma once

#include "Classes/Bank/GiftWindow.h"
#include "Classes/TrainStation/TrainData.h"
#include "NQ/NQSingleton.h"

// Shows what a train has paid that was full when its time was up: a friend may have filled it while the
// player was away. It is his already.
class TrainRewardWindow : public GiftWindow, public NQSingleton<TrainRewardWindow> {
public:
    static void show(const TrainData::Reward& reward);
    // Shows it as soon as he is free for it.
    static void await(const NQ::NQAmfCpp& reward);

private:
    void flyOff() override;

    TrainData::Reward reward_;
};
