#pragma once

#include "Classes/NewSettings/SettingsPage.h"

// The ways to an answer, and what the support needs to know of the player.
class NewHelp : public SettingsPage {
public:
    static void show();
    void initialization();

    void onFaq(Node* sender);
    void onComm(Node* sender);
    void onSend(Node* sender);
};
