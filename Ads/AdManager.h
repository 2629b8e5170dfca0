#pragma once

#include "NQ/AMF/NQAmfCpp.h"
#include "NQ/NQSingleton.h"

// Videos that are watched for brilliants, so many a day. The Java layer shows them and the server pays.
class AdManager : public NQSingleton<AdManager> {
public:
    // With each state of the player.
    void init();
    void initWithData(const NQ::NQAmfCpp& videoReward);

    // Offers a video, or else shows the offer wall.
    void showAd();
    void showVideoAd();
    void showOfferwall();
    // The server has granted the reward of a video. The money comes by an event of its own.
    void onVideoBonus(const NQ::NQAmfCpp& event);

    bool hasVideoAds() { return getViewsLeft() > 0; }
    int getViewsLeft();
    int getViewsDaily() const { return viewsDaily_; }
    // Meanwhile the game stays connected in the background.
    bool isPlaying() const { return isPlaying_; }
    void setPlaying(bool playing) { isPlaying_ = playing; }

private:
    void refreshViewsLeft();

    int viewsDaily_ = 0;
    int viewsLeft_ = 0;
    int lastViewTime_ = 0; // the server's
    bool isPlaying_ = false;
};
