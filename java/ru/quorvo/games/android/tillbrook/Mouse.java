package ru.quorvo.games.android.tillbrook;

import java.util.Arrays;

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

    /** Moves that place to where a finger holds under it what it carries. */
    private static native void nativeReachUnder(float[] place);

    /** Whether it holds a tool that works on all that it passes. */
    private static native boolean nativeHoldsTool();

    private static void touch(int phase, float x, float y) {
        FrameLoop.nativeTouch(phase, new int[] {0}, new float[] {x}, new float[] {y});
    }

    private static float[] reachUnder(float x, float y) {
        float[] place = {x, y};
        nativeReachUnder(place);
        return place;
    }

    private static void drag(float x, float y) {
        float[] finger = reachUnder(x, y);
        touch(FrameLoop.TOUCH_MOVED, finger[0], finger[1]);
        // That may have pulled something out of the shop.
        float[] now = reachUnder(x, y);
        if (!Arrays.equals(now, finger)) touch(FrameLoop.TOUCH_MOVED, now[0], now[1]);
    }

    void press(float x, float y) {
        release(x, y); // which another window may have got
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
        if (dragging) drag(x, y);
    }

    void release(float x, float y) {
        if (!down) return;
        down = false;
        float[] finger = dragging ? reachUnder(x, y) : new float[] {pressX, pressY};
        touch(FrameLoop.TOUCH_ENDED, finger[0], finger[1]);
    }

    /** Scrolls the list under the pointer, or else zooms the farm. */
    void turnWheel(float x, float y, float steps) {
        if (down || steps == 0 || nativeScrollList(x, y, steps)) return;
        if (!nativeIsFarmCovered()) pinch.turn(x, y, steps);
    }

    void nextFrame() {
        pinch.move();
    }

    /** All else wants one step in a frame: lists and the map glide on as fast as their last one was. */
    boolean worksOnItsWay() {
        return down && nativeHoldsTool();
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
