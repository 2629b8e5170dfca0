/*
 * Drives the player through an ordered script of phases. start finds the phase of the player's
 * step and has its builder fill stepLists_; showNextStep then moves currentStep_ on and runs the
 * list of the step being left, and calls start again when the step has no list. Level-ups jump
 * ahead in the script, while inserted lessons are put in front of the present phase and taken out
 * by cleanUp. currentStep_ and the user's own step have to move together, and isFinished_ tells a
 * wait between lessons from a running one.
 */
#include "Classes/Tutorial/TutorialManager.h"

#include "Classes/GameData/DataHolder.h"
#include "Classes/LevelUp/LevelUp.h"
#include "Classes/MainMap/MainMap.h"
#include "Classes/MainMap/MainMapInterface.h"
#include "Classes/MainMap/MapObjects/Field/SowingFan/SowingFan.h"
#include "Classes/Network/ServerConnection.h"
#include "Classes/Shop/Shop.h"
#include "Classes/Tutorial/Lessons.h"
#include "Classes/Tutorial/TutorialProtocol.h"
#include "Classes/UserController/ServerTime.h"
#include "Classes/UserController/User.h"
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
#include "NQ/NQGSCpp/NQGSCpp.h"

#include <algorithm>
#include <iostream>

// The script, and the way from step to step.

TutorialManager::TutorialManager()
    : courierLevelMin_(settingIn(&DataHolder::courierSettings, "levelMin")),
      trainLevelMin_(settingIn(&DataHolder::trainSettings, "levelMin")) {
    WindowManager::instance()->addDelegate(this);
    createScript();
}

TutorialManager::~TutorialManager() = default;

// --- The script ---

void TutorialManager::createScript() {
    using namespace lesson;
    // Phases without a name wait for a level.
    constexpr Phase phases[] = {
        {Beds, 8},       {Yard, 26}, {Mill, 9},          {Move, 4},     {Destroy, 4},
        {99, 1},         {Guest, 6}, {GuestOrder, 3},    {52, 1},       {Car, 3},
        {BeforeHelp, 1}, {Visit, 3}, {FriendsMarket, 6}, {BackHome, 1}, {67, 1},
        {SixthLevel, 1}, {69, 1},    {Courier, 2},       {72, 1},       {Station, 4},
        {77, 1},
    };
    // The order of the table decides what follows, not the size of the numbers: Guest comes after
    // 99, and nothing after 77. The runs must not overlap, since findPhase takes the first one
    // that holds a step.
    for (const auto& [first, count] : phases) addToScript(first, count);
}

// Keyed by the first step of a phase. Those without a case of their own, such as 52 or BeforeHelp,
// get the wait phase. Shower, Night and Help have cases although createScript leaves them out,
// because insertLesson adds them.
TutorialManager::Builder TutorialManager::builderOf(int phase) {
    switch (phase) {
    case lesson::Beds:
        return &TutorialManager::createPhase1;
    case lesson::Yard:
        return &TutorialManager::createPhase2;
    case lesson::Mill:
        return &TutorialManager::createPhase3;
    case lesson::Move:
        return &TutorialManager::createMovePhase;
    case lesson::Destroy:
        return &TutorialManager::createDestroyPhase;
    case lesson::Guest:
        return &TutorialManager::createPhase5;
    case lesson::GuestOrder:
        return &TutorialManager::createPhase6;
    case lesson::Car:
        return &TutorialManager::createPhase8;
    case lesson::Visit:
        return &TutorialManager::createPhase10;
    case lesson::FriendsMarket:
        return &TutorialManager::createPhase11;
    case lesson::BackHome:
        return &TutorialManager::createPhase12;
    case lesson::SixthLevel:
        return &TutorialManager::createPhase14;
    case lesson::Courier:
        return &TutorialManager::createPhase16;
    case lesson::Station:
        return &TutorialManager::createPhase18;
    case lesson::Shower:
        return &TutorialManager::createRainPhase;
    case lesson::Night:
        return &TutorialManager::createNightPhase;
    case lesson::Help:
        return &TutorialManager::createHelpPhase;
    default:
        return &TutorialManager::createWaitPhase;
    }
}

void TutorialManager::insertInScript(int before, int first, int count) {
    const auto place = std::ranges::find(phaseScript_, before, &Phase::first);
    // When no phase begins with that number, the script stays as it is. Inserting invalidates
    // iterators from findPhase, so don't keep one across this call.
    if (place != phaseScript_.end()) phaseScript_.insert(place, {first, count});
}

void TutorialManager::removeFromScript(int first) {
    const auto phase = std::ranges::find(phaseScript_, first, &Phase::first);
    if (phase != phaseScript_.end()) phaseScript_.erase(phase);
}

