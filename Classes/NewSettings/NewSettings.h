#pragma once

#include "Classes/NewSettings/SettingsPage.h"
#include "NQ/NQSingleton.h"

// The menu of settings. Each row opens a page above it.
class NewSettings : public SettingsPage, public NQSingleton<NewSettings> {
public:
    NewSettings();

    void onAccount(Node* sender);
    void onCustomer(Node* sender);
    void onSound(Node* sender);
    void onChangeName(Node* sender);
    void onAdvanced(Node* sender);
    void onHelp(Node* sender);
};
