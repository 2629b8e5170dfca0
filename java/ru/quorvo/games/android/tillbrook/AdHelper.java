package ru.quorvo.games.android.tillbrook;

import ru.quorvo.nqgservice.NQGSHelper;

/** Rewarded videos; there are none here. */
public final class AdHelper {
    private static boolean initialised;

    private AdHelper() {}

    /** The player's id. */
    static native int getUserId();

    static native void onVideoFinished();

    /** Comes with every player state; news must not arrive before the first one. */
    public static void init() {
        if (!initialised) FrameLoop.post(NQGSHelper::deliverLocalNews);
        initialised = true;
    }

    public static void showVideoAd() {
        FrameLoop.post(AdHelper::onVideoFinished);
    }

    public static void showOfferwall() {}
}
