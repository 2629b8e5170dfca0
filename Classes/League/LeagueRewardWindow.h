#pragma once

#include "Classes/FarmWindow/FarmWindow.h"
#include "NQ/AMF/NQAmfCpp.h"
#include "NQ/NQSingleton.h"

class Batch;

// Tells the player how his week in the league has ended. The server has paid him already.
class LeagueRewardWindow : public FarmWindow, public NQSingleton<LeagueRewardWindow> {
public:
    static void show(const NQ::NQAmfCpp& result);
    // Offers a post about his place.
    void clcClose(Node* sender) override;

private:
    void build(const NQ::NQAmfCpp& result);
    // Gives the size of the inner frame.
    engine::Size addFrame(Batch* batch);
    void addRewards(Batch* batch, const NQ::NQAmfCpp& rewards, float top, float width, float margin);

    int place_ = 0;
};
