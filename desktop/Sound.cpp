#include "engine/java/JavaBridge.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <algorithm>
#include <atomic>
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
static bool isPaused = false;
// Set by the mixer's thread when the sound server goes.
static std::atomic<bool> isLost = false;
static Uint64 nextSearch = 0;
static constexpr Uint64 kSearchPause = 10000; // in milliseconds

// What is on a channel of the music. It outlives the device.
struct Piece {
    std::string path; // empty for none
    int loops = 0;
    int volume = MIX_MAX_VOLUME;
    double position = 0; // in seconds, where it starts
};
static std::map<std::string, Piece> pieces;
static Mix_Music* music = nullptr;

struct Effect {
    Mix_Chunk* chunk = nullptr; // null when its file can't be read
    Uint32 startTime = 0;       // the last one
    int channel = -1;
};
static std::map<std::string, Effect> effects;
// In milliseconds. Two starts of one effect within it would be heard as one that is twice as loud.
static constexpr Uint32 kOneMoment = 40;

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

static void stop(const std::string& channel) {
    if (channel != kStreamedChannel) {
        Mix_HaltChannel(kSecondMusic);
        return;
    }
    Mix_HaltMusic();
    Mix_FreeMusic(music);
    music = nullptr;
}

static void start(const std::string& channel, const Piece& piece) {
    if (channel != kStreamedChannel) {
        Mix_Volume(kSecondMusic, piece.volume);
        if (Mix_Chunk* const chunk = loadEffect(piece.path).chunk)
            Mix_PlayChannel(kSecondMusic, chunk, piece.loops);
        return;
    }
    stop(channel);
    Mix_VolumeMusic(piece.volume);
    music = Mix_LoadMUS(piece.path.c_str());
    if (!music || Mix_FadeInMusicPos(music, piece.loops, 0, piece.position) != 0)
        reportUnplayable(piece.path);
}

static bool isPlaying(const std::string& channel) {
    return channel == kStreamedChannel ? Mix_PlayingMusic() : Mix_Playing(kSecondMusic);
}

// The pieces keep their places.
static void closeDevice() {
    if (!isOpen) return;
    for (auto& [channel, piece] : pieces) {
        if (!isPlaying(channel)) piece.path.clear();
        if (channel == kStreamedChannel && music) piece.position = std::max(0., Mix_GetMusicPosition(music));
        stop(channel);
    }
    Mix_HaltChannel(-1);
    for (const auto& [path, effect] : effects) Mix_FreeChunk(effect.chunk);
    effects.clear();
    Mix_CloseAudio();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    isOpen = false;
}

static int noticeLoss(void*, SDL_Event* event) {
    const bool isOurs = event->type == SDL_AUDIODEVICEREMOVED && event->adevice.which != 0;
    if (isOurs && !event->adevice.iscapture) isLost = true;
    return 0;
}

// While there is no device, each sound looks for one. With it the music goes on.
static bool openDevice() {
    if (isLeftAlone || isPaused) return false;
    if (isLost.exchange(false)) closeDevice();
    if (isOpen || SDL_GetTicks64() < nextSearch) return isOpen;
    isOpen = Mix_OpenAudio(44100, AUDIO_S16SYS, 2, 1024) == 0;
    if (!isOpen) {
        nextSearch = SDL_GetTicks64() + kSearchPause;
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
        return false;
    }
    // The last one may have ended with its device.
    SDL_DelEventWatch(noticeLoss, nullptr);
    SDL_AddEventWatch(noticeLoss, nullptr);
    Mix_AllocateChannels(kMixerChannels);
    Mix_ReserveChannels(kFirstEffect);
    for (const auto& [channel, piece] : pieces) {
        if (!piece.path.empty()) start(channel, piece);
    }
    return true;
}

using engine::java::toText;

extern "C" {

JNIEXPORT void JNICALL Java_ru_quorvo_games_desktop_Sound_leaveDeviceAlone(JNIEnv*, jclass) {
    isLeftAlone = true;
}

JNIEXPORT void JNICALL Java_ru_quorvo_games_desktop_Sound_playMusic(JNIEnv* env, jclass, jstring path,
                                                                    jstring channel, jboolean loop) {
    if (isLeftAlone) return;
    const std::string name = toText(env, channel);
    const bool isReady = openDevice();
    Piece& piece = pieces[name];
    piece.path = toText(env, path);
    piece.loops = loop ? -1 : 0;
    piece.position = 0;
    if (isReady) start(name, piece);
}

JNIEXPORT void JNICALL Java_ru_quorvo_games_desktop_Sound_stopMusic(JNIEnv* env, jclass, jstring channel) {
    const std::string name = toText(env, channel);
    pieces[name].path.clear();
    if (isOpen) stop(name);
}

JNIEXPORT jboolean JNICALL Java_ru_quorvo_games_desktop_Sound_isMusicPlaying(JNIEnv* env, jclass,
                                                                             jstring channel) {
    const std::string name = toText(env, channel);
    return isOpen ? isPlaying(name) : !pieces[name].path.empty();
}

JNIEXPORT void JNICALL Java_ru_quorvo_games_desktop_Sound_setMusicVolume(JNIEnv* env, jclass, jstring channel,
                                                                         jfloat volume) {
    const std::string name = toText(env, channel);
    const int volumeOfMixer = static_cast<int>(volume * MIX_MAX_VOLUME);
    pieces[name].volume = volumeOfMixer;
    if (!isOpen) return;
    if (name == kStreamedChannel)
        Mix_VolumeMusic(volumeOfMixer);
    else
        Mix_Volume(kSecondMusic, volumeOfMixer);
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

JNIEXPORT void JNICALL Java_ru_quorvo_games_desktop_Sound_pause(JNIEnv*, jclass) {
    closeDevice();
    isPaused = true;
}

JNIEXPORT void JNICALL Java_ru_quorvo_games_desktop_Sound_goOn(JNIEnv*, jclass) {
    isPaused = false;
    nextSearch = 0;
    openDevice();
}

JNIEXPORT void JNICALL Java_ru_quorvo_games_desktop_Sound_close(JNIEnv*, jclass) {
    pieces.clear();
    closeDevice();
}
}
