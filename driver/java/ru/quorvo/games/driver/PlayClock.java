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
        boolean isNew = withOwnServer && !Files.exists(home.resolve("server"));
        micros = Files.exists(file) && withOwnServer
            ? Long.parseLong(Files.readString(file).strip())
            : (isNew ? FIRST_DAY : Instant.now()).getEpochSecond() * MICROS;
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
