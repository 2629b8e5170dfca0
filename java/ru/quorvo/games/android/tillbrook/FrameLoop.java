package ru.quorvo.games.android.tillbrook;

import java.util.ArrayList;
import java.util.List;
import java.util.concurrent.Callable;
import java.util.concurrent.ExecutionException;
import java.util.concurrent.FutureTask;
import java.util.concurrent.LinkedBlockingQueue;
import java.util.concurrent.TimeUnit;
import ru.quorvo.games.desktop.Device;
import ru.quorvo.games.desktop.Event;
import ru.quorvo.games.desktop.Pace;
import ru.quorvo.games.desktop.Window;

/**
 * The render thread. It alone calls the library's native entries: other threads, and answers to what
 * the library asked for, are handed over with {@link #post}.
 */
public final class FrameLoop {
    static final int TOUCH_BEGAN = 0;
    static final int TOUCH_MOVED = 1;
    static final int TOUCH_ENDED = 2;
    static final int TOUCH_CANCELLED = 3;
    static final int KEY_BACK = 0;
    static final int KEY_MENU = 1;

    private static final int LONGEST_NAP_MILLIS = 100;

    private static final LinkedBlockingQueue<Runnable> calls = new LinkedBlockingQueue<>();
    private static final WheelPinch pinch = new WheelPinch();
    private static boolean mouseDown;
    private static boolean inBackground;
    private static volatile boolean ending;
    private static volatile int exitStatus;

    private FrameLoop() {}

    /** Where the packaged files lie, and where the game may write. */
    static native void nativeSetFolders(String packagedFiles, String writable);

    /** In pixels. The first call launches the game, later ones restore what the GL context held. */
    static native void nativeInit(int width, int height);

    static native void nativeSurfaceCreated();

    static native void nativeStartGame();

    static native void nativeStopGame();

    static native void nativeFrame();

    static native void nativeToBackground();

    static native void nativeToForeground();

    /** One event with all fingers that it is about, in pixels from the top left corner. */
    static native void nativeTouch(int phase, int[] ids, float[] xs, float[] ys);

    static native void nativeKey(int key);

    static native void nativeText(String text);

    static native void nativeErase();

    /** Whether a window of that class is open. */
    static native boolean nativeHaveWindow(String className);

    /** Runs the game until it ends; gives the exit status of the process. */
    static int run() {
        nativeSetFolders(Device.packagedFiles(), Device.home().toString());
        surfaceCreated();
        nativeStartGame();

        Pace pace = new Pace(60);
        while (!ending) {
            takeInput();
            if (inBackground) {
                napUntilCalled();
            } else {
                runCalls();
                nativeFrame();
                Window.present();
                pace.waitForNextFrame();
            }
        }
        toBackground();
        nativeStopGame();
        return exitStatus;
    }

    /** Runs the call on the render thread before the next frame, also while the game stands still. */
    public static void post(Runnable call) {
        calls.add(call);
    }

    /** The same for threads that wait for the result. */
    static <T> T ask(Callable<T> question) throws ExecutionException, InterruptedException {
        FutureTask<T> task = new FutureTask<>(question);
        post(task);
        return task.get();
    }

    /** The answer of a screen outside the game: the game leaves for it and comes back, if it was here. */
    public static void postFromOtherScreen(Runnable answer) {
        post(() -> {
            boolean wasAway = inBackground;
            toBackground();
            try {
                answer.run();
            } finally {
                if (!wasAway) toForeground();
            }
        });
    }

    /** Finishes this frame, then ends the game and the process. Any thread may call it. */
    public static void end(int status) {
        exitStatus = status;
        ending = true;
    }

    static void toBackground() {
        if (inBackground) return;
        inBackground = true;
        mouseDown = false;
        pinch.end();
        nativeToBackground();
    }

    static void toForeground() {
        if (!inBackground) return;
        inBackground = false;
        nativeToForeground();
    }

    /** A phone takes the context away now and then; everything that it held is gone. */
    static void loseContext() {
        Window.renewContext();
        surfaceCreated();
    }

    static void touch(int phase, float x, float y) {
        nativeTouch(phase, new int[] {0}, new float[] {x}, new float[] {y});
    }

    private static void surfaceCreated() {
        nativeSurfaceCreated();
        nativeInit(Window.width(), Window.height());
    }

    private static void runCalls() {
        List<Runnable> due = new ArrayList<>();
        calls.drainTo(due);
        due.forEach(FrameLoop::runCall);
    }

    private static void napUntilCalled() {
        try {
            Runnable call = calls.poll(LONGEST_NAP_MILLIS, TimeUnit.MILLISECONDS);
            if (call != null) runCall(call);
        } catch (InterruptedException interrupted) {
            end(1);
        }
    }

    private static void runCall(Runnable call) {
        try {
            call.run();
        } catch (UnsatisfiedLinkError missing) {
            System.err.println("The library lacks an entry: " + missing.getMessage());
        }
    }

    private static void takeInput() {
        for (Event event = Window.nextEvent(); event != null; event = Window.nextEvent()) {
            switch (event.kind()) {
                case HIDE -> toBackground();
                case SHOW -> toForeground();
                case CLOSE -> end(0);
                case LOSE_CONTEXT -> loseContext();
                default -> {
                    if (!inBackground) takePlayerInput(event);
                }
            }
        }
        pinch.move();
    }

    private static void takePlayerInput(Event event) {
        switch (event.kind()) {
            case PRESS -> {
                pinch.end();
                mouseDown = true;
                touch(TOUCH_BEGAN, event.x(), event.y());
            }
            case MOVE -> {
                if (mouseDown) touch(TOUCH_MOVED, event.x(), event.y());
            }
            case RELEASE -> {
                if (mouseDown) touch(TOUCH_ENDED, event.x(), event.y());
                mouseDown = false;
            }
            case WHEEL -> {
                if (!mouseDown) pinch.turn(event.x(), event.y(), event.steps());
            }
            case TEXT -> nativeText(event.text());
            case ERASE -> nativeErase();
            case BACK -> nativeKey(KEY_BACK);
            case MENU -> nativeKey(KEY_MENU);
            default -> throw new IllegalStateException("No input of the player: " + event);
        }
    }
}
