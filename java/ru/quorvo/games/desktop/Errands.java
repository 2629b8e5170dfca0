package ru.quorvo.games.desktop;

import java.util.concurrent.Executor;
import java.util.concurrent.Executors;

/** Work that waits for a server, and so is kept off the render thread. It is done in the order given. */
public final class Errands {
    private static volatile Executor worker = Executors.newSingleThreadExecutor(Errands::makeThread);

    private Errands() {}

    public static void run(Runnable errand) {
        worker.execute(errand);
    }

    /** For a game whose time is not the world's: from now on each is done before the next frame. */
    public static void runAtOnce() {
        worker = Runnable::run;
    }

    private static Thread makeThread(Runnable work) {
        Thread thread = new Thread(work, "errands");
        thread.setDaemon(true);
        return thread;
    }
}
