/*
 * Turns what happens in the game, such as a purchase, a harvest, a touch or a window that opens or
 * closes, into moves of the running lesson. The handlers check the phase or the target and then
 * call showNextStep, or seekStep to go back. They share targetObject_, the record that the lesson
 * works on, and targetCell_, where the arrow points. Some events can come in either order, so
 * flags remember the first until the second arrives.
 */
#include "Classes/Friends/FriendIcon.h"
#include "Classes/Friends/Friends.h"
#include "Classes/GameData/MapObjectData.h"
#include "Classes/MainMap/MainMapInterface.h"
#include "Classes/MainMap/MapObjects/CarMapObject.h"
#include "Classes/MainMap/MapObjects/Field/GrowProgress.h"
#include "Classes/MainMap/MapObjects/Field/SowingFan/SowingFan.h"
#include "Classes/MainMap/MapObjects/NPCMapObject.h"
#include "Classes/Occasions/Occasions.h"
#include "Classes/Shop/Shop.h"
#include "Classes/Tutorial/Lessons.h"
#include "Classes/Tutorial/TutorialBubble.h"
#include "Classes/Tutorial/TutorialDemoWindow.h"
#include "Classes/Tutorial/TutorialMan.h"
#include "Classes/Tutorial/TutorialManager.h"
#include "Classes/UserController/User.h"
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
#include "EngineExtensions/Windows/WindowManager/WindowName.h"

// How the lessons hear that the player has done his task.

static constexpr int kAnimalsToBuy = 3;
// From the choice in the shop back to the words that ask for it.
static constexpr int kStepsOfPurchase = 3;
static constexpr engine::Point kGuestsFirstCell{50, 6};

// In these phases a purchase that comes to nothing sends the player back to the words that ask for
// it.
static bool teachesBuying(int phase) { return phase == lesson::Yard || phase == lesson::Mill; }

template <class Popup>
static bool isOpen() {
    // An instance may exist without being on the screen, so only one with a parent counts.
    return Popup::existing() && Popup::existing()->getParent();
}

// Its closing may open the next one, which must stay the instance.
template <class LessonWindow>
static void closeIfOpen(engine::Node* sender) {
    // Held in a local, since existing() can't be asked for it again after the reset.
    const engine::Ref<LessonWindow> window = LessonWindow::existing();
    if (!window) return;
    window->resetInstance();
    window->clcClose(sender);
}

// --- Actions ---

bool TutorialManager::isTarget(int objectId) const {
    // Also vouches for targetObject_: handlers may read it after a true answer without testing it
    // for null.
    return isActive() && targetObject_ && targetObject_->objectId == objectId;
}

void TutorialManager::onTargetHandled(int objectId) {
    if (isTarget(objectId)) showNextStep();
}

void TutorialManager::onTargetSpedUp(int objectId) {
    if (!isTarget(objectId)) return;
    // The wait was cut short, so its delay is ended before the next step is shown.
    breakDelay();
    showNextStep();
}

void TutorialManager::buyArtikul(int objectId, int artikulId, int, int) {
    if (!isActive() || artikulId != lesson::kMillArtikul || user().getTutorialStep() >= lesson::Guest) return;
    // The new building becomes the target, so that startProduction and harvestProduction react to
    // it from now on.
    targetObject_ = user().getMapObjectDataForObjectId(objectId);
    if (targetObject_) targetCell_ = targetObject_->getPosition();
    showNextStep();
}

void TutorialManager::buyAnimal(int, int artikulId, int) {
    if (!isActive() || !targetObject_ || artikulId != yardAnimalArtikulId_) return;
    if (user().getTutorialStep() >= lesson::Mill) return;
    // While the count is 1 or 2 the shop is called for again; at 3 the lesson goes on without it.
    if (targetObject_->getSlotsCount() < kAnimalsToBuy) MainMapInterface::instance()->forceShop();
    showNextStep();
}

