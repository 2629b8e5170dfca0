package ru.quorvo.games.mobile.utils;

import java.net.NetworkInterface;
import java.net.SocketException;
import java.util.Collections;
import ru.quorvo.games.android.tillbrook.Cards;
import ru.quorvo.games.android.tillbrook.FrameLoop;
import ru.quorvo.games.android.tillbrook.Tillbrook;
import ru.quorvo.games.desktop.Links;
import ru.quorvo.games.desktop.Window;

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
        open(url, () -> {});
    }

    public static void openOurUrlWithKillProcess(String url) {
        open(url, () -> FrameLoop.end(0));
    }

    private static void open(String url, Runnable next) {
        String address = url != null && url.startsWith("/") ? Tillbrook.server() + url : url;
        Links.open(address, isOpen -> {
            if (isOpen) {
                next.run();
            } else {
                handOver(address, next);
            }
        });
    }

    /** For a player without a browser; it goes on when he has read the address. */
    private static void handOver(String address, Runnable next) {
        FrameLoop.post(() -> Window.copy(address));
        // The pages do without their queries, which can be very long. It is too long for one line, and has no blanks.
        String shown = address.replaceFirst("\\?.*", "").replace("|", "%7C").replaceAll("(.{9,27}/|.{28})(?=.)", "$1\n");
        Cards.show("link", shown, 0, isRead -> next.run());
    }
}
