#pragma once

#include "Classes/NewSettings/SettingsPage.h"
#include "Classes/SocialNetwork/NetworkLogin.h"
#include "SocialSDK/KSSocialDelegate.h"

#include <vector>

class ScrollView2;

// Links the farm with the social networks. After a login the game authorises anew.
class NewAccounts : public SettingsPage, public kssocial::KSSocialDelegate {
public:
    static bool show();
    NewAccounts();
    ~NewAccounts() override;
    void initialization();

    // The button's tag is the number of its section.
    void onSocClick(Node* button);
    void onLoginPerform(ScaleButton* button);
    void authTimeOut() { login_.timeOut(); }
    void sendAuth() { login_.sendAuth(); }
    void onLoginSuccess(kssocial::SocialNetwork network) override;
    void onLoginError(kssocial::SocialNetwork network, const kssocial::KSSocialException& error) override;

private:
    // Places count down from the top of the list. Gives the section's height.
    float addSection(std::size_t index, float y);
    void addConnectButton(std::size_t index, float bottom);
    void addLoginBonus(kssocial::SocialNetwork network, engine::Point place);
    void setSectionConnected(const engine::Sprite& logo);

    const std::vector<kssocial::SocialNetwork> networks_;
    ScrollView2* scrollView_ = nullptr;
    Batch* sectionsBatch_ = nullptr;
    NetworkLogin login_;
};
