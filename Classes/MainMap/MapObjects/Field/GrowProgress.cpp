/*
 * Shows the time that an object's work still takes and sells its immediate end. showForMapObject
 * gathers title, times and price through workOf, puts the popup into the scene and starts a timer,
 * which refreshes the bar each second and hides the popup when the time is up. A touch on the
 * button ends in onSpeedUpClick, which chooses the kind of work in the same order as workOf, tries
 * to finish it and shows what was paid. hide ends the timer, unlocks the interface and gives up
 * the instance.
 */
#include "Classes/MainMap/MapObjects/Field/GrowProgress.h"

#include "Classes/Bank/ConfirmGoToBank.h"
#include "Classes/BaseGameNode/BaseGameNode.h"
#include "Classes/FarmWindow/FarmWindow.h"
#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/GameData/DataHolder.h"
#include "Classes/GameData/MapObjectData.h"
#include "Classes/GameData/RecipeData.h"
#include "Classes/GameLogic/GameLogic.h"
#include "Classes/MainMap/DropController/DropController.h"
#include "Classes/MainMap/MainMap.h"
#include "Classes/MainMap/MainMapInterface.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/MainMap/MapObjects/Field/FreePlace.h"
#include "Classes/MainMap/MapObjects/Field/SowingFan/SowingFan.h"
#include "Classes/MainMap/MapObjects/ManufactureMapObject.h"
#include "Classes/MainMap/MapObjects/ProductiveMapObject.h"
#include "Classes/Minigames/Mine/MineMapObject.h"
#include "Classes/Minigames/Mine/MinigameMineDescription.h"
#include "Classes/Minigames/MinigameManager.h"
#include "Classes/Tutorial/TutorialBubble.h"
#include "Classes/Tutorial/TutorialMan.h"
#include "Classes/UserController/ServerTime.h"
#include "Classes/UserController/UserController.h"
#include "Classes/Utils/Utils.h"
#include "EngineExtensions/GameButtons/UnreadPrices.h"
#include "EngineExtensions/Layout/Cropping.h"
#include "EngineExtensions/ProgressBar/ProgressBar.h"
#include "NQ/ErrorReport.h"
#include "engine/input/TouchDispatcher.h"

#include <algorithm>

using engine::Point;
using engine::Size;

namespace {
// What the popup tells of. Without a finish time there is nothing to tell.
struct Work {
    std::string title;
    int totalTime = 0; // 0 where only its end is known
    int finishTime = 0;
    Money price{0, Money::Brilliants};
};
}

static float margin() { return byDevice(8); }

// The tutor and his bubble are none: he may be asking for a speed-up.
static bool isDialogOpen() {
    const auto* const top = dynamic_cast<FarmWindow*>(WindowManager::instance()->lastStackWindow());
    return top && !dynamic_cast<const TutorialMan*>(top) && !dynamic_cast<const TutorialBubble*>(top);
}

static bool isUnderConstruction(const MapObjectDataBase& record) {
    return record.getFinishBuildingTime() > 0;
}

// The slot must hold a product with a known recipe: neither pointer is checked here.
static const Recipe& recipeIn(const MapObjectDataBase& record, int slot) {
    return *RecipeData::instance()->getRecipeForId(record.getProductAtSlot(slot)->recipeId);
}

static std::vector<int> slotsAtWork(const MapObjectDataBase& record) {
    std::vector<int> slots;
    // Slots count from 1. What is already ready is left out, so that it isn't paid for.
    for (int slot = 1; slot <= record.getSlotsCount(); ++slot)
        if (!record.isSlotEmpty(slot) && !record.isSlotReady(slot)) slots.push_back(slot);
    return slots;
}

static Money priceOf(const MapObjectDataBase& record, const std::vector<int>& slots) {
    Money price(0, Money::Brilliants);
    for (const int slot : slots) price.add({recipeIn(record, slot).getHarvestPrice(), Money::Brilliants});
    return price;
}

// How long the repair takes in all isn't known here, so the total stays 0 and the bar starts empty
// at each showing.
static Work stationRepair() {
    const int price = settingIn(&DataHolder::trainSettings, "repairSpeedUpPrice");
    return {phrase("train_station"),
            0,
            UserController::instance()->getTrainData().buildingTime,
            {price, Money::Brilliants}};
}

