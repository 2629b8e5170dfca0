/*
 * Offers packs of attempts for rent, one row with a price button for each. init copies the offers
 * of the minigame type, and addOffers numbers the buttons in the same order, so a pressed button
 * leads back to its offer by its tag. A press either opens the bank or sends the rent request and
 * takes the price, and the window stays open for more.
 */
#include "Classes/Minigames/Interface/MinigameAttempts.h"

#include "Classes/Bank/Bank.h"
#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/MainMap/DropController/DropController.h"
#include "Classes/MainMap/MainMap.h"
#include "Classes/Minigames/MinigameManager.h"
#include "Classes/UserController/UserController.h"
#include "Classes/Utils/Utils.h"

#include <algorithm>
#include <cmath>

// An offer's duration is in days and getTimeStr takes seconds: 7 days become 604800.
static std::string timeOf(const AttemptBundle& offer) {
    constexpr int day = 86400;
    return Utils::getTimeStr(offer.duration * day, true);
}

bool MinigameAttempts::show(const std::string& type) {
    MinigameAttempts* const window = instance();
    return showOrDiscard(window, window->init(type));
}

bool MinigameAttempts::init(const std::string& type) {
    // The type is checked before anything is built, so a failed init leaves showOrDiscard an empty
    // window to discard.
    const MinigameDescription* const description = MinigameManager::instance()->getMinigameDescription(type);
    if (!description) return false;
    rentOffers_ = description->getRentBundles();
    minigameType_ = type;
    initList(1840, 1240, phrase("minigame_attempts_title"));
    HtmlLabel* const text =
        makeLabel(centered(phrase("minigame_attempts_text")), Font::Description, 0.5f * innerSize.width);
    addToList(text, at(listWidth / 2, -4 * frameMargin).anchor(0.5f, 1));
    if (!rentOffers_.empty()) addOffers(-text->getRealLabelHeight());
    return true;
}

void MinigameAttempts::addOffers(float top) {
    const char* const picture = "btn_ask_for_help.png";
    const engine::Size button = makePicture(batch, picture)->getContentSize();
    // The last offer gives the width of the count column, and the one with the longest duration
    // that of the time. Both need at least one offer, which init checks.
    const Widest widest{widthOf(std::to_string(rentOffers_.back().count)),
                        widthOf(timeOf(std::ranges::max(rentOffers_, {}, &AttemptBundle::duration)))};
    const float rowHeight = button.height + 4 * frameMargin;
    // One row more than there are offers, for the text above them.
    list->setContentSize({listWidth, (rentOffers_.size() + 1) * rowHeight});

    const float x = std::trunc(innerSize.width - 0.6f * button.width);
    float y = top;
    int tag = 0;
    for (const AttemptBundle& offer : rentOffers_) {
        y -= rowHeight;
        // The row ends 0.6 of a button's width left of the button's own x: with an inner width of
        // 1000 and a button of 200, the button is at 880 and the row ends at 760.
        Row row = addRow(offer.count, timeOf(offer), widest, {x - 0.6f * button.width, y});
        ButtonText* const rent =
            ButtonText::create(makePicture(batch, picture), this, &MinigameAttempts::onButtonPressed,
                               priceText(offer.price), Font::Caption);
        addToList(rent, at(x, y));
        rent->setTag(++tag);
        // The button becomes a piece of the row, or moveLeft would leave it behind.
        row.pieces.push_back(rent);
        moveLeft(row, std::trunc(listWidth / 2 - (row.width + button.width + 12 * frameMargin) / 2));
        // Half a row height above the row, so midway to the one before: with a button 80 high and
        // a margin of 10, rows are 120 apart and the line is 60 up.
        addSeparator(y + button.height / 2 + 2 * frameMargin);
    }
}

void MinigameAttempts::onButtonPressed(Node* button) {
    const Money price = rentOffers_.at(button->getTag() - 1).price;
    UserController& user = *UserController::instance();
    if (!user.checkEnoughMoney(price)) return Bank::showBankBrill();
    // The manager gets the tag, which counts from 1, and not the index used above.
    MinigameManager::instance()->sendRentAttempt(minigameType_, button->getTag());
    user.takeMoney(price);
    const engine::Point from = MainMap::instance()->getScreenCoordsOfNodeInWindow(button);
    DropController::instance()->displayCostAnimationMoney(
        price, {from.x, from.y - button->getContentSize().height / 2}, nullptr);
}
