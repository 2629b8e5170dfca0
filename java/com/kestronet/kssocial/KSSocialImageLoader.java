package com.kestronet.kssocial;

import java.io.IOException;
import java.io.InputStream;
import java.net.URL;
import java.net.URLConnection;
import java.util.Base64;
import java.util.concurrent.ExecutorService;
import java.util.concurrent.Executors;
import ru.quorvo.games.android.tillbrook.FrameLoop;
import ru.quorvo.games.desktop.Links;

/** Fetches people's pictures. */
public final class KSSocialImageLoader {
    private static final int PATIENCE_MILLIS = 15_000;

    private static final ExecutorService workers = Executors.newFixedThreadPool(4, work -> {
        Thread thread = new Thread(work, "pictures");
        thread.setDaemon(true);
        return thread;
    });

    private KSSocialImageLoader() {}

    /** The picture's file in Base64; an empty text when it can't be had. */
    private static native void onImageDownloaded(int network, String url, String data);

    public static void downloadImage(int network, String url) {
        workers.execute(() -> {
            String data = fetch(url);
            FrameLoop.post(() -> onImageDownloaded(network, url, data));
        });
    }

    private static String fetch(String url) {
        if (!Links.isWebAddress(url)) return "";
        try {
            URLConnection connection = new URL(url).openConnection();
            connection.setConnectTimeout(PATIENCE_MILLIS);
            connection.setReadTimeout(PATIENCE_MILLIS);
            try (InputStream picture = connection.getInputStream()) {
                return Base64.getEncoder().encodeToString(picture.readAllBytes());
            }
        } catch (IOException | IllegalArgumentException failure) {
            return "";
        }
    }
}
