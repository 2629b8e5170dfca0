package ru.quorvo.games.desktop;

import java.io.IOException;
import java.io.Reader;
import java.io.Writer;
import java.nio.file.Files;
import java.nio.file.Path;
import java.util.Properties;
import java.util.UUID;

/** This machine as the game's device: its folders, and what it remembers in "device.properties". */
public final class Device {
    private static Path home;
    private static final Properties memory = new Properties();

    private Device() {}

    /** Sets the folder for all that is written; makes it when it isn't there. */
    public static void useHome(Path folder) throws IOException {
        home = Files.createDirectories(folder).toAbsolutePath();
        if (!Files.exists(memoryFile())) return;
        try (Reader reader = Files.newBufferedReader(memoryFile())) {
            memory.load(reader);
        }
    }

    public static Path home() {
        return home;
    }

    /** The folder of the files that come with the game. */
    public static String packagedFiles() {
        return System.getProperty("tillbrook.package");
    }

    public static String remembered(String name, String otherwise) {
        return memory.getProperty(name, otherwise);
    }

    public static void remember(String name, String value) {
        memory.setProperty(name, value);
        try (Writer writer = Files.newBufferedWriter(memoryFile())) {
            memory.store(writer, null);
        } catch (IOException failure) {
            System.err.println("Can't write " + memoryFile() + ": " + failure.getMessage());
        }
    }

    /** Made up at the first run. */
    public static String id() {
        if (!memory.containsKey("id")) remember("id", UUID.randomUUID().toString().replace("-", ""));
        return memory.getProperty("id");
    }

    private static Path memoryFile() {
        return home.resolve("device.properties");
    }
}
