package ru.quorvo.nqgservice;

import java.util.HashMap;
import java.util.Locale;
import java.util.Map;
import java.util.StringJoiner;
import java.util.function.Consumer;
import ru.quorvo.games.android.tillbrook.Cards;

/** A store in which everything can be had for a yes. Its prices bear the sign of no real currency. */
final class PlayMoneyStore {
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

    /** The answer is whether the player has agreed and the server has credited it. */
    void buy(String productId, Consumer<Boolean> answer) {
        Cards.show("store", priceOf(productId), 0, agreed -> {
            if (agreed) {
                Receipts.send(productId, answer);
            } else {
                answer.accept(false);
            }
        });
    }

    private String priceOf(String productId) {
        return String.format(Locale.ROOT, "%.2f \u00a4", prices.getOrDefault(productId, 0.0));
    }

    private static String quoted(String text) {
        return '"' + text.replace("\\", "\\\\").replace("\"", "\\\"") + '"';
    }
}
