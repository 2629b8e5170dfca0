/*
 * Tests when advertisements are offered and who is credited for them. The tests set the clock,
 * user and settings in shared singletons, so each sets the values it relies on. The last one steps
 * time by hand and compares the recorded calls to Java, which takeCalls hands over and clears.
 */
#include "Ads/AdManager.h"
#include "Ads/SupersonicController.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/UserController/UserController.h"
#include "NQ/NQSettings.h"
#include "tests/support/FakeJava.h"
#include "tests/support/GameTables.h"
#include "tests/support/WindowStage.h"

#include <gmock/gmock.h>
#include <jni.h>

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Not;

static constexpr int kDay = 86400;

TEST(Videos, ComeAnewWithTheDayAndNotWithAStart) {
    const TestFolders folders;
    NQ::NQSettings::instance()->setInt(1, "views_left");
    // Five seconds into day 100. One second before day 101 the saved count of 1 still holds; at
    // its first second the full 3 are back.
    NQ::NQSettings::instance()->setInt(100 * kDay + 5, "last_view_ts");
    AdManager ads;
    ads.initWithData(Record{{"numDailyVideos", 3}});
    UserController::instance()->setServerTime(101 * kDay - 1);
    EXPECT_EQ(ads.getViewsLeft(), 1);
    UserController::instance()->setServerTime(101 * kDay);
    EXPECT_EQ(ads.getViewsLeft(), 3);
}

extern "C" jint Java_ru_quorvo_games_android_tillbrook_AdHelper_getUserId(JNIEnv*, jclass);

TEST(Videos, AreCreditedToTheVisitorAndNotToHisHost) {
    // The own id and the id of the town being shown differ here, so a mix-up would give 8.
    UserController::instance()->setSelfUid(7);
    UserController::instance()->setUid(8);
    EXPECT_EQ(Java_ru_quorvo_games_android_tillbrook_AdHelper_getUserId(nullptr, nullptr), 7);
}

TEST(Interstitials, ComeAtTheIntervalOfThePlayersAgeAndAFailureLoadsNoOther) {
    const std::string helper = "ru/quorvo/games/android/tillbrook/JWSupersonicCpp";
    FakeJava java({{helper + ".isInterstitialAvailable()Z", true}});
    java.record(helper);
    WindowStage stage({});
    MapController::instance()->setIsGameLoading(false); // none is coming
    const auto interval = [](int days, int minutes) { return Record{{"days", days}, {"interval", minutes}}; };
    // The player is 9 - 1 = 8 days old. That reaches the entries for 0 and 7 days but not the one
    // for 9, so the highest reached gives 1 minute. The entries are out of order, so taking the
    // first or the last that fits wouldn't do.
    setTable(&DataHolder::settings,
             Record{{"interstitialEnable", 1},
                    {"interstitialParams", List{interval(7, 1), interval(0, 9), interval(9, 5)}}});
    UserController::instance()->setRegisterTime(kDay);
    UserController::instance()->setServerTime(9 * kDay);
    SupersonicController& ads = *SupersonicController::instance();
    ads.start();
    // One second short of the minute: an advertisement has been loaded but not shown. Two more
    // seconds pass the mark.
    stage.run(59);
    EXPECT_THAT(java.takeCalls(), ElementsAre("loadInterstitial()"));
    stage.run(2);
    EXPECT_THAT(java.takeCalls(), Contains("showInterstitial()"));

    // The failure starts the minute anew, and no call to load follows it, not even within the next
    // 59 seconds.
    ads.onInterstitialError(1, "no network");
    stage.run(59);
    EXPECT_THAT(java.takeCalls(), IsEmpty());
    stage.run(2);
    EXPECT_THAT(java.takeCalls(), Not(IsEmpty())) << "the game runs again";
    // Unlike a failure, an advertisement that has ended loads the next at once.
    ads.onInterstitialEnded();
    EXPECT_THAT(java.takeCalls(), ElementsAre("loadInterstitial()"));
}
