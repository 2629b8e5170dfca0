package ru.quorvo.games.driver;

import java.io.IOException;
import java.nio.file.Files;
import java.nio.file.Path;
import java.util.ArrayList;
import java.util.List;
import ru.quorvo.games.desktop.Options;

/** A file of commands with the options that it is played with: its own, and over them the caller's. */
final class Script {
    record Line(int number, String text) {
        String command() {
            return text.split("\\s+", 2)[0];
        }

        /** All that follows the command. */
        String rest() {
            return text.substring(command().length()).strip();
        }
    }

    final Path file;
    final List<Line> lines = new ArrayList<>();
    final Options options;
    /** Null when a new player begins as anybody does. */
    Path farm;
    String language = "en";

    Script(List<String> arguments) {
        int place = arguments.indexOf("--headless") + 1;
        if (place == arguments.size()) throw new IllegalArgumentException("--headless needs a script.");
        file = Path.of(arguments.get(place));
        readLines();
        List<String> all = new ArrayList<>();
        if (!lines.isEmpty() && lines.get(0).command().equals("options")) {
            all.addAll(List.of(lines.remove(0).rest().split("\\s+")));
        }
        all.addAll(arguments);
        options = Options.parse(all, this::takeOption);
        if (farm != null && options.server() != null) {
            throw new IllegalArgumentException("--farm needs a server of the driver's own.");
        }
    }

    /** The file's name without its ending. */
    String name() {
        return file.getFileName().toString().replaceFirst("\\.[^.]*$", "");
    }

    private void readLines() {
        try {
            int number = 0;
            for (String line : Files.readAllLines(file)) {
                ++number;
                if (line.strip().equals("quit")) break;
                if (!line.isBlank() && !line.strip().startsWith("#")) lines.add(new Line(number, line.strip()));
            }
        } catch (IOException unreadable) {
            throw new IllegalArgumentException("Can't read " + file);
        }
    }

    private boolean takeOption(String name, String value) {
        switch (name) {
            case "--headless" -> {}
            case "--language" -> language = value;
            case "--farm" -> {
                farm = Path.of(System.getProperty("tillbrook.farms"), value + ".json");
                if (!Files.isReadable(farm)) throw new IllegalArgumentException("There is no farm " + farm);
            }
            default -> {
                return false;
            }
        }
        return true;
    }
}
