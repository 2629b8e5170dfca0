#pragma once

#include "Classes/SocialNetwork/NetworkLogin.h"
#include "EngineExtensions/Windows/WindowManager/Window.h"
#include "NQ/NQSingleton.h"
#include "SocialSDK/KSSocialDelegate.h"

class Batch;

// The first screen on a new device: log in to a network, or skip that. Either way authorises. On a device
// that has lost its farm it says why, and a new one takes the place of skipping.
class AuthorizationWindow : public Window,
                            public NQSingleton<AuthorizationWindow>,
                            public kssocial::KSSocialDelegate {
public:
    AuthorizationWindow();
    ~AuthorizationWindow() override;

    // For every button. Its tag is the network; Mobile goes on without one.
    void onLogin(Node* button);
    void onLoginPerform(kssocial::SocialNetwork network) { login_.start(network); }
    void authTimeOut() { login_.timeOut(); }
    void onLoginSuccess(kssocial::SocialNetwork network) override;
    void onLoginError(kssocial::SocialNetwork network, const kssocial::KSSocialException& error) override;
    bool onBackKey() override { return true; }

private:
    void createGUI();
    void addNetworkButtons(Batch* batch, int width, int height);

    NetworkLogin login_;
};
