#include "Classes/MainMap/MapController.h"
#include "Classes/MainMap/MapObjects/CarMapObject.h"
#include "Classes/MainMap/MapObjects/NPCMapObject.h"
#include "Classes/Tutorial/Scripting.h"

// The lessons that come with a level.

using engine::Point;
using namespace lesson;

static constexpr int kCourierId = 0;
static constexpr Point kCarsFirstCell{1, 6};
static constexpr int kMarketArtikul = 158;
static constexpr int kWayHomeStep = 64;

void TutorialManager::createBubblePhase(int step, int text) {
    prepare();
    beginLists(step);
    addStep({op(&Do::showBubble, kTutorId, words(text)), op(&Do::saveStep)});
    setDelayTime(kPause);
}

void TutorialManager::createPhase5() {
    const RecordPtr guest = tutorialGuest_ ? tutorialGuest_.get()->getObjectData() : nullptr;
    if (!guest) return postponeLesson();
    prepare();
    beginLists(Guest);
    addStep({op(&Do::showBubble, kTutorId, words(23))});
    addStep({op(&Do::moveMapToCell, guest->getPosition())});
    addStep({op(&Do::checkGuestState)});
    addStep({op(&Do::showGuest)});
    addStep({op(&Do::showBubble, kGuestId, words(34))});
    addStep({op(&Do::showRenameWindow), op(&Do::saveStep)});
    setDelayTime(kPause);
}

void TutorialManager::createPhase6() {
    prepare();
    beginLists(GuestOrder);
    addStep({op(&Do::showBubble, kGuestId, words(24))});
    addStep({op(&Do::showGuestDialogWindow), op(&Do::saveStep)});
    addStep({op(&Do::showBubble, kTutorId, words(43)), op(&Do::saveStep)});
    setDelayTime(kPause);
}

void TutorialManager::createPhase8() {
    const engine::Ref<CarMapObject> car = tutorialCar_.get();
    if (!car) return postponeLesson();
    prepare();
    isHelpPending_ = true;
    car->changeObjectPosition(kCarsFirstCell);
    car->playAnimation("empty");

    beginLists(Car);
    addStep({op(&Do::moveMapToCell, kCarsFirstCell)});
    addStep({op(&Do::showCar)});
    // The car has stopped at the left edge of the map.
    addStep({op(&Do::showBubbleOnTheRight, kTutorId, words(26)), op(&Do::saveStep)});
    setDelayTime(kPause);
}

void TutorialManager::createPhase10() {
    prepare();
    beginLists(Visit);
    addStep({op(&Do::showBubble, kTutorId, words(27))});
    addStep({op(&Do::lockInterface, MainMapInterface::AllButtons, true),
             op(&Do::selectBtn, MainMapInterface::FriendsButton, true, false)});
    // The friend's farm starts the next phase when it has loaded.
    addStep({op(&Do::waitStep)});
    setDelayTime(kPause);
}

void TutorialManager::createPhase11() {
    if (UserController::instance()->getIsUserFarm()) return skipLesson(); // he is home again
    const RecordPtr market = lastObjectOf(kMarketArtikul);
    const Point cell = market ? market->getPosition() : Point();
    prepare();
    beginLists(FriendsMarket);
    addStep({op(&Do::showBubble, kTutorId, words(28))});
    addStep({op(&Do::showArrow, cell), op(&Do::moveMapToCell, cell)});
    addStep({op(&Do::lockMapClick, true), op(&Do::lockObject, market ? market->objectId : 0, false)});
    addStep({op(&Do::lockMapClick, true), op(&Do::hideArrow), op(&Do::prepareMarket)});
    addStep({op(&Do::showBubble, kTutorId, words(29))});
    addStep({op(&Do::selectBtn, MainMapInterface::GoHomeButton, true, true), op(&Do::saveStep)});
    if (!market) currentStep_ = kWayHomeStep;
    setDelayTime(kPause);
}

void TutorialManager::createPhase12() { createBubblePhase(BackHome, 30); }

void TutorialManager::createPhase14() {
    isNewLandPending_ = true;
    createBubblePhase(SixthLevel, 31);
}

void TutorialManager::createPhase16() {
    prepare();
    beginLists(Courier);
    addStep({op(&Do::showBubble, kCourierId, words(32))});
    addStep({op(&Do::clickOnCourier), op(&Do::saveStep), op(&Do::showNextStep)});
    setDelayTime(kPause);
}

void TutorialManager::createPhase18() {
    UserController& user = *UserController::instance();
    const RecordPtr station =
        user.getMapObjectDataForObjectId(MapController::instance()->getStationObjectId());
    if (!station) return postponeLesson();
    // Two levels at once leave the lesson for the next start, and the player may have been quicker.
    const TrainData& train = user.getTrainData();
    if (train.buildingTime != 0 || train.arriving != 0) return skipLesson();
    const Point cell = station->getPosition() + Point{1, -5};
    prepare();
    beginLists(Station);
    addStep({op(&Do::showBubble, kTutorId, words(33))});
    addStep({op(&Do::showArrow, cell), op(&Do::moveMapToCell, cell)});
    addStep({op(&Do::lockMapClick, true), op(&Do::lockObject, station->objectId, false)});
    addStep({op(&Do::lockMapClick, true), op(&Do::hideArrow), op(&Do::saveStep), op(&Do::showNextStep)});
    setDelayTime(kPause);
}
