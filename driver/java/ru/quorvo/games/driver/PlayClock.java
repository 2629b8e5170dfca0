package ru.quorvo.games.driver;

import java.io.IOException;
import java.nio.file.Files;
import java.nio.file.Path;
import java.time.Instant;

/** The one time of a play's server and devices. It is kept in the home, for the next play there. */
final class PlayClock {
    /** So that a play meets the same day of the week, the same daylight and the same chances each time. */
    private static final Instant FIRST_DAY = Instant.parse("2030-01-08T12:00:00Z");
    private static final long MICROS = 1_000_000;

    /** UNIX time in microseconds. */
    long micros;
    private final Path file;

    /** A server that is not the driver's own, or that a person has played on, lives in the present. */
    PlayClock(Path home, boolean withOwnServer) throws IOException {
        file = home.resolve("play-clock");
        Path farms = home.resolve("server");
        if (withOwnServer && !Files.exists(farms)) {
            micros = FIRST_DAY.getEpochSecond() * MICROS;
        } else if (withOwnServer && isNewerThan(farms)) {
            micros = Long.parseLong(Files.readString(file).strip());
        } else {
            micros = Instant.now().getEpochSecond() * MICROS;
        }
    }

    /** Each server that starts there makes files of its own in its folder. */
    private boolean isNewerThan(Path farms) throws IOException {
        return Files.exists(file) && Files.getLastModifiedTime(file).compareTo(Files.getLastModifiedTime(farms)) >= 0;
    }

    long seconds() {
        return micros / MICROS;
    }

    void skip(String seconds) {
        if (!seconds.matches("-?\\d{1,9}")) throw new Failure("whole seconds are missing");
        micros += Long.parseLong(seconds) * MICROS;
    }

    void save() throws IOException {
        Files.writeString(file, micros + "\n");
    }
}
