/*
 * Downloads the state of the global events and acts on it in two ways. After a map has loaded, it
 * looks for an event that concerns the player, places its guest on the farm and then checks every
 * second whether he has to leave. When an event is opened, it downloads the state afresh and
 * chooses a window by the event's status. Both downloads run in tasks that only fetch and decode,
 * and their callbacks then deal with the player, the map and the windows, after checking that
 * these still fit.
 */
#include "Classes/GlobalEvent/GlobalEventController.h"

#include "Classes/GameData/DataHolder.h"
#include "Classes/GlobalEvent/GlobalEventData.h"
#include "Classes/GlobalEvent/GlobalEventRewardWindow.h"
#include "Classes/GlobalEvent/GlobalEventWindow.h"
#include "Classes/GlobalEvent/OpenEventWindow.h"
#include "Classes/LoadingCircle/LoadingCircle.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/MainMap/MapMessageController/MapMessageController.h"
#include "Classes/MainMap/MapObjects/GlobalEventMapObject.h"
#include "Classes/MainMap/MapObjects/ItemPicture.h"
#include "Classes/MainMap/MapObjects/WalkerData.h"
#include "Classes/UserController/User.h"
#include "EngineExtensions/CallerManager/DeferredCalls.h"
#include "NQ/Curl/NQCurl.h"
#include "NQ/ErrorReport.h"
#include "NQ/Localization/Phrase.h"
#include "NQ/NQSettings.h"
#include "NQ/ThreadManager/ThreadManager.h"

#include <optional>
#include <utility>

using NQ::NQAmfCpp;
using NQ::NQSettings;

static GlobalEventData& events() { return *GlobalEventData::instance(); }

static std::string contentUrl() { return NQSettings::instance()->stringForKey("CONTENT_URL"); }
static std::string stateFileUrl() { return contentUrl() + "/shr/a/guestEventData.amf"; }

// Blocks until the request ends, so it belongs in a task. The timeout limits both the connecting
// and the request as a whole. A failed request gives nullopt, while an empty body still counts as
// a result.
static std::optional<std::string> download(const std::string& url, double timeout) {
    NQ::Curl request(url);
    request.setMaxConnectTime(timeout);
    request.setMaxRequestTime(timeout);
    std::string body;
    return request.perform(body) ? std::optional(body) : std::nullopt;
}

static bool decode(NQAmfCpp& data, const std::string& body) {
    return data.decode(body.data(), static_cast<int>(body.size())) >= 0;
}

// Decides whether the guest should come for this event. A player without an active event is
// invited if his level is in the range, both ends included: with levels 5 to 10, a player of level
// 10 is still invited and one of level 11 isn't. The event he takes part in concerns him whatever
// his level.
static bool concernsPlayer(const GlobalEventDescription& event, int id, int status) {
    const int active = user().getActiveGlobalEvent();
    // The mark may be that of another farm, or the server may not have heard of it.
    if (id != active && NQSettings::instance()->boolForKey(GlobalEventData::completedSetting(id)))
        return false;
    const int level = user().getSelfLevel();
    const bool isInvited = active == kNoGlobalEvent && event.levelMin <= level && level <= event.levelMax;
    const bool hasDeclined = user().getDeclinedGlobalEvents().contains(id);
    if (status == GlobalEventRunning) return !hasDeclined && (id == active || isInvited);
    return status == GlobalEventRewarding && (id == active || (isInvited && hasDeclined));
}

// The reward check goes with the guest, so it misses an event that ends during a visit or a load of the map.
static void leaveEventThatIsOver(const NQAmfCpp& states) {
    // The states are keyed by event id, so an active event without a member there is over.
    if (states.isSet(std::to_string(user().getActiveGlobalEvent()))) return;
    user().setActiveGlobalEvent(kNoGlobalEvent);
    user().setGlobalEventSelfScore(0);
}

GlobalEventController::GlobalEventController() { WindowManager::instance()->addDelegate(this); }

void GlobalEventController::setEventAmf(const NQAmfCpp* table) { events().updateEvents(table); }

// --- The guest comes ---

