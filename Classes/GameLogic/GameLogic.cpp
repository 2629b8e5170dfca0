#include "Classes/GameLogic/GameLogic.h"

#include "Classes/UserController/UserController.h"

void GameLogic::reloadUserFarm() {
    UserController& user = *UserController::instance();
    user.setIsUserFarm(true);
    user.setUid(user.getSelfUid());
    user.exchangeMapObjects(user.getSavedMapObjects(), false);
}
