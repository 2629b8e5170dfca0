package ru.quorvo.games.desktop;

import java.io.IOException;

/** What opens outside the game. */
public final class Links {
    private Links() {}

    public static boolean isWebAddress(String address) {
        return address != null && address.matches("(?i)https?://.+");
    }

    /** Opens a web address in the player's browser; anything else is left alone. */
    public static void open(String address) {
        if (isWebAddress(address)) run("xdg-open", address);
    }

    /** Starts a program of the desktop without waiting for it. */
    public static void run(String... command) {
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
