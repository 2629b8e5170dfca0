package ru.quorvo.nqgservice;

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
    private static volatile String last = "";

    private Receipts() {}

    /** For a product's id, or "video". The answer, before a later frame, is whether the server has credited it. */
    public static void send(String what, Consumer<Boolean> answer) {
        String receipt = String.join(" ", NQGSHelper.clientId(), UUID.randomUUID().toString(), what);
        Errands.run(() -> {
            last = receipt;
            // It may be the answer that got lost; the server credits each order once.
            boolean credited = sendLast() || sendLast();
            FrameLoop.post(() -> answer.accept(credited));
        });
    }

    static boolean sendLast() {
        try {
            ServerRequest.post(Tillbrook.server() + "/store/receipt", last);
            return true;
        } catch (IOException failure) {
            DebugLog.write("receipt not taken");
            return false;
        }
    }
}
