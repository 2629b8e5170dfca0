package ru.quorvo.games.driver;

import ru.quorvo.games.android.tillbrook.Tillbrook;
import ru.quorvo.games.desktop.Device;
import ru.quorvo.games.desktop.Errands;
import ru.quorvo.games.desktop.Hindrance;
import ru.quorvo.games.desktop.Home;
import ru.quorvo.games.desktop.Links;
import ru.quorvo.games.desktop.Log;
import ru.quorvo.games.desktop.Options;
import ru.quorvo.games.desktop.Sound;
import ru.quorvo.games.desktop.Window;

/** One device of a play: the game on its Java layer, without a screen. See {@link GameProcess}. */
public final class HeadlessGame {
    private HeadlessGame() {}

    /** Starts the game, and carries out the commands of the standard input until that ends. */
    private static native void nativeServe(long clock, String server, String logFile, boolean skipLogin);

    public static void main(String[] arguments) {
        Options options = Options.parse(arguments);
        int status = 1;
        try (Home home = Home.claim(options.home())) {
            Device.useHome(home.folder());
            Links.leaveDesktopAlone();
            Sound.leaveDeviceAlone();
            Errands.runAtOnce();
            Tillbrook.useServer(options.server());
            System.loadLibrary("tillbrookdriver");
            Window.reachDisplay(false);
            // Not every play takes pictures: the first one brings the GL context with it.
            Window.open(options.size().width(), options.size().height(), false);
            nativeServe(Long.getLong("tillbrook.clock"), Tillbrook.getAuthorizationAddress(),
                Log.file(home.folder()).toString(), Boolean.getBoolean("tillbrook.skipLogin"));
            status = 0;
        } catch (Hindrance hindrance) {
            System.err.println(hindrance.getMessage());
        } catch (Throwable failure) {
            failure.printStackTrace();
        }
        Window.endProcess(status);
    }
}
