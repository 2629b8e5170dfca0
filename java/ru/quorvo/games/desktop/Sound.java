package ru.quorvo.games.desktop;

/** Sound output: one piece of music a channel, and short effects. Until there is a device, all is silent. */
public final class Sound {
    static {
        System.loadLibrary("tillbrookdesktop");
    }

    private Sound() {}

    /** For a game that nobody hears: nothing is read or played from now on. */
    public static native void leaveDeviceAlone();

    public static native void playMusic(String path, String channel, boolean loop);

    public static native void stopMusic(String channel);

    /** False once the piece has ended or was stopped. */
    public static native boolean isMusicPlaying(String channel);

    /** From 0 to 1. */
    public static native void setMusicVolume(String channel, float volume);

    /** Gives an id of the running effect. */
    public static native int playEffect(String path, boolean loop);

    public static native void preloadEffect(String path);

    public static native void stopEffects();

    /** Lets go of the device until {@link #goOn}, where the music goes on. Effects are left out. */
    public static native void pause();

    public static native void goOn();

    /** Stops everything and lets go of the device; it is taken again when something plays. */
    public static native void close();
}
