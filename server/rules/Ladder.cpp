/*
 * Builds the boards of the ratings from stored points of players and computed points of rivals.
 * ladderOf sorts both into one list for a group, a position in it is turned into a league and a
 * place there, and leagueTable cuts out the rows of one league. The rivals' points follow from the
 * round, the settings and the time, so they can be worked out for an earlier moment too.
 */
#include "server/rules/Ladder.h"

#include "server/farms/Neighbours.h"
#include "server/storage/Transaction.h"

#include <algorithm>
#include <cmath>
#include <functional>

namespace server {

// A row's change of place is that since so long before.
static constexpr int kChangeSince = 6 * kRivalsPause;

const Value& settingsOf(const Transaction& transaction, Rating rating) {
    return transaction.tables[settingsNameOf(rating)];
}

// The first league's number of groups holds for the whole rating.
static int groupCount(const Value& settings) {
    const auto leagues = elementsOf(settings.at("leagueSettings"));
    return leagues.empty() ? 0 : leagues.front().at("groupsMax").intValue();
}

// A higher level makes for more points, but each has good weeks and bad ones, and starts fast or slowly.
static int pointsOf(const Neighbour& rival, const Value& settings, Round round, int time) {
    constexpr double lowestLevel = 5, highestLevel = 40;
    if (time < round.start) return 0;
    // The seed is the same for the whole round, so a rival keeps his form in it and his points
    // don't have to be stored. Another order of the draws would change the points in the middle of
    // a round.
    Chance form(static_cast<unsigned>(round.start) + static_cast<unsigned>(rival.uid));
    const double level = rival.level + form.between(-400, 400) / 100.0;
    const double pace = form.between(70, 130) / 100.0;

    const double least = settings.at("rivalPoints").at("least").intValue();
    const double most = settings.at("rivalPoints").at("most").intValue();
    // Level 5 leads to the least and level 40 to the most, with equal factors between: from 100 to
    // 10000, level 22.5 leads to 1000.
    const double goal = least * std::pow(most / least, (level - lowestLevel) / (highestLevel - lowestLevel));
    // Points come in steps, the first at the very start. With a pause of 600, a rival has taken 3
    // steps after 1500 seconds, which is 0.3 of a round of 6000. After the lock nothing is added.
    const int steps = (std::min(time, round.lock - 1) - round.start) / kRivalsPause + 1;
    const double progress = std::min(1.0, 1.0 * steps * kRivalsPause / (round.lock - round.start));
    // A pace below 1 starts fast: at a progress of 0.25, 0.7 gives about 0.38 of the goal and 1.3
    // about 0.16. All paces meet at the end.
    return static_cast<int>(std::ceil(goal * std::pow(progress, pace)));
}

// With 5 groups, uid 1007 is in group 3. Settings without groups put everybody into group 1, and
// nothing is divided by zero.
int groupOf(const Value& settings, int uid) { return uid % std::max(groupCount(settings), 1) + 1; }

std::vector<Contestant> ladderOf(Transaction& transaction, Rating rating, Round round, int group, int time) {
    const Value& settings = settingsOf(transaction, rating);
    std::vector<Contestant> ladder;
    // Rivals stand in the ladder of each group, while players are only in their own.
    for (const Neighbour& rival : rivals())
        ladder.push_back({rival.uid, rival.name, rival.level, pointsOf(rival, settings, round, time)});
    for (const Database::Row& row : transaction.database.run(
             "SELECT uid, name, level, points FROM scores WHERE rating = ? AND start = ? ORDER BY uid",
             {static_cast<int>(rating), round.start})) {
        if (groupOf(settings, row.number(0)) == group)
            ladder.push_back({row.number(0), row.text(1), row.number(2), row.number(3)});
    }
    std::erase_if(ladder, [](const Contestant& contestant) { return contestant.points <= 0; });
    // As on the client's board, a player stands behind those who have as much.
    std::ranges::stable_sort(ladder, std::greater(), &Contestant::points);
    return ladder;
}

int overallPlaceOf(const std::vector<Contestant>& ladder, int uid) {
    const auto found = std::ranges::find(ladder, uid, &Contestant::uid);
    return found == ladder.end() ? 0 : static_cast<int>(found - ladder.begin()) + 1;
}

// Takes the places of each league off until the rest fits: with leagues of 10 and 20, place 15 is
// place 5 of league 2. Place 0, and one behind the last league, give an empty Place.
Place placeInLeague(const Value& settings, int overallPlace) {
    Place place{1, overallPlace};
    for (const Value& league : elementsOf(settings.at("leagueSettings"))) {
        const int places = league.at("groupUsersMax").intValue();
        if (place.place >= 1 && place.place <= places) return place;
        place = {place.league + 1, place.place - places};
    }
    return {};
}

// Name and level are stored with the points, so that ladderOf can show a player without fetching
// his farm.
void publishPoints(Transaction& transaction, const Farm& farm, Rating rating, Round round, int points) {
    transaction.database.run("REPLACE INTO scores VALUES (?, ?, ?, ?, ?, ?)",
                             {static_cast<int>(rating), farm.uid(), round.start,
                              farm.record.at("name").toStr(), farm.level(), points});
}

int weeklyPointsOf(Transaction& transaction, const Farm& farm) {
    const Value& settings = settingsOf(transaction, Rating::Week);
    const Round week = roundAt(Rating::Week, settings, transaction.now);
    for (const Neighbour& rival : rivals()) {
        if (rival.uid == farm.uid()) return pointsOf(rival, settings, week, transaction.now);
    }
    const Value& standing = farm.record.at("rating");
    // A value left from an earlier week counts as nothing.
    return standing.at("startTime").intValue() == week.start ? standing.at("value").intValue() : 0;
}

Value leagueTable(Transaction& transaction, Rating rating, int start, int league, int group) {
    const Value& settings = settingsOf(transaction, rating);
    const int now = transaction.now;
    if (start > now || league < 1 || league > settings.at("leagueSettings").size()) return {};
    const Round round = roundAt(rating, settings, start + 1);
    // The round was looked up from a second after the given start, so a time within a round is
    // noticed here and gets no table.
    if (round.start != start || group < 1 || group > groupCount(settings)) return {};

    // Only the rivals go back in time, as the stored points of players are the latest. A player's
    // change therefore shows how rivals have moved past him.
    const auto earlier = ladderOf(transaction, rating, round, group, now - kChangeSince);
    Value rows = Elements();
    int place = 0;
    for (const auto& [uid, name, level, points] : ladderOf(transaction, rating, round, group, now)) {
        // The place has to be counted for skipped rows too, since it runs through all leagues.
        if (placeInLeague(settings, ++place).league != league) continue;
        // Climbing from 8 to 5 makes a change of 3, and falling makes it negative. One who had no
        // place then gets 0.
        const int before = overallPlaceOf(earlier, uid);
        rows.add(Members{{"id", uid},
                         {"name", name},
                         {"level", level},
                         {"league", league},
                         {"rating", points},
                         {"change", before == 0 ? 0 : before - place}});
    }
    return rows;
}

}
