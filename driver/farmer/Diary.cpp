/*
 * Turns the state of the farm into text: a table on stderr with a row for each level, and a
 * one-line account of the farmer's means. Figures are read from the user and the game data at the
 * moment of the call; just the ledger comes from the caller. A row sets what its level brings
 * beside what is lacking from lower ones, and the same search for lacking things serves the
 * one-line account.
 */
#include "driver/farmer/Diary.h"

#include "Classes/GameData/DataHolder.h"
#include "Classes/GameData/MapObjectData.h"
#include "Classes/GameData/RecipeData.h"
#include "Classes/GameData/ShopData.h"
#include "Classes/UserController/User.h"
#include "NQ/FormatString.h"
#include "driver/farmer/Ground.h"
#include "driver/farmer/Ledger.h"
#include "driver/farmer/Routine.h"
#include "driver/farmer/Survey.h"

#include <algorithm>
#include <cstdio>
#include <vector>

namespace driver::farmer::diary {

// Heading and rows share these eleven columns, so every value is turned into text first. No space
// stands before the tenth, so any gap there has to come from the ledger's own text.
static constexpr const char* kColumns = "%5s %8s %7s %7s %6s %8s %8s %6s %5s%s  %s\n";

// 5025 seconds give "1:23": 5025 / 3600 is 1, and 83 minutes leave 23. Hours run on past a day, so
// 90000 seconds give "25:00".
static std::string hoursAndMinutes(int seconds) {
    return formatString("%d:%02d", seconds / 3600, seconds / 60 % 60);
}

static std::string fillOf(const std::string& storage) {
    return formatString("%d/%d", capacityOf(storage) - roomIn(storage), capacityOf(storage));
}

static void note(std::string& list, const std::string& entry) {
    if (list.find(entry) == std::string::npos) list += (list.empty() ? "" : ", ") + entry;
}

static std::string newAt(int level) {
    std::string news;
    // A plus marks further copies of something that a lower level has already opened: an item with
    // levelMin 3 that may be bought again at 5 is listed there with "+".
    for (const ShopDataItem& item : ShopData::instance()->getItems())
        if (isOfUse(item) && item.getCountByExactLevel(level) > 0)
            note(news, (item.levelMin < level ? "+" : "") + item.title);
    for (const Recipe* const recipe : RecipeData::instance()->getRecipesForLevelMin(level))
        note(news, recipe->getTitle());
    // However many areas open at this level, "land" is noted once.
    for (const auto& [id, area] : *DataHolder::instance()->expansions)
        if (area.at("levelMin").intValue() == level) note(news, "land");
    return news;
}

// What he lacks of all that came before that level.
static std::string missingBefore(int level) {
    std::string missing;
    for (const ShopDataItem* const item : shoppingList()) {
        // What gains copies at this very level is left to the news of that level.
        if (item->levelMin >= level || item->getCountByExactLevel(level) > 0) continue;
        note(missing, item->title + (findPlaceFor(item->artikulId) ? " (coins)" : " (room)"));
    }
    // A copy of his own, since looking up a seed that isn't under way adds a zero entry to it.
    Goods underWay = goodsUnderWay();
    for (const Recipe* const crop : recipesOf(*objectOfKind("bed"))) {
        const int seed = productOf(*crop);
        if (crop->getLevelMin() < level && stockOf(seed) + underWay[seed] == 0)
            note(missing, crop->getTitle() + " (seed)");
    }
    return missing;
}

static int countAreas() {
    int owned = 0;
    // The table's keys are numbers written as text, hence the conversion.
    for (const auto& [id, area] : *DataHolder::instance()->expansions)
        owned += user().haveExpansion(std::stoi(id));
    return owned;
}

void printHeading() {
    std::fprintf(stderr, kColumns, "level", "after", "played", "coins", "brill.", "silo", "barn", "cells",
                 "areas", Ledger::heading().c_str(), "brings");
}

void printLevel(int level, const Ledger& ledger) {
    const std::string missing = missingBefore(level);
    std::fprintf(stderr, kColumns, std::to_string(level).c_str(), hoursAndMinutes(routine::now()).c_str(),
                 hoursAndMinutes(routine::playedUntil(routine::now())).c_str(),
                 std::to_string(user().getMoneyGold()).c_str(),
                 std::to_string(user().getMoneyBrilliant()).c_str(), fillOf("silo").c_str(),
                 fillOf("barn").c_str(), std::to_string(countFreeCells()).c_str(),
                 std::to_string(countAreas()).c_str(), ledger.line().c_str(),
                 (newAt(level) + (missing.empty() ? "" : "; STILL WITHOUT " + missing)).c_str());
}

std::string hardships() {
    // One level further, so that things of his present level count as missing, too: at level 7 the
    // search covers all with levelMin below 8.
    const std::string missing = missingBefore(user().getLevel() + 1);
    return formatString("%d coins, silo %s, barn %s", user().getMoneyGold(), fillOf("silo").c_str(),
                        fillOf("barn").c_str()) +
           (missing.empty() ? "" : ", without " + missing);
}

}
