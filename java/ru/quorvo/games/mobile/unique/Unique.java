package ru.quorvo.games.mobile.unique;

import java.io.IOException;
import java.nio.file.Files;
import java.nio.file.Path;
import ru.quorvo.games.desktop.Device;

/** The identity of the application and of the device. */
public final class Unique {
    private Unique() {}

    public static String getAssetsStorageLocation() {
        return Device.packagedFiles();
    }

    public static String getClasspath() {
        return "ru.quorvo.games.android.tillbrook";
    }

    /** The kernel's version, digits and dots only. */
    public static String getAndroidVersion() {
        return System.getProperty("os.version").replaceFirst("[^0-9.].*", "");
    }

    public static String getDeviceName() {
        return "Linux desktop";
    }

    public static String getAndroidId() {
        return Device.id();
    }

    /** In megabytes. */
    public static int getTotalRamSize() {
        try {
            for (String line : Files.readAllLines(Path.of("/proc/meminfo"))) {
                if (line.startsWith("MemTotal:")) return Integer.parseInt(line.replaceAll("\\D", "")) / 1024;
            }
        } catch (IOException | NumberFormatException unknown) {
            System.err.println("Can't tell the size of the memory: " + unknown);
        }
        return 0;
    }
}
