package ru.quorvo.games.desktop;

import java.io.IOException;
import java.nio.channels.FileChannel;
import java.nio.file.Files;
import java.nio.file.Path;
import java.nio.file.StandardOpenOption;
import java.nio.file.attribute.PosixFilePermissions;

/** The folder for all that the game writes. It holds the farm's password, so only its owner gets in. */
public final class Home implements AutoCloseable {
    private static final int STICKY = 01000;

    private final Path folder;
    private final FileChannel lock;

    private Home(Path folder, FileChannel lock) {
        this.folder = folder;
        this.lock = lock;
    }

    /** Where the desktop keeps such things. */
    public static Path usualFolder() {
        Path data = Path.of(System.getenv().getOrDefault("XDG_DATA_HOME", ""));
        if (data.isAbsolute()) return data.resolve("tillbrook");
        String user = System.getenv().getOrDefault("HOME", "");
        return Path.of(user.isEmpty() ? System.getProperty("user.home") : user, ".local", "share", "tillbrook");
    }

    /** Makes the folder if need be, and keeps other games out until this is closed or the process ends. */
    public static Home claim(Path place) {
        Path folder = place.toAbsolutePath();
        try {
            Files.createDirectories(folder);
            if (!Files.isWritable(folder) || isEverybodys(folder)) throw Hindrance.unusable(folder);
            Files.setPosixFilePermissions(folder, PosixFilePermissions.fromString("rwx------"));
            FileChannel lock =
                FileChannel.open(folder.resolve("lock"), StandardOpenOption.CREATE, StandardOpenOption.WRITE);
            if (lock.tryLock() != null) return new Home(folder, lock);
            lock.close();
        } catch (IOException failure) {
            throw Hindrance.unusable(folder);
        }
        throw new Hindrance("Tillbrook is already running with the farm in " + folder + ".");
    }

    /** Like /tmp, which must stay open. */
    private static boolean isEverybodys(Path folder) throws IOException {
        return ((int) Files.getAttribute(folder, "unix:mode") & STICKY) != 0;
    }

    public Path folder() {
        return folder;
    }

    @Override
    public void close() throws IOException {
        lock.close();
    }
}
