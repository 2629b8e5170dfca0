/*
 * Keeps the count of reward videos left for the day and passes requests to show them to the Java
 * class AdHelper. The daily allowance comes with the server's data, while the count left and the
 * time of the last view are saved in NQSettings. Readers of the count go through getViewsLeft,
 * which first refills it on a new day. It falls only in onVideoBonus, when the server grants the
 * reward, not when a video starts or ends.
 */
#include "Ads/AdManager.h"

#include "Ads/AdWindow.h"
#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/MainMap/MapMessageController/MapMessageController.h"
#include "Classes/UserController/UserController.h"
#include "Classes/Utils/Utils.h"
#include "NQ/NQGSCpp/NQGSCpp.h"
#include "NQ/NQSettings.h"
#include "engine/java/JavaBridge.h"

#include <limits>

static constexpr const char* kViewsLeftKey = "views_left";
static constexpr const char* kLastViewKey = "last_view_ts";
// Each window that opens lies higher than all before it.
static constexpr int kAboveWindows = std::numeric_limits<int>::max();

static bool tellAdHelper(const char* method) {
    return engine::java::callVoid("ru/quorvo/games/android/tillbrook/AdHelper", method, "()V");
}

void AdManager::init() {
    tellAdHelper("init");
    NQGSCpp::setShowcaseTitle(phrase("zentrad_showcase_title"));
    NQGSCpp::setShowcaseBackButtonTitle(phrase("zentrad_showcase_button_back"));
    NQGSCpp::loadData(BannetBanner);
    NQGSCpp::loadData(BannetShowcase);
}

void AdManager::initWithData(const NQ::NQAmfCpp& videoReward) {
    viewsDaily_ = videoReward.at("numDailyVideos").intValue();
    viewsLeft_ = NQ::NQSettings::instance()->intForKey(kViewsLeftKey);
    lastViewTime_ = NQ::NQSettings::instance()->intForKey(kLastViewKey);
    refreshViewsLeft();
}

// The game data comes before the server's time, whose lack is no new day.
void AdManager::refreshViewsLeft() {
    const int now = UserController::instance()->getServerTime();
    // Only dates are compared, so a view just before midnight is followed by a full allowance just
    // after it. The time of the last view stays old until the next bonus, so the refill may
    // repeat, but it changes nothing.
    if (now > 0 && Utils::getDate(now) != Utils::getDate(lastViewTime_)) viewsLeft_ = viewsDaily_;
}

int AdManager::getViewsLeft() {
    refreshViewsLeft();
    return viewsLeft_;
}

void AdManager::showAd() { hasVideoAds() ? AdWindow::show() : showOfferwall(); }

void AdManager::showVideoAd() {
    if (!hasVideoAds()) return;
    // Set before the call, so that an end reported by onVideoFinished during it isn't overwritten.
    // If the call fails, no such report will clear the flag.
    isPlaying_ = true;
    if (!tellAdHelper("showVideoAd")) isPlaying_ = false;
}

void AdManager::showOfferwall() { tellAdHelper("showOfferwall"); }

void AdManager::onVideoBonus(const NQ::NQAmfCpp& event) {
    // Must come before the new time is stored. With 5 a day and the last view yesterday, the
    // refill gives 5 and leaves 4; with today's time already set, yesterday's remainder would be
    // lowered instead.
    viewsLeft_ = getViewsLeft() - 1;
    lastViewTime_ = UserController::instance()->getServerTime();
    NQ::NQSettings::instance()->setInt(viewsLeft_, kViewsLeftKey);
    NQ::NQSettings::instance()->setInt(lastViewTime_, kLastViewKey);

    const std::string text = phrase("ad_reward_given") + "  " + std::to_string(event.at("val").intValue()) +
                             " " + inlinePicture("brill.png");
    // Over the television in the window of the videos, where it hides no words.
    const engine::Point place = engine::Point{byDevice(-376), byDevice(-200)} * Window::getWindowScale();
    MapMessageController::instance()->showOnParent(text, WindowManager::instance(), place, true, 1000, 1,
                                                   kAboveWindows);
}

extern "C" {

JNIEXPORT jint JNICALL Java_ru_quorvo_games_android_tillbrook_AdHelper_getUserId(JNIEnv*, jclass) {
    return UserController::instance()->getSelfUid();
}

JNIEXPORT void JNICALL Java_ru_quorvo_games_android_tillbrook_AdHelper_onVideoFinished(JNIEnv*, jclass) {
    AdManager::instance()->setPlaying(false);
}
}
