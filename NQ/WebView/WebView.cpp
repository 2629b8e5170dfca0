/*
 * Passes addresses on to static Java methods that open them, and passes the Java back event on to
 * a listener. The single object mainly holds that listener. The page functions and the other page
 * events only report that they are not implemented.
 */
#include "NQ/WebView/WebView.h"

#include "NQ/ErrorReport.h"
#include "engine/java/JavaBridge.h"

using NQ::WebView;

static WebView* theInstance = nullptr;

// The method must be static, take one String and return nothing, as the signature says.
static void openWith(const char* method, const std::string& url) {
    engine::java::callVoid("ru/quorvo/games/mobile/utils/Utils", method, "(Ljava/lang/String;)V", url);
}

static void reportUnavailable(const std::source_location& place = std::source_location::current()) {
    reportError("Method not implemented", place);
}

void WebView::openExternalUrl(const std::string& url) { openWith("openOurUrl", url); }

void WebView::openOurUrlWithKillProcess(const std::string& url) {
    openWith("openOurUrlWithKillProcess", url);
}

// Made on first use. After the object is deleted, the destructor has reset the pointer, so the
// next call makes a new one without a listener.
WebView* WebView::instance() {
    if (!theInstance) theInstance = new WebView;
    return theInstance;
}

WebView::~WebView() { theInstance = nullptr; }

void WebView::load(const std::string&, const std::string&, bool, const std::map<std::string, std::string>*,
                   const std::string&) {
    reportUnavailable();
}

std::string WebView::getHtml() {
    reportUnavailable();
    return {};
}

void WebView::show() { reportUnavailable(); }

void WebView::hide() { reportUnavailable(); }

// A static native method of WebViewWrapper.
#define PAGE_EVENT(name)                                                                                     \
    extern "C" JNIEXPORT void JNICALL Java_ru_quorvo_games_mobile_webview_WebViewWrapper_##name(JNIEnv*,     \
                                                                                                jclass)

// Java finds these functions by name, made of package, class and method, so renaming any of them
// there needs the same change here.
PAGE_EVENT(onPageLoadStart) { reportUnavailable(); }
PAGE_EVENT(onPageLoadComplete) { reportUnavailable(); }
PAGE_EVENT(onLoadResource) { reportUnavailable(); }
PAGE_EVENT(onError) { reportUnavailable(); }

PAGE_EVENT(onBackClicked) {
    // Uses the pointer directly, so an event never creates the object. Without an object or a
    // listener the event is dropped. A listener must be unset before it is destroyed, as only its
    // address is kept.
    if (theInstance && theInstance->getListener()) theInstance->getListener()->onBackClicked();
}
