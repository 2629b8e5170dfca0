package ru.quorvo.nqgservice;

import java.io.FileNotFoundException;
import java.io.IOException;
import java.util.UUID;
import java.util.function.Consumer;
import ru.quorvo.games.android.tillbrook.FrameLoop;
import ru.quorvo.games.android.tillbrook.Tillbrook;
import ru.quorvo.games.desktop.DebugLog;
import ru.quorvo.games.desktop.Errands;
import ru.quorvo.games.desktop.ServerRequest;

/** Tells the game's server what the player has earned, as a store or an advertising network would. */
public final class Receipts {
    public enum Outcome { CREDITED, REFUSED, UNHEARD }

    private static volatile String last = "";

    private Receipts() {}

    /** For a product's id, or "video". The answer comes before a later frame. */
    public static void send(String what, Consumer<Outcome> answer) {
        String receipt = String.join(" ", NQGSHelper.clientId(), UUID.randomUUID().toString(), what);
        Errands.run(() -> {
            last = receipt;
            // It may be the answer that got lost; the server credits each order once.
            Outcome first = post();
            Outcome outcome = first == Outcome.UNHEARD ? post() : first;
            FrameLoop.post(() -> answer.accept(outcome));
        });
    }

    static boolean sendLast() {
        return post() == Outcome.CREDITED;
    }

    private static Outcome post() {
        try {
            ServerRequest.post(Tillbrook.server() + "/store/receipt", last);
            return Outcome.CREDITED;
        } catch (IOException failure) {
            DebugLog.write("receipt not taken");
            return failure instanceof FileNotFoundException ? Outcome.REFUSED : Outcome.UNHEARD;
        }
    }
}