void TutorialManager::startProduction(int objectId, int, int) {
    if (isTarget(objectId)) {
        const int phase = currentPhase();
        // The mill needs one production. In the yard the empty slots have to be used up first: at
        // 2 or 1 nothing happens, at 0 the lesson moves on.
        if (phase == lesson::Mill || (phase == lesson::Yard && targetObject_->getEmptySlotNum() < 1))
            showNextStep();
    } else if (!isActive() && isRainLessonDue()) {
        // No lesson runs here. The rain lesson, once due, begins when production starts in a bed,
        // which has to be the target before the rain is started.
        const RecordPtr record = user().getMapObjectDataForObjectId(objectId);
        if (!record || record->typeChoice != "bed") return;
        targetObject_ = record;
        startRainAfterStroke();
    }
}

void TutorialManager::harvestProduction(int objectId, int) {
    // A partial harvest doesn't count: the step comes when no ready slot is left.
    if (isTarget(objectId) && targetObject_->getReadySlotNum() < 1) showNextStep();
}

void TutorialManager::objectWrongPlacing() {
    // Also reached from removingWindow, when the shop closes with nothing dragged out.
    if (teachesBuying(currentPhase())) seekStep(-kStepsOfPurchase);
}

// --- Touches ---

void TutorialManager::onScreenTouchBegin(int kind) {
    // Relies on the order of the touch kinds: those from TouchHarvest to TouchWait must stay one
    // unbroken run.
    if (kind >= TouchHarvest && kind <= TouchWait) hideArrow();
}

// Brings back the arrow that the beginning of the touch hid, unless the fan or the progress window
// is now open and would have it in the way. TouchSow brings it back without that test.
void TutorialManager::onScreenTouchEnd(int kind) {
    if (kind == TouchGoesOn) showNextStep();
    if (kind == TouchHarvest && !isOpen<SowingFan>()) showArrowAtPlantedField();
    if (kind == TouchSow) showArrowAtEmptyField();
    if (kind >= TouchFeed && kind <= TouchMove && !isOpen<SowingFan>()) showArrow(targetCell_);
    if (kind == TouchWait && !isOpen<GrowProgress>()) showArrow(targetCell_);
}

void TutorialManager::onCloudTouch(bool began) {
    // A held cloud gets the arrow at the place to bring it to, a released one gets it on itself.
    // Once the watering has begun, neither is wanted.
    if (!isWatering_) began ? showArrow(targetCell_) : showArrowAtRain();
}

void TutorialManager::onStartWatering() {
    isWatering_ = true;
    hideArrow();
}

// Several beds may have stood below the cloud: the first one takes it away.
void TutorialManager::onStopWatering() {
    if (fakeRain_) showNextStep();
}

// --- Windows ---

bool TutorialManager::addingNewWindow(Window* window) {
    const std::string_view name = classNameOf(*window);
    if (!isActive()) {
        // It has pointed at new land.
        if (name == "ExpandFarm" || name == "LoadingScreen") hideArrow();
        return true;
    }
    const int phase = currentPhase();
    if (name == "Shop" && teachesBuying(phase)) {
        // An opened shop is a step only while its purchase is still due: animals while the yard
        // has fewer than 3 slots, the mill while there is no target yet. With another item in
        // buyArtikulId_ the lesson stays where it is.
        const bool isMissing = buyArtikulId_ == yardAnimalArtikulId_
                                   ? targetObject_ && targetObject_->getSlotsCount() < kAnimalsToBuy
                                   : buyArtikulId_ == lesson::kMillArtikul && !targetObject_;
        if (isMissing) showNextStep();
    }
    if (name == "Friends" && phase == lesson::Visit) selectBtn(MainMapInterface::FriendsButton, false, false);
    if (name == "Market" && phase == lesson::FriendsMarket) showNextStep();
    return true;
}

