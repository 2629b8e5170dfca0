/*
 * Gives the courier's windows their shared batch, a one-second timer, the speech bubble, tagged
 * text buttons, and the showing of costs and remaining time. The text buttons made here all report
 * to the virtual onClick, so a subclass tells them apart by tag.
 */
#include "Classes/Courier/CourierBaseWindow.h"

#include "Classes/Courier/CourierBubble.h"
#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/MainMap/DropController/DropController.h"
#include "Classes/MainMap/MainMap.h"
#include "Classes/Utils/Utils.h"

using engine::Point;

CourierBaseWindow::CourierBaseWindow() : batch(addBatch(this, "Interface")) {
    // The call goes through the virtual updateTime, so a subclass only has to override it.
    callEvery(1, this, &CourierBaseWindow::updateTime);
}

CourierBubble* CourierBaseWindow::addBubble(const std::string& text) {
    CourierBubble* const bubble = engine::autoreleased(new CourierBubble);
    bubble->init(text, text.empty());
    // One below the base order keeps the bubble behind what the window draws at that order.
    return addTo(this, bubble, at(0, 0).z(Skin::kBaseZOrder - 1));
}

ButtonText* CourierBaseWindow::createTextButton(const std::string& text, int tag, Point corner) {
    ButtonText* const button = addButton(this, &CourierBaseWindow::onClick, batch, "settings_btn.png", text,
                                         at(corner).anchor(0, 1));
    button->setTag(tag);
    return button;
}

ButtonText* CourierBaseWindow::createMoneyTextButton(const Money& price, const std::string& text, int tag,
                                                     Point corner) {
    return createTextButton(text + "        " + priceText(price), tag, corner);
}

void CourierBaseWindow::showCost(const Money& price, const Node* node, float shift) {
    DropController::instance()->displayCostAnimationMoney(
        price, MainMap::instance()->getScreenCoordsOfNodeInWindow(node) + Point{shift, 0}, nullptr);
}

// Seconds below 1 count as run out. With "left" as the alignment, the text becomes
// <left>phrase</left>.
bool CourierBaseWindow::showTimeLeft(HtmlLabel* label, const std::string& alignment, const char* phraseId,
                                     int seconds) {
    if (seconds < 1) {
        label->setString("");
        return false;
    }
    label->setString("<" + alignment + ">" + phrase(phraseId, Utils::getTimeStr(seconds, false)) + "</" +
                     alignment + ">");
    return true;
}
