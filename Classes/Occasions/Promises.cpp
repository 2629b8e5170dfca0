/*
 * Keeps a list of promised occasions for each player in the device's settings and sets them
 * waiting again. Each change reads the whole list, alters it in memory and stores it whole, so
 * nothing is cached between calls. Remembering and forgetting compare promises by value. To renew
 * one is only to look up how its occasion starts again; that lookup leaves the stored list as it
 * is.
 */
#include "Classes/Occasions/Promises.h"

#include "Classes/Bank/Gifts.h"
#include "Classes/BaseGameNode/BaseGameNode.h"
#include "Classes/BrillianceFactory/BrillianceFactoryManager.h"
#include "Classes/League/LeagueResults.h"
#include "Classes/LevelUp/NewLevels.h"
#include "Classes/Occasions/Occasions.h"
#include "Classes/SocialNetwork/FacebookShareController.h"
#include "Classes/TrainStation/TrainRewardWindow.h"
#include "Classes/UserController/User.h"
#include "NQ/NQSettings.h"

#include <algorithm>
#include <map>

using NQ::NQAmfCpp;

// Compares the details in serialized form, so nested values count too.
bool Promise::operator==(const Promise& other) const {
    return occasion == other.occasion && details.serializeAmf() == other.details.serializeAmf();
}

// The uid in the key keeps apart the lists of players who share a device.
static std::string settingOfPlayer() { return "Promises_" + std::to_string(user().getSelfUid()); }

static void store(const std::vector<Promise>& all) {
    NQAmfCpp list = NQAmfCpp::ArrayType;
    // The occasion is stored as its number and remembered() casts it back, so renumbering the enum
    // would turn stored promises into others.
    for (const auto& [occasion, details] : all)
        list.add(NQAmfCpp::Members{{"occasion", static_cast<int>(occasion)}, {"details", details}});
    NQ::NQSettings::instance()->setArray(list, settingOfPlayer());
}

std::vector<Promise> promises::remembered() {
    const NQAmfCpp& list = NQ::NQSettings::instance()->arrayForKey(settingOfPlayer());
    std::vector<Promise> all;
    // A setting that holds no array gives an empty list.
    for (int i = 0; list.isArray() && i < list.size(); ++i)
        all.push_back({static_cast<Occasion>(list[i].at("occasion").intValue()), list[i].at("details")});
    return all;
}

void promises::remember(const Promise& promise) {
    std::vector<Promise> all = remembered();
    if (std::ranges::find(all, promise) != all.end()) return;
    all.push_back(promise);
    store(all);
}

void promises::forget(const Promise& promise) {
    std::vector<Promise> all = remembered();
    // Writes only if something was removed.
    if (std::erase(all, promise) > 0) store(all);
}

static void renewWallPost(const NQAmfCpp& feat) {
    if (!FacebookShareController::hasWall()) return;
    const auto action = static_cast<FacebookShareAction>(feat.at("action").intValue());
    FacebookShareController::instance()->shareAgain(action, feat.at("text").toStr());
}

// The others don't outlive the game. A sale and the night are in the record and the calendar, and bring their
// occasions themselves; advertisements are counted anew from each start.
void promises::renew(const Promise& promise) {
    static const std::map<Occasion, void (*)(const NQAmfCpp&)> renewals = {
        {Occasion::LevelUp, renewLevelUp},
        {Occasion::Gift, [](const NQAmfCpp& gift) { awaitGift(gift, false); }},
        {Occasion::LeagueResult, renewLeagueResult},
        {Occasion::FactoryStop,
         [](const NQAmfCpp& stop) { BrillianceFactoryManager::instance()->awaitStoppedWindow(stop); }},
        {Occasion::WallPost, renewWallPost},
        {Occasion::TrainReward, TrainRewardWindow::await},
        {Occasion::Rating, [](const NQAmfCpp&) { BaseGameNode::instance()->showRateIt(); }},
    };
    // An occasion without an entry is passed over silently.
    const auto renewal = renewals.find(promise.occasion);
    if (renewal != renewals.end()) renewal->second(promise.details);
}
