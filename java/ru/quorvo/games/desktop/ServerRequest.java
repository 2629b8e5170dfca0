package ru.quorvo.games.desktop;

import static java.nio.charset.StandardCharsets.UTF_8;

import java.io.IOException;
import java.io.InputStream;
import java.io.OutputStream;
import java.net.URL;
import java.net.URLConnection;
import java.net.URLEncoder;
import java.util.Map;
import java.util.stream.Collectors;

/** What the stand-ins for outside services ask of the game's server. */
public final class ServerRequest {
    private static final int PATIENCE_MILLIS = 5_000;

    private ServerRequest() {}

    /** Waits for the answer. A refusal is thrown too, as a missing file. */
    public static String post(String address, String body) throws IOException {
        URLConnection connection = new URL(address).openConnection();
        connection.setConnectTimeout(PATIENCE_MILLIS);
        connection.setReadTimeout(PATIENCE_MILLIS);
        connection.setRequestProperty("Content-Type", "application/x-www-form-urlencoded");
        connection.setDoOutput(true);
        try (OutputStream out = connection.getOutputStream()) {
            out.write(body.getBytes(UTF_8));
        }
        try (InputStream answer = connection.getInputStream()) {
            return new String(answer.readAllBytes(), UTF_8);
        }
    }

    /** For a query or a body: "a=1&b=2". */
    public static String form(Map<String, String> fields) {
        return fields.entrySet().stream()
            .map(field -> field.getKey() + "=" + URLEncoder.encode(field.getValue(), UTF_8))
            .collect(Collectors.joining("&"));
    }
}
