package ru.quorvo.games.desktop;

import java.io.IOException;
import java.net.URI;

/** What opens outside the game. */
public final class Links {
    private static volatile boolean withoutDesktop;

    private Links() {}

    /** For a game without a screen: nothing is opened or started from now on. */
    public static void leaveDesktopAlone() {
        withoutDesktop = true;
    }

    /** Whether the address is one of this machine. No name server is asked. */
    public static boolean isLoopback(URI address) {
        String host = address.getHost();
        return host != null && host.matches("(?i)localhost|127(\\.\\d{1,3}){3}|\\[::1\\]");
    }

    public static boolean isWebAddress(String address) {
        return address != null && address.matches("(?i)https?://.+");
    }

    /** Opens a web address in the player's browser; anything else is left alone. */
    public static void open(String address) {
        if (isWebAddress(address)) run("xdg-open", address);
    }

    /** Starts a program of the desktop without waiting for it. */
    public static void run(String... command) {
        if (withoutDesktop) return;
        try {
            new ProcessBuilder(command)
                .redirectOutput(ProcessBuilder.Redirect.DISCARD)
                .redirectError(ProcessBuilder.Redirect.DISCARD)
                .start();
        } catch (IOException missing) {
            System.err.println("Can't run " + command[0] + ": " + missing.getMessage());
        }
    }
}
