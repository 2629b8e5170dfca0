package ru.quorvo.games.android.tillbrook;

import java.io.File;
import java.io.IOException;
import java.net.URI;
import java.nio.file.Path;
import java.util.List;
import java.util.Objects;
import ru.quorvo.games.desktop.Device;
import ru.quorvo.games.desktop.Hindrance;
import ru.quorvo.games.desktop.Home;
import ru.quorvo.games.desktop.LocalServer;
import ru.quorvo.games.desktop.Log;
import ru.quorvo.games.desktop.Options;
import ru.quorvo.games.desktop.Size;
import ru.quorvo.games.desktop.Window;

/** The main activity: starts the game, and answers what the library asks about it. */
public final class Tillbrook {
    private static URI server = URI.create("http://localhost");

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
        } catch (Hindrance hindrance) {
            System.err.println(hindrance.getMessage());
        } catch (Throwable failure) {
            failure.printStackTrace();
        }
        Window.endProcess(status);
    }

    private static int play(Options options) throws IOException {
        try (Home home = Home.claim(Objects.requireNonNullElseGet(options.home(), Home::usualFolder))) {
            Device.useHome(home.folder());
            System.out.println("Starting Tillbrook; its farm and its log are in " + home.folder());
            int status = 1;
            Log.begin(home.folder());
            try {
                status = playWithServer(options);
            } finally {
                Log.end();
                if (status != 0) Log.showEnd(home.folder());
            }
            return status;
        }
    }

    private static int playWithServer(Options options) throws IOException {
        if (options.server() != null) return playOn(options.server(), options);
        try (LocalServer own = new LocalServer(Device.home(), List.of())) {
            return playOn(own.address(), options);
        }
    }

    private static int playOn(URI address, Options options) {
        useServer(address);
        System.loadLibrary("tillbrook");
        nativeCheckLibrary();
        Size view = openWindow(options.size());
        endGameWithProcess();
        return FrameLoop.run(view);
    }

    /** Gives the size of the game's view: the wanted one or, for null, one that suits the screen. */
    private static Size openWindow(Size wanted) {
        Window.reachDisplay(true);
        Size view = wanted != null ? wanted : Window.screen().suitedView();
        Size window = wanted != null ? Window.freeRoom().holding(view) : Window.freeRoom().suitedWindow(view);
        Window.open(window.width(), window.height(), true);
        Window.setIcon(Path.of(Device.packagedFiles(), "window_icon.png").toString());
        return view;
    }

    /** A signal that ends the process lets the game go its usual way out, if it does so soon. */
    private static void endGameWithProcess() {
        Thread game = Thread.currentThread();
        Runtime.getRuntime().addShutdownHook(new Thread(() -> {
            FrameLoop.end(0);
            try {
                game.join(5000);
            } catch (InterruptedException enough) {
                game.interrupt();
            }
        }));
    }

    public static void useServer(URI address) {
        server = address;
    }

    public static URI server() {
        return server;
    }

    /** What the library puts before "/proj/auth.php". */
    public static String getAuthorizationAddress() {
        return server.toString();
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
