/*
 * Shows the player's stock, lets him choose how much to hand in, and carries the hand-in out. The
 * choice lives in takeCount_ and changes nothing else until handIn takes the goods, sends the
 * amount, raises the own score, pays newly filled boxes and has them drawn anew. Steps of the
 * counter, tapped or held, go through tryToPlusOrMinusTakeCount, which keeps the limits. A held
 * button repeats through delayed calls that share one id. initInterface has to come first, as the
 * other methods use the labels and buttons it makes.
 */
#include "Classes/GlobalEvent/GlobalEventWindow.h"

#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/GameData/DataHolder.h"
#include "Classes/HintButton/HintButton.h"
#include "Classes/LastCrop/LastCrop.h"
#include "Classes/MainMap/DropController/DropController.h"
#include "Classes/Network/ServerConnection.h"
#include "Classes/UserController/User.h"
#include "EngineExtensions/Layout/AtBig.h"
#include "EngineExtensions/Layout/Cropping.h"
#include "EngineExtensions/ProgressBar/ProgressBar.h"
#include "NQ/ErrorReport.h"

#include <algorithm>
#include <map>

using engine::Sprite;

static constexpr int kRepeatCallId = 8539;
static constexpr int kLargestStep = 4;
// Where the two panels at the bottom are, in the units of big devices.
static constexpr float kRowY = -380;
static constexpr float kRowHeight = 204;

// The id alone finds the waiting call, so this works for both steppers and does not need to know
// which one was held.
static void stopRepeating() {
    CallerManager::instance()->breakFunc(CallerManager::ById, {}, nullptr, kRepeatCallId);
}

void GlobalEventWindow::initInterface(const GlobalEventDescription& event, const NQ::NQAmfCpp& eventState,
                                      int) {
    event_ = event;
    initWithSize(1830, 1130);
    addTitleAndCountdown(GlobalEventData::instance()->secondsLeft(eventState) + 1, "global_event_count_down");
    addLabel(this, event.title, Font::Default, atBig(-280, 414));
    descriptionLabel_ = addLabel(this, event.description, Font::Description, atBig(-62, 286), byDevice(1600));
    addCommonGoal(eventState.at("score").intValue());
    addPanel({940, kRowHeight}, -430, kRowY);
    // Title, goal and panel stay without the resources, but no counter, total or box is made.
    if (!DataHolder::instance()->resources) return reportError("resources is NULL");

    addCounter();
    addOwnTotal();
    // Boxes that are full on opening count as paid. Two full ones give 1, so handIn goes on with
    // index 2; none gives -1.
    lastRewardedBox_ = event.countFullBoxes(user().getGlobalEventSelfScore()) - 1;
    updateBoxes();
}

void GlobalEventWindow::addCommonGoal(int commonScore) {
    // Only the bar is capped, the text is not: a share of 1.257 gives a full bar and "125%", as
    // the cast drops the fraction.
    const float fill = event_.shareOfGoal(commonScore);
    const Placement place = atBig(606, 420);
    addTo(this, ProgressBar::create(batch.get(), "progress_bar_shape.png", "xp_bar_bar.png", 0.02f, 1), place)
        ->setValue(std::min(fill, 1.0f));
    addLabel(this, centered(std::to_string(static_cast<long long>(fill * 100)) + "%"), Font::Default,
             place.z(10), 100);
}

// Null when the group or the picture is missing. Both callers ignore the result, so the window
// then lacks only the icon and its hint.
Sprite* GlobalEventWindow::addGoods(const Placement& place) {
    Batch* const icons = addBatch(this, "Icons");
    Sprite* const icon = icons ? icons->getSprite(resourceIcon(event_.resourceId)) : nullptr;
    if (!icon) return nullptr;
    addTo(buttonsController, HintButton::createAsResource(icon, event_.resourceId, kHintPriority), place);
    return addTo(this, icon, place.z(300));
}

void GlobalEventWindow::addCounter() {
    const Placement goods = atBig(-808, kRowY + 14);
    addGoods(goods);
    stockLabel_ = addLabel(this, "", Font::Default, atBig(-808, kRowY - 80).anchor(0.5f, 0).z(301));

    const Placement minus = atBig(-664, kRowY);
    const Placement plus = atBig(-428, kRowY);
    // Reaches from the centre of the minus button to that of the plus button, 236 units of big
    // devices, and lies behind both.
    cropToWidth(addPicture(this, batch, "money_shape.png", minus.anchor(0, 0.5f).z(-1)),
                plus.position.x - minus.position.x);
    counterLabel_ =
        addLabel(this, "", Font::Default, at((minus.position + plus.position) / 2), byDevice(350));
    minusButton_ = addButton(this, &GlobalEventWindow::onMinusGood, batch, "btn_minus.png", minus);
    // The touch selector starts the repeating, while the selector given to addButton makes the
    // single step.
    minusButton_->setTouchSelector(&GlobalEventWindow::onPlusMinusTouched);
    plusButton_ = addButton(this, &GlobalEventWindow::onPlusGood, batch, "btn_plus.png", plus);
    plusButton_->setTouchSelector(&GlobalEventWindow::onPlusGoodTouched);
    for (ScaleButton* const stepper : {minusButton_, plusButton_})
        stepper->setButtonReactionEvent(ReactOnTouch);
    addButton(this, &GlobalEventWindow::takeProducts, batch, "btn_Finish.png", phrase("global_event_take"),
              atBig(-164, kRowY));

    updateTakeProductsCount();
    // Forced, because the call before it skips a button whose state already fits and so leaves its
    // picture and state unset.
    updateCounterButtonsState(true);
}

