#pragma once

#include "Classes/NewSettings/SettingsPage.h"
#include "SocialSDK/KSSocialRecords.h"

#include <vector>

// Links to the players' groups in the social networks.
class NewCommunity : public SettingsPage {
public:
    static void show();
    void initialization();

    // The button's tag is its place in the row.
    void onSocClick(Node* button);

private:
    void goToSocComunity(kssocial::SocialNetwork network);

    std::vector<kssocial::SocialNetwork> networks_;
};
