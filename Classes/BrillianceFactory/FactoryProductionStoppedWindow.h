#pragma once

#include "Classes/FarmWindow/HeaderWindow.h"

#include <vector>

// Shows the friends who have left a joint factory because they play no more, and lets the player call them
// back.
class FactoryProductionStoppedWindow : public HeaderWindow {
public:
    void initForObject(int objectId, const std::vector<int>& uids, bool wasRunning);

private:
    void initInterface();
    void addFactoryPicture(const NQ::NQAmfCpp& artikul, float y);
    void addFriendsList(float y);
    void onBtnClick(Node*);

    int objectId_ = -1;
    bool wasRunning_ = false;  // when they left
    std::vector<int> friends_; // the uids of those who have a profile
};
