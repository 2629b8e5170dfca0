package ru.quorvo.nqgservice;

import java.util.HashMap;
import java.util.Locale;
import java.util.Map;
import java.util.StringJoiner;
import ru.quorvo.games.desktop.Window;

/** A store in which everything can be had for a yes. It is on with "store=test" in "device.properties". */
final class TestStore {
    private final Map<String, Double> prices = new HashMap<>();

    void setPrice(String productId, double price) {
        prices.put(productId, price);
    }

    /** The products as JSON; ids are joined with vertical bars. */
    String describe(String ids) {
        StringJoiner products = new StringJoiner(",", "[", "]");
        for (String id : ids.split("\\|")) {
            if (id.isEmpty()) continue;
            products.add("{\"productId\":%1$s,\"price\":%2$s,\"title\":%1$s,\"description\":%1$s}".formatted(
                quoted(id), quoted(priceOf(id))));
        }
        return products.toString();
    }

    boolean buy(String productId) {
        return Window.confirm("Buy " + productId + " for " + priceOf(productId) + "? Nothing is charged.");
    }

    private String priceOf(String productId) {
        return String.format(Locale.ROOT, "$%.2f", prices.getOrDefault(productId, 0.0));
    }

    private static String quoted(String text) {
        return '"' + text.replace("\\", "\\\\").replace("\"", "\\\"") + '"';
    }
}
