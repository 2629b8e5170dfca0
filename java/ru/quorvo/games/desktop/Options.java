package ru.quorvo.games.desktop;

import java.nio.file.Files;
import java.nio.file.Path;

/** What the game was started with; there is no script when a person plays. */
public record Options(int width, int height, Path home, Path script) {
    private static final String USAGE = "usage: play [--size WxH] [--home DIR] [--headless SCRIPT]";

    public static Options parse(String[] arguments) {
        int width = 960;
        int height = 640;
        Path home = null;
        Path script = null;
        for (int i = 0; i < arguments.length; i += 2) {
            if (i + 1 == arguments.length) throw new IllegalArgumentException(USAGE);
            String value = arguments[i + 1];
            switch (arguments[i]) {
                case "--size" -> {
                    if (!value.matches("[1-9]\\d{1,3}x[1-9]\\d{1,3}")) throw new IllegalArgumentException(USAGE);
                    String[] sides = value.split("x");
                    width = Integer.parseInt(sides[0]);
                    height = Integer.parseInt(sides[1]);
                }
                case "--home" -> home = Path.of(value);
                case "--headless" -> {
                    script = Path.of(value);
                    if (!Files.isReadable(script)) throw new IllegalArgumentException("Can't read " + value);
                }
                default -> throw new IllegalArgumentException(USAGE);
            }
        }
        return new Options(width, height, home == null ? usualHome() : home, script);
    }

    private static Path usualHome() {
        String data = System.getenv("XDG_DATA_HOME");
        if (data != null && !data.isEmpty()) return Path.of(data, "tillbrook");
        return Path.of(System.getProperty("user.home"), ".local", "share", "tillbrook");
    }
}
