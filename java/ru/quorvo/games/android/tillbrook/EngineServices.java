package ru.quorvo.games.android.tillbrook;

import java.nio.file.Path;
import java.util.Locale;
import ru.quorvo.games.desktop.Device;
import ru.quorvo.games.desktop.Sound;

/** What the engine asks of the platform: the language, the end of the process, and sound. */
public final class EngineServices {
    private EngineServices() {}

    public static String deviceLanguage() {
        return Locale.getDefault().getLanguage();
    }

    public static void terminateProcess() {
        FrameLoop.end(0);
    }

    /** The device is taken again with the first sound. */
    public static void recreateSoundPool() {}

    public static void preloadEffect(String file) {
        Sound.preloadEffect(packaged(file));
    }

    public static int playEffect(String file, boolean loop) {
        return Sound.playEffect(packaged(file), loop);
    }

    public static void stopAllEffects() {
        Sound.stopEffects();
    }

    public static void playBackgroundMusic(String file, String channel, boolean loop) {
        Sound.playMusic(packaged(file), channel, loop);
    }

    public static void stopBackgroundMusic(String channel) {
        Sound.stopMusic(channel);
    }

    public static boolean isBackgroundMusicPlaying(String channel) {
        return Sound.isMusicPlaying(channel);
    }

    public static void setBackgroundMusicVolume(String channel, float volume) {
        Sound.setMusicVolume(channel, volume);
    }

    public static void end() {
        Sound.close();
    }

    private static String packaged(String file) {
        return Path.of(Device.packagedFiles()).resolve(file).toString();
    }
}
