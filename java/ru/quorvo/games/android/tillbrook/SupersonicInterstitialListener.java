package ru.quorvo.games.android.tillbrook;

/** Tells the library how a full-screen ad ended. */
final class SupersonicInterstitialListener {
    private SupersonicInterstitialListener() {}

    static native void onInterstitialEnded();

    static native void onInterstitialError(int code, String message);
}
