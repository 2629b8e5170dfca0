#include "Classes/LevelUp/NewLevels.h"

#include "Classes/GameData/DataHolder.h"
#include "Classes/GameLogic/GameLogic.h"
#include "Classes/Occasions/Occasions.h"
#include "Classes/UserController/User.h"

#include <algorithm>
#include <map>

using NQ::NQAmfCpp;

// By player. The server tells of a level before its stars have landed.
static std::map<int, int> latestTold;

static bool isTold(int level) {
    return level <= std::max(user().getSelfLevel(), latestTold[user().getSelfUid()]);
}

static Promise promiseOf(int level) { return {Occasion::LevelUp, NQAmfCpp::Members{{"newLevel", level}}}; }

void expectLevelUp(int exp, int laterExp) {
    for (const auto& [level, beginning] : DataHolder::instance()->levels)
        if (exp < beginning && beginning <= laterExp && !isTold(level)) promises::remember(promiseOf(level));
}

void awaitLevelUp(const NQAmfCpp& levelUp) {
    const int level = levelUp.at("newLevel").intValue();
    latestTold[user().getSelfUid()] = level;
    user().addLevelupData(levelUp);
    Occasions::instance()->await(promiseOf(level), [] { GameLogic::instance()->processLevelUp(); });
}

// The server may have refused what would have brought it.
void renewLevelUp(const NQAmfCpp& levelUp) {
    if (isTold(levelUp.at("newLevel").intValue())) awaitLevelUp(levelUp);
}
