package ru.quorvo.games.desktop;

/** What a phone would report to its services: printed when TILLBROOK_DEBUG is set, and sent nowhere. */
public final class DebugLog {
    private static final boolean on = System.getenv("TILLBROOK_DEBUG") != null;

    private DebugLog() {}

    public static void write(String what, Object... details) {
        if (on) System.err.println(what + " " + java.util.Arrays.toString(details));
    }
}
