/*
 * Moves the courier through his errands as a state machine. A walk is started together with the
 * state that it stands for, and moveComplete() hands its end to changeState(), which picks the
 * next step. An errand runs from Leaving through WalkingUnseen to Away, then through
 * BringingOffers or Delivering to Waiting. The user's courier data says whether something was
 * bought, while isOrderCreated_ remembers offers that came before he was ready for them. After a
 * hand-over he rests until a timer sees that the rest time is used up.
 */
#include "Classes/MainMap/MapObjects/CourierMapObject.h"

#include "Classes/Courier/CourierDialog.h"
#include "Classes/GameData/DataHolder.h"
#include "Classes/GameData/MapObjectData.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/MainMap/MapMessageController/MapMessageController.h"
#include "Classes/MainMap/MapObjects/CourierBoxMapObject.h"
#include "Classes/UserController/User.h"
#include "EngineExtensions/CallerManager/DeferredCalls.h"
#include "NQ/ErrorReport.h"
#include "NQ/Localization/Phrase.h"
#include "NQ/Random.h"

using engine::Point;

static constexpr float kRunningSpeed = 190;

CourierMapObject* CourierMapObject::create(const std::string& name, const NQ::NQAmfCpp& settings) {
    CourierMapObject* const courier = createMapObject<CourierMapObject>(name);
    if (courier) courier->loadSounds(settings);
    return courier;
}

void CourierMapObject::loadSounds(const NQ::NQAmfCpp& settings) {
    NPCMapObject::loadSounds(settings);
    readSound(settings, "soundWait", waitSound_);
    readSound(settings, "soundRun", runSound_);
    readSound(settings, "soundSleep", sleepSound_);
}

// Rest goes before an order, and an order without results means that he is still out searching.
void CourierMapObject::start() {
    const auto record = getObjectData();
    if (!record) return reportError("getObjectData() == NULL");
    const bool rests = user().getCourierRestTime() > 0;
    changeObjectPosition(rests ? restPoint_ : entry_);

    const auto& order = user().getCourier().order;
    if (rests) {
        showState(Resting);
    } else if (order && order->results.empty()) {
        // He already stands unseen at the entry, so onOrderCreated() can walk him in from there.
        state_ = Away;
        setVisible(false);
    } else {
        arrive();
    }
    // changeState() shows a parcel only after Delivering, so one bought before this start is shown
    // here.
    if (isOfferSelected()) showDrop();
}

void CourierMapObject::onClick(engine::Touch* touch) {
    RoamingMapObject::onClick(touch);
    const int levelMin = settingIn(&DataHolder::courierSettings, "levelMin");
    if (user().getLevel() < levelMin) {
        MapMessageController::instance()->showOneInTime(
            phrase("available_by_level", phrase("buy_from_courier"), levelMin), getCellPlaceholder(),
            MessageCourier, true);
    } else if (isOfferSelected() && (state_ == Waiting || state_ == Arriving)) {
        // After a start the parcel is in the box before he has walked in.
        handOverDelivery();
    } else if (state_ == Waiting) {
        CourierDialog::showWindowOfWaitingCourier();
    } else if (state_ == Resting) {
        CourierDialog::showRestWindow();
    }
}

// --- Walking ---

float CourierMapObject::getMoveSpeed() const {
    return needRun() ? kRunningSpeed : NPCMapObject::getMoveSpeed();
}

void CourierMapObject::onStepStart(Point offset) {
    const bool goesAway = offset.y > 0;
    const std::string gait = needRun() ? "run" : "walk";
    // Flipped when he goes up and right or down and left: (1, 1) and (-1, -1) flip, (1, -1) does
    // not.
    setFlipX(goesAway == (offset.x >= 0));
    playAnimation(goesAway ? gait + "_back" : gait);
}

void CourierMapObject::moveComplete(bool arrived) {
    RoamingMapObject::moveComplete(arrived);
    changeState();
}

void CourierMapObject::changeState() {
    switch (state_) {
    // The parcel goes into the box first, then he waits as after any other arrival.
    case Delivering:
        showDrop();
        [[fallthrough]];
    case Waiting:
    case Arriving:
    case BringingOffers:
        state_ = Waiting;
        showIdleState();
        break;
    case Leaving:
        // He goes from the exit to the entry unseen, so that the next errand can come in from
        // there.
        setVisible(false);
        walkTo(entry_, WalkingUnseen);
        break;
    case WalkingUnseen:
        state_ = Away;
        // A purchase goes before offers. With neither he stays Away until onOrderCreated() calls
        // him.
        if (isOfferSelected())
            showDeliver();
        else if (isOrderCreated_)
            showOffers();
        break;
    case Resting:
        showRest();
        break;
    }
}

// --- Errands ---

bool CourierMapObject::isOfferSelected() { return user().getCourier().bought.has_value(); }

void CourierMapObject::showSearch() {
    // Must be cleared before he leaves, or the offers of the last search would bring him back.
    isOrderCreated_ = false;
    goFromSpot();
    playSound(runSound_);
}

void CourierMapObject::onOrderCreated() {
    // While he is still on his way out only the flag is set, and changeState() reads it at the
    // entry.
    isOrderCreated_ = true;
    if (state_ == Away) showOffers();
}

void CourierMapObject::showOffers() {
    setVisible(true);
    walkTo(spot_, BringingOffers);
}

void CourierMapObject::showDeliver() {
    setVisible(true);
    walkTo(spot_, Delivering);
}

void CourierMapObject::showDrop() {
    if (CourierBoxMapObject* const box = MapController::instance()->getCourierBox()) box->showDelivery();
}

void CourierMapObject::handOverDelivery() {
    CourierBoxMapObject* const box = MapController::instance()->getCourierBox();
    // The caller must have checked isOfferSelected(), since an empty purchase can't be
    // dereferenced. If the box refuses, he stays and the next tap tries again.
    if (box && box->takeDelivery(&*user().getCourier().bought)) walkTo(restPoint_, Resting);
}

// --- Rest ---

void CourierMapObject::showRest() {
    const bool sleeps = randomFraction() >= 0.5f;
    playAnimation(sleeps ? "repose_2" : "repose_1");
    playSound(sleeps ? sleepSound_ : waitSound_);
    setFlipX(false);
    // Without this a second call would leave the earlier timer running beside the new one.
    cancelCall(restTimer_);
    restTimer_ = callEvery(1, this, &CourierMapObject::checkRestTime);
}

void CourierMapObject::checkRestTime() {
    if (user().getCourierRestTime() < 1) stopRest();
}

void CourierMapObject::stopRest() {
    cancelCall(restTimer_);
    walkTo(spot_, Arriving);
}
