/*
 * Turns what a player does into rating points. Deeds, goods and harvests each work out a number
 * with the help of "ratingSettings" and pass it to scorePoints, which applies the weekly league's
 * level limit. Eggs go another way: hideEggs writes their number into the slot's production
 * record, and collectEggs later reads it from there and books it to the egg rating.
 */
#include "server/commands/Scoring.h"

#include "Classes/League/HarvestPoints.h"
#include "server/commands/Handlers.h"
#include "server/rules/Leagues.h"

#include <algorithm>

namespace server {

static const Value& weekly(const Command& command) { return command.tables["ratingSettings"]; }

void scorePoints(Command& command, int points) {
    // Below the league's level the points are dropped without an error, so that the action itself
    // still goes through.
    if (command.farm.level() >= weekly(command).at("levelMin").intValue())
        addPoints(command.transaction, command.farm, Rating::Week, command.time, points);
}

void scoreDeed(Command& command, const char* value) {
    scorePoints(command, weekly(command).at(value).intValue());
}

void scoreGoods(Command& command, const Goods& goods, const char* coefficient) {
    int worth = 0;
    for (const auto& [id, count] : goods)
        worth += command.tables.resource(id).at("levelMin").intValue() * count;
    // Three goods of level 5 and two of level 10 are worth 15 + 20 = 35; a coefficient of 2 makes
    // that 70 points.
    scorePoints(command, worth * weekly(command).at(coefficient).intValue());
}

void scoreHarvest(Command& command, const Value& recipe) {
    scorePoints(command,
                harvestPoints(weekly(command), command.farm.level(), recipe.at("levelMin").intValue()));
}

void hideEggs(Command& command, FarmObject object, int slot) {
    const Value& season = command.tables["ratingEggSettings"];
    const Product product = object.product(slot);
    const int secondsPerEgg = season.at("secondsPerEgg").intValue();
    // The test for a rate below 1 also keeps the division further down from dividing by zero.
    if (product.recipeId == 0 || secondsPerEgg < 1 || command.farm.level() < season.at("levelMin").intValue())
        return;
    if (!roundAt(Rating::Eggs, season, command.time).countsAt(command.time)) return;

    // The time that is left over is the chance of one more.
    const int seconds =
        product.readyAt - command.time + command.transaction.chance.between(0, secondsPerEgg - 1);
    // With 600 seconds to an egg and 1500 left, a draw of 300 or more gives three eggs and a
    // smaller one two, unless the season's cap is lower.
    const int eggs = std::min(seconds / secondsPerEgg, season.at("mostEggsInASlot").intValue());
    if (eggs < 1) return;
    object.record["production"][keyOf(slot)]["harvestRatingEggs"] = eggs;

    // The client may have harvested the other slots by now, and must not get their eggs again.
    Value production = Members();
    for (int other = 1; other <= object.slotsCount(); ++other) production[keyOf(other)] = Members();
    // Copied after the eggs were written, so that the client learns their number with the slot.
    production[keyOf(slot)] = object.record.at("production").at(keyOf(slot));
    command.farm.tell("updateObject", Members{{"object", Members{{"id", object.record.at("id")},
                                                                 {"production", production}}}});
}

void collectEggs(Command& command, const FarmObject& object, int slot) {
    addPoints(command.transaction, command.farm, Rating::Eggs, command.time,
              object.record.at("production").at(keyOf(slot)).at("harvestRatingEggs").intValue());
}

void markRatingChangeSeen(Command& command) { markStandingSeen(command.farm, Rating::Week); }

void markRatingEggChangeSeen(Command& command) { markStandingSeen(command.farm, Rating::Eggs); }

}
