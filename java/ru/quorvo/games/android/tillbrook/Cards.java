package ru.quorvo.games.android.tillbrook;

import java.util.function.Consumer;

/** What stands in for the screens of a store and an advertising network: one card at a time, over the game. */
public final class Cards {
    /** Of the card that is shown; null without one. */
    private static Consumer<Boolean> pendingAnswer;

    private Cards() {}

    private static native boolean nativeShow(String kind, String details, int seconds);

    /**
     * The kind names its phrases, the details, joined with vertical bars, go into the text, and the card's button
     * comes after so many seconds. The answer, before a later frame, is whether it was pressed.
     */
    public static void show(String kind, String details, int seconds, Consumer<Boolean> answer) {
        FrameLoop.post(() -> {
            if (isShown() || !nativeShow(kind, details, seconds)) {
                answer.accept(false);
            } else {
                pendingAnswer = answer;
            }
        });
    }

    static boolean isShown() {
        return pendingAnswer != null;
    }

    /** Called by the card. */
    static void closed(boolean accepted) {
        Consumer<Boolean> answer = pendingAnswer;
        pendingAnswer = null;
        if (answer != null) FrameLoop.post(() -> answer.accept(accepted));
    }
}
