/*
 * Runs the visitor of a global event from his arrival to his leaving. A stored setting tells
 * whether he has come before: start() then places him waiting near his spot, else he walks in from
 * the entry. A click opens the event or the invitation, and goAway() sends him off, after which
 * moveComplete() removes him. The static guest pointer follows the newest visitor.
 */
#include "Classes/MainMap/MapObjects/GlobalEventMapObject.h"

#include "Classes/GameData/MapObjectData.h"
#include "Classes/GlobalEvent/GlobalEventController.h"
#include "Classes/GlobalEvent/GlobalEventGuestWindow.h"
#include "Classes/GlobalEvent/OpenEventWindow.h"
#include "Classes/MainMap/MainMapModel.h"
#include "Classes/UserController/UserController.h"
#include "NQ/ErrorReport.h"
#include "NQ/NQSettings.h"

GlobalEventMapObject* GlobalEventMapObject::create(const std::string& animationName,
                                                   const GlobalEventDescription& description,
                                                   const NQ::NQAmfCpp& templateEventAmf,
                                                   int templateEventId) {
    auto* const visitor = createMapObject<GlobalEventMapObject>(animationName);
    if (!visitor) return nullptr;
    visitor->setEvent(description);
    visitor->setTemplateEventId(templateEventId);
    visitor->setTemplateEventAmf(templateEventAmf);
    return visitor;
}

GlobalEventMapObject::~GlobalEventMapObject() {
    // A newer visitor may have taken the pointer over, and the end of an older one must not clear
    // it.
    if (guest != this) return;
    guest = nullptr;
    GlobalEventController::instance()->breakChecks();
}

std::string GlobalEventMapObject::hasComeSetting() const {
    // One key for each event: id 7 gives "GlobalEventGuestAlreadyCommed7", so a new event has its
    // visitor walk in again.
    return "GlobalEventGuestAlreadyCommed" + std::to_string(templateEventId_);
}

void GlobalEventMapObject::start() {
    const auto record = getObjectData();
    if (!record) return reportError("getObjectData() == NULL");
    const bool hasCome = NQ::NQSettings::instance()->boolForKey(hasComeSetting());
    engine::Point place = hasCome ? getRandomNearEmptyPlace(spot_) : entry_;
    // With no empty cell nearby he stands on the spot itself.
    if (hasCome && place == kNoCell) place = spot_;
    state_ = hasCome ? Waiting : Arriving;

    record->x = static_cast<int>(place.x);
    record->y = static_cast<int>(place.y);
    placeWholeObjectAtPlaceholder(MainMapModel::instance()->getPlaceholderAtPos(record->x, record->y));
    hasCome ? showIdleState() : tryMoveToDestination();
}

void GlobalEventMapObject::moveComplete(bool arrived) {
    // Stored at the end of any walk, whether or not he arrived, so the next start() finds him
    // waiting.
    NQ::NQSettings::instance()->setBool(true, hasComeSetting());
    state_ == Leaving ? removeFromMap() : NPCMapObject::moveComplete(arrived);
}

void GlobalEventMapObject::onClick(engine::Touch*) {
    if (state_ == Arriving || state_ == Leaving) return;
    // Those who have joined, and a visitor who is rewarding, skip the invitation.
    const bool hasJoined = UserController::instance()->getActiveGlobalEvent() == templateEventId_;
    if (hasJoined || templateEventAmf_.at("status").intValue() == GlobalEventRewarding)
        GlobalEventController::instance()->openGlobalEvent(templateEventAmf_.at("id").intValue(), this);
    else
        openEventWindow<GlobalEventGuestWindow>(event_, templateEventAmf_, templateEventId_, this);
}

void GlobalEventMapObject::goAway() {
    UserController::instance()->setActiveGlobalEvent(kNoGlobalEvent);
    goFromSpot();
}
