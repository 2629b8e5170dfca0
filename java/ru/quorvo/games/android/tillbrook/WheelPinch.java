package ru.quorvo.games.android.tillbrook;

/**
 * Makes two fingers of the mouse wheel, which move apart or together around the pointer. They stay so
 * far outside the window that they press nothing.
 */
final class WheelPinch {
    private static final float FIRST_REACH = 4000;
    private static final float GROWTH_OF_A_STEP = 1.15f;
    private static final float SHARE_OF_A_FRAME = 0.3f;

    private boolean active;
    private float x;
    private float y;
    private float reach;
    private float wantedReach;

    void turn(float pointerX, float pointerY, float steps) {
        if (!active) {
            x = pointerX;
            y = pointerY;
            reach = wantedReach = FIRST_REACH;
            active = true;
            touch(FrameLoop.TOUCH_BEGAN);
        }
        wantedReach *= (float) Math.pow(GROWTH_OF_A_STEP, steps);
    }

    boolean isActive() {
        return active;
    }

    /** One frame of the movement. */
    void move() {
        if (!active) return;
        if (Math.abs(wantedReach / reach - 1) < 0.002f) {
            end();
            return;
        }
        reach += (wantedReach - reach) * SHARE_OF_A_FRAME;
        touch(FrameLoop.TOUCH_MOVED);
    }

    void end() {
        if (!active) return;
        active = false;
        touch(FrameLoop.TOUCH_ENDED);
    }

    private void touch(int phase) {
        // The shop lies along the left edge, and passes on only what begins beside it.
        FrameLoop.nativeTouch(phase, new int[] {1, 2}, new float[] {x + reach, x - reach}, new float[] {y, y});
    }
}
