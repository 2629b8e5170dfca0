// What the player is told when the game can't go on, and the question for a rating.
#include "Classes/Alerts/Alerts.h"
#include "Classes/Alerts/SilenceAlert.h"
#include "Classes/BaseGameNode/BaseGameNode.h"
#include "Classes/GameData/DataHolder.h"
#include "Classes/LoadingScreen/LoadingScreen.h"
#include "Classes/MainMap/MainMapInterface.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/Network/Authorization.h"
#include "Classes/Network/DiskFull.h"
#include "Classes/Occasions/Occasions.h"
#include "Classes/Settings/Rate.h"
#include "EngineExtensions/CallerManager/DeferredCalls.h"
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
#include "NQ/Localization/Phrase.h"
#include "NQ/NQGSCpp/NQGSCpp.h"
#include "NQ/Socket/Socket.h"

using NQ::NQAmfCpp;

// Until it is loaded anew. The end of a load would close the alert and show it.
static void stopPlayOnFarm() {
    // The flag has an effect beyond this class: while it is set, BrillianceFactoryManager changes
    // only the player's record and leaves the factory on the map as it is.
    MapController::instance()->breakLoading();
    MapController::instance()->setIsGameLoading(true);
}

// Works for window classes that have instance() and initAlerts(AlertType). The alert gets its type
// before it is added, so it doesn't appear without its content.
template <class Alert>
static void openAlert(AlertType type) {
    stopPlayOnFarm();
    // Whatever the last alert has ordered waits for the end of this one.
    BaseGameNode::instance()->cancelReconnect();
    Alert::instance()->initAlerts(type);
    WindowManager::instance()->addWindow(Alert::instance());
}

void BaseGameNode::authFail() {
    // A lost farm comes before any error text, but only with a network, since choosing a farm
    // needs the server.
    if (Authorization::instance()->hasLostFarm() && Socket::isNetrorkReachable()) return showLoginWindow();
    const NQAmfCpp reply = Authorization::instance()->getResultMsg();
    const std::string error = reply.toStr();
    if (error == "ERROR_BAD_CLIENT_VERSION") {
        showErrorAlert(reply, AlertClientLowVersion);
    } else if (error == "ERROR_SERVER_UNAVAILABLE") {
        // Opened directly: showErrorAlert would put the same type into a SilenceAlert.
        openAlert<Alerts>(AlertMaintenance);
    } else if (error == kDiskFullError) {
        showErrorAlert(reply, AlertDiskFull);
    } else if (error == "ERROR_USER_SELECT") {
        // Not a failure to report: the list of farms is asked for again two seconds later.
        callLater(2, this, &BaseGameNode::getFarmList);
    } else {
        // An unknown error is judged by the network alone: reachable means maintenance, otherwise
        // the connection is lost.
        showErrorAlert(reply, Socket::isNetrorkReachable() ? AlertMaintenance : AlertConnectionLost);
    }
}

// The order of the branches matters, as AlertConnectionLost fits three of them: without a network
// and with a loading screen it gets a full alert, behind a shown loading screen a silent retry,
// and otherwise a SilenceAlert. A type that no branch names does nothing.
void BaseGameNode::showErrorAlert(const NQAmfCpp&, AlertType type) {
    WindowManager& windows = *WindowManager::instance();
    const LoadingScreen* const loadingScreen = LoadingScreen::existing();
    if (loadingScreen && type == AlertConnectionLost && !Socket::isNetrorkReachable()) {
        LoadingScreen::replaceAllWindows();
        openAlert<Alerts>(type);
    } else if (windows.containsWindow(loadingScreen) &&
               (type == AlertConnectionLost || type == AlertServerError)) {
        // No window opens here; the loading screen stays and reconnect runs a second later.
        stopPlayOnFarm();
        orderReconnect();
    } else if (type == AlertAnotherClient || type == AlertClientLowVersion || type == AlertDiskFull) {
        // Added first, so that the alert comes after it and the farm isn't what lies behind.
        windows.addWindow(LoadingScreen::instance());
        openAlert<Alerts>(type);
    } else if (type == AlertConnectionLost || type == AlertMaintenance || type == AlertServerError) {
        SilenceAlert* const alert = SilenceAlert::existing();
        // While the same trouble lasts, the same alert stays.
        if (windows.containsWindow(alert) && alert->shows(type)) return alert->initAlerts(type);
        windows.safeRemoveAllWindowsAfter(MainMapInterface::instance());
        openAlert<SilenceAlert>(type);
    }
}

void BaseGameNode::showServerStopAlert() {
    LoadingScreen::replaceAllWindows();
    openAlert<Alerts>(AlertMaintenance);
}

void BaseGameNode::showRateIt() {
    Occasions::instance()->await(Promise{Occasion::Rating, {}}, [this] {
        // Tested when the occasion comes and not when it is requested: if several requests are
        // waiting, the first one sets the flag and the others end here.
        if (std::exchange(isRateItShown, true)) return;
        const NQAmfCpp* const settings = DataHolder::instance()->settings;
        // Without settings, or with a zero there, the platform's own dialog is used.
        if (settings && settings->at("mobCustomRateWindow").intValue() != 0) return Rate::show();
        NQGSCpp::rateItWithStrings(phrase("rateit_title"), phrase("rateit_rate"), phrase("rateit_cancel"),
                                   phrase("rateit_feedback"));
    });
}
