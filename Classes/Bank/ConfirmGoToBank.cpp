/*
 * Asks the player whether to go to the bank when a price is too high for him. The static functions
 * all end in openFor, which notes the missing currency before the window is shown; onYes reads it
 * to choose the tab and the reason in the statistics.
 */
#include "Classes/Bank/ConfirmGoToBank.h"

#include "Classes/Bank/Bank.h"
#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/UserController/UserController.h"
#include "NQ/NQGSCpp/NQGSCpp.h"

ConfirmGoToBank::ConfirmGoToBank() {
    initWithSize(1218, 745);
    setTitle(phrase("not_enough_money"));
    HtmlLabel* const text = addLabel(this, centered(phrase("not_enough_money_go_to_bank")), Font::Description,
                                     at(byDevice(270), byDevice(78)), byDevice(480));
    text->setMaxLinesCount(2);
    addPicture(batch, "icon_chest_nomoney.png", at(byDevice(-300), 0));
    silent(addButton(this, &ConfirmGoToBank::onYes, batch, "btn_yes.png", phrase("yes"),
                     at(byDevice(530), byDevice(-156)).anchor(1, 0.5f)));
}

void ConfirmGoToBank::onYes(Node* sender) {
    if (isGold_) {
        NQGSCpp::flurryEvent("OpenBank", {{"reason", "Not enough gold for action"}});
        Bank::showBankGold();
    } else {
        NQGSCpp::flurryEvent("OpenBank", {{"reason", "Not enough brills for action"}});
        Bank::showBankBrill();
    }
    clcClose(sender);
}

static void openFor(bool isGold) {
    ConfirmGoToBank* const dialog = ConfirmGoToBank::instance();
    // Set at each opening, since the dialog is a single instance and a value from an earlier use
    // could lead to the wrong tab.
    dialog->setIsGold(isGold);
    WindowManager::instance()->addWindow(dialog);
}

// False means that the dialog has been opened and the caller should drop the action. On true the
// caller still has to take the money.
bool ConfirmGoToBank::canPayElseOffer(const Money& price) {
    if (UserController::instance()->checkEnoughMoney(price)) return true;
    openConfirmForPrice(price);
    return false;
}

// A price that isn't in gold leads to the tab of the brilliants.
void ConfirmGoToBank::openConfirmForPrice(const Money& price) { openFor(price.isGold()); }

void ConfirmGoToBank::openBankGold() { openFor(true); }

void ConfirmGoToBank::openBankBrill() { openFor(false); }