void GlobalEventWindow::addOwnTotal() {
    addPanel({840, kRowHeight}, 476, kRowY)->setColor({255, 245, 235});
    const Placement start = atBig(80, -374).anchor(0, 0.5f);
    const HtmlLabel* const caption =
        addLabel(this, phrase("global_event_you_collected"), Font::Default, start);
    const engine::Point halfIcon{byDevice(76), 0};
    // Measured from the caption's right edge, so icon and number move along with the length of the
    // translated text.
    const engine::Point icon = start.position + engine::Point{caption->getContentSize().width, 0} + halfIcon;
    addGoods(at(icon));
    ownTotalLabel_ = addLabel(this, std::to_string(user().getGlobalEventSelfScore()), Font::Default,
                              at(icon + halfIcon).anchor(0, 0.5f));
}

// --- The counter ---

void GlobalEventWindow::clickStepper(int step) {
    // Dropping the waiting repeat keeps a tap shorter than its 0.2 seconds to a single step.
    tryToPlusOrMinusTakeCount(step);
    stopRepeating();
    updateTakeProductsCount();
}

// The old repeat is stopped first, so two never run under the one id. The sender has to be an
// AButton, as the cast does not check it.
void GlobalEventWindow::holdStepper(Node* stepper, int direction) {
    stopRepeating();
    // It is also told of a finger that slides off.
    if (static_cast<AButton*>(stepper)->isPressed()) queueStep(0.2f, direction, direction);
}

void GlobalEventWindow::touchesEnded(const engine::TouchSet& touches) {
    stopRepeating();
    GlobalEventFrame::touchesEnded(touches);
}

void GlobalEventWindow::queueStep(float seconds, int step, int acceleration) {
    CallerManager::instance()->addFunc(
        BoundCallCreator::create(this, &GlobalEventWindow::takeCpuntUpdatePerform, step, acceleration),
        seconds, 0, kRepeatCallId);
}

// Each call queues the next, with a step that grows by one up to kLargestStep: a held plus adds 1,
// 2, 3, 4, 4 and so on. The chain ends once a limit cuts a step: with room for 8 it adds 1, 2, 3
// and then 2 instead of 4.
void GlobalEventWindow::takeCpuntUpdatePerform(int step, int acceleration) {
    if (tryToPlusOrMinusTakeCount(step) == step)
        queueStep(0.1f, std::clamp(step + acceleration, -kLargestStep, kLargestStep), acceleration);
    updateTakeProductsCount();
}

// The smaller of the stock and what the own score still lacks to the goal. A stock of 50, a goal
// of 100 and a score of 80 give 20; a score above the goal gives 0.
int GlobalEventWindow::getMostTakeCount() const {
    const int goalRoom = event_.resourceGlobalGoal - user().getGlobalEventSelfScore();
    return std::max(0, std::min(user().getResourceCount(event_.resourceId), goalRoom));
}

// From 2, a step of -4 applies -2; from 19 with a limit of 20, a step of 4 applies 1. If the limit
// has sunk below the count, even a plus step brings it down to the limit.
int GlobalEventWindow::tryToPlusOrMinusTakeCount(int delta) {
    const int applied =
        delta < 0 ? std::max(delta, -takeCount_) : std::min(delta, getMostTakeCount() - takeCount_);
    takeCount_ += applied;
    return applied;
}

// The stock is shown as if the chosen amount were already gone, though nothing is taken before
// handIn.
void GlobalEventWindow::updateTakeProductsCount() {
    counterLabel_->setString(centered(std::to_string(takeCount_)));
    stockLabel_->setString(
        std::to_string(std::max(0, user().getResourceCount(event_.resourceId) - takeCount_)));
    updateCounterButtonsState(false);
}

void GlobalEventWindow::updateCounterButtonsState(bool force) {
    updateCounterButtonState(minusButton_, "btn_minus", takeCount_ > 0, force);
    updateCounterButtonState(plusButton_, "btn_plus", takeCount_ < getMostTakeCount(), force);
}

void GlobalEventWindow::updateCounterButtonState(ScaleButton* button, const std::string& picture,
                                                 bool enabled, bool force) {
    // Spares the button a new picture on each step of a repeat that does not change its state.
    if (!force && button->getIsEnabled() == enabled) return;
    button->setIsEnabled(enabled);
    button->setButtonSprite(makePicture(batch, picture + (enabled ? ".png" : "_inactive.png")));
    button->resetState();
}

void GlobalEventWindow::takeProducts(Node*) {
    if (takeCount_ == 0) return;
    // Only asks here and returns. takeCount_ is kept, so a handIn that follows still has the
    // amount.
    if (user().isLastResource(event_.resourceId, takeCount_))
        return LastCrop::ask(event_.resourceId, &LastCrop::setEventAccept);
    handIn();
}

void GlobalEventWindow::handIn() {
    // Comes before everything else, so a refusal leaves server, score and counter as they were.
    if (!user().takeResource(event_.resourceId, takeCount_)) return reportError("Can't take resources!");
    ServerConnection::instance()->requestTemplate("sq", "guestEventCommit", "rc", "guestEventCommit",
                                                  "amount", takeCount_);
    DropController::instance()->displayCostAnimation(std::map<int, int>{{event_.resourceId, takeCount_}}, 1,
                                                     DropController::coordFromWindowNode(counterLabel_),
                                                     nullptr);

    // Request, animation and score all read takeCount_, so it is reset only after them.
    const int score = user().getGlobalEventSelfScore() + takeCount_;
    user().setGlobalEventSelfScore(score);
    takeCount_ = 0;
    // One hand-in may fill several boxes: with box 0 paid and three now full, the loop pays 1 and
    // 2.
    ownTotalLabel_->setString(std::to_string(score));
    while (lastRewardedBox_ + 1 < event_.countFullBoxes(score)) payBox(++lastRewardedBox_);
    updateTakeProductsCount();
    updateBoxes();
}
