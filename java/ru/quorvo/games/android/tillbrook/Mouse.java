package ru.quorvo.games.android.tillbrook;

/** Makes fingers of the mouse. Places are in the pixels of the game's view. */
final class Mouse {
    /**
     * A pressed mouse rests until it has come so far, and then makes that way in one step. So a shaky click
     * stays a tap, and a slow drag begins with a step that is long enough for a list to follow.
     */
    private static final float SLOP = 11;

    private final WheelPinch pinch = new WheelPinch();
    private boolean down;
    private boolean dragging;
    private float pressX;
    private float pressY;

    /** Gives whether there is a list at that place. */
    private static native boolean nativeScrollList(float x, float y, float steps);

    /** Whether a window takes all touches for itself. */
    private static native boolean nativeIsFarmCovered();

    private static void touch(int phase, float x, float y) {
        FrameLoop.nativeTouch(phase, new int[] {0}, new float[] {x}, new float[] {y});
    }

    void press(float x, float y) {
        pinch.end();
        down = true;
        dragging = false;
        pressX = x;
        pressY = y;
        touch(FrameLoop.TOUCH_BEGAN, x, y);
    }

    void move(float x, float y) {
        if (!down) return;
        dragging |= Math.hypot(x - pressX, y - pressY) >= SLOP;
        if (dragging) touch(FrameLoop.TOUCH_MOVED, x, y);
    }

    void release(float x, float y) {
        if (!down) return;
        down = false;
        touch(FrameLoop.TOUCH_ENDED, dragging ? x : pressX, dragging ? y : pressY);
    }

    /** Scrolls the list under the pointer, or else zooms the farm. */
    void turnWheel(float x, float y, float steps) {
        if (down || steps == 0 || nativeScrollList(x, y, steps)) return;
        if (!nativeIsFarmCovered()) pinch.turn(x, y, steps);
    }

    void nextFrame() {
        pinch.move();
    }

    /** Whether a finger is on the screen. */
    boolean isBusy() {
        return down || pinch.isActive();
    }

    /** The game is about to cancel its touches. */
    void letGo() {
        down = false;
        pinch.end();
    }
}
