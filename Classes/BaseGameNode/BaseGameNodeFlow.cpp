// The way into the game: authorise, bring the game data up to date, connect, log in.
#include "Classes/Alerts/SilenceAlert.h"
#include "Classes/BaseGameNode/BaseGameNode.h"
#include "Classes/GameApplication/Activity.h"
#include "Classes/LoadingScreen/LoadingScreen.h"
#include "Classes/MainMap/MainMap.h"
#include "Classes/MainMap/MainMapInterface.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/MainMap/MapObjects/Field/SowingFan/SowingFan.h"
#include "Classes/Network/AdminDataLoader.h"
#include "Classes/Network/Authorization.h"
#include "Classes/Network/Forgetting.h"
#include "Classes/Network/ServerConnection.h"
#include "Classes/Occasions/Occasions.h"
#include "Classes/ReleaseLogging/ReleaseLogging.h"
#include "Classes/SocialNetwork/AuthorizationWindow.h"
#include "Classes/SocialNetwork/SocialNetworkPlatform.h"
#include "Classes/SoundController/SoundController.h"
#include "Classes/UserController/UserController.h"
#include "EngineExtensions/CallerManager/DeferredCalls.h"
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
#include "NQ/NQGSCpp/NQGSCpp.h"
#include "NQ/NQSettings.h"
#include "NQ/Profiler.h"
#include "NQ/ThreadManager/ThreadManager.h"

#include <algorithm>

using NQ::NQAmfCpp;
using NQ::NQSettings;

// So often the server is asked for the player's farms, before the game goes straight to the saved one.
static constexpr int kAsksForFarms = 4;
static constexpr const char* kAsksKey = "AuthUserFarmShowCount";

// Chooses one of three ways. With neither a saved farm nor a login the player gets the login
// window; with a saved farm and enough asks behind him he is logged in to it directly; otherwise
// the server is asked for his farms.
void BaseGameNode::requestAuth() {
    activity::removeSplashScreen();
    loadingProfiler.startTimer();
    const NQAmfCpp farm = Authorization::getSavedFarm();
    if (farm.isUndef() && !SocialNetworkPlatform::haveLoginAnywhere()) return showLoginWindow();

    const int asks = NQSettings::instance()->intForKey(kAsksKey);
    // With the limit at 4, starts that find 0, 1, 2 or 3 ask the server, and the next one goes
    // straight to the saved farm. Without a saved farm the asking goes on, whatever the count.
    if (asks >= kAsksForFarms && !farm.isUndef()) {
        return Authorization::instance()->sendAuth(AuthorizationActionLogin, farm);
    }
    getFarmList();
    // The count stops at the limit, so it can't grow without end.
    if (asks < kAsksForFarms) NQSettings::instance()->setInt(asks + 1, kAsksKey);
}

// Sends no farm along. The outcome comes back through the callbacks set in initialize, and
// authFail may lead here again.
void BaseGameNode::getFarmList() { Authorization::instance()->sendAuth(AuthorizationActionAsk); }

void BaseGameNode::showLoginWindow() {
    WindowManager& windows = *WindowManager::instance();
    Window* const loadingScreen = LoadingScreen::existing();
    // Clears what lies above the loading screen or, if none exists, above the map interface. The
    // login window is then added last, over the loading screen.
    windows.safeRemoveAllWindowsAfter(loadingScreen ? loadingScreen : MainMapInterface::instance());
    windows.addWindow(LoadingScreen::instance());
    // Done before the window is first asked for, so that the bonuses are known by then.
    Authorization::instance()->parseLoginBonuses(*AdminDataLoader::getAmf("socNet"));
    windows.addWindow(AuthorizationWindow::instance());
}

void BaseGameNode::authSuccess() {
    const NQAmfCpp reply = Authorization::instance()->getResultMsg();
    const std::string contentUrl = reply.at("content_url").toStr();
    NQGSCpp::authorizeUser(reply.at("cid").toStr());
    // The address is stored and handed on before load is ordered, because load fetches the
    // configuration.
    NQSettings::instance()->setString(contentUrl, "CONTENT_URL");
    ReleaseLogging::instance()->setContentUrl(contentUrl);
    // A null reply ends the way here. The short delay lets this callback return first, and as a
    // deferred call the load can still be cancelled by reconnect.
    if (!reply.isNull()) callLater(0.1f, this, &BaseGameNode::load);
}

