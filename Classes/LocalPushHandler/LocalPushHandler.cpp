/*
 * Schedules local notifications when the app goes to the background, and withdraws them when it
 * returns. The due times come from a walk over the player's own map objects: each is matched to a
 * row of kPushes by its type or, for a yard, by its animal's behaviour. Each kind gets one
 * notification, at the latest finish that is still ahead. The reminder after two days is added
 * apart from the objects.
 */
#include "Classes/LocalPushHandler/LocalPushHandler.h"

#include "Classes/GameData/DataHolder.h"
#include "Classes/GameData/MapObjectData.h"
#include "Classes/UserController/UserController.h"
#include "NQ/ErrorReport.h"
#include "NQ/Localization/Phrase.h"
#include "NQ/NQGSCpp/NQGSCpp.h"
#include "NQ/NQSettings.h"
#include "NQ/Time.h"

#include <algorithm>

using NQ::NQAmfCpp;

namespace {

struct LocalPush {
    int id;
    const char* phraseId;
    // The kind of object that it is about, or the behaviour of a yard's animal.
    const char* subject;
};

}

static constexpr int kReminderId = 1000;
static constexpr int kSecondsOfTwoDays = 172800;

// A row serves for scheduling, for the choice of the phrase and for withdrawal, so a new kind
// needs only a row here with an id of its own.
static constexpr LocalPush kPushes[] = {
    {kReminderId, "LocalPush_beentwodays", nullptr},
    {1001, "LocalPush_plants_isreadytobecollected", "bed"},
    {1002, "LocalPush_chickens_isreadytobecollected", "hen"},
    {1003, "LocalPush_cows_isreadytobecollected", "cow"},
    {1004, "LocalPush_sheep_isreadytobecollected", "sheep"},
    {1005, "LocalPush_pigs_isreadytobecollected", "pig"},
    {1006, "LocalPush_goats_isreadytobecollected", "goat"},
    {1007, "LocalPush_manufacture_isreadytobecollected", "manufacture"},
};

// Empty when the catalogue doesn't tell.
static std::string behaviourOfAnimal(const MapObjectDataBase& yard) {
    const NQAmfCpp* const artikul = yard.getArtikulData();
    if (!artikul) {
        reportError("articulYard == NULL");
        return "";
    }
    const NQAmfCpp& animals = artikul->at("typeInfo").at("animals");
    // The first animal in the catalogue entry speaks for the whole yard.
    const NQAmfCpp* const animal = DataHolder::instance()->getArtikulById(animals[0].intValue());
    if (!animal) {
        reportError("animalArtikul == NULL");
        return "";
    }
    return animal->at("typeInfo").at("behavior").toStr();
}

// The player's own, also while he visits a friend.
static const MapObjects& ownObjects(const UserController& user) {
    // During a visit the saved objects are the player's. Without saved ones, the current ones are
    // used.
    const bool isAway = !user.getIsUserFarm() && user.getSavedMapObjects();
    return isAway ? *user.getSavedMapObjects() : *user.getMapObjects();
}

void LocalPushHandler::applicationDidEnterBackground() {
    if (NQ::NQSettings::instance()->boolForKey(kEnabledKey)) handleNotification(getDueTimes());
}

void LocalPushHandler::handleNotification(const std::map<int, int>& dueTimes) {
    for (const auto& [id, time] : dueTimes) NQGSCpp::addLocalPush(phrase(getNotifyMsgById(id)), id, time);
}

void LocalPushHandler::applicationWillEnterForeground() {
    // Withdraws every id without asking the switch, so notifications scheduled before it was
    // turned off go too.
    for (const LocalPush& push : kPushes) NQGSCpp::removeLocalPush(push.id);
}

std::map<int, int> LocalPushHandler::getDueTimes() {
    const int now = NQTime();
    std::map<int, int> times{{kReminderId, now + kSecondsOfTwoDays}};
    const UserController* const user = UserController::existing();
    // The reminder needs no farm, so it is kept even when there is no user controller.
    if (!user) return times;
    const MapObjects& objects = ownObjects(*user);
    // Who has no farm yet is reminded of nothing.
    if (objects.empty() && user->getSelfUid() <= 0) return {};

    // The farm's times are the server's.
    const int lead = user->getServerTime() > 0 ? user->getServerTime() - now : 0;
    for (const auto& [objectId, record] : objects) {
        // Null records, negative object ids and types without a row all end up as 0 and are
        // skipped.
        const int id = record && objectId >= 0 ? getObjectType(*record) : 0;
        if (id == 0) continue;
        for (const productInfo& slot : record->getProducts()) {
            // If the server's clock is at 1000 and the device's at 940, the lead is 60, and a
            // product finished at 1300 by the server is due at 1240 here.
            const int due = slot.hTime - lead;
            // Beds due at 1240 and 1500 give one notification at 1500. What is already finished
            // doesn't count, and a kind with nothing ahead gets no entry.
            if (slot.recipeId > 0 && due > now) times[id] = std::max(times[id], due);
        }
    }
    return times;
}

int LocalPushHandler::getObjectType(const MapObjectDataBase& record) {
    const std::string subject = record.typeChoice == "yard" ? behaviourOfAnimal(record) : record.typeChoice;
    for (const LocalPush& push : kPushes) {
        // The reminder has no subject. The null check must come first, as a string can't be
        // compared with a null pointer.
        if (push.subject && subject == push.subject) return push.id;
    }
    return 0;
}

std::string LocalPushHandler::getNotifyMsgById(int id) {
    const auto found = std::ranges::find(kPushes, id, &LocalPush::id);
    return found == std::end(kPushes) ? "" : found->phraseId;
}
