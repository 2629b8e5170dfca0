package ru.quorvo.games.driver;

/** Why a command of a script failed. */
final class Failure extends RuntimeException {
    private static final long serialVersionUID = 1;

    Failure(String reason) {
        super(reason);
    }
}
