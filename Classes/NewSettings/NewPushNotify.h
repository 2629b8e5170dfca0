#pragma once

#include "Classes/NewSettings/SettingsPage.h"

// Switches the notices that come while the game is away.
class NewPushNotify : public SettingsPage {
public:
    static void show();
    void initialization();

    void onToggle(Node* sender);
};
