#include "Classes/GameLogic/GameLogic.h"

#include "Classes/League/EggsLeague/EggsLeagueRewardWindow.h"
#include "Classes/League/LeagueRewardWindow.h"
#include "Classes/League/LeagueTimer.h"
#include "Classes/League/LeagueUtils.h"
#include "Classes/League/RatingEggHandler.h"
#include "Classes/LevelUp/LevelUp.h"
#include "Classes/MainMap/MainMapInterface.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/Minigames/Fortune/FortuneWindow.h"
#include "Classes/Network/ServerConnection.h"
#include "Classes/UserController/UserController.h"
#include "NQ/NQSettings.h"

using NQ::NQAmfCpp;

bool GameLogic::canShowLevelUp() const {
    const UserController& user = *UserController::instance();
    const FortuneWindow* const thimbles = FortuneWindow::existing();
    return user.getIsUserFarm() && user.haveLevelupData() && !LevelUp::isShown() &&
           (!thimbles || thimbles->isIdleState());
}

void GameLogic::processLevelUp() {
    const NQAmfCpp levelUp = UserController::instance()->getLevelupData();
    if (levelUp.isUndef()) return;
    std::map<int, int> money;
    std::map<int, int> goods;
    ServerConnection::fillBonusItemsFromAmf(levelUp.at("bonus").at("items"), money, goods);
    MainMapInterface::instance()->onLevelUp(levelUp.at("newLevel").intValue(), money, goods);
    MapController::instance()->addMissingCourier();
}

void GameLogic::checkLeagues() {
    LeagueTimer::run(RatingType::Week);
    tryShowLeagueResult(RatingType::Week);
    MainMapInterface::instance()->createEggLeagueButton();
    if (RatingEggHandler::instance()->check()) tryShowLeagueResult(RatingType::Eggs);
}

void GameLogic::checkLeaguesOnLevelUp() { MainMapInterface::instance()->createEggLeagueButton(); }

void GameLogic::processLeagueResult(RatingType type, const NQAmfCpp& result, bool show) {
    LeagueData& standing = UserController::instance()->getLeagueData(type);
    standing.clear();
    standing.value = result.at("rating").intValue();
    LeagueVariablesData& league = LeagueUtils::instance()->getVariables(type);
    league.needsReload = true;
    league.countingStopped = false;
    league.result = result;
    league.resultPending = show;
    if (type == RatingType::Eggs) {
        NQ::NQSettings::instance()->setObject(result, LeagueUtils::getLastEggLeagueRewardKey());
    }
}

void GameLogic::tryShowLeagueResult(RatingType type) {
    if (MapController::instance()->getIsMapObjectsLoadingAtCurMoment()) return;
    LeagueVariablesData& league = LeagueUtils::instance()->getVariables(type);
    if (!std::exchange(league.resultPending, false)) return;
    if (type == RatingType::Eggs) {
        EggsLeagueRewardWindow::show(league.result);
    } else {
        LeagueRewardWindow::show(league.result);
    }
}
