package ru.quorvo.games.android.tillbrook;

/** Full-screen ads between two moments of the game. A card of our own stands in. */
public final class JWSupersonicCpp {
    private static boolean loaded;

    private JWSupersonicCpp() {}

    public static void init() {}

    public static void loadInterstitial() {
        loaded = true;
    }

    public static boolean isInterstitialAvailable() {
        return loaded && !Cards.isShown();
    }

    /** The game stands still until it is answered. */
    public static void showInterstitial() {
        loaded = false;
        Cards.show("interstitial", "", 0, accepted -> SupersonicInterstitialListener.onInterstitialEnded());
    }
}
