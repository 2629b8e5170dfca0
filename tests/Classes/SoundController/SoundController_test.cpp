/*
 * Follows the music, the ambient loop and the effects through the calls that SoundController makes
 * to Java, which the fixture records as text. Time passes by ticking CallerManager, which drives
 * the fades and the change of tracks. Taking the calls also clears them, so each check sees what
 * happened since the one before. The controller is a singleton that tests delete and create again
 * to see what outlives it.
 */
#include "Classes/SoundController/SoundController.h"

#include "EngineExtensions/CallerManager/CallerManager.h"
#include "tests/support/FakeClock.h"
#include "tests/support/FakeJava.h"
#include "tests/support/TestFolders.h"

#include <gmock/gmock.h>

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::StartsWith;

static const std::string kAudio = "ru/quorvo/games/android/tillbrook/EngineServices";
static const std::string kLongTrack = "playBackgroundMusic(my_farm_life.ogg, MainMusic, false)";

namespace {

class SoundControllerTest : public testing::Test {
protected:
    SoundControllerTest() {
        java.record(kAudio);
        SoundController::setMusicEnabled(true);
        SoundController::setSoundEnabled(true);
    }
    // The singleton would otherwise carry its state and its scheduled calls into the next test.
    // Deleting is harmless if there is none.
    ~SoundControllerTest() override { delete SoundController::existing(); }

    static SoundController& sound() { return *SoundController::instance(); }
    static void wait(float seconds) {
        // A tick of 1/64 second is exact in binary, so long waits gather no rounding error. A part
        // of a tick is rounded up: 1.1 seconds are 70.4 and become 71 ticks.
        for (int i = 0; i < seconds * 64; ++i) CallerManager::instance()->tick(1.f / 64);
    }

    // Of the calls since the last time.
    std::vector<std::string> takeCalls(const std::string& start) {
        // This empties the record, so calls that the filter drops cannot be looked at later.
        std::vector<std::string> calls = java.takeCalls();
        std::erase_if(calls, [&](const std::string& call) { return !call.starts_with(start); });
        return calls;
    }

    // Starts a track, and gives its length.
    float startMusic() {
        sound().updateMusicState();
        // There are two tracks, of 106 and 96 seconds, and either may come first; tests must
        // reckon with the length returned. at(0) throws if no track was started.
        return takeCalls("playBackgroundMusic").at(0) == kLongTrack ? 106 : 96;
    }

    const TestFolders folders;
    FakeJava java{{{"ru/quorvo/games/mobile/unique/Unique.getTotalRamSize()I", 2000}}};
};

}

TEST_F(SoundControllerTest, TracksFadeThroughTheirLastSecondAndTakeTurns) {
    const float length = startMusic();
    // With the track of 106 seconds this stops at 104.9, before the fade. The next wait ends at
    // 105.5, in the middle of it, and the last at 106.5, when the other track has begun.
    wait(length - 1.1f);
    EXPECT_THAT(java.takeCalls(), IsEmpty());
    wait(0.6f);
    EXPECT_THAT(java.takeCalls(), Contains("setBackgroundMusicVolume(MainMusic, 0.7)"));
    wait(1);
    const std::vector<std::string> calls = java.takeCalls();
    // The volume has to be back at 1 for the next track, or that would start as quiet as the last
    // one ended.
    EXPECT_THAT(calls, Contains("setBackgroundMusicVolume(MainMusic, 1)"));
    EXPECT_THAT(calls.back(), StartsWith("playBackgroundMusic("));
    // Reads as: the second track is the long one exactly if the first was the short one.
    EXPECT_EQ(calls.back() == kLongTrack, length == 96);
}

TEST_F(SoundControllerTest, ANewTrackIsNotFadedWithTheOldOne) {
    // Stops halfway through the fading second. What is left of that fade must not touch the track
    // started next, so the 5 seconds after it are silent in the record.
    wait(startMusic() - 0.5f);
    startMusic();
    wait(5);
    EXPECT_THAT(java.takeCalls(), IsEmpty());
}

TEST_F(SoundControllerTest, TheMusicGoesOnAfterAReconnect) {
    FakeClock clock;
    const float length = startMusic();
    // These 30 seconds pass on the clock without a tick, and then the scheduled calls are dropped.
    // The new schedule must count them: 30 + (length - 31.1) is still 1.1 short of the end, and 2
    // seconds more are past it.
    clock.advance(30);
    CallerManager::instance()->breakFunc(CallerManager::AllCalls);
    sound().rescheduleSoundUpdater();
    wait(length - 31.1f);
    EXPECT_THAT(java.takeCalls(), IsEmpty());
    wait(2);
    EXPECT_EQ(takeCalls("playBackgroundMusic").size(), 1u);
}

TEST_F(SoundControllerTest, FollowsTheSwitches) {
    sound().updateSoundState();
    // The repeated update must not start the loop again, and the empty name below plays nothing.
    sound().updateSoundState();
    sound().playSound("Moo");
    sound().playSound("");
    // The prefix "play" matches both the music and the effect calls, but not "preloadEffect".
    EXPECT_THAT(takeCalls("play"), ElementsAre("playBackgroundMusic(WildSound.ogg, BgMusic, true)",
                                               "playEffect(Moo.ogg, false)"));

    SoundController::setMusicEnabled(false);
    SoundController::setSoundEnabled(false);
    sound().startup();
    sound().playSound("Moo");
    EXPECT_THAT(java.takeCalls(), ElementsAre("stopBackgroundMusic(MainMusic)", "stopAllEffects()",
                                              "stopBackgroundMusic(BgMusic)"));
}

TEST_F(SoundControllerTest, IsSilentBesideOtherMusicUntilItAsksAgain) {
    sound().setMusicPlaybackState(MusicPlaybackByOtherApp);
    sound().startup();
    sound().playSound("Moo");
    EXPECT_THAT(takeCalls("play"), IsEmpty());
    // Changing the state is not enough for the sound to return; startup has to run again.
    sound().setMusicPlaybackState(MusicPlaybackUnknown);
    sound().startup();
    EXPECT_EQ(takeCalls("play").size(), 2u);
}

TEST_F(SoundControllerTest, MutingOutlastsTheBackgroundAndLeavesThePlayersSwitchesAlone) {
    sound().setMuted(true);
    // The next sound() builds a new controller, which must still be muted, so the flag cannot live
    // in the instance.
    delete SoundController::existing();
    sound().startup();
    sound().playSound("Moo");
    EXPECT_THAT(takeCalls("play"), IsEmpty());
    EXPECT_TRUE(sound().isMusicEnabled() && sound().isSoundEnabled());
    // Unmuting starts both sounds by itself, without another startup.
    sound().setMuted(false);
    EXPECT_EQ(takeCalls("play").size(), 2u);
}

TEST_F(SoundControllerTest, ItsEndSilencesAllAndTheNextOneLoadsAgain) {
    startMusic();
    delete SoundController::existing();
    // Longer than either track, so a call left in the schedule would have shown itself by now.
    wait(110);
    EXPECT_THAT(java.takeCalls(), ElementsAre("end()"));
    // The call alone creates the controller. The pool has to be recreated before effects are
    // loaded into it, hence the check on the first call.
    sound();
    const std::vector<std::string> calls = java.takeCalls();
    EXPECT_EQ(calls.front(), "recreateSoundPool()");
    EXPECT_THAT(calls, Contains("preloadEffect(ClickInWindow.ogg)"));
}