static Work mineConstruction() {
    const auto* const mine = MinigameManager::instance()->getMinigameDescription<MinigameMineDescription>();
    // An empty Work has the finish time 0, so the first updateTime closes the popup again.
    if (!mine) return {};
    return {phrase("mine_build"), 0, mine->getBuildFinishTime(), mine->getSpeedUpPrice()};
}

static Work construction(const MapObjectDataBase& record) {
    const NQ::NQAmfCpp* const artikul = record.getArtikulData();
    if (!artikul) return {};
    Work work{record.getTitle(), artikul->at("buildingTime").intValue(), record.getFinishBuildingTime()};
    // The price comes from the building on the map. If it isn't there, the price stays 0.
    if (const auto* const building =
            MapController::instance()->getObject<ManufactureMapObject>(record.objectId))
        work.price = building->getSpeedupPrice();
    return work;
}

static Work production(const MapObjectDataBase& record, int slot) {
    // Has to come before recipeIn, which would dereference a missing product.
    if (!record.getProductAtSlot(slot) || record.isSlotEmpty(slot)) {
        reportError("recipeData == NULL");
        return {};
    }
    const Recipe& recipe = recipeIn(record, slot);
    const std::string& kind = record.typeChoice;
    const bool showsOwnName = kind == "tree" || kind == "manufacture" || kind == "fabric";
    Work work{showsOwnName ? record.getTitle() : recipe.getTitle(),
              recipe.getHarvestTime(),
              record.getProductAtSlot(slot)->hTime,
              {recipe.getHarvestPrice(), Money::Brilliants}};
    if (kind != "yard") return work;

    // All of its animals at once.
    const std::vector<int> animals = slotsAtWork(record);
    // The yard is done when its last animal is: ends at 1000 and 1300 give 1300. The price is the
    // sum over the same slots that speedUpSlots will finish.
    for (const int animal : animals)
        work.finishTime = std::max(work.finishTime, record.getProductAtSlot(animal)->hTime);
    work.price = priceOf(record, animals);
    return work;
}

static Work workOf(const MapObjectDataBase& record, int slot) {
    // These two numbers must be sorted out first, as they are no slots that could be looked up in
    // the record.
    if (slot == GrowProgress::kTrainStationSlot) return stationRepair();
    if (slot == GrowProgress::kMineSlot) return mineConstruction();
    return isUnderConstruction(record) ? construction(record) : production(record, slot);
}

static void speedUpMine(const Money& price) {
    // Doesn't ask whether there is enough money: the caller has to check that before.
    UserController::instance()->takeMoney(price);
    MinigameManager::instance()->sendSpeedUpBuild(MinigameMineDescription::getMinigameType());
    if (MineMapObject* const mine = MineMapObject::existing()) mine->speedUp();
}

static bool speedUpConstruction(int objectId) {
    auto* const building = MapController::instance()->getObject<ManufactureMapObject>(objectId);
    return building && building->speedupBuilding();
}

// All or none. Gives what that cost.
static Money speedUpSlots(const MapObjectDataBase& record) {
    const std::vector<int> slots = slotsAtWork(record);
    // The whole sum is checked before the first slot is touched, so a player who can't pay doesn't
    // end up with half a yard finished. The slots are collected anew at the tap, without those
    // that became ready since the popup opened.
    const Money price = priceOf(record, slots);
    if (!ConfirmGoToBank::canPayElseOffer(price)) return {0, Money::Brilliants};
    for (const int slot : slots) {
        if (!GameLogic::instance()->speedupProduction(record.objectId, slot)) continue;
        if (auto* const producer = MapController::instance()->getObject<ProductiveMapObject>(record.objectId))
            producer->speedup(slot);
    }
    return price;
}

