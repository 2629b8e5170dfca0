#include "Classes/ConfirmClosingGame/ConfirmClosingGame.h"
#include "Classes/Dialog/Dialog.h"
#include "Classes/GameData/DataHolder.h"
#include "Classes/GameData/MapObjectData.h"
#include "Classes/LevelUp/LevelUp.h"
#include "Classes/MainMap/MainMap.h"
#include "Classes/MainMap/MainMapInterface.h"
#include "Classes/MainMap/MainMapModel.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/MainMap/MapObjects/CarMapObject.h"
#include "Classes/MainMap/MapObjects/CourierMapObject.h"
#include "Classes/MainMap/MapObjects/ExpansionMapObject.h"
#include "Classes/MainMap/MapObjects/Field/SowingFan/SowingFan.h"
#include "Classes/MainMap/Rain/Rain.h"
#include "Classes/Market/Market.h"
#include "Classes/Settings/FarmNameDialog.h"
#include "Classes/Shop/Shop.h"
#include "Classes/Tutorial/Lessons.h"
#include "Classes/Tutorial/TutorialArrow.h"
#include "Classes/Tutorial/TutorialBubble.h"
#include "Classes/Tutorial/TutorialDemoWindow.h"
#include "Classes/Tutorial/TutorialMan.h"
#include "Classes/Tutorial/TutorialManager.h"
#include "Classes/UserController/ServerTime.h"
#include "Classes/UserController/User.h"
#include "EngineExtensions/CallerManager/DeferredCalls.h"
#include "EngineExtensions/GameButtons/ScaleButton.h"
#include "NQ/ErrorReport.h"
#include "NQ/FormatString.h"
#include "NQ/NQDefine.h"
#include "engine/action/Composition.h"
#include "engine/action/Ease.h"
#include "engine/action/Tint.h"

#include <algorithm>
#include <cmath>

// What the steps are made of.

using engine::Point;

static constexpr float kMapSpeed = 500; // points a second
static constexpr int kBlinkTag = 753;
static constexpr engine::Color kWhite{255, 255, 255};
static constexpr engine::Color kDimmed{150, 150, 150};

// --- Locks ---

void TutorialManager::lockMapScroll(bool lock) { MainMap::instance()->setLockMapScrolling(this, lock); }

void TutorialManager::lockMapClick(bool lock) {
    lockObject(0, lock);
    lockMoveObject(lock);
}

void TutorialManager::lockInterface(int tag, bool lock) {
    if (MainMapInterface* const hud = MainMapInterface::existing()) hud->enableIterfaceButton(tag, !lock);
}

void TutorialManager::lockObject(int objectId, bool lock) {
    MainMap::instance()->enableMapObject(objectId, !lock);
}

void TutorialManager::lockMoveObject(bool lock) { MainMap::instance()->setIsMoveObjectAllowed(!lock); }

void TutorialManager::unlockFields() {
    for (const RecordPtr& bed : tutorialFields_) lockObject(bed->objectId, false);
}

void TutorialManager::unlockMill() {
    if (targetObject_) lockObject(targetObject_->objectId, false);
}

void TutorialManager::setSowingTool(int tool) { SowingFan::uniqueTool = static_cast<FanTool>(tool); }

// --- The map ---

static void glideTo(Point cell, const BoundCallPtr& whenThere) {
    MainMap& map = *MainMap::instance();
    const Point place = map.toWorld(MainMapModel::positionOf(cell));
    const Point way = (NQDefine::getScreenCenter() - place) / map.getMapScale();
    map.moveMapToDistance(way, std::hypot(way.x, way.y) / kMapSpeed, whenThere, true);
}

void TutorialManager::moveMapToCell(Point cell) {
    const int x = static_cast<int>(cell.x);
    const int y = static_cast<int>(cell.y);
    if (!MainMapModel::instance()->getPlaceholderAtPos(x, y))
        return reportError(formatString("Can't get placeholder at pos %d %d", x, y));
    isMovingMap_ = true;
    glideTo(cell, op(&TutorialManager::onMapMoveComplete));
}

void TutorialManager::onMapMoveComplete() {
    if (std::exchange(isMovingMap_, false)) showNextStep();
}

// The player is free to look elsewhere.
void TutorialManager::showNewLand() {
    for (const auto& [id, record] : *user().getMapObjects()) {
        const auto* const land = MapController::instance()->getObject<ExpansionMapObject>(id);
        if (!land || !land->isForSale()) continue;
        const Point cell = land->getMiddleCell();
        showArrow(cell);
        // Trees grow there.
        CellPlaceholder* const sky = MainMap::instance()->getRainHolder();
        arrow_.get()->setPosition(MainMapModel::positionOf(cell) - sky->getPosition());
        sky->addChild(arrow_.get());
        return glideTo(cell, {});
    }
}

