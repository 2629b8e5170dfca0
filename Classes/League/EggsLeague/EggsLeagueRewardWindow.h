#pragma once

#include "Classes/FarmWindow/HeaderWindow.h"
#include "NQ/AMF/NQAmfCpp.h"
#include "NQ/NQSingleton.h"

// Tells the player how the egg season has ended for him, and unlocks what he has won.
class EggsLeagueRewardWindow : public HeaderWindow, public NQSingleton<EggsLeagueRewardWindow> {
public:
    static void show(const NQ::NQAmfCpp& result);

private:
    void build(const NQ::NQAmfCpp& result);
};
