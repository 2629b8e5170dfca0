/*
 * Looks up a feat in the table "facebookOpenGraph" and, by the entry it finds there, asks the
 * player, posts to walls or notifies the owner of the farm on screen. A feat enters through share,
 * which waits for the table, checks level and activity, and then branches on the entry's postType.
 * For a post on his own wall the player is asked first, and share has to be called again with
 * ShareConfirmed to post it. How often an entry may come is kept as marks, in memory for the
 * session and in the settings for good.
 */
#include "Classes/SocialNetwork/FacebookShareController.h"

#include "Classes/Friends/PublishConfirmWindow.h"
#include "Classes/GameData/DataHolder.h"
#include "Classes/Occasions/Occasions.h"
#include "Classes/SocialNetwork/SocialNetworkPlatform.h"
#include "Classes/UserController/UserController.h"
#include "EngineExtensions/CallerManager/DeferredCalls.h"
#include "NQ/NQGSCpp/NQGSCpp.h"
#include "NQ/NQSettings.h"
#include "SocialSDK/KSSocial.h"

#include <algorithm>
#include <array>
#include <iterator>

using kssocial::KSSocial;
using kssocial::KSSocialPost;
using NQ::NQAmfCpp;
using enum kssocial::SocialNetwork;

// Seconds until share looks again for a table that isn't there yet.
static constexpr float kSecondsBetweenTries = 5;
// One object in the settings holds the lasting marks of all entries and players.
static constexpr const char* kMarksSetting = "FacebookShareControllerSettings";

// By FacebookShareAction.
static constexpr const char* kActionTypes[] = {
    "",
    "levelUp",
    "calledNewFriends",
    "askedHelpTrain",
    "askedHelpWateringPlants",
    "calledOldFriends",
    "completedTruckOrder",
    "sendingFullTrain",
    "firstExpansionTerritory",
    "buyingDaimond",
    "buyingGold",
    "facebookConnect",
    "pelmoraConnect",
    "myQuorvoConnect",
    "twitterConnect",
    "gaveNameFarm",
    "receivedAchievements",
    "receivedAchievementsLevel2",
    "receivedAchievementsLevel3",
    "helpFriendInTrain",
    "messageConstructionStation",
    "marketFirstSell",
    "ratingWeekPlace",
    "buildingIsBuilt",
    "chestOpenedDiamonds",
    "storageUpgrade",
    "allObjectsDestroyed",
    "wateredPlantFromFriend",
};

// The text goes into name, caption and description, while link and picture are taken as the table
// has them.
static KSSocialPost postOf(const NQAmfCpp& entry, const std::string& text) {
    const auto filled = [&](const char* key) {
        return FacebookShareController::findAndReplace(entry.at(key).toStr(), text);
    };
    return {"",
            filled("name"),
            filled("caption"),
            filled("description"),
            entry.at("link").toStr(),
            entry.at("picture").toStr()};
}

// He has just pressed a button for it.
static bool isPlayersWish(FacebookShareAction action) {
    // For these three the question comes at once instead of waiting for an occasion.
    return action == ShareCalledNewFriends || action == ShareAskedHelpTrain ||
           action == ShareAskedHelpWatering;
}

// Action and text travel with the question, since share needs both to find the entry and fill the
// post again.
static void askPlayer(const KSSocialPost& post, FacebookShareAction action, const std::string& text) {
    PublishConfirmWindow::show(post.name, PublishShare,
                               NQAmfCpp::Members{{"action", static_cast<int>(action)}, {"userData", text}});
}

// Just the filled name is passed on here, without caption, description, link or picture.
static void postBeyondFacebook(const KSSocialPost& post) {
    SocialNetworkPlatform::instance()->publishToWall(post.name.c_str(),
                                                     {SocialNetworkPlatform::getSocialNetworkName(Facebook)});
}

static void postEverywhere(const KSSocialPost& post) {
    if (KSSocial::isLoggedIn(Facebook)) KSSocial::postOnWall(Facebook, post);
    postBeyondFacebook(post);
}

// The owner of the farm on screen. False when he can't be reached.
static bool notifyOwner(const std::string& message) {
    // Without a Facebook login, an owner or his id there, nothing is sent, and share then logs no
    // event.
    const PersonalData* const owner = UserController::instance()->getCurrentPersData();
    if (!KSSocial::isLoggedIn(Facebook) || !owner || !owner->getSocial().haveSocialId(Facebook)) return false;
    KSSocial::sendInvite(Facebook, {message, "", true, {owner->getSocial().getSocialId(Facebook)}});
    return true;
}

// A network without a feat of its own, such as GameCenter, gives ShareNothing, whose action type
// is the empty string.
FacebookShareAction connectAction(kssocial::SocialNetwork network) {
    switch (network) {
    case Facebook:
        return ShareFacebookConnect;
    case Pelmora:
        return SharePelmoraConnect;
    case MyQuorvo:
        return ShareMyQuorvoConnect;
    case Twitter:
        return ShareTwitterConnect;
    default:
        return ShareNothing;
    }
}

bool FacebookShareController::hasWall() {
    return std::ranges::any_of(std::array{Facebook, MyQuorvo, Pelmora, Twitter}, KSSocial::isLoggedIn);
}

// The array is indexed by the value of the enum, so both have to keep the same order. 27 gives
// "wateredPlantFromFriend"; 28 or a negative value gives an empty string instead of reading
// outside the array.
std::string FacebookShareController::getActionType(FacebookShareAction action) {
    return action >= 0 && action < std::ssize(kActionTypes) ? kActionTypes[action] : "";
}

