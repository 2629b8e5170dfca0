/*
 * Plays generated silent files through the audio functions and checks which channels count as
 * playing. SDL's dummy driver stands in for a real device, and the name of a driver that does not
 * exist makes opening one fail. Music is kept and goes on later when it cannot be heard, whereas
 * an effect is refused with -1.
 */
#include "engine/audio/Audio.h"
#include "engine/java/JavaBridge.h"
#include "tests/java/JavaLayer.h"
#include "tests/support/Eventually.h"

#include <SDL.h>
#include <gtest/gtest.h>

#include <cstdint>
#include <cstdlib>
#include <fstream>

using namespace engine;

// Silence as a WAV file.
static std::string makeSound(const JavaLayer& layer, const std::string& name, int milliseconds) {
    const std::string path = layer.home() / name;
    // 8000 samples a second of one byte each make 8 bytes a millisecond, so 20 ms take 160 bytes.
    const std::uint32_t size = 8 * static_cast<std::uint32_t>(milliseconds);
    const std::uint32_t header[] = {0x46464952, size + 36, 0x45564157, 0x20746d66, 16,  0x00010001,
                                    8000,       8000,      0x00080001, 0x61746164, size};
    std::ofstream file(path, std::ios::binary);
    file.write(reinterpret_cast<const char*>(header), sizeof(header));
    // Unsigned 8-bit samples have their middle at 0x80, so this value is silence and zero is not.
    file << std::string(size, '\x80');
    return path;
}

class Sound : public testing::Test {
protected:
    Sound() { useDevice("dummy"); }
    ~Sound() override { audio::end(); }

    static void useDevice(const char* driver) { setenv("SDL_AUDIODRIVER", driver, 1); }
    static void call(const char* method) { java::callVoid("ru/quorvo/games/desktop/Sound", method, "()V"); }

    JavaLayer layer;
    // Needs the layer's folder, so it has to be declared after layer. A minute of sound outlasts
    // the tests, so a channel does not fall idle by itself.
    const std::string song = makeSound(layer, "song.wav", 60000);
};

TEST_F(Sound, ChannelsPlaySideBySide) {
    audio::playMusic(song, "MainMusic", false);
    audio::playMusic(song, "BgMusic", true);
    audio::setMusicVolume("MainMusic", 0.5f);
    EXPECT_TRUE(audio::isMusicPlaying("MainMusic"));
    EXPECT_TRUE(audio::isMusicPlaying("BgMusic"));

    audio::stopMusic("MainMusic");
    audio::stopAllEffects();
    EXPECT_FALSE(audio::isMusicPlaying("MainMusic"));
    EXPECT_TRUE(audio::isMusicPlaying("BgMusic"));
    audio::stopMusic("BgMusic");
    EXPECT_FALSE(audio::isMusicPlaying("BgMusic"));
}

TEST_F(Sound, AChannelIsIdleOnceItsFileHasEnded) {
    audio::playMusic(makeSound(layer, "short.wav", 20), "MainMusic", false);
    EXPECT_TRUE(eventually([] { return !audio::isMusicPlaying("MainMusic"); }));
}

TEST_F(Sound, WorksAgainAfterItsEnd) {
    audio::playMusic(song, "MainMusic", false);
    // The destructor calls end() once more, so it has to bear being called repeatedly.
    audio::end();
    EXPECT_FALSE(audio::isMusicPlaying("MainMusic"));
    audio::recreateEffectPool();
    audio::preloadEffect(song);
    EXPECT_GE(audio::playEffect(song), 0);
    audio::playMusic(song, "MainMusic", false);
    EXPECT_TRUE(audio::isMusicPlaying("MainMusic"));
}

TEST_F(Sound, AMissingFileIsSilent) {
    for (const char* channel : {"MainMusic", "BgMusic"}) {
        audio::playMusic("missing.ogg", channel, false);
        EXPECT_FALSE(audio::isMusicPlaying(channel));
    }
    audio::playEffect("missing.ogg");
}

static bool hasEnded(const char* channel) {
    return eventually([channel] { return !audio::isMusicPlaying(channel); });
}

TEST_F(Sound, MusicWaitsWhileThereIsNoDeviceOrNobodyToHearIt) {
    const std::string jingle = makeSound(layer, "jingle.wav", 20);
    // With no device the music counts as playing although it has not begun, while the effect is
    // dropped.
    useDevice("missing");
    audio::playMusic(jingle, "MainMusic", false);
    EXPECT_EQ(audio::playEffect(jingle), -1);
    EXPECT_TRUE(audio::isMusicPlaying("MainMusic"));

    useDevice("dummy");
    call("pause");
    // The device could be opened again by now, but the pause still holds effects back and keeps
    // the music waiting.
    EXPECT_EQ(audio::playEffect(jingle), -1);
    EXPECT_TRUE(audio::isMusicPlaying("MainMusic"));
    call("goOn");
    EXPECT_TRUE(hasEnded("MainMusic")) << "it was not played";
    EXPECT_GE(audio::playEffect(jingle), 0);
}

TEST_F(Sound, MusicGoesOnWhenTheSoundServerIsBack) {
    audio::playMusic(song, "MainMusic", false);
    audio::playMusic(song, "BgMusic", true);
    SDL_Event loss{};
    loss.type = SDL_AUDIODEVICEREMOVED;
    // SDL_OpenAudioDevice hands out ids from 2 upwards, as 1 is kept for the older SDL_OpenAudio.
    loss.adevice.which = 2;
    SDL_PushEvent(&loss);
    // Set before the next effect, so that the lost device cannot simply be opened again.
    useDevice("missing");
    EXPECT_EQ(audio::playEffect(song), -1);

    useDevice("dummy");
    call("goOn");
    EXPECT_GE(audio::playEffect(song), 0);
    for (const char* const channel : {"MainMusic", "BgMusic"}) EXPECT_TRUE(audio::isMusicPlaying(channel));
}
