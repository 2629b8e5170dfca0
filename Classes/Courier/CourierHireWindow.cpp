/*
 * Lists the terms of hire from the settings as a column of priced buttons, with one for declining
 * at the end. The tag of a button is its index in employTypes_, which is how onClick finds the
 * term. Without settings only the bubble appears.
 */
#include "Classes/Courier/CourierHireWindow.h"

#include "Classes/Courier/CourierBubble.h"
#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/GameData/DataHolder.h"
#include "Classes/GameLogic/GameLogic.h"
#include "Classes/Utils/Utils.h"
#include "NQ/ErrorReport.h"

CourierHireWindow::CourierHireWindow() {
    setCascadeOpacityEnabled(true);
    const std::string rest = Utils::getTimeStr(settingIn(&DataHolder::courierSettings, "relaxTime"), false);
    const engine::Size bubble = addBubble(phrase("courier_hire", rest))->getBubbleSize();
    const NQ::NQAmfCpp* const settings = DataHolder::instance()->courierSettings;
    if (!settings) {
        reportError("courierConfig is NULL!");
        return;
    }

    const NQ::NQAmfCpp& terms = settings->at("employTypes");
    engine::Point corner{bubble.width / -8, 2 * bubble.height / 3};
    for (int i = 0; i < terms.size(); ++i) {
        const Term term{terms[i].at("time").intValue(), Money(terms[i])};
        employTypes_.push_back(term);
        const Node* const button =
            createMoneyTextButton(term.price, Utils::getTimeStr(term.seconds, false), i, corner);
        corner.y -= kButtonStep * button->getContentSize().height;
    }
    // Declining takes the first tag past the terms, for instance 3 after 0, 1 and 2, so onClick
    // skips the hiring and just closes.
    const auto [width, height] =
        createTextButton(phrase("courier_decline"), terms.size(), corner)->getContentSize();
    // The top lies at -corner.y: with corner.y = -300 and a height of 100 the rectangle runs from
    // -400 to 300.
    setWindowRect({corner.x, corner.y - height, width, height - 2 * corner.y});
}

void CourierHireWindow::onClick(Node* button) {
    const int index = button->getTag();
    if (index < static_cast<int>(employTypes_.size())) {
        const Term& term = employTypes_[index];
        // A refused hire leaves the window open for another choice.
        if (!GameLogic::instance()->courierHire(term.seconds, term.price, index + 1)) return;
        showCost(term.price, button, button->getContentSize().width / 2);
    }
    clcClose(button);
}
