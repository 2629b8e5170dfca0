/*
 * Carries a farm through the rounds of both ratings: it enters a round, gathers points, has its
 * place told now and then, and gets a result when the round ends. The state lies in the farm's
 * record under one key for each rating, with the start of the entered round, the points, the last
 * place told and the time of the next telling. Scoring and the chore both pass through the
 * calendar check first, which closes an ended round before anything touches the present one.
 * Results then wait in the farm's notes until they are handed over.
 */
#include "server/rules/Leagues.h"

#include "Classes/League/CupExperience.h"
#include "server/farms/Neighbours.h"
#include "server/rules/Ladder.h"
#include "server/storage/Transaction.h"

#include <algorithm>
#include <utility>

namespace server {

static constexpr Rating kRatings[] = {Rating::Week, Rating::Eggs};

// The points that a client is told replace those that it has counted. So it is told only after a pause in its
// scoring, when none are on their way.
static constexpr int kPauseBeforeTelling = 10;

// The same key serves for the standing in the record and for its result in the notes under
// "leagueResults".
static const char* standingKeyOf(Rating rating) { return rating == Rating::Week ? "rating" : "ratingEgg"; }

// A change above 0 is a rise. Place 0 means no place, so it counts as seen from the start.
static Value lastUpdate(int place, int change) {
    return Members{{"place", place}, {"change", change}, {"seen", place == 0 ? 1 : 0}};
}

static void tellStanding(Farm& farm, Rating rating) {
    farm.tell(rating == Rating::Week ? "ratingChange" : "ratingEggChange",
              farm.record.at(standingKeyOf(rating)));
}

// Publishes his points first.
static int overallPlaceNow(Transaction& transaction, const Farm& farm, Rating rating, Round round) {
    // Without points he is not published at all and gets 0. Otherwise publishing has to come
    // before the ladder is read, or he would be ranked by what the others knew of him before.
    const int points = farm.record.at(standingKeyOf(rating)).at("value").intValue();
    if (points <= 0) return 0;
    publishPoints(transaction, farm, rating, round, points);
    const int group = groupOf(settingsOf(transaction, rating), farm.uid());
    return overallPlaceOf(ladderOf(transaction, rating, round, group, transaction.now), farm.uid());
}

// --- Rewards ---

static int expOfPercent(const Tables& tables, const Farm& farm, int percent) {
    return cupExperience(percent, farm.level(), tables.highestLevel(),
                         [&tables](int level) { return tables.expForLevel(level); });
}

// An entry holds from its place on.
static Value weeklyRewards(const Tables& tables, const Farm& farm, Place place) {
    // The last entry that fits wins, so the table must list the places of a league in rising
    // order. With entries for places 1, 4 and 10, place 6 passes 1 and 4 and gets the reward of 4.
    Value reward;
    for (const Value& entry : elementsOf(tables["ratingSettings"].at("rewards"))) {
        if (entry.at("league").intValue() == place.league && entry.at("place").intValue() <= place.place)
            reward = entry.at("reward");
    }
    Value rewards =
        Members{{"exp", expOfPercent(tables, farm, reward.at("exp").at("expPercent").intValue())}};
    if (reward.isSet("money")) rewards["money"] = reward.at("money");
    return rewards;
}

// An entry holds for its place and for all better ones.
static Value eggRewards(const Tables& tables, Place place) {
    // Unlike the weekly reward, these add up over the entries that fit.
    Value unlocked = Members();
    for (const Value& entry : elementsOf(tables["ratingEggSettings"].at("rewards"))) {
        // Pairs compare by league first, then by place, and smaller is better. Place 5 of league 2
        // gets the entries (2, 10) and (3, 1), but not (2, 3) or (1, 50). League 0 needs its own
        // check, as it would compare as better than the rest.
        const std::pair worstToWin(entry.at("league").intValue(), entry.at("place").intValue());
        if (place.league == 0 || std::pair(place.league, place.place) > worstToWin) continue;
        for (const Value& id : elementsOf(entry.at("reward").at("artikulsUnlock")))
            unlocked[id.toStr()] = id.intValue();
    }
    return Members{{"artikulsUnlock", unlocked}};
}

// The client is told the gain and not the new total, even when the gain is 0.
void payPrize(Farm& farm, Money money, int exp) {
    if (money.amount > 0) farm.earnAndTell(money);
    farm.tell("expChange", Members{{"val", exp}});
    farm.gainExp(exp);
}

// --- A round's course ---

static void removeUnfoundEggs(Farm& farm) {
    // Eggs still lying in the slots belong to the round that has ended, so they go with it. Slots
    // count from 1.
    for (const FarmObject& object : farm.objects()) {
        for (int slot = 1; slot <= object.slotsCount(); ++slot)
            object.record["production"][keyOf(slot)].unset("harvestRatingEggs");
    }
}

// The place and the points must be taken before the standing is reset, because both come from its
// "value".
static void finishRound(Transaction& transaction, Farm& farm, Rating rating, Round round) {
    const Place place =
        placeInLeague(settingsOf(transaction, rating), overallPlaceNow(transaction, farm, rating, round));
    Value& standing = farm.record[standingKeyOf(rating)];
    const int points = standing.at("value").intValue();
    Value result = Members{{"place", place.place}, {"league", place.league}, {"rating", points}};
    // This replaces the whole standing. Without "startTime" he is in no round, and without
    // "nextNotify" the chore has no place left to tell from the old one.
    standing = Members{{"lastUpdate", lastUpdate(0, 0)}, {"value", 0}};

    if (rating == Rating::Eggs) {
        result["rewards"] = eggRewards(transaction.tables, place);
        // Unlocks take effect here at once, while the money and experience of a week are paid only
        // at the handing over.
        for (const auto& [id, unused] : result.at("rewards").at("artikulsUnlock"))
            farm.record["artikulUnlocked"][id] = 1;
        // The egg score is kept in the standing even without points, but only one with points is
        // announced. It is copied after the rewards are set, so that both copies hold them.
        standing["lastWeekScore"] = result;
        removeUnfoundEggs(farm);
        if (points > 0) farm.notes()["leagueResults"][standingKeyOf(rating)] = result;
    } else if (place.league != 0) {
        result["rewards"] = weeklyRewards(transaction.tables, farm, place);
        farm.notes()["leagueResults"][standingKeyOf(rating)] = result;
    }
}

static void updatePlace(Transaction& transaction, Farm& farm, Rating rating, Round round) {
    const int overall = overallPlaceNow(transaction, farm, rating, round);
    // What is told is the place through all leagues, not the one within his league. Only those in
    // league 0 get 0 instead.
    const int place = placeInLeague(settingsOf(transaction, rating), overall).league == 0 ? 0 : overall;
    Value& standing = farm.record[standingKeyOf(rating)];
    const int before = standing.at("lastUpdate").at("place").intValue();
    // From place 12 to 9 the change is 3. Entering or leaving the leagues gives 0, since there is
    // nothing to compare with. An unchanged place keeps the old entry, and with it whether he has
    // seen it.
    if (place != before)
        standing["lastUpdate"] = lastUpdate(place, before == 0 || place == 0 ? 0 : before - place);
    // The next full hour, when the rivals' points grow again: 7300 gives 10800, and so does 7200.
    // It is always later than now.
    standing["nextNotify"] = (transaction.now / kRivalsPause + 1) * kRivalsPause;
    tellStanding(farm, rating);
}

// Whether he takes part in the present round.
static bool keepUpWithCalendar(Transaction& transaction, Farm& farm, Rating rating) {
    const Value& settings = settingsOf(transaction, rating);
    const char* const key = standingKeyOf(rating);
    // A start of 0 means that he is in no round. The end itself no longer belongs to the round, so
    // at that second it is finished, and the code below may enter him in the next one within the
    // same call.
    if (const int start = farm.record.at(key).at("startTime").intValue(); start != 0) {
        const Round entered = roundFrom(rating, settings, start);
        if (transaction.now < entered.end) return true;
        finishRound(transaction, farm, rating, entered);
    }
    if (settings.isUndef() || farm.level() < settings.at("levelMin").intValue()) return false;

    const Round round = roundAt(rating, settings, transaction.now);
    // The round found may be yet to come or already over. He is then woken at its start, or at the
    // start of the one that follows it.
    if (transaction.now < round.start || round.end <= transaction.now) {
        farm.wakeAt(transaction.now < round.start ? round.start
                                                  : round.start + settings.at("repeatsAfter").intValue());
        return false;
    }
    // Only the start is stored, and the rest of the round is worked out from it again. The points
    // need no reset here, as finishing a round leaves them at 0.
    farm.record[key]["startTime"] = round.start;
    farm.record[key]["lastUpdate"] = lastUpdate(0, 0);
    farm.wakeAt(round.end);
    tellStanding(farm, rating);
    return true;
}

// Makes sense only after keepUpWithCalendar has returned true, since before that the start may be
// missing or belong to a round that is over.
static Round enteredRound(const Transaction& transaction, const Farm& farm, Rating rating) {
    return roundFrom(rating, settingsOf(transaction, rating),
                     farm.record.at(standingKeyOf(rating)).at("startTime").intValue());
}

void addPoints(Transaction& transaction, Farm& farm, Rating rating, int time, int points) {
    if (points <= 0 || !keepUpWithCalendar(transaction, farm, rating)) return;
    // The calendar check goes by the present, this one by the time given for the points. Both are
    // needed, as the round may have changed between the two.
    if (!enteredRound(transaction, farm, rating).countsAt(time)) return;
    Value& standing = farm.record[standingKeyOf(rating)];
    increase(standing["value"], points);
    // More points push the telling back: scoring at 100 and at 106 has him told at 116. The waking
    // at 110 then finds that it isn't time yet.
    standing["nextNotify"] = transaction.now + kPauseBeforeTelling;
    farm.wakeAt(transaction.now + kPauseBeforeTelling);
}

void markStandingSeen(Farm& farm, Rating rating) {
    // Checked first, because writing through the brackets would create an update that holds
    // nothing but "seen".
    if (farm.record.at(standingKeyOf(rating)).isSet("lastUpdate"))
        farm.record[standingKeyOf(rating)]["lastUpdate"]["seen"] = 1;
}

void tendLeagues(Transaction& transaction, Farm& farm) {
    if (farm.uid() < kFirstPlayerUid) return;
    for (const Rating rating : kRatings) {
        if (!keepUpWithCalendar(transaction, farm, rating)) continue;
        const Round round = enteredRound(transaction, farm, rating);
        // Read afresh on each call, because updatePlace moves the time on and the last waking must
        // use the new one.
        const auto nextNotify = [&] {
            return farm.record.at(standingKeyOf(rating)).at("nextNotify").intValue();
        };
        farm.wakeAt(round.end);
        // No points since he entered the round, so there is no place to tell.
        if (nextNotify() == 0) continue;
        if (nextNotify() <= transaction.now) updatePlace(transaction, farm, rating, round);
        farm.wakeAt(nextNotify());
    }
}

void handOverLeagueResults(Farm& farm) {
    // A copy, since the next line removes the original. Removing it before paying means that a
    // result is handed over only once.
    const Value results = std::as_const(farm).notes().at("leagueResults");
    farm.notes().unset("leagueResults");
    for (const Rating rating : kRatings) {
        const Value& result = results.at(standingKeyOf(rating));
        if (result.isUndef()) continue;
        farm.tell(rating == Rating::Week ? "ratingWeekScore" : "ratingEggWeekScore", result);
        // The client has just taken the old round's points for his present ones.
        tellStanding(farm, rating);
        const Value& rewards = result.at("rewards");
        // The egg season has nothing to pay here: its unlocks were made when the round was
        // finished.
        if (rating == Rating::Week)
            payPrize(farm, moneyOf(rewards.at("money"), "money"), rewards.at("exp").intValue());
    }
}

}
