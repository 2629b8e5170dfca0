#pragma once

#include <string>

// Hears how an advertisement that covered the screen has ended.
class JWSupersonicDelegate {
public:
    virtual ~JWSupersonicDelegate() = default;
    virtual void onInterstitialEnded() {}
    virtual void onInterstitialError(int /*code*/, const std::string& /*message*/) {}
};

// The Java layer's advertisements that cover the screen.
class JWSupersonic {
public:
    static void init();
    static void loadInterstitial();
    static bool isInterstitialAvailable();
    static void showInterstitial();

    static inline JWSupersonicDelegate* delegate = nullptr;
};
