package ru.quorvo.games.android.tillbrook;

import java.util.ArrayList;
import java.util.List;
import java.util.concurrent.LinkedBlockingQueue;
import java.util.concurrent.TimeUnit;
import ru.quorvo.games.desktop.Device;
import ru.quorvo.games.desktop.Event;
import ru.quorvo.games.desktop.Pace;
import ru.quorvo.games.desktop.Size;
import ru.quorvo.games.desktop.Sound;
import ru.quorvo.games.desktop.Viewport;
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
    private static final long LONGEST_SENDING_NANOS = 2_000_000_000L;
    private static final long LONGEST_HIDING_MILLIS = 10 * 60_000;

    private static final LinkedBlockingQueue<Runnable> calls = new LinkedBlockingQueue<>();
    private static final Mouse mouse = new Mouse();
    private static final Pace pace = new Pace(60);
    private static final Pace hiddenPace = new Pace(10);
    private static Viewport viewport;
    private static long lastFrameNanos;
    private static long nextUnwatchedPictureNanos = System.nanoTime();
    /** Since when the window is out of sight, or 0. Time in which the machine sleeps counts. */
    private static long hiddenSinceMillis;
    private static boolean inBackground;
    private static volatile boolean ending;
    private static volatile int exitStatus;

    private FrameLoop() {}

    /** Where the packaged files lie, and where the game may write. */
    static native void nativeSetFolders(String packagedFiles, String writable);

    /** In pixels. The first call launches the game, later ones restore what the GL context held. */
    static native void nativeInit(int width, int height);

    static native void nativeSurfaceCreated();

    /** Where the view is drawn, in the window's pixels. */
    static native void nativeSetViewport(float left, float bottom, float width, float height);

    static native void nativeStartGame();

    static native void nativeStopGame();

    static native void nativeFrame();

    /** A frame of that length in which nothing is drawn. */
    static native void nativeUnseenFrame(float seconds);

    /** The window is out of sight, or back, and the game goes on. */
    static native void nativeSetHidden(boolean isHidden);

    static native void nativeToBackground();

    static native void nativeToForeground();

    /** One event with all fingers that it is about, in pixels from the top left corner. */
    static native void nativeTouch(int phase, int[] ids, float[] xs, float[] ys);

    static native void nativeKey(int key);

    static native void nativeText(String text);

    static native void nativeErase();

    /** Whether something that the player did is not yet safe on the server. */
    static native boolean nativeHasUnconfirmedCommands();

    /** Runs the game in a view of that size until it ends; gives the exit status of the process. */
    static int run(Size view) {
        start(view);
        while (!ending) {
            takeInput();
            if (inBackground) {
                napUntilCalled();
            } else if (isHidden()) {
                runHiddenFrame();
            } else if (Window.hasFocus() || mouse.isBusy()) {
                showFrame();
            } else {
                runUnwatchedFrame();
            }
        }
        finishSending();
        stop();
        return exitStatus;
    }

    /** With a view as large as the window. */
    public static void start() {
        start(Window.size());
    }

    private static void start(Size view) {
        viewport = new Viewport(view, Window.size());
        nativeSetFolders(Device.packagedFiles(), Device.home().toString());
        surfaceCreated();
        nativeStartGame();
    }

    public static void stop() {
        toBackground();
        nativeStopGame();
    }

    /** Runs the call on the render thread before the next frame, also while the game stands still. */
    public static void post(Runnable call) {
        calls.add(call);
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

    public static boolean isEnding() {
        return ending;
    }

    public static boolean isInBackground() {
        return inBackground;
    }

    public static void toBackground() {
        if (inBackground) return;
        inBackground = true;
        mouse.letGo();
        nativeToBackground();
    }

    public static void toForeground() {
        if (!inBackground) return;
        inBackground = false;
        nativeToForeground();
    }

    /** Who looks at another workspace is soon back, and finds all as he has left it. */
    private static void hide() {
        if (isHidden() || inBackground) return;
        hiddenSinceMillis = System.currentTimeMillis();
        mouse.letGo();
        Sound.pause();
        nativeSetHidden(true);
    }

    private static void show() {
        if (isHidden()) {
            Sound.goOn();
            nativeSetHidden(false);
        }
        hiddenSinceMillis = 0;
        toForeground();
    }

    private static boolean isHidden() {
        return hiddenSinceMillis != 0;
    }

    /** A phone takes the context away now and then; everything that it held is gone. */
    public static void loseContext() {
        Window.renewContext();
        surfaceCreated();
    }

    private static void surfaceCreated() {
        nativeSurfaceCreated();
        nativeInit(viewport.view().width(), viewport.view().height());
        fitViewIntoWindow();
    }

    /** The game lays its screens out once, so its view keeps its size and is drawn larger or smaller. */
    private static void fitViewIntoWindow() {
        viewport = new Viewport(viewport.view(), Window.size());
        nativeSetViewport(viewport.left(), viewport.bottom(), viewport.size().width(), viewport.size().height());
    }

    private static void showFrame() {
        runCalls();
        lastFrameNanos = System.nanoTime();
        nativeFrame();
        Window.present();
        pace.waitForNextFrame();
    }

    /** Few are drawn, but all run. */
    private static void runUnwatchedFrame() {
        long start = System.nanoTime();
        if (start - nextUnwatchedPictureNanos >= 0) {
            showFrame();
            nextUnwatchedPictureNanos = start + Pace.unwatchedPauseNanos(System.nanoTime() - start);
            return;
        }
        runUnseenFrame(pace);
    }

    private static void runUnseenFrame(Pace pace) {
        runCalls();
        long start = System.nanoTime();
        nativeUnseenFrame((start - lastFrameNanos) / 1e9f);
        lastFrameNanos = start;
        pace.waitForNextFrame();
    }

    private static void runHiddenFrame() {
        if (System.currentTimeMillis() - hiddenSinceMillis < LONGEST_HIDING_MILLIS) {
            runUnseenFrame(hiddenPace);
        } else {
            toBackground();
        }
    }

    /** What is done during a reconnect leaves only after it. */
    private static void finishSending() {
        long end = System.nanoTime() + LONGEST_SENDING_NANOS;
        while (!inBackground && nativeHasUnconfirmedCommands() && System.nanoTime() - end < 0) {
            if (isHidden()) {
                runUnseenFrame(hiddenPace);
            } else {
                showFrame();
            }
        }
    }

    /** Runs what was posted. */
    public static void runCalls() {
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

    private static Event nextEvent() {
        return Window.nextEvent(mouse.worksOnItsWay());
    }

    private static void takeInput() {
        for (Event event = nextEvent(); event != null; event = nextEvent()) {
            nextUnwatchedPictureNanos = System.nanoTime();
            switch (event.kind()) {
                case HIDE -> hide();
                case SHOW -> show();
                case LEAVE -> {
                    finishSending();
                    toBackground();
                }
                case RETURN -> toForeground();
                case RESIZE -> fitViewIntoWindow();
                case FULL_SCREEN -> Window.toggleFullScreen();
                case CLOSE -> end(0);
                case LOSE_CONTEXT -> loseContext();
                default -> {
                    if (!inBackground) {
                        takePlayerInput(viewport.toView(event));
                    } else if (event.kind() == Event.Kind.PRESS) {
                        // Who has hit F2 by mistake sees a frozen game, and clicks on it.
                        toForeground();
                    }
                }
            }
        }
        mouse.nextFrame();
    }

    private static void takePlayerInput(Event event) {
        switch (event.kind()) {
            case PRESS -> mouse.press(event.x(), event.y());
            case MOVE -> mouse.move(event.x(), event.y());
            case RELEASE -> mouse.release(event.x(), event.y());
            case WHEEL -> mouse.turnWheel(event.x(), event.y(), event.steps());
            case TEXT -> nativeText(event.text());
            case ERASE -> nativeErase();
            case BACK -> nativeKey(KEY_BACK);
            case MENU -> nativeKey(KEY_MENU);
            default -> throw new IllegalStateException("No input of the player: " + event);
        }
    }
}
