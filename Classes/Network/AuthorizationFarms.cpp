// Which of the player's farms is played.
#include "Classes/LoadingScreen/LoadingScreen.h"
#include "Classes/MainMap/MainMapInterface.h"
#include "Classes/Network/Authorization.h"
#include "Classes/SocialNetwork/AuthorizationWindowChoice.h"
#include "Classes/SocialNetwork/SocialNetworkPlatform.h"
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
#include "NQ/NQSettings.h"
#include "SocialSDK/KSSocial.h"

#include <algorithm>

using NQ::NQAmfCpp;
using NQ::NQSettings;
using Farms = NQAmfCpp::Elements;

// A reply without a proper list counts as one with no farms.
static Farms listedFarms(const NQAmfCpp& users) {
    return users.isArray() ? users.val().array->elements : Farms{};
}

static bool isPrimaryNetworkLoggedIn() {
    return kssocial::KSSocial::isLoggedIn(SocialNetworkPlatform::getPrimaryNetwork());
}

static bool isBound(const NQAmfCpp& farm) {
    return farm.isSet(SocialNetworkPlatform::getPrimaryNetworkKey());
}

// Undefined when there is none.
static NQAmfCpp getFarmById(const Farms& farms, const std::string& id) {
    // The ids are compared as text, so it doesn't matter whether one is stored as a number and the
    // other as a string. The first match is taken.
    const auto found =
        std::ranges::find_if(farms, [&](const NQAmfCpp& farm) { return farm.at("uid").toStr() == id; });
    return found == farms.end() ? NQAmfCpp() : *found;
}

// The saved farm becomes the server's copy of it, or is forgotten.
static void updatePrimaryFarms(const Farms& farms) {
    const NQAmfCpp saved = Authorization::getSavedFarm();
    // An empty list says nothing about the saved farm, so its record stays.
    if (farms.empty() || saved.isUndef()) return;
    const NQAmfCpp listed = getFarmById(farms, saved.at("uid").toStr());
    if (listed.isUndef()) {
        NQSettings::instance()->removeObject(Authorization::kSavedFarmKey);
    } else {
        NQSettings::instance()->setObject(listed, Authorization::kSavedFarmKey);
    }
}

static bool checkContainSlotFarm(const Farms& farms) { return std::ranges::any_of(farms, isBound); }

// Several farms need the player's choice, unless all belong to the account that he is logged in to.
static bool checkConflict(const Farms& farms) {
    // Two bound farms are no conflict while the primary network is logged in; one bound and one
    // unbound farm are. A single farm is never a conflict.
    return farms.size() > 1 && !(isPrimaryNetworkLoggedIn() && std::ranges::all_of(farms, isBound));
}

static void showWindowChoice(const Farms& farms, _AuthorizationType type) {
    LoadingScreen::replaceAllWindows();
    AuthorizationWindowChoice::instance()->initWithUsers(farms, type);
    // The map's interface may not exist yet at this point; existing() then gives null and there is
    // no timer to stop.
    if (MainMapInterface* const hud = MainMapInterface::existing()) hud->stopDayNightTimer();
    WindowManager::instance()->addWindow(AuthorizationWindowChoice::instance());
}

NQAmfCpp Authorization::getSavedFarm() {
    const NQSettings& settings = *NQSettings::instance();
    // A stored value that is not an array counts as no farm.
    const bool isSaved = settings.isSet(kSavedFarmKey) && settings.objectForKey(kSavedFarmKey).isArray();
    return isSaved ? settings.objectForKey(kSavedFarmKey) : NQAmfCpp();
}

void Authorization::chooseFarm(const NQAmfCpp& reply) {
    const Farms farms = listedFarms(reply.at("users"));
    if (reply.at("error").toStr() == "ERROR_USER_LOGIN_CONFLICT" && reply.isSet("user_conflict_id")) {
        // A copy, so taking out the network key below changes neither the list nor the saved
        // record. Without the key the farm no longer counts as bound and fits the device farms it
        // is shown as.
        NQAmfCpp other = getFarmById(farms, reply.at("user_conflict_id").toStr());
        if (other.isUndef()) return authRequestFailed("The conflicting farm is not listed");
        other.unset(SocialNetworkPlatform::getPrimaryNetworkKey());
        return showWindowChoice(Farms(1, other), AuthorizationTypeDeviceFarms);
    }
    if (farms.empty()) return authRequestFailed("No farm to log in to");

    // This has to come before the saved farm is read, since it may replace or remove the record.
    updatePrimaryFarms(farms);
    const NQAmfCpp saved = getSavedFarm();
    const bool hasBoundFarm = checkContainSlotFarm(farms);
    // The account has a farm but this device remembers none, so the player is asked even if only
    // one farm is listed.
    if (hasBoundFarm && saved.isUndef() && isPrimaryNetworkLoggedIn()) {
        showWindowChoice(farms, AuthorizationTypeBoundFarms);
    } else if (checkConflict(farms)) {
        // If the saved farm is unbound and another one is bound, the bound farms are offered; if
        // the saved farm is bound itself, the device farms are.
        showWindowChoice(farms, isBound(saved) || !hasBoundFarm ? AuthorizationTypeDeviceFarms
                                                                : AuthorizationTypeBoundFarms);
    } else {
        // With several farms the saved one is defined here: no conflict means that all are bound
        // and the network is logged in, and the branch above has already taken the case without a
        // saved farm.
        sendAuth(AuthorizationActionLogin, farms.size() == 1 ? farms.front() : saved);
    }
}
