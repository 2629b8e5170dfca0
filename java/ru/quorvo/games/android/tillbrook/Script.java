package ru.quorvo.games.android.tillbrook;

import java.awt.image.BufferedImage;
import java.io.File;
import java.io.FileOutputStream;
import java.io.OutputStream;
import java.nio.file.Files;
import java.nio.file.Path;
import java.util.List;
import java.util.concurrent.ExecutionException;
import javax.imageio.ImageIO;
import ru.quorvo.games.desktop.Window;

/** Plays the game by the commands of a file, one a line, on a thread of its own. */
final class Script {
    private static final double TAP_SECONDS = 0.05;
    private static final double FRAME_SECONDS = 1.0 / 60;

    private final Path file;
    private volatile boolean finished;

    Script(Path file) {
        this.file = file;
    }

    void start() {
        Thread thread = new Thread(this::run, "script");
        thread.setDaemon(true);
        thread.start();
    }

    /** Whether the last command was carried out. */
    boolean isFinished() {
        return finished;
    }

    private void run() {
        int number = 0;
        String line = "";
        try {
            List<String> lines = Files.readAllLines(file);
            while (number < lines.size() && !line.equals("quit")) {
                line = lines.get(number++).strip();
                if (!line.isEmpty() && !line.startsWith("#")) perform(line);
            }
            finished = true;
            FrameLoop.end(0);
        } catch (Exception failure) {
            Throwable reason = failure instanceof ExecutionException ? failure.getCause() : failure;
            boolean explained = reason instanceof RuntimeException && reason.getMessage() != null;
            System.err.println(file + ":" + number + ": " + line + ": "
                + (explained ? reason.getMessage() : reason));
            finished = true;
            FrameLoop.end(1);
        }
    }

    private static void perform(String line) throws Exception {
        String[] words = line.split("\\s+");
        switch (words[0]) {
            case "wait" -> sleep(seconds(words, 1));
            case "tap" -> hold(coordinate(words, 1), coordinate(words, 2), TAP_SECONDS);
            case "hold" -> hold(coordinate(words, 1), coordinate(words, 2), seconds(words, 3));
            case "drag" -> drag(coordinate(words, 1), coordinate(words, 2), coordinate(words, 3),
                coordinate(words, 4), seconds(words, 5));
            case "key" -> press(word(words, 1));
            case "type" -> {
                String text = line.substring("type".length()).strip();
                call(() -> FrameLoop.nativeText(text));
            }
            case "until" -> {
                if (!word(words, 1).equals("window")) throw new IllegalArgumentException("until what?");
                waitForWindow(word(words, 2), seconds(words, 3));
            }
            case "shot" -> savePicture(new File(line.substring("shot".length()).strip()));
            case "background" -> call(FrameLoop::toBackground);
            case "foreground" -> call(FrameLoop::toForeground);
            case "lose-context" -> call(FrameLoop::loseContext);
            case "quit" -> {}
            default -> throw new IllegalArgumentException("no such command");
        }
    }

    private static void hold(float x, float y, double seconds) throws Exception {
        call(() -> FrameLoop.touch(FrameLoop.TOUCH_BEGAN, x, y));
        sleep(seconds);
        call(() -> FrameLoop.touch(FrameLoop.TOUCH_ENDED, x, y));
    }

    private static void drag(float x, float y, float toX, float toY, double seconds) throws Exception {
        call(() -> FrameLoop.touch(FrameLoop.TOUCH_BEGAN, x, y));
        int steps = Math.max(1, (int) Math.round(seconds / FRAME_SECONDS));
        for (int step = 1; step <= steps; ++step) {
            sleep(FRAME_SECONDS);
            float part = (float) step / steps;
            call(() -> FrameLoop.touch(
                FrameLoop.TOUCH_MOVED, x + (toX - x) * part, y + (toY - y) * part));
        }
        call(() -> FrameLoop.touch(FrameLoop.TOUCH_ENDED, toX, toY));
    }

    private static void press(String key) throws Exception {
        int code = switch (key) {
            case "back" -> FrameLoop.KEY_BACK;
            case "menu" -> FrameLoop.KEY_MENU;
            default -> throw new IllegalArgumentException("no such key");
        };
        call(() -> FrameLoop.nativeKey(code));
    }

    private static void waitForWindow(String className, double seconds) throws Exception {
        long end = System.nanoTime() + (long) (seconds * 1e9);
        while (!FrameLoop.ask(() -> FrameLoop.nativeHaveWindow(className))) {
            if (System.nanoTime() > end) throw new IllegalStateException("it did not open");
            sleep(FRAME_SECONDS);
        }
    }

    private static void savePicture(File target) throws Exception {
        int width = Window.width();
        int height = Window.height();
        int[] pixels = FrameLoop.ask(() -> {
            FrameLoop.nativeFrame();
            return Window.pixels();
        });
        BufferedImage image = new BufferedImage(width, height, BufferedImage.TYPE_INT_RGB);
        image.setRGB(0, 0, width, height, pixels, 0, width);
        try (OutputStream file = new FileOutputStream(target)) {
            ImageIO.write(image, "png", file);
        }
    }

    private static void call(Runnable call) throws Exception {
        FrameLoop.ask(() -> {
            call.run();
            return null;
        });
    }

    private static void sleep(double seconds) throws InterruptedException {
        Thread.sleep(Math.round(seconds * 1000));
    }

    private static String word(String[] words, int index) {
        if (index >= words.length) throw new IllegalArgumentException("something is missing");
        return words[index];
    }

    private static float coordinate(String[] words, int index) {
        return Float.parseFloat(word(words, index));
    }

    private static double seconds(String[] words, int index) {
        return Double.parseDouble(word(words, index));
    }
}
