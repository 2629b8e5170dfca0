package ru.quorvo.games.driver;

import java.io.IOException;
import java.net.URI;
import java.nio.file.Files;
import java.nio.file.Path;
import java.util.ArrayList;
import java.util.Comparator;
import java.util.HashMap;
import java.util.List;
import java.util.Map;
import java.util.stream.Stream;
import ru.quorvo.games.desktop.Hindrance;
import ru.quorvo.games.desktop.Home;
import ru.quorvo.games.desktop.LocalServer;
import ru.quorvo.games.desktop.Log;

/** Plays a script. It starts and ends the server and the games, and hands every other command to a game. */
public final class Play {
    private static final String FIRST_DEVICE = "first";

    private final Script script;
    private final Path home;
    private final PlayClock clock;
    /** The games that run, by the name of their device. */
    private final Map<String, GameProcess> games = new HashMap<>();
    /** These hold for every game, also for those that start later. */
    private final List<String> announcements = new ArrayList<>();
    private String device = FIRST_DEVICE;
    private URI address;
    /** Null while it is stopped, and when the server is somebody else's. */
    private LocalServer server;
    /** Null until the server is stopped. */
    private HeldPort heldPort;

    private Play(Script script, Path home) throws IOException {
        this.script = script;
        this.home = home;
        address = script.options.server();
        clock = new PlayClock(home, address == null);
    }

    public static void main(String[] arguments) throws IOException {
        int status;
        try {
            status = play(new Script(List.of(arguments))) ? 0 : 1;
        } catch (IllegalArgumentException wrong) {
            System.err.println(wrong.getMessage());
            status = 2;
        } catch (Hindrance hindrance) {
            System.err.println(hindrance.getMessage());
            status = 1;
        }
        System.exit(status);
    }

    /** Without a home of the caller's the play gets one that does not outlast it. */
    private static boolean play(Script script) throws IOException {
        Path given = script.options.home();
        Path home = given != null ? given.toAbsolutePath() : Files.createTempDirectory("tillbrook");
        try {
            // The game claims it again; a home that is in use must not get a second server.
            Home.claim(home).close();
            return new Play(script, home).run();
        } finally {
            if (given == null) removeFolder(home);
        }
    }

    private boolean run() throws IOException {
        String place = script.file.toString();
        try {
            Files.deleteIfExists(failurePicture());
            if (address == null) startServer();
            for (Script.Line line : script.lines) {
                place = script.file + ":" + line.number() + ": " + line.text();
                perform(line);
                if (server != null && !server.isRunning()) throw new Failure("the server has died");
            }
            place = script.file + ": at its end";
            for (String name : List.copyOf(games.keySet())) {
                device = name;
                endGame("end-game");
            }
            return true;
        } catch (Failure failure) {
            Log.showEnd(homeOf(device));
            System.err.println(place + ": " + failure.getMessage());
            showScreen();
            return false;
        } finally {
            games.values().forEach(GameProcess::kill);
            if (server != null) server.close();
            clock.save();
        }
    }

    private void perform(Script.Line line) throws IOException {
        switch (line.command()) {
            case "device" -> device = deviceName(line.rest());
            case "copy-device" -> copyDevice(deviceName(line.rest()));
            case "end-game" -> endGame(line.text());
            case "kill-game" -> killGame();
            case "leave" -> leave(line.text());
            case "stop-server" -> stopServer();
            case "start-server" -> startServer();
            case "expect-report" -> {
                if (line.rest().isEmpty()) throw new Failure("a text is missing");
                announce(line.text());
            }
            case "use-proxy" -> announce(line.text());
            case "skip" -> {
                if (games.containsKey(device)) {
                    game().perform(line.text());
                } else {
                    clock.skip(line.rest());
                }
            }
            default -> {
                if (line.text().matches("until\\s+ended\\b.*")) {
                    endGame(line.text());
                } else {
                    game().perform(line.text());
                }
            }
        }
    }

    private void announce(String command) {
        announcements.add(command);
        games.values().forEach(game -> game.perform(command));
    }

    /** The game of the present device, which starts when it is first needed. */
    private GameProcess game() throws IOException {
        if (!games.containsKey(device)) {
            GameProcess game = new GameProcess(script, homeOf(device), address, clock);
            games.put(device, game);
            announcements.forEach(game::perform);
        }
        return games.get(device);
    }

    private void endGame(String lastCommand) throws IOException {
        game().perform(lastCommand);
        killGame();
    }

    /** Who has closed the game comes back to it in another process. */
    private void leave(String command) throws IOException {
        game().perform(command);
        if (!command.matches("leave\\s+closed\\b.*")) return;
        killGame();
        game().perform("come-back");
    }

    private void killGame() {
        if (!games.containsKey(device)) throw new Failure("no game is running");
        games.remove(device).kill();
    }

    private void startServer() throws IOException {
        if (server != null || script.options.server() != null) throw new Failure("a server is running");
        List<String> options = new ArrayList<>(List.of("--for-driver", "--clock", "" + clock.seconds()));
        if (address != null) options.addAll(List.of("--port", "" + address.getPort()));
        if (script.farm != null) options.addAll(List.of("--farm", script.farm.toString()));
        server = new LocalServer(home, options);
        address = server.address();
        if (heldPort != null) heldPort.close();
    }

    private void stopServer() throws IOException {
        if (server == null) throw new Failure("no server of the driver's is running");
        server.kill();
        server = null;
        heldPort = new HeldPort(address.getPort());
        games.values().forEach(game -> game.perform("expect-no-answer"));
    }

    private static String deviceName(String text) {
        if (!text.matches("[\\w-]+")) throw new Failure("a device's name is one word");
        return text;
    }

    private Path homeOf(String name) {
        return name.equals(FIRST_DEVICE) ? home : home.resolve("devices").resolve(name);
    }

    /** A new device with the files of the present one, and so with its farm. */
    private void copyDevice(String name) throws IOException {
        Path from = homeOf(device);
        Path to = homeOf(name);
        if (Files.exists(to)) throw new Failure("there is such a device already");
        Files.createDirectories(to.getParent());
        for (Path file : filesIn(from)) {
            Path inHome = from.relativize(file);
            if (!inHome.startsWith("server") && !inHome.startsWith("devices")) Files.copy(file, to.resolve(inHome));
        }
    }

    private Path failurePicture() {
        return Path.of(System.getProperty("tillbrook.plays"), script.name() + "-failed.png");
    }

    private void showScreen() throws IOException {
        GameProcess game = games.get(device);
        if (game == null || !game.isRunning()) return;
        Files.createDirectories(failurePicture().getParent());
        try {
            game.perform("show " + failurePicture());
        } catch (Failure failure) {
            System.err.println("Also: " + failure.getMessage());
        }
    }

    /** The folder and all below it, each folder before what it holds. */
    private static List<Path> filesIn(Path folder) throws IOException {
        try (Stream<Path> files = Files.walk(folder)) {
            return files.toList();
        }
    }

    private static void removeFolder(Path folder) throws IOException {
        for (Path file : filesIn(folder).stream().sorted(Comparator.reverseOrder()).toList()) Files.delete(file);
    }
}
