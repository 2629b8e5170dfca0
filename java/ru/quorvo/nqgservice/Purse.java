package ru.quorvo.nqgservice;

import java.io.IOException;
import ru.quorvo.games.android.tillbrook.Tillbrook;
import ru.quorvo.games.desktop.ServerRequest;

/** The player's play money, in hundredths: what there is, and what comes with each day. The server keeps it. */
record Purse(int money, int perDay) {
    /** Waits for the answer. */
    static Purse open() throws IOException {
        String[] amounts = ServerRequest.post(Tillbrook.server() + "/store/purse", NQGSHelper.clientId()).split(" ");
        return new Purse(Integer.parseInt(amounts[0]), Integer.parseInt(amounts[1]));
    }
}
