package ru.quorvo.games.android.tillbrook;

import ru.quorvo.nqgservice.NQGSHelper;
import ru.quorvo.nqgservice.Receipts;

/** Rewarded videos. There is no network to show any, so a short card of our own stands in. */
public final class AdHelper {
    private static final int VIDEO_SECONDS = 5;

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
        Cards.show("video", "", VIDEO_SECONDS, watched -> {
            if (watched) {
                Receipts.send("video", outcome -> onVideoFinished());
            } else {
                onVideoFinished();
            }
        });
    }

    public static void showOfferwall() {
        Cards.show("offerwall", "", 0, accepted -> {});
    }
}
