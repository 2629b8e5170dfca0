#include "Classes/Bank/ConfirmGoToBank.h"

#include "Classes/GameLogic/Money.h"
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
#include "NQ/Localization/NQStringsFromAmf.h"

ConfirmGoToBank::ConfirmGoToBank() {
    initWithSize(1218, 745);
    NQStringsFromAmf& phrases = *NQStringsFromAmf::instance();
    setTitle(phrases.getString("not_enough_money"));
    const std::string text = phrases.getString("not_enough_money_go_to_bank");
    HtmlLabel* const label = HtmlLabel::create("<center>" + text + "</center>", "font_description.fnt");
    if (!label) return;
    label->setLabelContentWidth(innerSize.width * 0.8f);
    addChild(label);
}

static void openFor(bool isGold) {
    ConfirmGoToBank* const dialog = ConfirmGoToBank::instance();
    dialog->setIsGold(isGold);
    WindowManager::instance()->addWindow(dialog);
}

void ConfirmGoToBank::openConfirmForPrice(const Money& price) { openFor(price.isGold()); }

void ConfirmGoToBank::openBankGold() { openFor(true); }

void ConfirmGoToBank::openBankBrill() { openFor(false); }
