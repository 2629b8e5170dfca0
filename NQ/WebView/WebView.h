#pragma once

#include <map>
#include <string>

namespace NQ {

class WebViewListener {
public:
    virtual ~WebViewListener() = default;
    virtual void onBackClicked() = 0;
};

// Web pages. On this platform they open in the device's browser, and none is shown inside the game.
class WebView {
public:
    static void openExternalUrl(const std::string& url);
    static void openOurUrlWithKillProcess(const std::string& url);

    static WebView* instance();
    virtual ~WebView();

    // Not owned.
    void setListener(WebViewListener* listener) { listener_ = listener; }
    WebViewListener* getListener() const { return listener_; }

    // These only report that they are not to be had.
    void load(const std::string& url, const std::string& postData, bool flag,
              const std::map<std::string, std::string>* headers, const std::string& extra);
    std::string getHtml();
    void show();
    void hide();

    void setTitle(const std::string&) {}
    void removeCookiesForHost(const std::string&) {}

private:
    WebView() = default;

    WebViewListener* listener_ = nullptr;
};

}