std::vector<TutorialManager::Phase>::const_iterator TutorialManager::findPhase(int step) const {
    // The end of a run is exclusive: {99, 1} holds 99 but not 100. A step in no phase gives end(),
    // which callers must check before they dereference it.
    return std::ranges::find_if(phaseScript_, [step](const Phase& phase) { return phase.holds(step); });
}

int TutorialManager::getPhase(int step) const {
    const auto phase = findPhase(step);
    return phase == phaseScript_.end() ? 0 : phase->first;
}

int TutorialManager::currentPhase() const { return getPhase(user().getTutorialStep()); }

// Not a mere query, as it also reports the start of the step it returns. Within a run it counts
// up; from 52, a run of one, it goes to the first step of Car.
int TutorialManager::getNextStep(int step) {
    const auto phase = findPhase(step);
    if (phase == phaseScript_.end() || !phase->holds(step + 1)) return seekToNextStep(step);
    sendStepStartStat(step + 1);
    return step + 1;
}

int TutorialManager::seekToNextStep(int step) {
    auto phase = findPhase(step);
    if (phase == phaseScript_.end() || ++phase == phaseScript_.end()) return 0;
    // Only an inserted lesson stands before the first phase.
    if (phase->first == lesson::Beds && stepOutsideScript_) return *stepOutsideScript_;
    sendStepStartStat(phase->first);
    return phase->first;
}

// Between lessons stepLists_ is empty, so showNextStep falls through to start, which reads the
// step set here and builds the inserted phase.
void TutorialManager::insertLesson(int first, int count) {
    const int step = user().getTutorialStep();
    if (findPhase(step) == phaseScript_.end()) {
        stepOutsideScript_ = step;
        // Lets build see a change when prepare resets the flag, so that observers hear of the
        // start.
        isFinished_ = true;
    }
    insertInScript(getPhase(step), first, count);
    user().setTutorialStep(first);
    showNextStep();
}

// --- Building a phase ---

void TutorialManager::prepare() {
    lockMapScroll(true);
    lockMapClick(true);
    lockInterface(MainMapInterface::AllButtons, true);
    // Must be read before the reset below. Only after a wait can the player have opened windows of
    // his own that would be in the way.
    if (isFinished_) WindowManager::instance()->safeRemoveAllWindowsAfter(MainMapInterface::existing());
    isFinished_ = false;
    // A phase can be built twice in a row, and must begin only once.
    stopWaiting();
}

void TutorialManager::beginLists(int first) {
    // addStep numbers its lists from here: with 40, the first three go to 40, 41 and 42.
    buildStep_ = first;
    stepLists_.clear();
}

void TutorialManager::addStep(std::initializer_list<BoundCallPtr> subSteps) {
    for (const BoundCallPtr& call : subSteps) addSubStep(call);
    // Sub-steps collected earlier by addSubStep come first in the list. An empty list uses up no
    // number, so the later steps would move down by one.
    if (!pendingSubSteps_.empty()) stepLists_.emplace(buildStep_++, std::exchange(pendingSubSteps_, {}));
}

void TutorialManager::postponeLesson() {
    // cleanUp sets both flags to true. A level-up window that is still open must go on holding
    // back the guest or the car, so they are kept across the call.
    const std::pair closedLevelUps{guestLevelUpClosed_, carLevelUpClosed_};
    isFinished_ = true;
    cleanUp();
    guestLevelUpClosed_ = closedLevelUps.first;
    carLevelUpClosed_ = closedLevelUps.second;
}

void TutorialManager::skipLesson() {
    jumpToStep(seekToNextStep(currentStep_));
    showNextStep();
}

// --- Running ---

bool TutorialManager::isActive() const { return user().getTutorialStep() >= 0 && !isFinished_; }

void TutorialManager::start() {
    if (!isAllowCallStart_) return;
    currentStep_ = user().getTutorialStep();
    // A negative step normally ends here. With stepOutsideScript_ set, an inserted lesson has just
    // led back to it, and the wait phase must still run to clean up and take that lesson out.
    if (currentStep_ < 0 && !stepOutsideScript_) {
        isFinished_ = true;
        return;
    }
    const auto phase = findPhase(currentStep_);
    build(phase == phaseScript_.end() ? &TutorialManager::createWaitPhase : builderOf(phase->first));
}

void TutorialManager::build(Builder builder) {
    const bool wasFinished = isFinished_;
    (this->*builder)();
    // Only a change is announced, so building one running phase after another tells observers
    // nothing.
    if (isFinished_ != wasFinished) {
        ObserversContainer<TutorialProtocol>::notify(isFinished_ ? &TutorialProtocol::tutorialEnded
                                                                 : &TutorialProtocol::tutorialStarted);
    }
}