// --- Words ---

void TutorialManager::showSpeaker(Point cell) {
    // The back key may have asked between two steps, and the tutor's words would lie above the question.
    if (ConfirmClosingGame* const question = ConfirmClosingGame::existing()) question->safeRemove();
    if (speaker_) return speaker_.get()->moveMan(cell);
    const DataHolder& data = *DataHolder::instance();
    const NQ::NQAmfCpp* const artikul =
        data.getArtikulById(data.getGuestById(lesson::kTutorId)->at("artikulId").intValue());
    if (!artikul) return;
    const std::string animation = data.getGraphicNameById(artikul->at("model").intValue());
    speaker_ = TutorialMan::create(animation.c_str(), cell, lesson::kTutorId);
}

void TutorialManager::showSpeakerText(const std::string& text, int touchKind, const std::string& moreText,
                                      DemoMode mode) {
    if (speaker_) speaker_.get()->setWords(text, touchKind, moreText, mode);
}

void TutorialManager::hideSpeakerText() {
    if (speaker_) speaker_.get()->hideWords();
}

void TutorialManager::hideSpeaker() {
    hideSpeakerText();
    if (TutorialMan* const speaker = std::exchange(speaker_, {}).get()) speaker->clcClose(this);
}

void TutorialManager::showBubble(int guestId, const std::string& text) {
    TutorialBubble::show(guestId, text, true);
    awaitsBubble_ = true;
}

void TutorialManager::showBubbleOnTheRight(int guestId, const std::string& text) {
    TutorialBubble::show(guestId, text, true, TutorialBubble::Right);
    awaitsBubble_ = true;
}

void TutorialManager::showDemoWindow(DemoMode mode, int guestId, const std::string& text) {
    TutorialDemoWindow::show(mode, guestId, text, true);
}

// --- The arrow ---

bool TutorialManager::isPointing() { return existing() && existing()->arrow_; }

TutorialArrow& TutorialManager::replaceArrow() {
    hideArrow();
    arrow_ = TutorialArrow::create();
    return *arrow_.get();
}

void TutorialManager::showArrow(Point cell) { replaceArrow().showAtCell(cell); }

void TutorialManager::showButtonArrow(AButton* button, bool fromRight) {
    replaceArrow().showAtButton(button, fromRight);
}

void TutorialManager::hideArrow() {
    for (engine::WeakRef<TutorialArrow>* const shown : {&arrow_, &goalArrow_})
        if (TutorialArrow* const arrow = std::exchange(*shown, {}).get()) arrow->hide();
}

void TutorialManager::showArrowAtField(bool empty) {
    Point pick;
    for (const RecordPtr& bed : tutorialFields_) {
        const Point cell = bed->getPosition();
        const bool isFurtherBack = (pick.y == 0 || pick.y <= cell.y) && (pick.x == 0 || pick.x >= cell.x);
        if (bed->isSlotEmpty(1) == empty && isFurtherBack) pick = cell;
    }
    pick == Point() ? showNextStep() : showArrow(pick);
}

void TutorialManager::showArrowAtRain() {
    if (!fakeRain_) return;
    showButtonArrow(fakeRain_.get()->getObjectButton(), true);
    goalArrow_ = TutorialArrow::create();
    goalArrow_.get()->showAtCell(targetCell_);
}

// --- Buttons and windows ---

void TutorialManager::setBlink(Node* node) {
    using namespace engine;
    node->stopActionByTag(kBlinkTag);
    node->runAction(
        RepeatForever::create(Sequence::create({EaseOut::create(TintTo::create(0.5f, kDimmed), 0.5f),
                                                EaseIn::create(TintTo::create(0.5f, kWhite), 0.5f)}))
            ->setTag(kBlinkTag));
}

void TutorialManager::selectBtn(int tag, bool select, bool fromRight) {
    const MainMapInterface* const hud = MainMapInterface::existing();
    auto* const button =
        hud ? dynamic_cast<ScaleButton*>(hud->buttonsController->getButtonByTag(tag)) : nullptr;
    if (!button) return;
    button->setIsEnabled(select);
    if (select) {
        setBlink(button);
        showButtonArrow(button, fromRight);
    } else {
        button->setColor(kWhite);
        button->stopAllActions();
        hideArrow();
    }
}

