/*
 * Brings level-ups and the results of leagues to the player. Level-ups wait in the user controller
 * and are handed to the HUD together with their bonus. A league's result is first stored by
 * processLeagueResult, and tryShowLeagueResult passes it on for display later, if it was marked as
 * pending.
 */
#include "Classes/GameLogic/GameLogic.h"

#include "Classes/League/LeagueResults.h"
#include "Classes/League/LeagueTimer.h"
#include "Classes/League/LeagueUtils.h"
#include "Classes/MainMap/MainMapInterface.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/Network/ServerConnection.h"
#include "Classes/Occasions/Occasions.h"
#include "Classes/UserController/UserController.h"
#include "NQ/NQSettings.h"

using NQ::NQAmfCpp;

bool GameLogic::canShowLevelUp() const {
    return UserController::instance()->haveLevelupData() && Occasions::instance()->mayCome(Occasion::LevelUp);
}

void GameLogic::processLevelUp() {
    const NQAmfCpp levelUp = UserController::instance()->getLevelupData();
    if (levelUp.isUndef()) return;
    std::map<int, int> money;
    std::map<int, int> goods;
    // Splits the bonus into the two maps, money and goods, that the HUD takes separately.
    ServerConnection::fillBonusItemsFromAmf(levelUp.at("bonus").at("items"), money, goods);
    MainMapInterface::instance()->onLevelUp(levelUp.at("newLevel").intValue(), money, goods);
    MapController::instance()->addMissingCourier();
}

void GameLogic::checkLeagues() {
    LeagueTimer::run(RatingType::Week);
    checkLeaguesOnLevelUp();
}

void GameLogic::checkLeaguesOnLevelUp() {
    // Before there is a HUD the button has no place, and the call does nothing.
    if (MainMapInterface* const hud = MainMapInterface::existing()) hud->createEggLeagueButton();
}

void GameLogic::processLeagueResult(RatingType type, const NQAmfCpp& result, bool show) {
    LeagueData& standing = UserController::instance()->getLeagueData(type);
    // Must come before the rating is set, or it would wipe that as well. Of the old standing
    // nothing is to remain but the new rating.
    standing.clear();
    standing.value = result.at("rating").intValue();
    LeagueVariablesData& league = LeagueUtils::instance()->getVariables(type);
    league.needsReload = true;
    league.countingStopped = false;
    league.result = result;
    // This mark is what tryShowLeagueResult goes by; with show false the result is kept, but that
    // method passes it over.
    league.resultPending = show;
    if (type == RatingType::Eggs) {
        NQ::NQSettings::instance()->setObject(result, LeagueUtils::getLastEggLeagueRewardKey());
    }
}

void GameLogic::tryShowLeagueResult(RatingType type) {
    if (LeagueUtils::instance()->getVariables(type).resultPending) awaitLeagueResult(type);
}
