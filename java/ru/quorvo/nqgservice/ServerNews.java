package ru.quorvo.nqgservice;

import java.io.IOException;
import java.io.InputStream;
import java.net.URI;
import java.net.URLConnection;
import java.nio.charset.StandardCharsets;
import java.util.Optional;
import ru.quorvo.games.android.tillbrook.Tillbrook;
import ru.quorvo.games.desktop.DebugLog;

/** The promo banners, which here come from the game's own server. */
final class ServerNews {
    private static final int PATIENCE_IN_MILLISECONDS = 2000;
    private static final int MOST_BYTES = 1 << 16;

    private ServerNews() {}

    /** Waits for them: it is asked once, behind the loading screen, of a server that has just answered. */
    static Optional<String> fetch() {
        try {
            URLConnection connection = URI.create(Tillbrook.server() + "/shr/a/news.json").toURL().openConnection();
            connection.setConnectTimeout(PATIENCE_IN_MILLISECONDS);
            connection.setReadTimeout(PATIENCE_IN_MILLISECONDS);
            connection.setRequestProperty("Connection", "close");
            try (InputStream reply = connection.getInputStream()) {
                return Optional.of(new String(reply.readNBytes(MOST_BYTES), StandardCharsets.UTF_8));
            }
        } catch (IOException failure) {
            DebugLog.write("no news", failure.getMessage());
            return Optional.empty();
        }
    }
}
