package ru.quorvo.nqgservice;

import java.io.IOException;
import java.util.HashMap;
import java.util.Locale;
import java.util.Map;
import java.util.Set;
import java.util.StringJoiner;
import java.util.function.Consumer;
import ru.quorvo.games.android.tillbrook.Cards;
import ru.quorvo.games.android.tillbrook.FrameLoop;
import ru.quorvo.games.desktop.DebugLog;
import ru.quorvo.games.desktop.Errands;

/** A store that takes play money out of the player's purse. Its prices are kept in hundredths. */
final class PlayMoneyStore {
    /** The game speaks English to all others. */
    private static final Set<String> GAME_LANGUAGES = Set.of("de", "en", "es", "fr", "it", "ru");

    private final Map<String, Integer> prices = new HashMap<>();

    void setPrice(String productId, double price) {
        prices.put(productId, (int) Math.round(100 * price));
    }

    /** The products as JSON; ids are joined with vertical bars. */
    String describe(String ids) {
        StringJoiner products = new StringJoiner(",", "[", "]");
        for (String id : ids.split("\\|")) {
            if (id.isEmpty()) continue;
            products.add("{\"productId\":%1$s,\"price\":%2$s,\"title\":%1$s,\"description\":%1$s}".formatted(
                quoted(id), quoted(written(priceOf(id)))));
        }
        return products.toString();
    }

    /** The answer is whether the player could pay, has agreed, and the server has credited it. */
    void buy(String productId, Consumer<Boolean> answer) {
        int price = priceOf(productId);
        Errands.run(() -> {
            try {
                offer(productId, price, Purse.open(), answer);
            } catch (IOException failure) {
                DebugLog.write("no purse", failure.getMessage());
                FrameLoop.post(() -> answer.accept(false));
            }
        });
    }

    private static void offer(String productId, int price, Purse purse, Consumer<Boolean> answer) {
        String amounts = String.join("|", written(price), written(purse.money()), written(purse.perDay()));
        if (price > purse.money()) {
            Cards.show("purse", amounts, 0, read -> answer.accept(false));
            return;
        }
        Cards.show("store", amounts, 0, agreed -> {
            if (agreed) {
                Receipts.send(productId, outcome -> {
                    answer.accept(outcome == Receipts.Outcome.CREDITED);
                    // A discount can end while the card is open.
                    if (outcome == Receipts.Outcome.REFUSED) Cards.show("over", "", 0, read -> {});
                });
            } else {
                answer.accept(false);
            }
        });
    }

    private int priceOf(String productId) {
        return prices.getOrDefault(productId, 0);
    }

    /** As the game's language writes it, whose letters have no other digits; with the sign of no real currency. */
    private static String written(int amount) {
        Locale system = Locale.getDefault();
        Locale game = GAME_LANGUAGES.contains(system.getLanguage()) ? system : Locale.ENGLISH;
        return String.format(game, "%.2f \u00a4", amount / 100.0);
    }

    private static String quoted(String text) {
        return '"' + text.replace("\\", "\\\\").replace("\"", "\\\"") + '"';
    }
}
