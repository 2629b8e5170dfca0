#pragma once

#include "Classes/NewSettings/SettingsPage.h"

// The choice not to have one's data sold, where the law asks for it; pushes; invitations.
class NewAdvanced : public SettingsPage {
public:
    static void show();
    void initialization();

    void onCCPAToggle(Node* sender);
    void onPush(Node* sender);
    void onPlay(Node* sender);
};
