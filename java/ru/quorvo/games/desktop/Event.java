package ru.quorvo.games.desktop;

/** What the player did to the window. Pointer events have a place, in pixels from the top left corner. */
public record Event(Kind kind, float x, float y, float steps, String text) {
    /** The native side knows these by their number. */
    public enum Kind {
        PRESS,
        MOVE,
        RELEASE,
        /** Turned by that many steps, away from the player counting up. */
        WHEEL,
        TEXT,
        ERASE,
        BACK,
        MENU,
        /** The window is out of sight: minimised, or on another workspace. */
        HIDE,
        SHOW,
        /** As a phone sends the game to the background, and brings it back. */
        LEAVE,
        RETURN,
        RESIZE,
        FULL_SCREEN,
        LOSE_CONTEXT,
        CLOSE
    }

    Event(int kind, float x, float y, float steps, String text) {
        this(Kind.values()[kind], x, y, steps, text);
    }
}
