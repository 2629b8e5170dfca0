/*
 * Declares the settings page whose two switches turn music and sounds on and off.
 */
#pragma once

#include "Classes/NewSettings/SettingsPage.h"

class SetSwitch;

// Switches music and sounds.
class NewSound : public SettingsPage {
public:
    static void show();
    void initialization();

    void onMusicToggle(Node* sender);
    void onSoundToggle(Node* sender);

private:
    SetSwitch* addSwitch(const char* phraseId, float y, NodeSelector handler, bool isOn);

    // Null until initialization() has run; the toggle handlers dereference both pointers
    // unchecked.
    SetSwitch* musicSwitch_ = nullptr;
    SetSwitch* soundSwitch_ = nullptr;
};
