/*
 * A settings page opened through show and filled by initialization.
 */
#pragma once

#include "Classes/NewSettings/SettingsPage.h"

// Questions and answers.
class NewFAQ : public SettingsPage {
public:
    static void show();
    void initialization();
};
