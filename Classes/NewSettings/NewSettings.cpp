/*
 * Builds the main menu from a table that gives each row its phrase key, its picture and its
 * handler. The handlers hold no state and only open the page or dialog concerned. Unlike NewHelp
 * or NewAdvanced, this page is filled in its constructor, so it is complete as soon as it exists.
 */
#include "Classes/NewSettings/NewSettings.h"

#include "Classes/NewSettings/NewAccounts.h"
#include "Classes/NewSettings/NewAdvanced.h"
#include "Classes/NewSettings/NewCustomerCare.h"
#include "Classes/NewSettings/NewHelp.h"
#include "Classes/NewSettings/NewSound.h"
#include "Classes/Settings/FarmNameDialog.h"
#include "Classes/UserController/UserController.h"

NewSettings::NewSettings() {
    initPage("settings");
    // Only the row for changing the name receives this flag. It is read once, while the menu is
    // being built.
    const bool isAtHome = UserController::instance()->getIsUserFarm();
    addRows({{"newsett_accounts", "icon_account.png", &NewSettings::onAccount},
             {"newsett_customer", "icon_customer_care.png", &NewSettings::onCustomer},
             {"settings_sound", "icon_sound.png", &NewSettings::onSound},
             {"settings_change_name", "icon_change_name.png", &NewSettings::onChangeName, isAtHome},
             {"newsett_advanced", "icon_advanced.png", &NewSettings::onAdvanced},
             {"newsett_help", "icon_help.png", &NewSettings::onHelp}});
}

// The result of show is dropped, as nothing here depends on whether the page came up.
void NewSettings::onAccount(Node*) { NewAccounts::show(); }
void NewSettings::onCustomer(Node*) { NewCustomerCare::show(); }
void NewSettings::onSound(Node*) { NewSound::show(); }
void NewSettings::onChangeName(Node*) { FarmNameDialog::show(); }
void NewSettings::onAdvanced(Node*) { NewAdvanced::show(); }
void NewSettings::onHelp(Node*) { NewHelp::show(); }
