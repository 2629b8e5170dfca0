package ru.quorvo.games.desktop;

import java.io.IOException;
import java.net.URI;
import java.util.concurrent.CompletableFuture;
import java.util.concurrent.TimeUnit;
import java.util.function.Consumer;

/** What opens outside the game. */
public final class Links {
    /** What runs longer has not failed: it may go on for as long as the browser. */
    private static final int SECONDS_TO_FAIL = 30;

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

    /** Opens a web address in the player's browser, and tells whether there is one. Anything else is left alone. */
    public static void open(String address, Consumer<Boolean> answer) {
        if (withoutDesktop || !isWebAddress(address)) {
            answer.accept(true);
            return;
        }
        start("xdg-open", address).thenAccept(answer);
    }

    /** Starts a program of the desktop; tells whether it did its work, or still does after a while. */
    private static CompletableFuture<Boolean> start(String... command) {
        ProcessBuilder program = new ProcessBuilder(command)
            .redirectOutput(ProcessBuilder.Redirect.DISCARD)
            .redirectError(ProcessBuilder.Redirect.DISCARD);
        // The last resort would be a browser for terminals, which shows nothing here.
        program.environment().putIfAbsent("BROWSER", "x-www-browser");
        try {
            return program.start()
                .onExit()
                .thenApply(process -> process.exitValue() == 0)
                .completeOnTimeout(true, SECONDS_TO_FAIL, TimeUnit.SECONDS);
        } catch (IOException missing) {
            System.err.println("Can't run " + command[0] + ": " + missing.getMessage());
            return CompletableFuture.completedFuture(false);
        }
    }

    public static void showNotice(String text) {
        if (!withoutDesktop) start("notify-send", "--", "Tillbrook", text);
    }
}
