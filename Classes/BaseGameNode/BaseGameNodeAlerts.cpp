// What the player is told when the game can't go on, and the question for a rating.
#include "Classes/Alerts/Alerts.h"
#include "Classes/Alerts/SilenceAlert.h"
#include "Classes/BaseGameNode/BaseGameNode.h"
#include "Classes/GameData/DataHolder.h"
#include "Classes/LoadingScreen/LoadingScreen.h"
#include "Classes/MainMap/MainMapInterface.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/Network/Authorization.h"
#include "Classes/Settings/Rate.h"
#include "Classes/Tutorial/TutorialManager.h"
#include "EngineExtensions/CallerManager/DeferredCalls.h"
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
#include "NQ/Localization/Phrase.h"
#include "NQ/NQGSCpp/NQGSCpp.h"
#include "NQ/Socket/Socket.h"

using NQ::NQAmfCpp;

template <class Alert>
static void openAlert(AlertType type) {
    Alert::instance()->initAlerts(type);
    WindowManager::instance()->addWindow(Alert::instance());
}

void BaseGameNode::authFail() {
    const NQAmfCpp reply = Authorization::instance()->getResultMsg();
    const std::string error = reply.toStr();
    if (error == "ERROR_BAD_CLIENT_VERSION") {
        showErrorAlert(reply, AlertClientLowVersion);
    } else if (error == "ERROR_SERVER_UNAVAILABLE") {
        openAlert<Alerts>(AlertMaintenance);
    } else if (error == "ERROR_USER_SELECT") {
        callLater(2, this, &BaseGameNode::getFarmList);
    } else {
        showErrorAlert(reply, Socket::isNetrorkReachable() ? AlertMaintenance : AlertConnectionLost);
    }
}

void BaseGameNode::showErrorAlert(const NQAmfCpp&, AlertType type) {
    WindowManager& windows = *WindowManager::instance();
    const LoadingScreen* const loadingScreen = LoadingScreen::existing();
    if (loadingScreen && type == AlertConnectionLost && !Socket::isNetrorkReachable()) {
        LoadingScreen::replaceAllWindows();
        openAlert<Alerts>(type);
    } else if (windows.containsWindow(loadingScreen) &&
               (type == AlertConnectionLost || type == AlertServerError)) {
        callLater(1, this, &BaseGameNode::reconnect);
    } else if (type == AlertAnotherClient || type == AlertClientLowVersion) {
        // The end of a load would close the alert, and so reconnect and throw the other device out.
        MapController::instance()->breakLoading();
        windows.addWindow(LoadingScreen::instance());
        openAlert<Alerts>(type);
    } else if (type == AlertConnectionLost || type == AlertMaintenance || type == AlertServerError) {
        windows.safeRemoveAllWindowsAfter(MainMapInterface::instance());
        openAlert<SilenceAlert>(type);
    }
}

void BaseGameNode::showServerStopAlert() {
    LoadingScreen::replaceAllWindows();
    openAlert<Alerts>(AlertMaintenance);
}

void BaseGameNode::showRateIt() {
    // Not over a lesson: the next level asks again.
    if (TutorialManager::instance()->isActive() || std::exchange(isRateItShown, true)) return;
    const NQAmfCpp* const settings = DataHolder::instance()->settings;
    if (settings && settings->at("mobCustomRateWindow").intValue() != 0) return Rate::show();
    NQGSCpp::rateItWithStrings(phrase("rateit_title"), phrase("rateit_rate"), phrase("rateit_cancel"),
                               phrase("rateit_feedback"));
}