void GlobalEventController::checkGlobalEvent() {
    // Comes before the checks below, so the timer of the previous guest also stops when the new
    // map is a friend's.
    breakChecks();
    if (!user().getIsUserFarm() || !events().hasEvents() || contentUrl().empty()) return;
    ThreadManager::instance()->addOneTimeTask(TaskCreate::create(
        this, &GlobalEventController::downloadGuestsEventDataAmf, nullptr, stateFileUrl()));
}

void GlobalEventController::downloadGuestsEventDataAmf(Task* task, std::string url) {
    const std::optional<std::string> body = download(url, 7);
    if (!body) return reportError("!success");
    NQAmfCpp data;
    if (!decode(data, *body)) return reportError("Decoding failed");
    task->addCompleteCallback(
        BoundCallCreator::create(this, &GlobalEventController::downloadGuestsEventDataAmfComplete, data));
}

void GlobalEventController::downloadGuestsEventDataAmfComplete(NQAmfCpp data) {
    // The player may have moved on meanwhile.
    const bool isHome =
        user().getIsUserFarm() && !MapController::instance()->getIsMapObjectsLoadingAtCurMoment();
    // Also keeps a second guest from coming when one is already on the map.
    if (!isHome || GlobalEventMapObject::getGuest()) return;
    // Has to run before the loop: concernsPlayer() reads the active event, and one that is over
    // would keep the player from being invited to another.
    leaveEventThatIsOver(data);
    for (const auto& [key, entry] : data) {
        // Two ids are in play: this one is compared with the player's active event, while eventId
        // finds the description.
        const int id = entry.at("id").intValue();
        const int status = entry.at("status").intValue();
        const GlobalEventDescription event = events().getEventById(entry.at("eventId").intValue());
        if (!concernsPlayer(event, id, status)) continue;
        const int extraTime = status == GlobalEventRewarding ? event.rewardDuration : 0;
        // While rewards are given, the time left is negative and the reward period is added to it:
        // with 3600 seconds for rewards, -600 still brings the guest and -3601 doesn't.
        if (events().secondsLeft(entry) + extraTime >= 0) addEventGuest(event, id, entry);
        // The search ends with the first event that concerns the player, so one check brings one
        // guest at most.
        return;
    }
}

void GlobalEventController::addEventGuest(const GlobalEventDescription& event, int id,
                                          const NQAmfCpp& entry) {
    // Kept for updateLevel(), which has no event at hand when the player reaches a new level.
    guestLevelMax_ = event.levelMax;
    const NQAmfCpp* const settings = DataHolder::instance()->guestEventSettings;
    if (!settings) return reportError("moSettings == nullptr");
    const auto record = user().createMapObjectData(false);
    record->setArtikul(settings->at("artikulId").intValue());
    // The animation name and the walking speed are taken from the record below, so its artikul
    // must be known first.
    if (!record->getArtikulData()) return reportError("guestArtikul is NULL");
    auto* const guest = GlobalEventMapObject::create(animationNameOf(*record), event, entry, id);
    if (!guest) return reportError("Error casting mapObject to GlobalEventMapObject*");

    guest->setObjectId(record->objectId);
    const engine::Point spawn = readCell(*settings, "spawn");
    guest->setup(spawn, readCell(*settings, "stay"), spawn, 0, walkingSpeedOf(*record));
    guest->start();

    // A guest who comes for the rewards starts with the invitation closed, or checkTime() would
    // take the negative time left for an invitation that has just ended. The -1 allows for a
    // second that passes after the caller's check.
    isInvitationOpen_ = events().secondsLeft(entry) >= -1;
    callEvery(1, this, &GlobalEventController::checkTime);
}

// --- He leaves ---

