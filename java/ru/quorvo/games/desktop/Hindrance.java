package ru.quorvo.games.desktop;

/** What keeps the game from starting, as a sentence for the player. */
public final class Hindrance extends RuntimeException {
    private static final long serialVersionUID = 1;

    public Hindrance(String sentence) {
        super(sentence);
    }
}
