package ru.quorvo.games.desktop;

/** The game's window with its GL context; used by the thread that opened it. */
public final class Window {
    static {
        System.loadLibrary("tillbrookdesktop");
    }

    private Window() {}

    /** Without a screen everything is drawn all the same, for pictures of it. */
    public static native void open(String title, int width, int height, boolean onScreen);

    /** In pixels, like the height. */
    public static native int width();

    public static native int height();

    /** The oldest event not taken yet, or null. */
    public static native Event nextEvent();

    /** Shows what was drawn. */
    public static native void present();

    /** What was drawn since the last call of {@link #present}: rows from the top, 0xAARRGGBB each. */
    public static native int[] pixels();

    /** Throws away the GL context with all that it holds, and makes a new one. */
    public static native void renewContext();

    /** Asks the player in a small window of the system; false when none can be shown. */
    public static native boolean confirm(String question);

    /** Closes the window and ends the process at once, whatever other threads are doing. */
    public static native void endProcess(int status);
}