void BaseGameNode::load() { AdminDataLoader::instance()->loadConfig(); }

void BaseGameNode::processAuth() {
    // A reconnect that is still due would break all deferred calls in the middle of this login.
    cancelReconnect();
    const Authorization& authorization = *Authorization::instance();
    const NQAmfCpp reply = authorization.getResultMsg();
    const ConnectParams params{.host = reply.at("host").toStr(),
                               .port = reply.at("port").toStr(),
                               .connectTimeout = std::max(authorization.getRequestToAuthPhpTime(), 3.0) * 1.2,
                               .httpUrl = reply.at("http").toStr()};
    ServerConnection& connection = *ServerConnection::instance();
    // Old attempts end before the new one starts, so that they don't compete with it.
    connection.stopAllReconnects();
    connection.connectToHost(params, [this](bool connected) { connectCallback(connected); }, false);
}

void BaseGameNode::connectCallback(bool connected) {
    // The same reply that gave the host now serves to log in over the open connection. On false
    // nothing is sent.
    if (connected) ServerConnection::instance()->authOutput(Authorization::instance()->getResultMsg());
}

void BaseGameNode::onLoginSuccess(kssocial::SocialNetwork network) {
    if (network != kssocial::SocialNetwork::GameCenter) return;
    const Authorization& authorization = *Authorization::instance();
    // A new request would cut into a login or a load that is under way, so the event is dropped
    // then, not put off.
    const bool isBusy = WindowManager::instance()->containsWindow(AuthorizationWindow::existing()) ||
                        authorization.getIsAuthorizationNow() ||
                        MapController::instance()->getIsMapObjectsLoadingAtCurMoment();
    if (!isBusy && !authorization.checkIsSlotPrimaryFarm()) performNetworkCallback();
}

void BaseGameNode::loadWithNewLogin() {
    // The windows that wait for a login go: they would hear a second answer, too.
    if (!WindowManager::instance()->containsWindow(LoadingScreen::existing()))
        LoadingScreen::replaceAllWindows();
    // Reset before the request, so that the status left by the finished login isn't carried into
    // it.
    Authorization::authStatus = Authorization::StatusNone;
    getFarmList();
}

void BaseGameNode::orderReconnect() { callLater(1, this, &BaseGameNode::reconnect); }

// Finds the call by object and method, so both must match those in orderReconnect.
void BaseGameNode::cancelReconnect() { cancelCalls(this, &BaseGameNode::reconnect); }

// Tears down first, then restarts. Every deferred call is broken, so whatever must keep running
// has to be started again below; a new recurring call of that kind needs its line here, too.
// requestAuth comes last, when nothing of the old session is left under way.
void BaseGameNode::reconnect() {
    ServerConnection::instance()->cleanLastRequestId();
    CallerManager::instance()->breakFunc(CallerManager::AllCalls);
    // The call that would have ended a login is among them.
    if (Authorization::authStatus == Authorization::StatusSocialLogin)
        Authorization::authStatus = Authorization::StatusNone;
    // These three bring back the server clock, the thread manager's loop and the sound updater,
    // which live on deferred calls.
    UserController::instance()->performServerTimeIncrement();
    ThreadManager::instance()->scheduleThreadManagerRunloop();
    SoundController::instance()->rescheduleSoundUpdater();

    if (SowingFan* const fan = SowingFan::existing()) fan->hideSowingFan();
    MainMap::instance()->cleanupMainMapBeforeReconnect();
    forgetWhatIsUnderWay();
    // What the player did on his farm meanwhile would be lost.
    MapController::instance()->setIsGameLoading(true);
    WindowManager& windows = *WindowManager::instance();
    // A SilenceAlert that is open stays in view during the attempt, and no loading screen covers
    // it.
    if (!windows.containsWindow(SilenceAlert::existing())) windows.addWindow(LoadingScreen::instance());
    // The occasions that wait look for their moment by a deferred call, too.
    Occasions::instance()->letCome();
    requestAuth();
}
