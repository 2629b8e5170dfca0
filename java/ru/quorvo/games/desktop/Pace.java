package ru.quorvo.games.desktop;

import java.util.concurrent.locks.LockSupport;

/** Keeps frames at their rate where the screen doesn't, as with a hidden window or a fast screen. */
public final class Pace {
    private static final long NEAR = 1_500_000;

    private final long frame;
    private long next;

    public Pace(int framesASecond) {
        frame = 1_000_000_000L / framesASecond;
        next = System.nanoTime() + frame;
    }

    public void waitForNextFrame() {
        long early = next - System.nanoTime();
        if (early > NEAR) {
            sleepUntil(next);
        } else if (early > -NEAR || early < -frame) {
            // In step with the screen, or long held up: count from here.
            next = System.nanoTime();
        }
        next += frame;
    }

    private static void sleepUntil(long time) {
        for (long left = time - System.nanoTime(); left > 0; left = time - System.nanoTime()) {
            LockSupport.parkNanos(left);
        }
    }
}
