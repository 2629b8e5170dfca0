/*
 * Runs a cycle of loading an advertisement, waiting for the interval, and showing it when
 * Occasions lets it. The end of one starts the next load and wait, while an error starts only the
 * wait.
 */
#include "Ads/SupersonicController.h"

#include "Classes/GameData/DataHolder.h"
#include "Classes/Occasions/Occasions.h"
#include "Classes/UserController/UserController.h"
#include "EngineExtensions/CallerManager/DeferredCalls.h"
#include "engine/director/Director.h"

using engine::Director;
using NQ::NQAmfCpp;

static constexpr int kDay = 24 * 3600;

void SupersonicController::init() {
    JWSupersonic::delegate = instance();
    JWSupersonic::init();
}

void SupersonicController::start() {
    const NQAmfCpp* const settings = DataHolder::instance()->settings;
    if (!settings) return;
    const UserController& user = *UserController::instance();
    const int age = (user.getServerTime() - user.getRegisterTime()) / kDay;
    const NQAmfCpp& intervals = settings->at("interstitialParams");
    int best = 0;
    for (int i = 0; i < intervals.size(); ++i) {
        const int days = intervals[i].at("days").intValue();
        // Takes the row with the most days that the player's age in whole days has reached, in
        // whatever order the rows come. With rows for 0, 3 and 7 days, an age of 5 takes the row
        // for 3.
        if (days > age || days < best) continue;
        best = days;
        interval_ = intervals[i].at("interval").intValue();
    }
    if (settings->at("interstitialEnable").intValue() != 0 && interval_ > 0) sheduleInterstitial();
}

void SupersonicController::sheduleInterstitial() {
    loadInterstitial();
    waitForInterval();
}

void SupersonicController::waitForInterval() {
    isDue_ = false;
    // Drops the former wait, so that repeated starts don't leave several timers running.
    cancelCalls(this);
    callLater(static_cast<float>(interval_) * 60, this, &SupersonicController::interstitialTime);
}

void SupersonicController::interstitialTime() {
    isDue_ = true;
    Occasions::instance()->await(Occasion::Advertisement, [this] {
        // The occasion may come late. If a new wait has begun meanwhile, isDue_ is false and this
        // call does nothing. If nothing is loaded, another load and a full wait follow.
        if (isDue_ && !showInterstitial()) sheduleInterstitial();
    });
}

bool SupersonicController::showInterstitial() {
    if (!isInterstitialAvailable()) return false;
    // Both onInterstitialEnded and onInterstitialError start the animation again.
    Director::instance().stopAnimation();
    JWSupersonic::showInterstitial();
    return true;
}

void SupersonicController::onInterstitialEnded() {
    Director::instance().startAnimation();
    sheduleInterstitial();
}

// It may be a load that has failed: another one at once would do so too, again and again.
void SupersonicController::onInterstitialError(int, const std::string&) {
    Director::instance().startAnimation();
    if (interval_ > 0) waitForInterval();
}
