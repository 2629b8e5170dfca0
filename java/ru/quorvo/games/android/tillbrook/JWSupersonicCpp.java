package ru.quorvo.games.android.tillbrook;

/** Full-screen ads between two moments of the game; none is ever available here. */
public final class JWSupersonicCpp {
    private JWSupersonicCpp() {}

    public static void init() {}

    /** Without an answer: a failure would make the game ask again at once. */
    public static void loadInterstitial() {}

    public static boolean isInterstitialAvailable() {
        return false;
    }

    /** The game stands still until it is answered. */
    public static void showInterstitial() {
        FrameLoop.post(() -> SupersonicInterstitialListener.onInterstitialError(0, "no ads"));
    }
}