bool TutorialManager::removingWindow(Window* window) {
    // The first branch that fits ends the search, so their order matters. LevelUp, the orders
    // board and the speaker stand before the test of stepLists_ and are heard even when the phase
    // has no steps yet.
    if (!window) return true;
    const int phase = currentPhase();
    const std::string_view name = classNameOf(*window);
    if (name == "LevelUp") {
        onLevelUpClosed();
    } else if (name == "OrdersBoard" && phase == lesson::BeforeHelp && isHelpPending_) {
        // It may have closed for a question about the order.
        Occasions::instance()->await(Occasion::HelpLesson, [this] { showHelp(); });
    } else if (window == speaker_.get()) {
        speaker_ = {};
    } else if (!stepLists_.contains(phase) && window != renameWindow_.get()) {
        // The phase has not begun: this is none of its windows.
    } else if (const auto* const shop = dynamic_cast<Shop*>(window)) {
        // Closing the shop after dragging an item out is part of the purchase; closing it
        // otherwise gives the purchase up.
        if (!shop->wasItemDraggedOut()) objectWrongPlacing();
    } else if ((name == "Dialog" && phase == lesson::GuestOrder) ||
               (name == "Market" && phase == lesson::FriendsMarket) ||
               (name == "StationBuildWindow" && phase == lesson::Station)) {
        showNextStep();
    } else if (window == renameWindow_.get() && phase == lesson::GuestOrder) {
        // Forgotten before the next step is shown, so that the step doesn't meet a window that is
        // closing.
        renameWindow_ = {};
        showNextStep();
    } else if (name == "Friends" && phase == lesson::Visit) {
        // Still in the visit phase, so the lesson goes one step back instead of on.
        seekStep(-1);
    }
    return true;
}

void TutorialManager::onLevelUpClosed() {
    if (user().haveLevelupData()) return; // the next one comes first
    const int phase = currentPhase();
    const int level = user().getLevel();
    // Kept for presentGuest and presentCar, which may be called only after this window has closed.
    if (level == lesson::kGuestLevel) guestLevelUpClosed_ = true;
    if (level == lesson::kCarLevel) carLevelUpClosed_ = true;

    // The first level-up only sets a short delay here and shows no step itself.
    if (phase == lesson::Beds && level == 2) return setDelayTime(0.5f);
    const bool hasLesson =
        phase != lesson::Beds && phase == lesson::firstStepAtLevel(level, courierLevelMin_, trainLevelMin_);
    // Without its guest or car the lesson can't begin yet; presentGuest or presentCar then starts
    // it, as the flags above are set.
    const bool lacksWalker =
        (phase == lesson::Guest && !tutorialGuest_) || (phase == lesson::Car && !tutorialCar_);
    // A bubble that was awaited and is gone can't move the lesson on, so this does, even when no
    // new lesson is due.
    const bool tookBubbleAway = awaitsBubble_ && !TutorialBubble::existing();
    if ((hasLesson && !lacksWalker) || tookBubbleAway) showNextStep();
}

void TutorialManager::closeTutorialWindows() {
    closeIfOpen<TutorialDemoWindow>(this);
    closeIfOpen<TutorialBubble>(this);
}

void TutorialManager::selectSuperFriend() {
    Friends* const panel = Friends::existing();
    if (!panel || (currentPhase() != lesson::Visit && currentPhase() != lesson::FriendsMarket)) return;
    FriendIcon* const icon = panel->getFriendWithUid(UserController::getSuperFriendId(), PersonalTypeFriend);
    // The panel is locked only when the icon was found. The icon is enabled after that, so that it
    // alone can be chosen.
    panel->lock(icon != nullptr);
    if (!icon) return;
    icon->setIsEnabled(true);
    setBlink(icon);
}

// --- Guest and car ---

bool TutorialManager::needPresentGuest() const {
    return currentPhase() == lesson::Guest && user().getLevel() == lesson::kGuestLevel && !tutorialGuest_;
}

void TutorialManager::presentGuest(NPCMapObject* guest) {
    if (!guest) return;
    const GuestOrderData* const order = user().getGuestBySlot(guest->getSlotId());
    // Other guests start as usual and are not kept for the lesson.
    if (!order || order->guestId != lesson::kGuestId) return guest->start();
    tutorialGuest_ = guest;
    if (guest->getCurrentState() == NPCMapObject::Waiting) {
        guest->start();
    } else {
        guest->changeObjectPosition(kGuestsFirstCell);
        guest->playAnimation("idle_1");
    }
    // If the level-up window closed first, the lesson goes on here; if the guest came first,
    // onLevelUpClosed does it.
    if (guestLevelUpClosed_) showNextStep();
}

bool TutorialManager::needPresentCar() const {
    return currentPhase() == lesson::Car && user().getLevel() == lesson::kCarLevel && !tutorialCar_;
}

void TutorialManager::presentCar(CarMapObject* car) {
    tutorialCar_ = car;
    // The same meeting of two events as for the guest, except that createPhase8 is called here
    // instead of showNextStep.
    if (carLevelUpClosed_) createPhase8();
}
