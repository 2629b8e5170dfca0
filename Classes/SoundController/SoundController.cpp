#include "Classes/SoundController/SoundController.h"

#include "Classes/Benchmark/Benchmark.h"
#include "Classes/GameApplication/Activity.h"
#include "EngineExtensions/CallerManager/CallerManager.h"
#include "NQ/NQSettings.h"
#include "NQ/Random.h"
#include "NQ/Time.h"
#include "engine/audio/Audio.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace audio = engine::audio;
using NQ::NQSettings;

struct BGMusicDescription {
    const char* name;
    int length; // in seconds
};

static constexpr std::array<BGMusicDescription, 2> kTracks{
    {{"after_a_hard_day`s_work", 96}, {"my_farm_life", 106}}};
static constexpr std::array kCommonEffects{"BuildingClick", "CarArrivalSound", "CarDepartureSound",
                                           "ClickBed",      "ClickInWindow",   "ClosingWindow",
                                           "CollectingBed", "DropSound",       "NewOrder",
                                           "OpeningWindow", "SowingBed"};

static constexpr char kMusicChannel[] = "MainMusic";
static constexpr char kAmbientChannel[] = "BgMusic";

// A track fades through its last second. The start of the fade and all its steps have this id.
static constexpr int kFadeCallId = 24;
static constexpr float kFadeStepVolume = 0.1f;
static constexpr float kFadeStepTime = 0.1f;

static std::string fileOf(const std::string& name) { return name + ".ogg"; }

// Another one than the last, unless chance insists on it.
static int drawTrack(int last) {
    static constexpr int kMostDraws = 20;
    int track = last;
    for (int draw = 0; draw < kMostDraws && track == last; ++draw) {
        track = static_cast<int>(std::lround(randomFraction() * (kTracks.size() - 1)));
    }
    return track;
}

SoundController::SoundController() {
    audio::recreateEffectPool();
    if (Benchmark::instance()->isLowMemoryDevice()) return;
    for (const char* const effect : kCommonEffects) audio::preloadEffect(fileOf(effect));
}

SoundController::~SoundController() { audio::end(); }

void SoundController::startup() {
    updateMusicState();
    updateSoundState();
}

bool SoundController::isMusicEnabled() const { return NQSettings::instance()->boolForKey("MusicOn"); }

bool SoundController::isSoundEnabled() const { return NQSettings::instance()->boolForKey("SoundOn"); }

void SoundController::setMusicEnabled(bool enabled) { NQSettings::instance()->setBool(enabled, "MusicOn"); }

void SoundController::setSoundEnabled(bool enabled) { NQSettings::instance()->setBool(enabled, "SoundOn"); }

void SoundController::setMuted(bool muted) {
    muted_ = muted;
    updateMusicState();
    updateSoundState();
}

_MusicPlaybackState SoundController::getMusicPlaybackState() {
    if (playbackState_ == MusicPlaybackUnknown) {
        playbackState_ = activity::isOtherMusicPlaying() ? MusicPlaybackByOtherApp : MusicPlaybackAllowed;
    }
    return playbackState_;
}

bool SoundController::maySound() { return !muted_ && getMusicPlaybackState() == MusicPlaybackAllowed; }

void SoundController::updateMusicState() {
    if (!isMusicEnabled() || !maySound()) return audio::stopMusic(kMusicChannel);
    if (!audio::isMusicPlaying(kMusicChannel)) playRandomBackgroundMusic();
}

void SoundController::playRandomBackgroundMusic() {
    audio::setMusicVolume(kMusicChannel, 1);
    lastTrack_ = drawTrack(lastTrack_);
    const BGMusicDescription& track = kTracks[lastTrack_];
    audio::stopMusic(kMusicChannel);
    audio::playMusic(fileOf(track.name), kMusicChannel, false);
    trackEnd_ = NQTime() + track.length;
    scheduleFade(track.length);
}

void SoundController::rescheduleSoundUpdater() {
    if (lastTrack_ >= 0) scheduleFade(std::clamp(trackEnd_ - NQTime(), 1, kTracks[lastTrack_].length));
}

void SoundController::scheduleFade(int secondsLeft) {
    CallerManager::instance()->breakFunc(CallerManager::ById, {}, nullptr, kFadeCallId);
    CallerManager::instance()->addFunc(BoundCallCreator::create(this, &SoundController::fadeOutMusic, 1.f),
                                       static_cast<float>(secondsLeft - 1), 0, kFadeCallId);
}

void SoundController::fadeOutMusic(float volume) {
    audio::setMusicVolume(kMusicChannel, volume);
    if (volume > 0) {
        const auto next =
            BoundCallCreator::create(this, &SoundController::fadeOutMusic, volume - kFadeStepVolume);
        CallerManager::instance()->addFunc(next, kFadeStepTime, 0, kFadeCallId);
        return;
    }
    audio::stopMusic(kMusicChannel);
    updateMusicState();
}

void SoundController::updateSoundState() {
    const bool audible = isSoundEnabled() && maySound();
    if (!audible) {
        audio::stopAllEffects();
        audio::stopMusic(kAmbientChannel);
    } else if (!isSoundPlaying_) {
        audio::playMusic(fileOf("WildSound"), kAmbientChannel, true);
    }
    isSoundPlaying_ = audible;
}

void SoundController::playSound(const std::string& name, engine::Node*) {
    if (!isSoundEnabled() || name.empty() || !maySound()) return;
    playedEffects_.insert(fileOf(name));
    audio::playEffect(fileOf(name));
}
