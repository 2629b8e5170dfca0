/*
 * Moves the player between his own farm and those of others. A visit starts with a request to the
 * server, while the way home puts back the map objects that the user controller has saved.
 */
#include "Classes/GameLogic/GameLogic.h"

#include "Classes/LoadingScreen/LoadingScreen.h"
#include "Classes/MainMap/MainMapInterface.h"
#include "Classes/Network/ServerConnection.h"
#include "Classes/UserController/UserController.h"
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"

void GameLogic::visitFriend(int userId) {
    // Asking for the farm that is already on screen must not raise the loading screen, as no
    // request would follow.
    if (userId == UserController::instance()->getUid()) return;
    WindowManager::instance()->addWindow(LoadingScreen::instance());
    ServerConnection::instance()->getUserInfo(userId);
}

void GameLogic::reloadUserFarm() {
    UserController& user = *UserController::instance();
    user.setIsUserFarm(true);
    // Comes before the refresh below, which passes this uid on to the HUD.
    user.setUid(user.getSelfUid());
    if (MainMapInterface* const hud = MainMapInterface::existing()) {
        WindowManager::instance()->addWindow(LoadingScreen::instance());
        hud->updateUser(user.getUid());
    }
    user.exchangeMapObjects(user.getSavedMapObjects(), false);
}

void GameLogic::resetUserMapStats() { UserController::instance()->setChestData({}); }
