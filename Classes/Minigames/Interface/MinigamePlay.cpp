/*
 * Offers two ways to pay for an attempt, by resources or by money. show() fills the single window
 * through init(), and the tag of the pressed button decides where onButtonPressed() leads: to the
 * resource window, to the start request or to the bank. None of these branches closes the window
 * itself; startMinigame() does.
 */
#include "Classes/Minigames/Interface/MinigamePlay.h"

#include "Classes/Bank/ConfirmGoToBank.h"
#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/Minigames/Interface/MinigameResources.h"
#include "Classes/Minigames/MinigameManager.h"
#include "Classes/UserController/UserController.h"

bool MinigamePlay::show(const std::string& type, int difficulty) {
    MinigamePlay* const window = instance();
    return showOrDiscard(window, window->init(type, difficulty));
}

bool MinigamePlay::init(const std::string& type, int difficulty) {
    minigameType_ = type;
    difficulty_ = difficulty;
    // Looked up before anything is built, so an unknown type ends in false with no buttons added.
    const MinigameDescription* const description = MinigameManager::instance()->getMinigameDescription(type);
    if (!description) return false;
    attemptPrice_ = description->getAttemptMoneyPrice();

    initWithSize(1150, 720);
    setTitle(phrase("minigame_play_title"));
    addChoice(ByResources, phrase("minigame_play_resources"));
    addChoice(ByMoney, phrase("minigame_play_brills") + " " + priceText(attemptPrice_));
    return true;
}

void MinigamePlay::addChoice(Payment payment, const std::string& caption) {
    // With an inner height of 600 the resource button lies at 135 and the money button at -135.
    const float y = (payment == ByResources ? 0.5f : -0.5f) * 0.45f * innerSize.height;
    addButton(this, &MinigamePlay::onButtonPressed, batch, "ambar_btn.png", caption, at(0, y).whole())
        ->setTag(payment);
}

void MinigamePlay::onButtonPressed(Node* button) {
    if (button->getTag() == ByResources)
        MinigameResources::show(minigameType_, difficulty_);
    else if (UserController::instance()->checkEnoughMoney(attemptPrice_))
        MinigameManager::instance()->sendStart(minigameType_, difficulty_, "money");
    else
        ConfirmGoToBank::openConfirmForPrice(attemptPrice_);
}