void GlobalEventController::checkTime() {
    const GlobalEventMapObject* const guest = GlobalEventMapObject::getGuest();
    if (!guest) return;
    // The time left is worked out anew at each call from the entry that the guest carries.
    const int left = events().secondsLeft(guest->getTemplateEventAmf());
    // With 3600 seconds for rewards, the invitation ends at -1 and the guest leaves for good at
    // -3601. Stopping the timer first makes this last step happen once.
    if (left + guest->getEvent().rewardDuration < 0) {
        breakChecks();
        checkGuestReward();
    } else if (left < 0 && std::exchange(isInvitationOpen_, false)) {
        // Reached once per guest, since the exchange has closed the invitation; later calls find
        // it closed and wait for the end of the rewards.
        checkGuestAccept();
    }
}

void GlobalEventController::checkGuestAccept() {
    GlobalEventMapObject* const guest = GlobalEventMapObject::getGuest();
    // A player who has joined the event keeps the guest, who is still needed for the rewards.
    if (guest && user().getActiveGlobalEvent() == kNoGlobalEvent) guest->goAway();
}

void GlobalEventController::checkGuestReward() {
    // The score is cleared even if the guest has already gone.
    user().setGlobalEventSelfScore(0);
    if (GlobalEventMapObject* const guest = GlobalEventMapObject::getGuest()) guest->goAway();
}

void GlobalEventController::updateLevel(int level) {
    // A player who outgrows the range loses an invitation he hasn't accepted: with a maximum of
    // 10, level 11 sends the guest away. Before any guest has come the maximum is 0, and
    // checkGuestAccept() then finds nobody to send.
    if (guestLevelMax_ < level) checkGuestAccept();
}

void GlobalEventController::breakChecks() { cancelCalls(this, &GlobalEventController::checkTime); }

// --- The event's windows ---

void GlobalEventController::openGlobalEvent(int eventId, GlobalEventMapObject* guest) {
    // The delay spares the player a flash of the circle: a download that is done within 0.1
    // seconds cancels the call before it is due.
    callLater(0.1f, this, &GlobalEventController::showLoadingCircle);
    ThreadManager::instance()->addOneTimeTask(
        TaskCreate::create(this, &GlobalEventController::downloadEventConfigInThread, nullptr,
                           GlobalEventParams{stateFileUrl(), eventId, guest}));
}

void GlobalEventController::showLoadingCircle() { LoadingCircle::show(); }

// A failure is handed on as a flag instead of ending here, because the callback has to run in
// either case to remove the loading circle.
void GlobalEventController::downloadEventConfigInThread(Task* task, GlobalEventParams params) {
    const std::optional<std::string> body = download(params.url, 8);
    NQAmfCpp data;
    const bool success = body && decode(data, *body);
    task->addCompleteCallback(BoundCallCreator::create(this,
                                                       &GlobalEventController::eventConfigDownloadSuccess,
                                                       success, data, params.eventId, params.guest));
}

void GlobalEventController::eventConfigDownloadSuccess(bool success, NQAmfCpp data, int eventId,
                                                       GlobalEventMapObject* guest) {
    LoadingCircle::hide();
    // The circle may be on the screen or still waiting to appear, so it is both hidden and
    // cancelled, before any of the returns below.
    cancelCalls(this, &GlobalEventController::showLoadingCircle);
    if (!success) return reportError("Failed to download event data");
    // The guest may have left during the download. The pointer was only passed along until now and
    // mustn't be used before this check.
    if (!GlobalEventMapObject::isAlive(guest)) return;
    const NQAmfCpp& entry = data.at(std::to_string(eventId));
    if (entry.isUndef()) return reportError("Cur template " + std::to_string(eventId) + " undef!");

    const GlobalEventDescription event = events().getEventById(entry.at("eventId").intValue());
    const int status = entry.at("status").intValue();
    if (status == GlobalEventRewarding) return openEventWindow<GlobalEventRewardWindow>(entry, event, guest);
    if (status != GlobalEventRunning) return;
    // An event can still be marked as running in the downloaded state when its time is already up.
    // The guest then says that the rewards are yet to come, and no window opens.
    if (events().secondsLeft(entry) >= 0) return openEventWindow<GlobalEventWindow>(event, entry, eventId);
    MapMessageController::instance()->showOneInTime(phrase("global_event_waiting_reward"),
                                                    guest->getCellPlaceholder(), MessageGlobalEvent, true);
}