// "Level %s" with "12" becomes "Level 12". A source without "%s" comes back unchanged.
std::string FacebookShareController::findAndReplace(std::string source, const std::string& text) {
    if (const std::size_t place = source.find("%s"); place != std::string::npos)
        source.replace(place, 2, text);
    return source;
}

void FacebookShareController::logEvent(const std::string& actionType) {
    NQGSCpp::flurryEvent("SocialNetworkPost", {{"Action", actionType}});
}

// --- How often ---

static std::string markOf(const std::string& entryKey) {
    // The player's uid is part of the mark, so farms played on one device don't use up each
    // other's turns: entry "5" of player 42 is "5_42".
    return entryKey + "_" + std::to_string(UserController::instance()->getSelfUid());
}

static void setLastingMark(const std::string& mark, bool isSet) {
    NQ::NQSettings& settings = *NQ::NQSettings::instance();
    NQAmfCpp marks = settings.objectForKey(kMarksSetting);
    // The settings are left alone when the mark already says the same.
    if ((marks.at(mark).intValue() != 0) == isSet) return;
    marks[mark] = isSet;
    settings.setObject(marks, kMarksSetting);
}

// Changes nothing, so it can be asked ahead of takeTurn. A frequency other than "singlePerSession"
// and "single" sets no limit.
bool FacebookShareController::hasTurn(const std::string& entryKey, const std::string& frequency) const {
    const std::string mark = markOf(entryKey);
    if (frequency == "singlePerSession") return !sessionMarks_.contains(mark);
    return frequency != "single" ||
           NQ::NQSettings::instance()->objectForKey(kMarksSetting).at(mark).intValue() == 0;
}

// Checks and marks in one step. An entry without a limit gets true and leaves no mark.
bool FacebookShareController::takeTurn(const std::string& entryKey, const std::string& frequency) {
    if (!hasTurn(entryKey, frequency)) return false;
    if (frequency == "singlePerSession") sessionMarks_.insert(markOf(entryKey));
    if (frequency == "single") setLastingMark(markOf(entryKey), true);
    return true;
}

// Clears both kinds of mark, as the frequency isn't known here.
void FacebookShareController::giveTurnBack(const std::string& entryKey) {
    sessionMarks_.erase(markOf(entryKey));
    setLastingMark(markOf(entryKey), false);
}

// --- Sharing ---

void FacebookShareController::deferredShare(FacebookShareAction action, const std::string& text) {
    share(action, text, ShareAsksPlayer);
}

void FacebookShareController::shareAgain(FacebookShareAction action, const std::string& text) {
    if (const NQAmfCpp* const table = DataHolder::instance()->facebookOpenGraph) {
        // Several entries can have the same action type, and each of them gets its turn back
        // before share searches anew.
        for (const auto& [key, entry] : *table)
            if (entry.at("actionType").toStr() == getActionType(action)) giveTurnBack(key);
    }
    share(action, text, ShareAsksPlayer);
}

void FacebookShareController::share(FacebookShareAction action, const std::string& text,
                                    FacebookShareState state) {
    if (state == ShareSkipped) return;
    const NQAmfCpp* const table = DataHolder::instance()->facebookOpenGraph;
    // The table may not be loaded yet, so the feat is kept and tried again in 5 seconds, for as
    // long as it takes.
    if (!table) {
        callLater(kSecondsBetweenTries, this, &FacebookShareController::deferredShare, action, text);
        return;
    }

    const std::string actionType = getActionType(action);
    for (const auto& [key, entry] : *table) {
        if (entry.at("actionType").toStr() != actionType) continue;
        const int level = entry.at("requiredLevel").intValue();
        // A level of 1 or more has to be exactly the player's: 10 lets the entry through at level
        // 10, not at 9 or 11. 0 fits any level. A mismatch ends the whole search, as does an
        // inactive entry.
        if (level >= 1 && level != UserController::instance()->getSelfLevel()) return;
        if (entry.at("isActive").intValue() == 0) return;

        const KSSocialPost post = postOf(entry, text);
        const std::string postType = entry.at("postType").toStr();
        const std::string frequency = entry.at("frequency").toStr();
        if (state == ShareAsksPlayer && postType == "mineWall" && hasWall()) {
            // A question that has to wait has not had its turn yet.
            const auto ask = [=, this, key = key] {
                // May run long after share has returned, hence the copies of post, key and texts.
                // The turn is checked again here: if two questions about a "single" entry were
                // waiting, the second finds the turn taken and stays silent.
                if (!takeTurn(key, frequency)) return;
                askPlayer(post, action, text);
                logEvent(actionType);
            };
            if (isPlayersWish(action)) return ask();
            // Spares the queue a question that could not be asked anyway. The turn itself is left
            // untaken until the question appears.
            if (!hasTurn(key, frequency)) return;
            const NQAmfCpp feat = NQAmfCpp::Members{{"action", static_cast<int>(action)}, {"text", text}};
            return Occasions::instance()->await(Promise{Occasion::WallPost, feat}, ask);
        }
        // A confirmed post skips this, because its turn was taken when the player was asked.
        if (state == ShareAsksPlayer && !takeTurn(key, frequency)) return;
        if (postType == "mineWall") {
            // Without a wall the question above is passed over and the flow gets here unconfirmed,
            // so nothing is posted.
            if (state == ShareConfirmed) postEverywhere(post);
            logEvent(actionType);
        } else if (postType == "gamesWall") {
            postBeyondFacebook(post);
            if (KSSocial::isLoggedIn(Facebook)) logEvent(actionType);
        } else if (postType == "notification") {
            if (notifyOwner(entry.at("description").toStr())) logEvent(actionType);
        } else {
            // A postType not known here doesn't settle the matter; the next entry with the same
            // action type is tried.
            continue;
        }
        return;
    }
}
