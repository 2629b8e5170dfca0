#pragma once

#include "Classes/NewSettings/SettingsPage.h"

#include <string>

// Links to the game's web page and its privacy policy.
class NewCustomerCare : public SettingsPage {
public:
    static void show();
    void initialization();

    void onWeb(Node*) { openLink("promoPageUrl", 62, "onWeb"); }
    void onPrivacy(Node*) { openLink("privacyPolicyUrl", 78, "onPrivacy"); }

private:
    // Line and function are those of the report when the settings are missing.
    void openLink(const char* key, int line, const char* function);
    void performOpenUrl(std::string url);
};