GrowProgress::GrowProgress() {
    // The root node keeps it from its showing on.
    autorelease();
    setKeypadEnabled(true);
    Node::setScale(Window::getWindowScale());
    batch_ = addBatch(this, "Interface");
    buttons_ = addTo(this, ButtonsController::create(this, false, 0), at(0, 0).z(10));

    const int fillOffset = static_cast<int>(byDevice(-3, -1, -1));
    bar_ =
        addTo(this, ProgressBar::create(batch_, "growing_bar_shape.png", "xp_bar_bar.png", 0.03f, fillOffset),
              at(0, 0).anchor(0, 1).z(1));
    bar_->setGlass(makePicture(batch_, "level_bar_glass.png"));
    const Size fill = bar_->getBarSprite()->getContentSize();

    const Point corner{byDevice(196), byDevice(-96)};
    speedUpButton_ =
        addTo(buttons_, ScaleButton::create(makePicture(batch_, "button_accelerate.png"), this, {}),
              at(corner).anchor(0, 1));
    markAsPriced(speedUpButton_);
    // Reads the button's size and position, so the button must be in place by now.
    addPrice();
    const Point titlePlace{static_cast<float>(-(speedUpButton_->getWidth() / 2)),
                           corner.y - 0.2f * static_cast<float>(speedUpButton_->getHeight())};
    titleLabel_ = addLabel(this, "0", Font::Default, at(titlePlace).anchor(0.5f, 0).z(2), fill.width);
    timeLabel_ = addLabel(this, "0", Font::Default,
                          at(-0.15f * fill.width, -3 * fill.height).whole().anchor(0, 0.5f).z(3));
}

void GrowProgress::addPrice() {
    const Size button = speedUpButton_->getContentSize();
    // The button is anchored at its upper left corner, so this is the middle of its right edge.
    const Point right = speedUpButton_->getPosition() + Point{button.width, -button.height / 2};
    pricePlate_ =
        addPicture(batch_, "money_shape.png", at(right.x - margin(), right.y).anchor(0, 0.5f).z(-9));
    pricePlate_->setFlipX(true);
    // This place is provisional: setSpeedupCost moves the picture behind the number.
    brilliant_ = addPicture(batch_, "brill.png", at(right).anchor(0, 0.5f));
    priceLabel_ = addLabel(this, "0", Font::Default, at(right.x + 2 * margin(), right.y).anchor(0, 0.5f));
}

void GrowProgress::setTitle(const std::string& text) { titleLabel_->setString(centered(text)); }

// Changes more than the label: price_ is also what the mine is charged and what is shown as paid.
void GrowProgress::setSpeedupCost(int price) {
    price_.setCount(price);
    priceLabel_->setString(std::to_string(price));
    const float labelWidth = priceLabel_->getContentSize().width;
    brilliant_->setPosition(priceLabel_->getPosition() + Point{labelWidth + margin(), 0});
    // The plate begins one margin before the button's edge and the label two after it. That makes
    // 3 margins, the label, 1 margin, the picture and 1 more at the end: 5 in all.
    cropToWidth(pricePlate_, 5 * margin() + labelWidth + brilliant_->getContentSize().width);
}

void GrowProgress::showForMapObject(int objectId, int slot) {
    const auto record = UserController::instance()->getMapObjectDataForObjectId(objectId);
    // The station and the mine need a record too, although workOf reads nothing from it for them.
    if (!record) return reportError("no data for id " + std::to_string(objectId));
    const Work work = workOf(*record, slot);
    objectId_ = objectId;
    slot_ = slot;
    finishTime_ = work.finishTime;
    // A further copy of a building takes longer than the catalogue says.
    totalTime_ = std::max(work.totalTime, finishTime_ - serverTime());
    price_ = work.price;
    setTitle(work.title);
    setSpeedupCost(price_.getCount());

    // The popup may be open for another object already. Then it stays in the scene and only its
    // contents change.
    if (!getParent()) BaseGameNode::instance()->addChild(this, 100);
    isHidden_ = false;
    // Without this, a second showing would leave the timer of the first one running beside its
    // own.
    cancelCalls(this);
    callEvery(1, this, &GrowProgress::updateTime);
    callLater(0.1f, this, &GrowProgress::changeTouchPriority);
    updateTime();
    // If the work is already over, updateTime has just hidden the popup, and there is nothing left
    // to place.
    if (!isHidden_) placeOverObject();
}

void GrowProgress::placeOverObject() {
    // The frame is in the scene. The fan gets its edges in the popup's own coordinates, widened by
    // a margin on each side, so where the popup stood before doesn't matter.
    const engine::Rect frame = frameOf(*this);
    const Point low = toLocal(frame.origin);
    const Point high = toLocal({frame.maxX(), frame.maxY()});
    std::vector<float> xs{low.x - margin(), high.x + margin()};
    std::vector<float> ys{low.y - margin(), high.y + margin()};
    setPosition(SowingFan::instance()->correctFanAndMapPos(xs, ys, true, true));
}

