package ru.quorvo.games.desktop;

import java.io.IOException;
import java.net.URI;
import java.nio.file.Path;
import java.util.ArrayList;
import java.util.List;
import java.util.concurrent.TimeUnit;

/** The servers, started for one game. They end when their input closes, so also when the game is killed. */
public final class LocalServer implements AutoCloseable {
    private static final int SECONDS_TO_END = 3;
    /** Its exit status when there is no room for its data. */
    private static final int DISK_FULL = 3;

    private final Process process;
    private final URI address;

    /** Their data lies in a folder below the game's home. */
    public LocalServer(Path home, List<String> options) {
        List<String> command = new ArrayList<>(List.of(System.getProperty("tillbrook.server"),
            "--home", home.resolve("server").toString(), "--package", Device.packagedFiles(), "--end-with-input"));
        command.addAll(options);
        try {
            // What they have to say, also about a start that fails, they say themselves.
            process = new ProcessBuilder(command).redirectError(ProcessBuilder.Redirect.INHERIT).start();
            String firstLine = process.inputReader().readLine();
            if (firstLine == null) throw hindrance(home);
            address = URI.create(firstLine);
        } catch (IOException missing) {
            throw new Hindrance("The farm's server can't be started: " + missing.getMessage());
        }
    }

    private Hindrance hindrance(Path home) {
        return process.onExit().join().exitValue() == DISK_FULL
            ? Hindrance.diskFull(home)
            : new Hindrance("The farm's server did not start.");
    }

    /** Where the game asks for its authorisation. */
    public URI address() {
        return address;
    }

    public boolean isRunning() {
        return process.isAlive();
    }

    public void kill() {
        process.destroyForcibly().onExit().join();
    }

    /** Waits for their end, so that the next game finds the database free. */
    @Override
    public void close() throws IOException {
        process.getOutputStream().close();
        process.onExit().completeOnTimeout(process, SECONDS_TO_END, TimeUnit.SECONDS).join();
        kill();
    }
}
