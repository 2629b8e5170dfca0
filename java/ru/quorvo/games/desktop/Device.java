package ru.quorvo.games.desktop;

import static java.nio.file.StandardOpenOption.CREATE;
import static java.nio.file.StandardOpenOption.SYNC;
import static java.nio.file.StandardOpenOption.TRUNCATE_EXISTING;

import java.io.IOException;
import java.io.Reader;
import java.io.Writer;
import java.nio.file.Files;
import java.nio.file.Path;
import java.nio.file.StandardCopyOption;
import java.util.Properties;
import java.util.UUID;

/** This machine as the game's device: its folders, and what it remembers in "device.properties". */
public final class Device {
    private static Path home;
    private static final Properties memory = new Properties();

    private Device() {}

    /** Sets the folder for all that is written. */
    public static void useHome(Path folder) {
        home = folder.toAbsolutePath();
        if (Files.exists(memoryFile())) {
            readMemory();
        } else {
            beginMemory();
        }
    }

    /** Damaged memories are left as they are: the id may be saved. */
    private static void readMemory() {
        try (Reader reader = Files.newBufferedReader(memoryFile())) {
            memory.load(reader);
        } catch (IOException | IllegalArgumentException unreadable) {
            throw damagedMemory();
        }
        if (!remembered("id", "").matches("[0-9a-f]{32}")) throw damagedMemory();
    }

    /** The id is kept before there is a farm, which would be lost without it. */
    private static void beginMemory() {
        memory.setProperty("id", UUID.randomUUID().toString().replace("-", ""));
        try {
            saveMemory();
        } catch (IOException failure) {
            throw Hindrance.unusable(home);
        }
    }

    private static Hindrance damagedMemory() {
        return new Hindrance("The file " + memoryFile() + " is damaged; put a copy of it back, "
            + "or remove it to begin a new farm.");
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

    public static synchronized void remember(String name, String value) {
        memory.setProperty(name, value);
        try {
            saveMemory();
        } catch (IOException failure) {
            System.err.println("Can't write " + memoryFile() + ": " + failure.getMessage());
        }
    }

    private static void saveMemory() throws IOException {
        Path draft = home.resolve("device.properties.new");
        try (Writer writer = Files.newBufferedWriter(draft, CREATE, TRUNCATE_EXISTING, SYNC)) {
            memory.store(writer, null);
        }
        Files.move(draft, memoryFile(), StandardCopyOption.ATOMIC_MOVE);
    }

    /** Made up at the first run. Whoever knows it can play the farm. */
    public static String id() {
        return memory.getProperty("id");
    }

    private static Path memoryFile() {
        return home.resolve("device.properties");
    }
}
