package ru.quorvo.games.desktop;

/** Where the game's view lies in the window: in its middle, as large as fits, with its shape kept. */
public record Viewport(Size view, Size window) {
    /** In the window's pixels, like the margins. */
    public Size size() {
        return view.times(view.scaleToFit(window));
    }

    public int left() {
        return (window.width() - size().width()) / 2;
    }

    public int top() {
        return (window.height() - size().height()) / 2;
    }

    public int bottom() {
        return window.height() - size().height() - top();
    }

    /** The event with its place in the view's pixels. */
    public Event toView(Event event) {
        float x = (event.x() - left()) * view.width() / size().width();
        float y = (event.y() - top()) * view.height() / size().height();
        return new Event(event.kind(), x, y, event.steps(), event.text());
    }
}
