package ru.quorvo.games.desktop;

import java.util.concurrent.locks.LockSupport;

/** Keeps frames at their rate where the screen doesn't, as with a covered window or a fast screen. */
public final class Pace {
    /** A frame that ends this near to its time is in step with the screen, which waits by itself. */
    private static final long NEAR = 1_500_000;

    private final long frame;
    private long next;

    public Pace(int framesASecond) {
        frame = 1_000_000_000L / framesASecond;
    }

    /** For a window that the player has left for another: the dearer its pictures, the fewer. */
    public static long unwatchedPauseNanos(long frameNanos) {
        return Math.max(200_000_000, Math.min(20 * frameNanos, 1_000_000_000));
    }

    public void waitForNextFrame() {
        long end = System.nanoTime();
        end += pause(end);
        for (long left = end - System.nanoTime(); left > 0; left = end - System.nanoTime()) {
            LockSupport.parkNanos(left);
        }
    }

    /** How long to wait after a frame that ended now; all in nanoseconds. */
    long pause(long now) {
        long early = next - now;
        boolean inStep = Math.abs(early) < NEAR;
        boolean heldUp = early < -frame;
        if (inStep || heldUp) {
            next = now + frame;
            return 0;
        }
        next += frame;
        return Math.max(0, early);
    }
}
