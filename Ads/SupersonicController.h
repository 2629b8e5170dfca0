#pragma once

#include "Ads/JWSupersonic.h"
#include "EngineExtensions/CallerManager/CallerProtocol.h"
#include "NQ/NQSingleton.h"

#include <string>

// Shows an advertisement over the whole screen every few minutes, if the game's settings ask for that.
// The game stands still behind it.
class SupersonicController : public NQSingleton<SupersonicController>,
                             public JWSupersonicDelegate,
                             public CallerProtocol {
public:
    static void init();
    // With each state of the player: the wait begins anew.
    void start();

    void loadInterstitial() { JWSupersonic::loadInterstitial(); }
    bool isInterstitialAvailable() { return JWSupersonic::isInterstitialAvailable(); }
    // False when none is loaded.
    bool showInterstitial();

    void onInterstitialEnded() override;
    void onInterstitialError(int code, const std::string& message) override;

private:
    void sheduleInterstitial();
    void waitForInterval();
    void interstitialTime();

    int interval_ = 0; // in minutes
    bool isDue_ = false;
};
