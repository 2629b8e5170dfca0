#pragma once

#include "EngineExtensions/CallerManager/CallerProtocol.h"
#include "NQ/Accessors.h"
#include "NQ/NQSingleton.h"

#include <string>
#include <unordered_set>

namespace engine {
class Node;
}

enum _MusicPlaybackState : int {
    MusicPlaybackUnknown = 0, // the device is asked when it matters
    MusicPlaybackAllowed = 1,
    MusicPlaybackByOtherApp = 2,
};

// Decides what may sound: music, the farm's ambient sound and effects. Deleting it ends them all.
class SoundController : public NQSingleton<SoundController>, public CallerProtocol {
public:
    SoundController();
    ~SoundController() override;

    void startup();
    // Start or stop what the switches and the playback state ask for.
    void updateMusicState();
    void updateSoundState();

    // The player's switches "MusicOn" and "SoundOn". An update has to follow a change.
    bool isMusicEnabled() const;
    bool isSoundEnabled() const;
    static void setMusicEnabled(bool enabled);
    static void setSoundEnabled(bool enabled);
    // Silences all at once, as for an advertisement, and leaves the player's switches alone.
    void setMuted(bool muted);

    _MusicPlaybackState getMusicPlaybackState();
    void setMusicPlaybackState(_MusicPlaybackState state) { playbackState_ = state; }

    // Plays the effect "NAME.ogg" once. Effects have no place, so none follows a node or is stopped by it.
    void playSound(const std::string& name, engine::Node* source = nullptr);
    void stopSound(engine::Node*) {}

    // After all deferred calls were cancelled: the track that plays is still followed by the next.
    void rescheduleSoundUpdater();

    // Whether the ambient sound plays.
    ACCESSORS(bool, IsSoundPlaying, isSoundPlaying_)

private:
    bool maySound();
    void playRandomBackgroundMusic();
    void scheduleFade(int secondsLeft);
    void fadeOutMusic(float volume);

    std::unordered_set<std::string> playedEffects_;
    int lastTrack_ = -1;
    int trackEnd_ = 0; // in UNIX seconds
    _MusicPlaybackState playbackState_ = MusicPlaybackUnknown;
    bool isSoundPlaying_ = false;
    // An advertisement may outlast the controller, which ends in the background.
    static inline bool muted_ = false;
};
