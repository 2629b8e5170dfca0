/*
 * Flies a bird by moving the object along the ground while its picture is raised by a separate
 * height. showState starts the action for a state; when a move or animation ends, chooseState asks
 * the behavior for the next one. During a move, processObjectMove works out the height from
 * heightBase_ and heightSpeed_, which must be set before the move starts. A landing bird prefers a
 * perch on a decoration, holds it through decoration_ and perch_, and gives it up in leavePerch.
 */
#include "Classes/MainMap/MapObjects/BirdMapObject.h"

#include "Classes/GameData/MapObjectData.h"
#include "Classes/MainMap/CellPlaceholder/CellPlaceholder.h"
#include "Classes/MainMap/MainMap.h"
#include "Classes/MainMap/MapObjects/BirdsController.h"
#include "Classes/MainMap/MapObjects/DecorMapObject.h"
#include "Classes/MainMap/OpenGround.h"
#include "Classes/SkeletAnimation/SkeletAnimation.h"
#include "Classes/Utils/Utils.h"
#include "EngineExtensions/CallerManager/DeferredCalls.h"
#include "NQ/Random.h"

#include <algorithm>
#include <cstdint>

using engine::Point;
using engine::Rect;
using enum BirdState;

static constexpr int kTurnChances[] = {45, 10, 10, 10, 10, 5, 5};
static constexpr float kLowest = 150;
static constexpr float kFirstHeight = 200;
static constexpr float kHighest = 300;
static constexpr float kClimbACell = 4;
static constexpr int kGlideCells = 3;
// How far the shadow reaches below the bird's place.
static constexpr float kShadowDepth = 20;
// How far its feet are below its middle.
static constexpr float kLegs = 9;
static constexpr int kBeforeDecoration = 1;

static std::uint8_t shadowOpacityAt(float height) {
    // The shadow fades with height: 255 on the ground, 151 at 200 and 100 at 300. A height below 0
    // would not fit the byte, which is why processObjectMove stops at 0.
    return static_cast<std::uint8_t>((kHighest - height) / kHighest * 155 + 100);
}

BirdMapObject* BirdMapObject::create(const std::string& name) {
    auto* const bird = createMapObject<BirdMapObject>(name);
    if (bird) bird->createShadow();
    return bird;
}

void BirdMapObject::createShadow() {
    shadow_ = SkeletAnimation::create("fan_bird_shadow");
    if (shadow_) addChild(shadow_, -1);
}

void BirdMapObject::start() {
    if (shadow_) {
        shadow_->setPosition({0, -10});
        shadow_->playAnimation("default", false);
    }
    const auto record = getObjectData();
    if (!record || !record->getArtikulData()) return;
    const NQ::NQAmfCpp& type = record->getArtikulData()->at("typeInfo");
    speed_ = type.at("speed").intValue();
    getAnimation()->setPosition({0, kFirstHeight});
    if (type.at("behavior").toStr() == "bat")
        behavior_ = std::make_unique<BatBehavior>();
    else
        behavior_ = std::make_unique<SparrowBehavior>();
    appear();
}

void BirdMapObject::appear() {
    // Set before comeOut, so that a place check made there applies the rules for a flying bird and
    // not those of an earlier state.
    state_ = Flying;
    if (!comeOut()) return;
    setNeedIgnoreClick(false);
    if (shadow_) shadow_->setVisible(true);
    showState(Flying);
}

// --- Where it is seen ---

float BirdMapObject::getHeight() const { return getAnimation() ? getAnimation()->getPosition().y : 0; }

Rect BirdMapObject::visibleFrame() {
    Rect frame = WildMapObject::visibleFrame();
    frame.origin.y += getHeight();
    return frame;
}

// Down to the ground, so that its shadow is still drawn when the bird is above the screen.
void BirdMapObject::updateSelfRect() {
    WildMapObject::updateSelfRect();
    Rect rect = getSelfRect();
    // The bottom edge goes down by as much as the rectangle grows, so the top edge stays. At
    // height 200 that is 220.
    rect.origin.y -= getHeight() + kShadowDepth;
    rect.size.height += getHeight() + kShadowDepth;
    setSelfRect(rect);
}

// --- States ---

void BirdMapObject::chooseState() {
    if (getObjectData()) showState(behavior_->changeState(state_));
}

