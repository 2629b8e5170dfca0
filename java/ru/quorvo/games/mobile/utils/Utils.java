package ru.quorvo.games.mobile.utils;

import java.net.NetworkInterface;
import java.net.SocketException;
import java.util.Collections;
import ru.quorvo.games.android.tillbrook.FrameLoop;
import ru.quorvo.games.desktop.Device;
import ru.quorvo.games.desktop.Links;

public final class Utils {
    private Utils() {}

    /** Whether the game server can be reached: over the network, or because it is on this machine. */
    public static boolean isOnline() {
        if (Device.remembered("server", "localhost").equals("localhost")) return true;
        try {
            for (NetworkInterface network : Collections.list(NetworkInterface.getNetworkInterfaces())) {
                if (network.isUp() && !network.isLoopback()) return true;
            }
        } catch (SocketException unknown) {
            System.err.println("Can't list the network interfaces: " + unknown.getMessage());
        }
        return false;
    }

    public static void openOurUrl(String url) {
        Links.open(url);
    }

    public static void openOurUrlWithKillProcess(String url) {
        Links.open(url);
        FrameLoop.end(0);
    }
}
