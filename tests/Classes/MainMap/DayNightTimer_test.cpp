/*
 * Puts the server clock at chosen moments around nightfall and daybreak and reads what the
 * countdown shows. The clock stands still between those moments, so the stage can run for
 * animations without changing the time left. The text and the icon's animation id are joined into
 * one string, which lets a single comparison cover both.
 */
#include "Classes/MainMap/DayNightTimer.h"

#include "Classes/HintButton/PhraseHint.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/SkeletAnimation/SkeletAnimation.h"
#include "EngineExtensions/CallerManager/DeferredCalls.h"
#include "tests/support/HeadsUp.h"

namespace {

class Countdown : public HeadsUp {
protected:
    // Nights begin at 2000 and last 200, days last 800. So 2200 to 3000 is day, 3000 to 3200 is
    // the next night.
    static constexpr int kNightfall = 3000;
    static constexpr int kDaybreak = 3200;

    Countdown() {
        user.setEnvConfig(Record{{"firstNightStemp", 2000}, {"nightInterval", 200}, {"dayInterval", 800}});
        user.setIsNightShown(true);
        MapController::instance()->setIsGameLoading(false);
        cancelCalls(&user); // its clock stands still
    }

    // The interface's own call looks at the clock meanwhile.
    void standAt(int serverTime, float seconds = 1) {
        user.setServerTime(serverTime);
        user.switchDayNight();
        stage.run(seconds);
    }
    // "0:59 phase_1"; empty while it is hidden.
    static std::string shown() {
        const std::vector<DayNightTimer*> timers = visible<DayNightTimer>();
        // Each visible timer has to come with one visible hint, and a hidden one with none.
        EXPECT_EQ(visible<PhraseHint>().size(), timers.size());
        if (timers.empty()) return "";
        return texts(timers[0]).at(0) + " " + visible<SkeletAnimation>(timers[0]).at(0)->getAnimationId();
    }
};

}

TEST_F(Countdown, ShowsTheLastMinuteAndChangesItsIconOnce) {
    struct Change {
        int time;
        std::string before, during, after;
    };
    for (const auto& [time, before, during, after] : {Change{kNightfall, "phase_1", "phase_2", "phase_3"},
                                                      Change{kDaybreak, "phase_3", "phase_4", "phase_1"}}) {
        // The countdown is still hidden with 60 seconds left and appears with 59.
        standAt(time - 60);
        EXPECT_EQ(shown(), "");
        standAt(time - 59);
        EXPECT_EQ(shown(), "0:59 " + before);
        standAt(time - 31, 2);
        EXPECT_EQ(shown(), "0:31 " + before);
        // At 30 seconds left the icon begins to change, and after 2.2 seconds it is still in the
        // passing phase. The 4.5 seconds run at the next stop let it settle on the last one.
        standAt(time - 30, 2.2f);
        EXPECT_EQ(shown(), "0:30 " + during);
        standAt(time - 5, 4.5f);
        EXPECT_EQ(shown(), "0:05 " + after);
        standAt(time + 1);
        EXPECT_EQ(shown(), "");
    }
}

TEST_F(Countdown, AppearingLateItShowsWhatIsToCome) {
    // With 20 seconds left the change at 30 is already past, so the icon starts with phase_3 and
    // skips the two before it.
    standAt(kNightfall - 20);
    EXPECT_EQ(shown(), "0:20 phase_3");
}

TEST_F(Countdown, TheFirstNightIsNotAnnouncedOnAVisit) {
    user.setIsNightShown(false);
    user.setIsUserFarm(false);
    standAt(kNightfall - 40);
    EXPECT_EQ(shown(), "");
    user.setIsUserFarm(true);
    // The clock is not set again here: the timer has to notice the return to the own farm by
    // itself within about a second.
    stage.run(1.1f);
    EXPECT_EQ(shown(), "0:40 phase_1");
}

TEST_F(Countdown, AFingerOnItBringsUpAHint) {
    standAt(kNightfall - 40);
    // The hint is recognised by one more text anywhere on the stage, which must go again when the
    // finger is lifted.
    const std::size_t before = texts(&stage.root()).size();
    Finger finger;
    finger.press(visible<DayNightTimer>().at(0)->toWorld({-8, -8}));
    EXPECT_EQ(texts(&stage.root()).size(), before + 1);
    finger.lift();
    EXPECT_EQ(texts(&stage.root()).size(), before);
}
