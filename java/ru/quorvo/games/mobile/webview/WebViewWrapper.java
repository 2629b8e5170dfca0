package ru.quorvo.games.mobile.webview;

/** Tells the library what happens in a web page inside the game; none is ever shown here. */
public final class WebViewWrapper {
    private WebViewWrapper() {}

    static native void onPageLoadStart();

    static native void onPageLoadComplete();

    static native void onLoadResource();

    static native void onError();

    static native void onBackClicked();
}
