#pragma once

#include "server/rules/RatingCalendar.h"

#include <string>
#include <vector>

// Who stands where in a round: the players of one group of each league, among the made-up farmers.
namespace server {

class Farm;
class Transaction;

// The made-up farmers' points grow once in so many seconds.
constexpr int kRivalsPause = 60 * 60;

struct Contestant {
    int uid = 0;
    std::string name;
    int level = 0;
    int points = 0;
};

// League 0 is below them all.
struct Place {
    int league = 0;
    int place = 0;
};

const Value& settingsOf(const Transaction& transaction, Rating rating);

// The contestants with points at that time, the best first. Groups count from 1.
std::vector<Contestant> ladderOf(Transaction& transaction, Rating rating, Round round, int group, int time);
int groupOf(const Value& settings, int uid);
// From 1, through all leagues; 0 for one who isn't there.
int overallPlaceOf(const std::vector<Contestant>& ladder, int uid);
Place placeInLeague(const Value& settings, int overallPlace);

// From now on the others see these points of his.
void publishPoints(Transaction& transaction, const Farm& farm, Rating rating, Round round, int points);
// The points of this week, be he a player or made up.
int weeklyPointsOf(Transaction& transaction, const Farm& farm);

// The rows of the file that clients download. Undefined for a round, a league or a group that there isn't.
Value leagueTable(Transaction& transaction, Rating rating, int start, int league, int group);

}
