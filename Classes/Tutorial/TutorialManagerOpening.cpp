#include "Classes/MainMap/MainMapModel.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/MainMap/MapObjects/HouseMapObject.h"
#include "Classes/Tutorial/Scripting.h"

// A new player's first minutes: beds, hens, the mill, moving and clearing.

using engine::Point;
using namespace lesson;

static constexpr int kAnimalsTab = 1;
static constexpr int kFactoriesTab = 2;
static constexpr int kShopButton = MainMapInterface::ShopButton;
static constexpr Point kRoomForMill{42, 38};
static constexpr int kStumpArtikul = 197;
static constexpr Point kStumpCell{44, 17};

void TutorialManager::createPhase1() {
    tutorialFields_.clear();
    fieldsCell_ = {};
    for (const auto& [id, record] : *UserController::instance()->getMapObjects()) {
        if (record->getArtikulId() != getFieldArtikulId()) continue;
        tutorialFields_.push_back(record);
        if (fieldsCell_.y == 0 || fieldsCell_.y < record->getPosition().y)
            fieldsCell_ = record->getPosition();
    }
    prepare();
    moveMapToCell(fieldsCell_ + Point{-5, 0});
    showSpeaker(fieldsCell_ + Point{-5, -2});

    beginLists(Beds);
    addStep({op(&Do::showBubble, kTutorId, words(1))});
    addStep({op(&Do::showDemoWindow, DemoHarvest, kTutorId, words(2)), op(&Do::saveStep)});
    addStep({op(&Do::unlockFields), op(&Do::setSowingTool, ToolHarvest),
             op(&Do::showSpeakerText, words(6), TouchHarvest, words(2), DemoHarvest),
             op(&Do::showArrowAtPlantedField)});
    addStep({op(&Do::saveStep), op(&Do::lockMapClick, true), op(&Do::setSowingTool, NoTool),
             op(&Do::hideSpeakerText), op(&Do::showBubble, kTutorId, words(5))});
    // 4
    addStep({op(&Do::showDemoWindow, DemoSowing, kTutorId, words(4)), op(&Do::saveStep)});
    addStep({op(&Do::unlockFields), op(&Do::setSowingTool, ToolSow),
             op(&Do::showSpeakerText, words(7), TouchSow, words(4), DemoSowing),
             op(&Do::showArrowAtEmptyField)});
    addStep({op(&Do::lockMapClick, true), op(&Do::setSowingTool, NoTool), op(&Do::hideSpeakerText),
             op(&Do::saveStep), op(&Do::checkSecondLevel)});
    addStep({op(&Do::showBubble, kTutorId, words(8)), op(&Do::saveStep)});
}

// Three steps: the request, the way to the shop, the choice in it. A shop that has come back by itself needs
// the request beside it.
void TutorialManager::addAnimalPurchase(int request) {
    const bool isFirst = request == 9;
    addStep({op(&Do::hideArrow),
             op(&Do::showSpeakerText, words(request), TouchIgnored, moreWords(1), DemoNone),
             op(&Do::showNextStep)});
    addStep({op(&Do::setActiveShopTab, kAnimalsTab), op(&Do::selectBtn, kShopButton, true, true),
             op(&Do::setBuyArtikulId, yardAnimalArtikulId_)});
    addStep({op(&Do::selectBtn, kShopButton, false, true),
             op(&Do::selectShopItem, yardAnimalArtikulId_, true), op(&Do::showArrow, targetCell_),
             isFirst ? op(&Do::hideSpeakerText)
                     : op(&Do::showSpeakerText, words(request), TouchIgnored, moreWords(1), DemoNone)});
}

void TutorialManager::createPhase2() {
    targetObject_ = lastObjectOf(getYardArtikulId());
    if (!targetObject_) return skipLesson();
    const int yardId = targetObject_->objectId;
    targetCell_ = targetObject_->getPosition() + Point{2, -2};
    if (const NQ::NQAmfCpp* const artikul = targetObject_->getArtikulData())
        yardAnimalArtikulId_ = artikul->at("typeInfo").at("animals")[0].intValue();
    prepare();
    // Where the open shop covers neither the tutor nor his words.
    moveMapToCell(targetCell_ + Point{-6, 0});
    showSpeaker(targetCell_ + Point{2, 5});

    beginLists(Yard);
    addStep({op(&Do::checkChickenCount, 1, 4)});
    addAnimalPurchase(9);
    // The shop comes back by itself, so the next count and request are passed over.
    addStep({op(&Do::saveStep), op(&Do::seekStep, 2)});
    // 13
    addStep({op(&Do::checkChickenCount, 2, 4)});
    addAnimalPurchase(10);
    addStep({op(&Do::saveStep), op(&Do::seekStep, 2)});
    // 18
    addStep({op(&Do::checkChickenCount, 3, 5)});
    addAnimalPurchase(10);
    addStep({op(&Do::hideSpeakerText), op(&Do::showDemoWindow, DemoFeeding, kTutorId, words(11)),
             op(&Do::saveStep)});
    // 23
    addStep({op(&Do::checkChickenFeed)});
    addStep({op(&Do::showSpeakerText, words(12), TouchFeed, words(11), DemoFeeding),
             op(&Do::showArrow, targetCell_), op(&Do::lockMapClick, true), op(&Do::lockObject, yardId, false),
             op(&Do::setSowingTool, ToolSow)});
    addStep({op(&Do::saveStep), op(&Do::setSowingTool, NoTool), op(&Do::showNextStep)});
    // 26 to 28 repeat until no hen is laying.
    addStep({op(&Do::checkChickenReady)});
    addStep({op(&Do::hideArrow), op(&Do::showSpeakerText, words(13), TouchWait, moreWords(2), DemoNone),
             op(&Do::showArrow, targetCell_), op(&Do::lockMapClick, true), op(&Do::lockObject, yardId, false),
             op(&Do::setSowingTool, ToolSpeedup), op(&Do::waitChicken)});
    addStep({op(&Do::seekStep, -3)});
    addStep({op(&Do::setSowingTool, NoTool), op(&Do::saveStep), op(&Do::showNextStep)});
    // 30
    addStep({op(&Do::hideArrow), op(&Do::lockMapClick, true), op(&Do::hideSpeakerText),
             op(&Do::showBubble, kTutorId, words(14)), op(&Do::saveStep)});
    addStep({op(&Do::showArrow, targetCell_),
             op(&Do::showSpeakerText, words(15), TouchCollect, moreWords(3), DemoNone),
             op(&Do::lockMapClick, true), op(&Do::lockObject, yardId, false),
             op(&Do::setSowingTool, ToolHarvest)});
    addStep({op(&Do::setSowingTool, NoTool), op(&Do::saveStep), op(&Do::showNextStep)});
    addStep({op(&Do::lockMapClick, true), op(&Do::hideArrow), op(&Do::hideSpeakerText),
             op(&Do::showBubble, kTutorId, words(16)), op(&Do::saveStep)});
}

