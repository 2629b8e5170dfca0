/*
 * Runs the weekly event. The number of the week is the event's id and also picks its terms, so the
 * current event follows from the time alone. A farm keeps its event and score in its record, and
 * each hand-in copies the score to the table event_scores. The standings join those rows with
 * computed scores of the neighbours, and they serve both the published file and the reward of a
 * place.
 */
#include "server/rules/GlobalEvents.h"

#include "server/farms/Neighbours.h"
#include "server/rules/Calendar.h"
#include "server/rules/Refusal.h"
#include "server/rules/Views.h"
#include "server/storage/Transaction.h"

#include <algorithm>
#include <cstdint>
#include <functional>
#include <iterator>
#include <limits>
#include <utility>
#include <vector>

namespace server {

// The published winners and placeOf both stop here, so they agree on who has won.
static constexpr int kWinnerCount = 10;
// For a reward that was taken in the last moment.
static constexpr int kSecondsOfGrace = 60;

enum Status { Running = 1, Rewarding = 2 };

struct Standing {
    int uid;
    int score;
};

// The entries count from 1 and take turns: with three of them, week 7 gets entry 2. An empty table
// is refused, as the remainder would divide by zero.
GlobalEvent GlobalEvent::at(const Tables& tables, int time) {
    const int templateCount = tables["guestEvents"].assocSize();
    require(templateCount > 0, "there are no events");
    const int week = time / kWeek;
    return {week, tables.entry("guestEvents", 1 + week % templateCount)};
}

// 1970 began on a Thursday.
int GlobalEvent::start() const { return id * kWeek; }

// By the end the neighbours have handed in 2, 3 ... 13 percent of the goal, in another order each week. That
// leaves a tenth to the players.
static int scoreOfNeighbour(const GlobalEvent& event, int uid, int now) {
    // With twelve neighbours, 5 shares no factor with their number, so no two get the same
    // percentage: in week 0 the first three have 7, 12 and 5.
    const std::int64_t percent = 2 + (5 * uid + event.id) % kNeighbourCount;
    // It is multiplied by seconds next, which needs the 64 bits: 10000 times the 604800 seconds of
    // a week is over six thousand million. The score grows evenly and stands still after the end.
    const std::int64_t total = percent * event.terms.at("resourceGlobalGoal").intValue() / 100;
    return static_cast<int>(total * (std::min(now, event.end()) - event.start()) /
                            (event.end() - event.start()));
}

// The best first; of equals, players before neighbours.
static std::vector<Standing> standingsOf(Transaction& transaction, const GlobalEvent& event) {
    std::vector<Standing> standings;
    for (const Database::Row& row : transaction.database.run(
             "SELECT uid, score FROM event_scores WHERE event = ? ORDER BY uid", {event.id}))
        standings.push_back({row.number(0), row.number(1)});
    for (int uid = 1; uid <= kNeighbourCount; ++uid)
        standings.push_back({uid, scoreOfNeighbour(event, uid, transaction.now)});
    // The sort is stable, so equals stay as they were added: players by uid, then neighbours.
    std::ranges::stable_sort(standings, std::greater(), &Standing::score);
    return standings;
}

// As the client finds it among the winners.
static int placeOf(const std::vector<Standing>& standings, int uid) {
    const auto found = std::ranges::find(standings, uid, &Standing::uid);
    const int place = static_cast<int>(found - standings.begin()) + 1;
    // Whoever is missing or behind the tenth gets the largest number, and with it the last reward
    // whose place is open to him.
    return found != standings.end() && place <= kWinnerCount ? place : std::numeric_limits<int>::max();
}

// The client credits it by itself.
static void grant(Farm& farm, const Value& reward) {
    for (const Value& money : elementsOf(reward.at("changeMoney"))) farm.earn(moneyOf(money, "money"));
    for (const Value& goods : elementsOf(reward.at("changeResource")))
        farm.give({{goods.at("resourceId").intValue(), goods.at("count").intValue()}});
    for (const Value& item : elementsOf(reward.at("changeArtikul")))
        increase(farm.record["artikulStorage"][item.at("artikulId").toStr()], item.at("count").intValue());
    if (reward.isSet("changeExp")) farm.gainExp(reward.at("changeExp").intValue());
}

// --- A farm's part ---

int joinedEventOf(const Farm& farm) {
    return farm.record.isSet("guestEvent") ? farm.record.at("guestEvent").at("id").intValue() : kNoEvent;
}

void joinEvent(Farm& farm, const GlobalEvent& event) {
    farm.record["guestEvent"] = Members{{"id", event.id}, {"score", 0}};
    farm.wakeAt(event.rewardsEnd() + kSecondsOfGrace);
}

// The member stays, with an id that joinedEventOf reports as no event.
void leaveEvent(Farm& farm) { farm.record["guestEvent"] = Members{{"id", kNoEvent}, {"score", 0}}; }

void forgetPastEvent(Transaction& transaction, Farm& farm) {
    if (joinedEventOf(farm) == kNoEvent) return;
    // The id times a week leads back to the same week, so these are the terms of the event that
    // the farm joined, not of the current one.
    const GlobalEvent event = GlobalEvent::at(transaction.tables, joinedEventOf(farm) * kWeek);
    const int until = event.rewardsEnd() + kSecondsOfGrace;
    until <= transaction.now ? leaveEvent(farm) : farm.wakeAt(until);
}

void handIn(Transaction& transaction, Farm& farm, const GlobalEvent& event, int amount) {
    const int before = farm.record.at("guestEvent").at("score").intValue();
    // Compared with what is left to the goal, because adding a huge amount to the score could
    // overflow.
    require(amount <= event.terms.at("resourceGlobalGoal").intValue() - before, "more than the goal");
    farm.take({{event.terms.at("resourceId").intValue(), amount}});
    const int score = before + amount;
    farm.record["guestEvent"]["score"] = score;

    int fullAt = 0;
    for (const Value& box : elementsOf(event.terms.at("boxes"))) {
        fullAt += box.at("resourceCount").intValue();
        // A box is granted by the hand-in that reaches its sum, and not by later ones. Boxes of
        // 10, 20 and 30 are full at 10, 30 and 60, so going from 5 to 35 grants the first two.
        if (before < fullAt && fullAt <= score) grant(farm, box.at("reward"));
    }
    transaction.database.run("DELETE FROM event_scores WHERE event < ?", {event.id});
    // The row holds the whole score, not the amount, and so equals the one in the farm's record.
    transaction.database.run("REPLACE INTO event_scores VALUES (?, ?, ?)", {event.id, farm.uid(), score});
}

void grantRewardOfPlace(Transaction& transaction, Farm& farm, const GlobalEvent& event) {
    const int place = placeOf(standingsOf(transaction, event), farm.uid());
    const Value* earned = nullptr;
    // The last entry that starts at or before the place wins, so the entries have to rise. With
    // entries for 1, 2, 4 and 11, place 7 gets the one for 4, and those without a place get the
    // one for 11.
    for (const Value& reward : elementsOf(event.terms.at("rewards"))) {
        if (reward.at("place").intValue() <= place) earned = &reward;
    }
    if (earned) grant(farm, *earned);
}

// --- For everybody ---

Value eventStateFile(Transaction& transaction) {
    const GlobalEvent event = GlobalEvent::at(transaction.tables, transaction.now);
    Value file = Members();
    // From the end of the rewards until the next event begins, the file has no entry.
    if (transaction.now > event.rewardsEnd()) return file;

    const bool isCounted = transaction.now >= event.countedAt();
    Value score = 0;
    Elements winners;
    for (const Standing& standing : standingsOf(transaction, event)) {
        increase(score, standing.score);
        // The loop goes on after the last winner, since the score sums up everybody's part. Before
        // the count there are no winners yet, and no farm is fetched for a profile.
        if (!isCounted || std::ssize(winners) == kWinnerCount) continue;
        Value winner = profileOf(transaction.farm(standing.uid));
        winner["place"] = static_cast<int>(winners.size()) + 1;
        winner["score"] = standing.score;
        winners.push_back(std::move(winner));
    }
    file[keyOf(event.id)] = Members{{"id", event.id},
                                    {"eventId", event.terms.at("id")},
                                    {"status", int{isCounted ? Rewarding : Running}},
                                    {"startTime", event.start()},
                                    {"score", score},
                                    {"winners", winners}};
    return file;
}

}
