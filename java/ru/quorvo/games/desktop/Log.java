package ru.quorvo.games.desktop;

import java.io.IOException;
import java.nio.charset.StandardCharsets;
import java.nio.file.Files;
import java.nio.file.Path;
import java.util.List;

/** What the game, its libraries and its server print. It lies in the home, and every start begins it anew. */
public final class Log {
    private static final String NAME = "game.log";
    private static final int SHOWN_LINES = 15;

    private Log() {}

    private static native void nativeBegin(String file);

    /** What is printed goes where it went before. */
    public static native void end();

    /** All that this process and those it starts print goes into the log, if that can be written. */
    public static void begin(Path home) {
        System.loadLibrary("tillbrookdesktop");
        nativeBegin(file(home).toString());
    }

    public static Path file(Path home) {
        return home.resolve(NAME);
    }

    /** Prints its last lines, which may tell why a run failed. */
    public static void showEnd(Path home) throws IOException {
        if (!Files.isRegularFile(file(home))) return;
        List<String> lines = new String(Files.readAllBytes(file(home)), StandardCharsets.UTF_8).lines().toList();
        lines.stream().skip(Math.max(0, lines.size() - SHOWN_LINES)).forEach(System.err::println);
    }
}