void BirdMapObject::showState(BirdState state) {
    // Stored before the action starts, because speed, search distance and the choice of cells all
    // depend on it.
    state_ = state;
    switch (state) {
    case Parked:
        return;
    case Flying:
        return flyOn();
    case Landing:
        return tryMoveToLand();
    case TakingOff:
        return takeoffFromLand();
    case Resting:
        return sitOnLand();
    case Vanishing:
        return showClick1Reaction();
    case Startled:
        return showClick2Reaction();
    case TurningBack:
        heading = -heading;
        return showState(Flying);
    case Posing:
        return showPose();
    }
}

bool BirdMapObject::isLandingOrTakingOff() const { return state_ == Landing || state_ == TakingOff; }

// --- Flying ---

bool BirdMapObject::isPlaceAvailable(Point cell) const {
    return state_ != Landing || isOpenGround(static_cast<int>(cell.x), static_cast<int>(cell.y));
}

bool BirdMapObject::checkPlaceEmpty(Point cell) const {
    const bool isOverTheHill = cell.x < 25 && cell.y > 65;
    return isOnFarm(cell) && !isOverTheHill && WildMapObject::checkPlaceEmpty(cell);
}

int BirdMapObject::getSearchDistance() const { return isLandingOrTakingOff() ? kGlideCells : 1; }

float BirdMapObject::getMoveSpeed() const {
    // The halving is done on whole numbers, so a speed of 5 glides at 2.
    return static_cast<float>(isLandingOrTakingOff() ? speed_ / 2 : state_ == Flying ? speed_ : 1);
}

void BirdMapObject::flyOn() {
    const Leg leg = findNewDestinaton(kTurnChances);
    // With nowhere to fly, the failed move makes the bird vanish and come back later.
    if (leg.destination == kNoCell) return moveComplete(false);
    flyTo(leg.destination, (isRising_ ? kClimbACell : -kClimbACell) * static_cast<float>(leg.lookedAhead));
}

void BirdMapObject::flyTo(Point destination, float climb) {
    heightBase_ = getHeight();
    heightSpeed_ = climb;
    move(destination);
}

bool BirdMapObject::glideToHeight(float height) {
    const auto record = getObjectData();
    const Point place = record ? getRandomNearEmptyPlace(record->getPosition()) : kNoCell;
    if (place == kNoCell) return false;
    // Brings the way back to a single step: a place 3 cells off along x gives a heading of 1.
    heading = (place - record->getPosition()) / kGlideCells;
    isRising_ = height > getHeight();
    flyTo(place, height - getHeight());
    return true;
}

bool BirdMapObject::flyToPerch() {
    DecorMapObject* const decoration = BirdsController::findBirdPlace();
    Node* const perch = decoration ? decoration->getSlotNode() : nullptr;
    if (!perch) return false;
    decoration_ = decoration;
    perch_ = perch;
    BirdsController::instance()->createPair(this, decoration);

    const Point place = MainMap::instance()->toLocal(perch->anchoredToWorld({}));
    const float ground = decoration->getCellPlaceholder()->getPosition().y;
    // Leads to the point on the ground below the perch, at the level of the decoration's cell; the
    // height covers the rest.
    const Point offset = Point{place.x, ground} - getCellPlaceholder()->getPosition() - getPosition();
    heightBase_ = getHeight();
    // The climb that ends with the feet on the perch. With the perch at y 560, the ground at 500
    // and the bird at height 200, it is 560 + 9 - 500 - 200 = -131, which leaves a height of 69.
    heightSpeed_ = place.y + kLegs - ground - heightBase_;
    forgetStep();
    onStepStart(offset);
    moveToPoint(offset, static_cast<float>(speed_));
    return true;
}

void BirdMapObject::onObjectMoveComplete() {
    // The flight to a perch was started with moveToPoint and not as a step between cells, so its
    // end is reported directly.
    perch_ ? moveComplete(true) : WildMapObject::onObjectMoveComplete();
}

void BirdMapObject::leavePerch() {
    if (!perch_) return;
    BirdsController::instance()->breakPair(this);
    // The slot is cleared while perch_ still names it. The decoration may be gone already, as the
    // bird holds it weakly.
    if (DecorMapObject* const decoration = decoration_.get()) decoration->clearSlot(perch_.get());
    decoration_ = nullptr;
    perch_ = nullptr;
    if (shadow_) shadow_->setVisible(true);
}

