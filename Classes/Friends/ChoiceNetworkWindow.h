#pragma once

#include "Classes/FarmWindow/HeaderWindow.h"
#include "Classes/SocialNetwork/NetworkLogin.h"
#include "NQ/NQSingleton.h"
#include "SocialSDK/KSSocialDelegate.h"

// Asks a player who is in no social network to choose one. His login there ties the farm to that account.
class ChoiceNetworkWindow : public HeaderWindow,
                            public NQSingleton<ChoiceNetworkWindow>,
                            public kssocial::KSSocialDelegate {
public:
    ChoiceNetworkWindow();
    ~ChoiceNetworkWindow() override;

    // The button's tag is the network.
    void onChoice(Node* button);
    void showAutorisationWindow(kssocial::SocialNetwork network);
    void authTimeOut() { login_.timeOut(); }
    void sendAuth() { login_.sendAuth(); }
    void onLoginSuccess(kssocial::SocialNetwork network) override;
    void onLoginError(kssocial::SocialNetwork network, const kssocial::KSSocialException& error) override;
    void clcClose(Node* sender) override;

private:
    void addNetworkButtons();
    void closeUnlessClosing();

    NetworkLogin login_;
};
