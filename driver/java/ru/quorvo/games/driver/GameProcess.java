package ru.quorvo.games.driver;

import java.io.BufferedReader;
import java.io.IOException;
import java.io.Writer;
import java.lang.management.ManagementFactory;
import java.net.URI;
import java.nio.charset.StandardCharsets;
import java.nio.file.Path;
import java.util.ArrayList;
import java.util.List;
import java.util.Objects;
import ru.quorvo.games.desktop.Size;

/**
 * A running {@link HeadlessGame}. It is sent "CLOCK COMMAND" and answers "CLOCK REASON", where the reason
 * is empty when all went well. Between two commands it stands still.
 */
final class GameProcess {
    private final Process process;
    private final Writer commands;
    private final BufferedReader answers;
    private final PlayClock clock;

    GameProcess(Script script, Path home, URI server, PlayClock clock) throws IOException {
        this.clock = clock;
        List<String> command = new ArrayList<>();
        command.add(Path.of(System.getProperty("java.home"), "bin", "java").toString());
        command.addAll(ManagementFactory.getRuntimeMXBean().getInputArguments());
        command.addAll(List.of("-Duser.language=" + script.language, "-Dtillbrook.clock=" + clock.micros,
            "-Dtillbrook.skipLogin=" + (script.farm != null),
            "-cp", System.getProperty("java.class.path"), HeadlessGame.class.getName(),
            "--size", Objects.requireNonNullElse(script.options.size(), Size.PHONE).toString(),
            "--home", home.toString(), "--server", server.toString()));
        ProcessBuilder builder = new ProcessBuilder(command).redirectError(ProcessBuilder.Redirect.INHERIT);
        builder.environment().put("TZ", "UTC");
        String preload = System.getProperty("tillbrook.preload");
        if (!preload.isEmpty()) builder.environment().put("LD_PRELOAD", preload);
        process = builder.start();
        commands = process.outputWriter(StandardCharsets.UTF_8);
        answers = process.inputReader(StandardCharsets.UTF_8);
    }

    void perform(String command) {
        String answer;
        try {
            commands.write(clock.micros + " " + command + "\n");
            commands.flush();
            answer = answers.readLine();
            // What the virtual machine says before the game has taken its output over.
            for (; answer != null && !answer.matches("(?s)\\d+ .*"); answer = answers.readLine()) {
                System.err.println(answer);
            }
        } catch (IOException gone) {
            answer = null;
        }
        if (answer == null) throw new Failure("the game's process ended with status " + waitForEnd());
        String[] parts = answer.split(" ", 2);
        clock.micros = Long.parseLong(parts[0]);
        if (!parts[1].isEmpty()) throw new Failure(parts[1]);
    }

    boolean isRunning() {
        return process.isAlive();
    }

    void kill() {
        process.destroyForcibly();
        waitForEnd();
    }

    private int waitForEnd() {
        return process.onExit().join().exitValue();
    }
}