void BirdMapObject::tryMoveToLand() {
    if (flyToPerch() || glideToHeight(0)) return;
    heading = {};
    showState(Flying);
}

void BirdMapObject::sitOnLand() {
    if (perch_) {
        setZOrder(kBeforeDecoration);
        if (shadow_) shadow_->setVisible(false);
    }
    // Resting can follow itself, so "idle" may be requested twice in a row.
    clearAnimationId();
    playThen("idle", &BirdMapObject::chooseState);
}

void BirdMapObject::takeoffFromLand() {
    // Must come before the glide, or onObjectMoveComplete would take its end for an arrival at the
    // perch.
    leavePerch();
    if (!glideToHeight(kFirstHeight)) moveComplete(false);
}

void BirdMapObject::keepWithinFlyingHeights(float progress) {
    const float height = heightBase_ + heightSpeed_ * progress;
    if (height >= kLowest && height <= kHighest) return;
    isRising_ = height < kLowest;
    // A bird already on its way back into the range is left alone, as after a take-off that found
    // no room to glide.
    if (isRising_ ? heightSpeed_ >= 0 : heightSpeed_ <= 0) return;
    // Mirrors the climb at the limit without a jump. From 298 with a climb of 4, progress 0.75
    // gives 301; base and climb become 302 and -4, and the height 299.
    heightBase_ = 2 * (isRising_ ? kLowest : kHighest) - heightBase_;
    heightSpeed_ = -heightSpeed_;
}

void BirdMapObject::processObjectMove(float progress) {
    if (state_ == Flying) keepWithinFlyingHeights(progress);
    const float height = std::max(heightBase_ + heightSpeed_ * progress, 0.0f);
    getAnimation()->setPosition({0, height});
    // The climb is used up, so a further call at the end of the step does not add it again.
    if (progress >= 1) {
        heightBase_ = height;
        heightSpeed_ = 0;
    }
    if (shadow_) shadow_->setOpacity(shadowOpacityAt(height));
    WildMapObject::processObjectMove(progress);
    updateFrame();
}

void BirdMapObject::moveComplete(bool arrived) {
    WildMapObject::moveComplete(arrived);
    if (arrived) return chooseState();
    // A flying bird that is stuck goes out of sight for a while. One that failed to land or take
    // off flies on instead, rising from where it is.
    heading = {};
    if (state_ == Flying) return click1Callback();
    isRising_ = true;
    showState(Flying);
}

// --- Taps ---

void BirdMapObject::onClick(engine::Touch* touch) {
    // A tap where it vanished would call its return off.
    if (!isClickable_ || !isVisible() || !behavior_) return;
    WildMapObject::onClick(touch);
    const BirdState reaction = behavior_->onClick(state_);
    // Returning before the stop below lets an ignored tap leave the running move or animation
    // alone.
    if (reaction == state_) return;
    // Has to precede showState, which starts new moves and callbacks that would otherwise be
    // stopped as well.
    Utils::stopAllForTraget(this, this);
    showState(reaction);
}

void BirdMapObject::flyOff() {
    // A map that is taken down takes its birds along.
    if (!isInScene()) return leavePerch();
    Utils::stopAllForTraget(this, this);
    showState(TakingOff);
}

void BirdMapObject::playThen(const std::string& animation, void (BirdMapObject::*callback)()) {
    playAnimation(animation, true, BoundCallCreator::create(this, callback));
}

void BirdMapObject::showClick1Reaction() {
    isClickable_ = false;
    if (shadow_) shadow_->setVisible(false);
    playThen("click_1", &BirdMapObject::click1Callback);
}

void BirdMapObject::showClick2Reaction() {
    isClickable_ = false;
    playThen("click_2", &BirdMapObject::click2Callback);
}

void BirdMapObject::showPose() { playThen("idle", &BirdMapObject::click2Callback); }

void BirdMapObject::click1Callback() {
    isClickable_ = true;
    setVisible(false);
    // Stays on until appear has brought the bird out again, 5 to 15 later.
    setNeedIgnoreClick(true);
    callLater(5 + 10 * randomFraction(), this, &BirdMapObject::appear);
}

void BirdMapObject::click2Callback() {
    isClickable_ = true;
    showState(Flying);
}