void TutorialManager::showNextStep() {
    // Its windows would lie above that one, which brings the lesson on when it closes.
    awaitsBubble_ = LevelUp::isShown();
    if (awaitsBubble_) return;
    const auto found = stepLists_.find(currentStep_);
    if (found == stepLists_.end()) return start();
    // A copy: one of them may build the next phase.
    const StepList subSteps = found->second;
    // Moved on before the list runs, so an operation that saves or goes on already sees the next
    // step: leaving 40 in a run of four, it sees 41. After the last step of a run, this is the
    // first of the next phase, which has no list yet and is built by the next call.
    currentStep_ = getNextStep(currentStep_);
    std::cout << currentStep_ << std::endl;
    user().setTutorialStep(currentStep_);
    for (const BoundCallPtr& subStep : subSteps) subStep->call();
}

void TutorialManager::updateLevel(int level) {
    // The same level reported twice in a row is ignored, so a lesson isn't restarted.
    if (std::exchange(lastLevel_, level) == level) return;
    // During an inserted lesson the user's step is that of the lesson, so the remembered one tells
    // whether the tutorial is over.
    const bool isOver = stepOutsideScript_.value_or(user().getTutorialStep()) < 0;
    if (isOver) return;
    if (level == lesson::kGuestLevel) guestLevelUpClosed_ = false;
    if (level == lesson::kCarLevel) carLevelUpClosed_ = false;
    const int step = lesson::firstStepAtLevel(level, courierLevelMin_, trainLevelMin_);
    if (step == 0) return;
    // What the old lesson shows goes before the step changes; at home its locks stay on until the
    // new phase is built.
    breakOffLesson();
    jumpToStep(step);
    if (user().getIsUserFarm()) return;
    // The level is celebrated at home, and he is free to go there.
    closeTutorialWindows();
    // Through build, so that observers hear of the end. postponeLesson also releases the locks.
    build(&TutorialManager::postponeLesson);
}

void TutorialManager::breakOffLesson() {
    stopWaiting();
    removeFakeRain();
    hideSpeaker();
    hideArrow();
    setSowingTool(NoTool);
    sendWalkersOn();
}

void TutorialManager::cleanUp() {
    // Has to come first: removeFakeRain in it gives the bed its harvest time back through
    // targetObject_, which is cleared below.
    breakOffLesson();
    tutorialFields_.clear();
    targetObject_ = nullptr;
    renameWindow_ = {};
    guestLevelUpClosed_ = carLevelUpClosed_ = true;
    isWatering_ = false;
    buyArtikulId_ = 0;
    // A level that the server never heard of is reached a second time.
    lastLevel_ = 0;

    for (const int tag : {MainMapInterface::ShopButton, MainMapInterface::FriendsButton})
        selectBtn(tag, false, false);
    lockInterface(MainMapInterface::AllButtons, false);
    lockMapScroll(false);
    lockMapClick(false);

    // Can happen in the middle of a running list, which is why showNextStep works on a copy.
    stepLists_.clear();
    for (const int first : {lesson::Shower, lesson::Night, lesson::Help}) removeFromScript(first);
    stepOutsideScript_.reset();

    if (Shop* const shop = Shop::existing()) {
        shop->buttonsController->setButtonEnabled(0, true);
        // This lock is held in the shop's name, so it is released in that name too.
        MainMap::instance()->setLockMapClicking(shop, false);
    }
}

void TutorialManager::forgetLesson() {
    // cleanUp leaves isFinished_ alone, so it is reset here and the step alone decides whether the
    // tutorial is active.
    cleanUp();
    isFinished_ = false;
}

// --- Saving ---

void TutorialManager::saveStep() {
    // Both the statistic and the server get currentStep_. Called from a running list, that is
    // already the step after the one being left.
    sendStepEndStat();
    ServerConnection::instance()->setNextTutorialStep(currentStep_, false);
}

void TutorialManager::saveLastStep() {
    sendStepEndStat();
    ServerConnection::instance()->setNextTutorialStep(currentStep_, true);
}

void TutorialManager::jumpToStep(int step) {
    // Both copies of the step are set before saveStep, which reads currentStep_.
    currentStep_ = step;
    user().setTutorialStep(step);
    saveStep();
}

// Counts from the user's step and runs no list, so the operations of the step passed over don't
// happen.
void TutorialManager::incStep() { jumpToStep(getNextStep(user().getTutorialStep())); }

void TutorialManager::sendStepStartStat(int step) {
    NQGSCpp::flurryEventStart("TutorialStepStart", {{"StepNum", std::to_string(step)},
                                                    {"StartTime", std::to_string(serverTime())}});
}

void TutorialManager::sendStepEndStat() {
    NQGSCpp::flurryEvent("TutorialStep", {{"StepNum", std::to_string(currentStep_)},
                                          {"StopTime", std::to_string(serverTime())}});
}
