package ru.quorvo.games.desktop;

import java.io.IOException;
import java.nio.file.FileStore;
import java.nio.file.Files;
import java.nio.file.Path;

/** What keeps the game from starting, as a sentence for the player. */
public final class Hindrance extends RuntimeException {
    private static final long serialVersionUID = 1;
    private static final int LEAST_BYTES = 64 * 1024;

    public Hindrance(String sentence) {
        super(sentence);
    }

    public static Hindrance diskFull(Path folder) {
        return new Hindrance("The disk is full. Please make room for " + folder + ", and start Tillbrook again.");
    }

    /** What to say when a file can't be written there, or the folder not be made. */
    static Hindrance unusable(Path folder) {
        return isFull(folder) ? diskFull(folder) : new Hindrance("Tillbrook can't keep its files in " + folder + ".");
    }

    private static boolean isFull(Path folder) {
        Path there = folder;
        while (!Files.exists(there)) there = there.getParent();
        try {
            FileStore disk = Files.getFileStore(there);
            // What the system only makes up, like /proc, has no room at all.
            return disk.getTotalSpace() > 0 && !disk.isReadOnly() && disk.getUsableSpace() < LEAST_BYTES;
        } catch (IOException unknown) {
            return false;
        }
    }
}
