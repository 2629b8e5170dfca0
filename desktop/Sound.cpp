#include "engine/java/JavaBridge.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <cstdio>
#include <map>
#include <string>

// The mixer streams one piece from its file: that is the music, whose pieces are long. Other channels
// play from memory, like effects, but always in the same place.
static const std::string kStreamedChannel = "MainMusic";
static constexpr int kSecondMusic = 0;
static constexpr int kFirstEffect = 1;
static constexpr int kMixerChannels = 32;

static bool isOpen = false;
static bool isLeftAlone = false;
static Mix_Music* music = nullptr;

struct Effect {
    Mix_Chunk* chunk = nullptr; // null when its file can't be read
    Uint32 startTime = 0;       // the last one
    int channel = -1;
};
static std::map<std::string, Effect> effects;
// In milliseconds. Two starts of one effect within it would be heard as one that is twice as loud.
static constexpr Uint32 kOneMoment = 40;

// Without a sound device everything plays unheard, and lasts as long.
static bool openDevice() {
    if (isOpen || isLeftAlone) return isOpen;
    const auto open = [] { return Mix_OpenAudio(44100, AUDIO_S16SYS, 2, 1024) == 0; };
    isOpen = open();
    if (!isOpen) {
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
        SDL_SetHint(SDL_HINT_AUDIODRIVER, "dummy");
        isOpen = open();
    }
    if (!isOpen) return false;
    Mix_AllocateChannels(kMixerChannels);
    Mix_ReserveChannels(kFirstEffect);
    return true;
}

static void reportUnplayable(const std::string& path) {
    std::fprintf(stderr, "Can't play %s: %s\n", path.c_str(), Mix_GetError());
}

// A file that can't be read is reported once.
static Effect& loadEffect(const std::string& path) {
    const auto [place, isNew] = effects.try_emplace(path);
    Effect& effect = place->second;
    if (isNew) {
        effect.chunk = Mix_LoadWAV(path.c_str());
        if (!effect.chunk) reportUnplayable(path);
    }
    return effect;
}

static void stopStream() {
    Mix_HaltMusic();
    Mix_FreeMusic(music);
    music = nullptr;
}

static void stream(const std::string& path, int loops) {
    stopStream();
    music = Mix_LoadMUS(path.c_str());
    if (!music || Mix_PlayMusic(music, loops) != 0) reportUnplayable(path);
}

static int volumeOfMixer(jfloat volume) { return static_cast<int>(volume * MIX_MAX_VOLUME); }

using engine::java::toText;

extern "C" {

JNIEXPORT void JNICALL Java_ru_quorvo_games_desktop_Sound_leaveDeviceAlone(JNIEnv*, jclass) {
    isLeftAlone = true;
}

JNIEXPORT void JNICALL Java_ru_quorvo_games_desktop_Sound_playMusic(JNIEnv* env, jclass, jstring path,
                                                                    jstring channel, jboolean loop) {
    if (!openDevice()) return;
    const int loops = loop ? -1 : 0;
    if (toText(env, channel) == kStreamedChannel) {
        stream(toText(env, path), loops);
    } else if (Mix_Chunk* const chunk = loadEffect(toText(env, path)).chunk) {
        Mix_PlayChannel(kSecondMusic, chunk, loops);
    }
}

JNIEXPORT void JNICALL Java_ru_quorvo_games_desktop_Sound_stopMusic(JNIEnv* env, jclass, jstring channel) {
    if (!isOpen) return;
    if (toText(env, channel) == kStreamedChannel)
        stopStream();
    else
        Mix_HaltChannel(kSecondMusic);
}

JNIEXPORT jboolean JNICALL Java_ru_quorvo_games_desktop_Sound_isMusicPlaying(JNIEnv* env, jclass,
                                                                             jstring channel) {
    if (!isOpen) return JNI_FALSE;
    return toText(env, channel) == kStreamedChannel ? Mix_PlayingMusic() : Mix_Playing(kSecondMusic);
}

JNIEXPORT void JNICALL Java_ru_quorvo_games_desktop_Sound_setMusicVolume(JNIEnv* env, jclass, jstring channel,
                                                                         jfloat volume) {
    if (!openDevice()) return;
    if (toText(env, channel) == kStreamedChannel)
        Mix_VolumeMusic(volumeOfMixer(volume));
    else
        Mix_Volume(kSecondMusic, volumeOfMixer(volume));
}

JNIEXPORT jint JNICALL Java_ru_quorvo_games_desktop_Sound_playEffect(JNIEnv* env, jclass, jstring path,
                                                                     jboolean loop) {
    if (!openDevice()) return -1;
    Effect& effect = loadEffect(toText(env, path));
    if (!effect.chunk) return -1;
    const Uint32 now = SDL_GetTicks();
    const bool isStillHeard = Mix_GetChunk(effect.channel) == effect.chunk;
    if (!loop && isStillHeard && now - effect.startTime < kOneMoment) return effect.channel;
    effect.startTime = now;
    effect.channel = Mix_PlayChannel(-1, effect.chunk, loop ? -1 : 0);
    return effect.channel;
}

JNIEXPORT void JNICALL Java_ru_quorvo_games_desktop_Sound_preloadEffect(JNIEnv* env, jclass, jstring path) {
    if (openDevice()) loadEffect(toText(env, path));
}

JNIEXPORT void JNICALL Java_ru_quorvo_games_desktop_Sound_stopEffects(JNIEnv*, jclass) {
    if (!isOpen) return;
    for (int channel = kFirstEffect; channel < kMixerChannels; ++channel) Mix_HaltChannel(channel);
}

JNIEXPORT void JNICALL Java_ru_quorvo_games_desktop_Sound_close(JNIEnv*, jclass) {
    if (!isOpen) return;
    stopStream();
    Mix_HaltChannel(-1);
    for (const auto& [path, effect] : effects) Mix_FreeChunk(effect.chunk);
    effects.clear();
    Mix_CloseAudio();
    isOpen = false;
}
}