void TutorialManager::setActiveShopTab(int tab) {
    Shop::activeTab = tab;
    Shop::scrollOffset = Shop::kNoOffset;
}

void TutorialManager::selectShopItem(int artikulId, bool select) {
    Shop* const shop = Shop::existing();
    if (!shop) return;
    shop->lockAllItems(true);
    if (ScaleButton* const button = shop->getShopItemButtonByArtikulId(artikulId)) {
        button->setIsEnabled(select);
        select ? setBlink(button) : button->stopAllActions();
    }
    shop->buttonsController->setButtonEnabled(0, false);
    buyArtikulId_ = artikulId;
}

void TutorialManager::prepareMarket() {
    const Market* const market = Market::existing();
    if (!market) return;
    market->buttonsController->setButtonEnabled(0, false);
    market->buttonsController->setButtonEnabled(Market::CloseTag, true);
}

void TutorialManager::clickOnCourier() {
    if (CourierMapObject* const courier = MapController::instance()->getCourier()) courier->onClick(nullptr);
}

void TutorialManager::showRenameWindow() { renameWindow_ = FarmNameDialog::show(); }

void TutorialManager::showGuestDialogWindow() {
    const GuestOrderData* last = nullptr;
    for (const auto& [slotId, order] : user().getGuestsData()) {
        if (order.guestId == lesson::kGuestId) last = &order;
    }
    last ? Dialog::show(last) : showNextStep();
}

// --- Waiting and checking ---

void TutorialManager::setDelayTime(float seconds) {
    callLater(seconds, this, &TutorialManager::showNextStep);
}

void TutorialManager::breakDelay() { cancelCalls(this); }

void TutorialManager::stopWaiting() {
    breakDelay();
    isMovingMap_ = awaitsBubble_ = false;
}

void TutorialManager::seekStep(int steps) {
    currentStep_ += steps;
    showNextStep();
}

// The level-up that the next step waits for may be past.
void TutorialManager::checkSecondLevel() {
    if (user().getLevel() < 2 || LevelUp::isShown() || user().haveLevelupData()) return;
    breakDelay();
    showNextStep();
}

void TutorialManager::checkChickenCount(int minCount, int skip) {
    if (targetObject_) seekStep(targetObject_->getSlotsCount() >= minCount ? skip : 0);
}

void TutorialManager::checkChickenFeed() {
    if (targetObject_) seekStep(targetObject_->getEmptySlotNum() < 1 ? 2 : 0);
}

void TutorialManager::checkChickenReady() {
    if (targetObject_) seekStep(targetObject_->getGrowingSlotNum() < 1 ? 2 : 0);
}

void TutorialManager::waitChicken() {
    if (!targetObject_) return;
    int longest = 0;
    for (const productInfo& product : targetObject_->getProducts()) {
        if (product.recipeId >= 1) longest = std::max(longest, product.hTime - serverTime());
    }
    longest > 0 ? setDelayTime(static_cast<float>(longest)) : showNextStep();
}

void TutorialManager::checkMillComplete() {
    if (!targetObject_) return;
    const int left = secondsUntil(targetObject_->getFinishBuildingTime());
    if (left <= 0) return showNextStep();
    // The server's clock has the last word.
    callLater(static_cast<float>(left), this, &TutorialManager::checkMillComplete);
}

// --- Guest and car ---

void TutorialManager::checkGuestState() {
    const bool isOnHisWay =
        tutorialGuest_ && tutorialGuest_.get()->getCurrentState() != NPCMapObject::Waiting;
    if (!isOnHisWay) tutorialGuest_ = {};
    seekStep(isOnHisWay ? 0 : 1);
}

void TutorialManager::showGuest() {
    NPCMapObject* const guest = std::exchange(tutorialGuest_, {}).get();
    if (!guest) return showNextStep();
    guest->arrive();
    follow(guest);
}

void TutorialManager::showCar() {
    CarMapObject* const car = std::exchange(tutorialCar_, {}).get();
    if (!car) return showNextStep();
    car->arrive();
    follow(car);
}

void TutorialManager::follow(RoamingMapObject* walker) {
    isMovingMap_ = true;
    walker->followObject(op(&TutorialManager::onMapMoveComplete));
}

// Guests and courier that wait on the road for a lesson come without it.
void TutorialManager::sendWalkersOn() {
    NPCMapObject* const guest = std::exchange(tutorialGuest_, {}).get();
    if (guest && guest->getCurrentState() != NPCMapObject::Waiting) guest->arrive();
    CarMapObject* const car = std::exchange(tutorialCar_, {}).get();
    if (car && stepLists_.contains(lesson::Car)) car->arrive();
}