void GrowProgress::updateTime() {
    if (isHidden_) return;
    const int timeLeft = secondsUntil(finishTime_);
    if (timeLeft <= 0) return hide();
    // With 600 seconds in the catalogue but 900 left at the opening, the total is 900, and after
    // 300 seconds the bar stands at a third. The total is at least the time left at the opening,
    // so it isn't 0 here.
    bar_->setValue(static_cast<float>(totalTime_ - timeLeft) / static_cast<float>(totalTime_));
    timeLabel_->setString(centered(Utils::getTimeStr(timeLeft, false)));
}

void GrowProgress::hide() {
    // Only the first call after a showing goes on. The flag starts as true, so a popup that was
    // not shown yet ignores this too.
    if (std::exchange(isHidden_, true)) return;
    cancelCalls(this);
    // The time can run out while a finger is on the button. The interface must not stay locked
    // then.
    lockInterface(false);
    // Its own handlers close it too, and go on.
    retain();
    autorelease();
    resetInstance();
    removeFromParent();
}

bool GrowProgress::onBackKey() {
    hide();
    // The fan that opened with it, or a dialog above it, is also to close.
    return !SowingFan::existing() && !isDialogOpen();
}

void GrowProgress::changeTouchPriority() { engine::TouchDispatcher::instance().setPriority(this, -1000); }

// --- Touches ---

void GrowProgress::lockInterface(bool lock) {
    if (MainMapInterface* const hud = MainMapInterface::existing()) hud->setLockMapInteface(this, lock);
}

void GrowProgress::touchesBegan(const engine::TouchSet& touches) {
    const Point point = touches.first()->getLocation();
    // A finger that is meant for a dialog above the button must not spend brilliants.
    if (isDialogOpen() || !speedUpButton_->covers(point)) return hide();
    // The interface, which would say so at the beginning of a touch, is about to be locked.
    ButtonsController::setAlreadyReacted(false);
    lockInterface(true);
    buttons_->castTouchedButton(point);
}

void GrowProgress::touchesMoved(const engine::TouchSet& touches) {
    buttons_->castTouchedButton(touches.first()->getLocation());
}

void GrowProgress::touchesEnded(const engine::TouchSet& touches) {
    lockInterface(false);
    // The purchase waits for the end of the touch, and is made only if buttons_ reports a pressed
    // button there.
    if (buttons_->castPressedButton(touches.first()->getLocation())) onSpeedUpClick();
}

void GrowProgress::touchesCancelled(const engine::TouchSet& touches) {
    lockInterface(false);
    // Lets go of the button. The result isn't used, so a cancelled touch buys nothing.
    buttons_->castPressedButton(touches.first()->getLocation());
}

void GrowProgress::handleTouch(engine::Touch* touch) {
    engine::TouchSet touches;
    touches.add(touch);
    // This may hide the popup. touchesEnded still runs on it then, which works because hide puts
    // off its release.
    touchesBegan(touches);
    touchesEnded(touches);
}

void GrowProgress::onSpeedUpClick() {
    const Size button = speedUpButton_->getContentSize();
    // Worked out while the button is still in the scene, for the animation below. From its upper
    // left corner, half its size leads to the middle.
    const Point middle = MainMap::instance()->getScreenCoordsOfNodeInWindow(speedUpButton_) +
                         Point{button.width / 2, -button.height / 2};
    const auto record = UserController::instance()->getMapObjectDataForObjectId(objectId_);
    Money paid(0, Money::Brilliants);
    // Must keep the order of workOf, so that what is finished is what was shown. paid stays 0
    // where nothing was finished, and then no cost is animated.
    if (slot_ == kTrainStationSlot) {
        if (GameLogic::instance()->repairTrainStationSpeedup()) paid = price_;
    } else if (slot_ == kMineSlot) {
        // The one way out that leaves the popup open. Nothing has been taken yet.
        if (!ConfirmGoToBank::canPayElseOffer(price_)) return;
        speedUpMine(price_);
        paid = price_;
    } else if (record && isUnderConstruction(*record)) {
        if (speedUpConstruction(objectId_)) paid = price_;
    } else if (record) {
        paid = speedUpSlots(*record);
    }
    if (paid.getCount() != 0) DropController::instance()->displayCostAnimationMoney(paid, middle, nullptr);
    hide();
}
