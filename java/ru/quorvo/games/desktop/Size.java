package ru.quorvo.games.desktop;

/** Of a screen, a window or the game's view, in pixels. */
public record Size(int width, int height) {
    /** The view that the game's pictures are drawn for. */
    public static final Size PHONE = new Size(960, 640);

    private static final int WIDEST_VIEW = 1138;
    private static final double SHARE_OF_THE_SCREEN = 0.8;
    /** Room for a window's title and borders. */
    private static final Size FRAME = new Size(16, 56);

    /** The view for a screen of this size: a phone's, made wider so that it fills the screen. */
    public Size suitedView() {
        int even = 2 * Math.round(PHONE.height * (float) width / height / 2);
        return new Size(Math.max(PHONE.width, Math.min(even, WIDEST_VIEW)), PHONE.height);
    }

    /** The window for that view in so much free room: most of it, and all rather than shrink the view. */
    public Size suitedWindow(Size view) {
        return holding(view.times(Math.max(1, SHARE_OF_THE_SCREEN * view.scaleToFit(this))));
    }

    /** That window, made smaller if so much free room can't hold it. */
    public Size holding(Size window) {
        return window.times(Math.min(1, window.scaleToFit(new Size(width - FRAME.width, height - FRAME.height))));
    }

    double scaleToFit(Size room) {
        return Math.min((double) room.width / width, (double) room.height / height);
    }

    Size times(double scale) {
        return new Size((int) Math.max(1, Math.round(width * scale)), (int) Math.max(1, Math.round(height * scale)));
    }

    @Override
    public String toString() {
        return width + "x" + height;
    }
}
