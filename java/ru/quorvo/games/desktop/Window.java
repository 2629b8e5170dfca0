package ru.quorvo.games.desktop;

/** The game's window with its GL context; used by the thread that opened it. */
public final class Window {
    static {
        System.loadLibrary("tillbrookdesktop");
    }

    private Window() {}

    /** Comes first. Without a screen everything is drawn all the same, for pictures of it. */
    public static native void reachDisplay(boolean onScreen);

    public static native Size screen();

    /** What the desktop's panels leave of the screen. */
    public static native Size freeRoom();

    /** One that isn't drawn in has no GL context, until renewContext gives it one. */
    public static native void open(int width, int height, boolean isDrawnIn);

    /** From a PNG file. */
    public static native void setIcon(String file);

    /** Of what is drawn in, as it is now. */
    public static native Size size();

    public static native boolean hasFocus();

    public static native void toggleFullScreen();

    /** Puts a text into the clipboard. */
    public static native void copy(String text);

    /**
     * The oldest event not taken yet, or null. Of a row of places of the mouse only the last one counts, unless
     * its whole way is wanted.
     */
    public static native Event nextEvent(boolean isWayWanted);

    /** Shows what was drawn. */
    public static native void present();

    /** Throws away the GL context with all that it holds, and makes a new one. */
    public static native void renewContext();

    /** Closes the window and ends the process at once, whatever other threads are doing. */
    public static native void endProcess(int status);
}