void TutorialManager::createPhase3() {
    targetObject_ = lastObjectOf(kMillArtikul);
    targetCell_ = targetObject_ ? targetObject_->getPosition() : kRoomForMill;
    prepare();
    moveMapToCell(targetCell_ + Point{-5, 0});
    showSpeaker(targetCell_ + Point{-4, -3});

    beginLists(Mill);
    addStep({op(&Do::hideArrow), op(&Do::showSpeakerText, words(17), TouchIgnored, moreWords(4), DemoNone),
             op(&Do::showNextStep)});
    addStep({op(&Do::setActiveShopTab, kFactoriesTab), op(&Do::selectBtn, kShopButton, true, true),
             op(&Do::setBuyArtikulId, kMillArtikul)});
    addStep({op(&Do::selectBtn, kShopButton, false, true), op(&Do::selectShopItem, kMillArtikul, true),
             op(&Do::hideSpeakerText)});
    addStep({op(&Do::saveStep), op(&Do::showNextStep)});
    // 38
    addStep({op(&Do::lockMapClick, true), op(&Do::unlockMill),
             op(&Do::showSpeakerText, words(22), TouchIgnored, moreWords(5), DemoNone),
             op(&Do::checkMillComplete)});
    addStep({op(&Do::lockMapClick, true), op(&Do::unlockMill), op(&Do::showArrowAtMill),
             op(&Do::showSpeakerText, words(18), TouchIgnored, moreWords(6), DemoNone)});
    addStep({op(&Do::hideSpeakerText), op(&Do::hideArrow), op(&Do::showBubble, kTutorId, words(19)),
             op(&Do::saveStep)});
    // 41
    addStep({op(&Do::lockMapClick, true), op(&Do::unlockMill), op(&Do::showArrowAtMill),
             op(&Do::showSpeakerText, words(20), TouchProduce, moreWords(7), DemoNone)});
    addStep({op(&Do::hideSpeakerText), op(&Do::hideArrow), op(&Do::lockMapClick, true), op(&Do::saveStep),
             op(&Do::showNextStep)});
}

void TutorialManager::createMovePhase() {
    const HouseMapObject* const house = MapController::instance()->getHouse();
    if (!house || !house->getObjectData()) return postponeLesson();
    prepare();
    targetObject_ = house->getObjectData();
    targetCell_ = targetObject_->getPosition();

    beginLists(Move);
    addStep({op(&Do::showDemoWindow, DemoMoving, kTutorId, words(37))});
    addStep({op(&Do::moveMapToCell, targetCell_ + Point{-7, 0})});
    addStep({op(&Do::lockMapClick, true), op(&Do::showArrow, targetCell_),
             op(&Do::lockObject, targetObject_->objectId, false), op(&Do::lockMoveObject, false),
             op(&Do::showSpeaker, targetCell_ + Point{-8, -10}),
             op(&Do::showSpeakerText, words(38), TouchMove, words(37), DemoMoving)});
    addStep({op(&Do::lockMapClick, true), op(&Do::hideArrow), op(&Do::hideSpeakerText), op(&Do::saveStep),
             op(&Do::showNextStep)});
    setDelayTime(kPause);
}

void TutorialManager::createDestroyPhase() {
    targetCell_ = kStumpCell;
    const BaseMapObject* const object =
        MainMapModel::instance()
            ->getPlaceholderAtPos(static_cast<int>(kStumpCell.x), static_cast<int>(kStumpCell.y))
            ->getPlaceholderOwner();
    const RecordPtr stump = object ? object->getObjectData() : nullptr;
    if (!stump || stump->getArtikulId() != kStumpArtikul) return skipLesson();
    prepare();
    targetObject_ = stump;

    beginLists(Destroy);
    addStep({op(&Do::showBubble, kTutorId, words(25))});
    addStep({op(&Do::moveMapToCell, Point{42, 21})});
    addStep({op(&Do::lockMapClick, true), op(&Do::showArrow, kStumpCell),
             op(&Do::lockObject, stump->objectId, false), op(&Do::showSpeaker, Point{46, 20}),
             op(&Do::showSpeakerText, words(36), TouchClear, moreWords(8), DemoNone),
             op(&Do::setSowingTool, ToolDestroy)});
    addStep({op(&Do::lockMapClick, true), op(&Do::setSowingTool, NoTool), op(&Do::hideArrow),
             op(&Do::hideSpeaker), op(&Do::saveStep), op(&Do::showNextStep)});
    setDelayTime(kPause);
}
