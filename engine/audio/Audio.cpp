/*
 * Passes each request to a method of one Java class, named by a string together with its JNI
 * signature. Files are checked first, so that a missing sound is reported under its name. The only
 * state on this side is the set of channels used, which stopAllMusic needs to reach them all.
 */
#include "engine/audio/Audio.h"

#include "engine/file/Files.h"
#include "engine/file/Missing.h"
#include "engine/java/JavaBridge.h"

#include <set>

namespace engine::audio {

static constexpr const char* kServices = "ru/quorvo/games/android/tillbrook/EngineServices";
// JNI signatures: arguments in brackets, then the result, with V for void. They must match the
// Java methods exactly or the lookup fails.
static constexpr const char* kWithoutArguments = "()V";
static constexpr const char* kWithText = "(Ljava/lang/String;)V";

// Hands no result back, so the callers don't choose their way by it.
static void checkSound(const std::string& file) {
    if (!files::exists(file)) reportMissing("sound", file);
}

// The channels on which music has been played.
static std::set<std::string> usedChannels;

void playMusic(const std::string& file, const std::string& channel, bool loop) {
    checkSound(file);
    // A channel stays in the set after its music stops; playing on it again adds nothing.
    usedChannels.insert(channel);
    java::callVoid(kServices, "playBackgroundMusic", "(Ljava/lang/String;Ljava/lang/String;Z)V", file,
                   channel, loop);
}

void stopMusic(const std::string& channel) {
    java::callVoid(kServices, "stopBackgroundMusic", kWithText, channel);
}

bool isMusicPlaying(const std::string& channel) {
    // No answer from Java counts as not playing.
    return java::callBool(kServices, "isBackgroundMusicPlaying", "(Ljava/lang/String;)Z", channel)
        .value_or(false);
}

void setMusicVolume(const std::string& channel, float volume) {
    java::callVoid(kServices, "setBackgroundMusicVolume", "(Ljava/lang/String;F)V", channel, volume);
}

void stopAllMusic() {
    // stopMusic must not take channels out of the set, which would invalidate this loop's
    // iterator.
    for (const std::string& channel : usedChannels) stopMusic(channel);
}

// Stopping gave up the pieces, so there is nothing to go on with.
void resumeAllMusic() {}

int playEffect(const std::string& file) {
    checkSound(file);
    // 0 also stands for a call that gave no result.
    return java::callInt(kServices, "playEffect", "(Ljava/lang/String;Z)I", file, false).value_or(0);
}

void preloadEffect(const std::string& file) {
    checkSound(file);
    java::callVoid(kServices, "preloadEffect", kWithText, file);
}

void stopAllEffects() { java::callVoid(kServices, "stopAllEffects", kWithoutArguments); }

void end() { java::callVoid(kServices, "end", kWithoutArguments); }

void recreateEffectPool() { java::callVoid(kServices, "recreateSoundPool", kWithoutArguments); }

}
