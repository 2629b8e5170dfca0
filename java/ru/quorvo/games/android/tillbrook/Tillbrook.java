package ru.quorvo.games.android.tillbrook;

import java.io.File;
import java.io.IOException;
import java.nio.file.Path;
import ru.quorvo.games.desktop.Device;
import ru.quorvo.games.desktop.Options;
import ru.quorvo.games.desktop.Window;

/** The main activity: starts the game, and answers what the library asks about it. */
public final class Tillbrook {
    private Tillbrook() {}

    /** Proves that the library is loaded. */
    static native void nativeCheckLibrary();

    static native void resetTextureCache();

    public static void main(String[] arguments) {
        Options options;
        try {
            options = Options.parse(arguments);
        } catch (IllegalArgumentException wrong) {
            System.err.println(wrong.getMessage());
            System.exit(2);
            return;
        }
        int status = 1;
        try {
            status = play(options);
        } catch (IOException unusable) {
            System.err.println("Can't use the folder " + options.home() + ": " + unusable);
        } catch (IllegalStateException hindrance) {
            System.err.println(hindrance.getMessage());
        } catch (Throwable failure) {
            failure.printStackTrace();
        }
        Window.endProcess(status);
    }

    private static int play(Options options) throws IOException {
        Device.useHome(options.home());
        System.loadLibrary("tillbrook");
        nativeCheckLibrary();
        Window.open("Tillbrook", options.width(), options.height(), options.script() == null);
        endGameWithProcess();
        if (options.script() == null) return FrameLoop.run();

        Script script = new Script(options.script());
        script.start();
        int status = FrameLoop.run();
        if (script.isFinished()) return status;
        System.err.println("The game ended before the script did.");
        return 1;
    }

    /** A signal that ends the process lets the game go its usual way out, if it does so soon. */
    private static void endGameWithProcess() {
        Thread game = Thread.currentThread();
        Runtime.getRuntime().addShutdownHook(new Thread(() -> {
            FrameLoop.end(0);
            try {
                game.join(3000);
            } catch (InterruptedException enough) {
                game.interrupt();
            }
        }));
    }

    /** Above 0: the textures were lost and all are loaded again. */
    public static int isNeedResetCache() {
        return 0;
    }

    /** Nothing covers the window at the start. */
    public static void removeSplashScreen() {}

    /** Changes only when the game's packaged data does; in UNIX seconds. */
    public static int getAppCreationTime() {
        File[] indexes = Path.of(Device.packagedFiles()).toFile().listFiles(
            (folder, name) -> name.startsWith("AMF_") && name.endsWith("_config.amf"));
        long newest = 0;
        if (indexes != null) {
            for (File index : indexes) newest = Math.max(newest, index.lastModified());
        }
        return (int) (newest / 1000);
    }

    /** Whether another application plays music, so that the game stays silent. */
    public static boolean getMusicPlaybackState() {
        return false;
    }
}
