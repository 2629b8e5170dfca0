package ru.quorvo.games.mobile.utils;

import java.net.NetworkInterface;
import java.net.SocketException;
import java.util.Collections;
import ru.quorvo.games.android.tillbrook.FrameLoop;
import ru.quorvo.games.android.tillbrook.Tillbrook;
import ru.quorvo.games.desktop.Links;

public final class Utils {
    private Utils() {}

    /** Whether the game server can be reached: over the network, or because it is on this machine. */
    public static boolean isOnline() {
        if (Links.isLoopback(Tillbrook.server())) return true;
        try {
            for (NetworkInterface network : Collections.list(NetworkInterface.getNetworkInterfaces())) {
                if (network.isUp() && !network.isLoopback()) return true;
            }
        } catch (SocketException unknown) {
            System.err.println("Can't list the network interfaces: " + unknown.getMessage());
        }
        return false;
    }

    /** One that begins with a slash is on the game's server. */
    public static void openOurUrl(String url) {
        Links.open(url != null && url.startsWith("/") ? Tillbrook.server() + url : url);
    }

    public static void openOurUrlWithKillProcess(String url) {
        openOurUrl(url);
        FrameLoop.end(0);
    }
}
