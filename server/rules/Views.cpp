/*
 * Builds the views of a farm that go to clients. profileOf serves everybody, profileFor adds how
 * viewer and farm follow each other, and visitorsView joins that with the objects, stores and
 * market. ownersView goes the opposite way: it starts from the whole record, removes the notes and
 * fills in what is lacking. handOverRecord first settles what is open on the farm, then returns
 * that view.
 */
#include "server/rules/Views.h"

#include "Classes/GameData/ById.h"
#include "server/rules/Collections.h"
#include "server/rules/Following.h"
#include "server/rules/GlobalEvents.h"
#include "server/rules/Lessons.h"
#include "server/rules/MineAttempts.h"
#include "server/rules/Train.h"
#include "server/storage/Transaction.h"

#include <ranges>

namespace server {

static Value membersOf(const Farm& farm, std::initializer_list<const char*> keys) {
    Value part;
    for (const char* key : keys) part[key] = farm.record.at(key);
    return part;
}

// Trees that ask for water, and boxes of the train that ask to be filled.
static int countHelpRequests(const Farm& farm) {
    int count = 0;
    // A request stops counting once "helped" is set, even while "helpMe" is still there.
    for (const Value& object : elementsOf(farm.record.at("objects")))
        count += object.at("helpMe").intValue() != 0 && !object.isSet("helped");
    forEachById(farm.record.at("train").at("boxes"),
                [&count](int, const Value& box) { count += isAskingForHelp(box); });
    return count;
}

Value profileOf(const Farm& farm) {
    Value profile = membersOf(farm, {"uid", "name", "level", "exp", "socialid", "login_time"});
    profile["helpRequests"] = countHelpRequests(farm);
    return profile;
}

Value profileFor(const Farm& viewer, const Farm& farm) {
    constexpr int followed = 2, follower = 4;
    const auto isAmong = [&](const char* list) { return viewer.notes().at(list).isSet(keyOf(farm.uid())); };
    Value profile = profileOf(farm);
    // The two flags combine, so players who follow each other get 2 | 4 = 6.
    profile["type"] = (isAmong("followed") ? followed : 0) | (isAmong("followers") ? follower : 0);
    return profile;
}

Value visitorsView(const Farm& visitor, const Farm& farm) {
    Value view = membersOf(farm, {"objects", "expansions", "train", "market"});
    view["collectionItemRequests"] = openRequestsOf(farm);
    view.merge(profileFor(visitor, farm));
    // Of the skills, a guest gets just this one.
    view["skills"]["marketSlots"] = farm.record.at("skills").at("marketSlots");
    view["guestData"]["storages"] = Members{{"barn", farm.stored("barn")}, {"silo", farm.stored("silo")}};
    return view;
}

// The record of a farm that has nothing. It names each key, as the client keeps what it knows of those
// that a record lacks: from before a lost command, or of another farm.
static Value recordOfNothing() {
    // clang-format off
    static constexpr const char* lists[] = {
        "actions", "achievements", "artikulStorage", "artikulUnlocked", "bankDiscountsUsed", "chest",
        "collectionItemDrop", "collectionItemRequests", "collectionItems", "collectionItemThanks", "courier",
        "dailyBonus", "declinedGevents", "environment", "expansions", "guests", "orderDone", "orders", "rating",
        "ratingEgg", "resourceDrop", "resources", "skills", "socialLinkBonuses", "statistics", "train", "wishes",
    };
    // clang-format on
    Value record = Members{
        {"achievementRating", 0},
        {"fortune", Members{{"session", Members{{"bonusTry", 0}}}, {"rewards", Members()}}},
        {"guestEvent", Members{{"id", kNoEvent}, {"score", 0}}},
        {"market", Members{{"slotCurrentFriends", 0}, {"slotCurrentFriendsCnt", 0}}},
        {"minigames", Members{{"mine", Members()}}},
    };
    for (const char* const list : lists) record[list] = Members();
    return record;
}

// Gifts and wishes keep the profile that their partner had at the time.
static void bringPartnersUpToDate(Transaction& transaction, const Farm& viewer, Value& view) {
    const auto renew = [&](Value& owner, const char* list, const char* key) {
        if (!owner.at(list).isArray()) return;
        for (auto& [name, entry] : owner[list]) {
            const int uid = entry.at(key).at("uid").intValue();
            // Without a farm for that uid the profile stays as it was saved.
            if (transaction.hasFarm(uid)) entry[key] = profileFor(viewer, transaction.farm(uid));
        }
    };
    renew(view, "collectionItemRequests", "sender");
    renew(view, "collectionItemThanks", "sender");
    renew(view["wishes"], "outgoing", "person");
    renew(view["wishes"], "ingoing", "person");
}

Value ownersView(Transaction& transaction, const Farm& farm) {
    // A copy, so that the changes below leave the farm itself alone.
    Value view = farm.record;
    view.unset("notes");
    const Value nothing = recordOfNothing();
    // Fills in the keys that the record lacks and keeps those it has.
    view.merge(nothing);
    // The merge above stays on the top level, so a market that is there but incomplete needs its
    // own.
    view["market"].merge(nothing.at("market"));
    view["serverTime"] = transaction.now;
    Value& friends = view["friends"] = Members();
    for (const char* list : {"followed", "followers"}) {
        // Each list is cut at kMostFollowers. A player on both lists is written twice under the
        // same key, with the same profile.
        for (const int uid : readIds(farm.notes().at(list)) | std::views::take(kMostFollowers))
            friends[keyOf(uid)] = profileFor(farm, transaction.farm(uid));
    }
    bringPartnersUpToDate(transaction, farm, view);
    return view;
}

Value handOverRecord(Transaction& transaction, Farm& farm) {
    farm.notes().unset("giftsOnTheWay");
    enterMissedLesson(transaction, farm);
    giveBackMineAttempt(transaction.tables, farm);
    // Comes after the steps above, so that whatever they tell is dropped too. The view is built
    // last, as it has to show what those steps changed in the farm.
    farm.events.clear();
    return ownersView(transaction, farm);
}

}
