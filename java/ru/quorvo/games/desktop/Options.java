package ru.quorvo.games.desktop;

import java.net.URI;
import java.net.URISyntaxException;
import java.nio.file.Path;
import java.util.List;
import java.util.Set;
import java.util.function.BiPredicate;

/** What the game was started with; null for what was not given. "help.txt" explains them. */
public record Options(Size size, Path home, URI server) {
    private static final Set<String> OWN = Set.of("--size", "--home", "--server");
    private static final Set<String> DRIVERS = Set.of("--headless", "--farm", "--language");
    private static final Size SMALLEST = new Size(480, 320);
    private static final int LONGEST_SIDE = 4096;

    /** Options of the caller's own go to {@code others}, which says whether it knows them. */
    public static Options parse(List<String> arguments, BiPredicate<String, String> others) {
        Size size = null;
        Path home = null;
        URI server = null;
        for (int i = 0; i < arguments.size(); i += 2) {
            String name = arguments.get(i);
            String value = i + 1 < arguments.size() ? arguments.get(i + 1) : "";
            if (value.isEmpty() || value.startsWith("--")) {
                throw OWN.contains(name) || DRIVERS.contains(name) ? wrong(name + " needs a value.") : unknown(name);
            }
            switch (name) {
                case "--size" -> size = size(value);
                case "--home" -> home = Path.of(value);
                case "--server" -> server = serverAddress(value);
                default -> {
                    if (!others.test(name, value)) throw unknown(name);
                }
            }
        }
        return new Options(size, home, server);
    }

    public static Options parse(String[] arguments) {
        return parse(List.of(arguments), (name, value) -> false);
    }

    private static IllegalArgumentException wrong(String sentence) {
        return new IllegalArgumentException(sentence + " See ./play --help.");
    }

    private static IllegalArgumentException unknown(String name) {
        return wrong(DRIVERS.contains(name) ? name + " goes with --headless only." : "There is no option " + name + ".");
    }

    private static Size size(String text) {
        if (!text.matches("\\d{1,9}x\\d{1,9}")) throw wrong(text + " is no size; write it like " + Size.PHONE + ".");
        String[] sides = text.split("x");
        Size size = new Size(Integer.parseInt(sides[0]), Integer.parseInt(sides[1]));
        if (Math.max(size.width(), size.height()) > LONGEST_SIDE) {
            throw wrong(text + " is too large: no side may be longer than " + LONGEST_SIDE + ".");
        }
        if (size.height() > size.width()) throw wrong(text + " stands upright: the game is wider than high.");
        if (SMALLEST.scaleToFit(size) < 1) throw wrong(text + " is too small: the least is " + SMALLEST + ".");
        return size;
    }

    /** The farm's password goes to this address: in the clear only when it stays on this machine. */
    private static URI serverAddress(String text) {
        try {
            URI address = new URI(text.replaceFirst("/+$", ""));
            boolean isSafe = "https".equals(address.getScheme())
                || "http".equals(address.getScheme()) && Links.isLoopback(address);
            if (isSafe && address.getHost() != null && address.getUserInfo() == null) return address;
        } catch (URISyntaxException wrong) {
            throw new IllegalArgumentException(text + " is no address.");
        }
        throw new IllegalArgumentException("The address of a server on another machine must begin with https://.");
    }
}
