/*
 * Fills a list window with the questions and answers and adds a button that opens the support's
 * form.
 */
#include "Classes/Settings/HelpDialog.h"

#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/Settings/Faq.h"
#include "NQ/NQGSCpp/NQGSCpp.h"

void HelpDialog::show() { showNew(new HelpDialog); }

void HelpDialog::initialization() {
    // Made before the frame, which needs its height: for a button of 100 the frame is given 130,
    // and the button then sits 70 above the window's lower edge.
    ButtonText* const report = addButton(this, &HelpDialog::onReport, batch, "btn_ask_for_help.png",
                                         phrase("help_report"), at(0, 0));
    const int buttonHeight = report->getHeight();
    initFrame(phrase("help_title"), buttonHeight * 13 / 10);
    report->setPosition({0, static_cast<float>(buttonHeight * 7 / 10) - windowHeight / 2});
    listFaq(list, plankHeight);
}

void HelpDialog::onReport(Node*) { NQGSCpp::openFeedbackWindow(); }
