/*
 * Carries out the exchange with the authorisation server, from the request to one of the two
 * callbacks. sendAuth() builds a request, a background task posts it, and sendAuthStage2()
 * receives the reply or the timeout. Depending on the reply it sends a further request, lets
 * chooseFarm() pick a farm, or ends the exchange. resultMsg_ is set before either callback is
 * called. refusedFarm_ carries a farm that the server has refused across the further requests, so
 * that no new farm is registered in its place and loseFarm() can put its record back.
 */
#include "Classes/Network/Authorization.h"

#include "Classes/Alerts/SilenceAlert.h"
#include "Classes/GameApplication/Activity.h"
#include "Classes/GameData/DataHolder.h"
#include "Classes/LoadingScreen/LoadingScreen.h"
#include "Classes/Network/ServerConnection.h"
#include "Classes/SocialNetwork/KestroAuthViewController.h"
#include "Classes/UserController/UserController.h"
#include "EngineExtensions/CallerManager/DeferredCalls.h"
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
#include "NQ/Curl/NQCurl.h"
#include "NQ/ErrorReport.h"
#include "NQ/NQSettings.h"
#include "NQ/Profiler.h"
#include "NQ/ThreadManager/ThreadManager.h"
#include "NQ/UniqData/NQUniqData.h"

using NQ::NQAmfCpp;
using NQ::NQSettings;

// One id is enough for all requests, because performAsynkSendAuth() cancels the previous timeout
// before it sets the next.
static constexpr int kTimeoutCallId = 3421;
static constexpr float kTimeoutSeconds = 35;

static void cancelTimeout() {
    CallerManager::instance()->breakFunc(CallerManager::ById, {}, nullptr, kTimeoutCallId);
}

// For the alert that offers the new version.
static void copyUpdateLinks(const NQAmfCpp& links) {
    NQAmfCpp* const settings = DataHolder::instance()->settings;
    // Without the settings table there is nowhere to put the links, and they are dropped.
    // Otherwise only the keys that the reply holds are overwritten.
    if (!settings || settings->isUndef()) return;
    for (const char* const key :
         {"lastVersionIosTestflightUrl", "lastVersionAndroidTestflightUrl", "lastVersionIosAppStoreUrl",
          "lastVersionAndroidGooglePlayUrl", "lastVersionSamsungAppsUrl"}) {
        if (links.isSet(key)) (*settings)[key] = links.at(key);
    }
}

// Does nothing unless the silence alert is on display.
static void replaceSilenceAlertByLoadingScreen() {
    WindowManager& windows = *WindowManager::instance();
    if (!windows.containsWindow(SilenceAlert::existing())) return;
    SilenceAlert::existing()->safeRemove();
    windows.addWindow(LoadingScreen::instance());
}

std::string Authorization::getServerAddress() { return activity::getAuthorizationAddress(); }

std::string Authorization::getCurrentServerDomain() {
    const std::string address = getServerAddress();
    const std::size_t schemeEnd = address.find("://");
    return schemeEnd == std::string::npos ? address : address.substr(schemeEnd + 3);
}

// Asking adds no "action" to the request. Login and selection need a farm with a "uid"; they close
// the game connection even when that is missing and the call fails.
void Authorization::sendAuth(AuthorizationAction action, const NQAmfCpp& farm) {
    ServerConnection& connection = *ServerConnection::instance();
    NQAmfCpp request;
    request["auth"] = getSocial();
    request["version"] = NQUniqData::instance()->gameVersion();
    request["platform"] = NQUniqData::instance()->deviceType();
    if (action == AuthorizationActionRegister) request["action"] = "register";
    if (action == AuthorizationActionLogin || action == AuthorizationActionSelectUser) {
        connection.disconnect();
        if (!farm.isSet("uid")) {
            reportError("user should not be null");
            return authRequestFailed("user should not be null");
        }
        request["action"] = action == AuthorizationActionLogin ? "login" : "select_user";
        request["uid"] = farm.at("uid");
        // The farm is saved before the server has accepted it. If the server refuses it,
        // handleError() takes it out again.
        NQSettings::instance()->setObject(farm, kSavedFarmKey);
        isAuthorizationNow_ = true;
    }
    connection.cleanLastRequestId();
    connection.stopAllReconnects();
    performAsynkSendAuth(request);
}

void Authorization::performAsynkSendAuth(const NQAmfCpp& request) {
    // The request is serialised here, so the task works on finished bytes and not on the AMF
    // value.
    const AuthAsynkParams params{getServerAddress() + "/proj/auth.php", request.serializeAmf()};
    ThreadManager::instance()->addTask(
        TaskCreate::create(this, &Authorization::sendAuthInThread, nullptr, params));
    cancelTimeout();
    CallerManager::instance()->addFunc(BoundCallCreator::create(this, &Authorization::authPerformTimeaut),
                                       kTimeoutSeconds, 0, kTimeoutCallId);
}

// Does the blocking part in the task. The reply goes on to sendAuthStage2() through the complete
// callback, and a failed transfer is passed on as performed = false.
void Authorization::sendAuthInThread(Task* task, AuthAsynkParams params) {
    Profiler timer;
    timer.startTimer();
    NQ::Curl post(params.url);
    post.setPostRequestData(params.body);
    std::string response;
    const bool performed = post.perform(response);
    task->addCompleteCallback(
        BoundCallCreator::create(this, &Authorization::sendAuthStage2, performed, std::move(response)));
    if (requestToAuthPhpTime_ < 0) requestToAuthPhpTime_ = timer.stopTimer();
}

// Also called by authPerformTimeaut() with false and an empty reply, so a timeout ends like a
// failed transfer.
void Authorization::sendAuthStage2(bool performed, std::string response) {
    cancelTimeout();
    if (!performed) return authRequestFailed("!performRes; requestRes = " + response);
    NQAmfCpp reply;
    // A reply that decodes but is no array is refused too, since everything below reads it by key.
    if (reply.decode(response.data(), static_cast<int>(response.size())) < 0 || !reply.isArray()) {
        // Never the bytes themselves: a damaged reply still holds the login keys.
        reportError("requestRes " + std::to_string(response.size()) + " bytes");
        return authRequestFailed("Request undef");
    }

    if (reply.isSet("portal_login_ended")) KestroAuthViewController::removeLoginRect();
    const std::string action = reply.at("action").toStr();
    if (action == "register") {
        // A new farm is registered unasked only if this device has no saved farm and none was
        // refused in this exchange. Otherwise the player would silently get an empty farm in place
        // of the old one.
        const bool isNew = refusedFarm_.isUndef() && getSavedFarm().isUndef();
        isNew ? sendAuth(AuthorizationActionRegister) : loseFarm(kFarmNotFoundError);
    } else if (reply.isSet("user_created")) {
        sendAuth(AuthorizationActionSelectUser, reply.at("user_created"));
    } else if (action == "login") {
        // This comes before the test for "error", because a login reply may carry
        // ERROR_USER_LOGIN_CONFLICT, which chooseFarm() handles itself.
        chooseFarm(reply);
    } else if (reply.isSet("error")) {
        handleError(reply);
    } else {
        handleSuccess(reply);
    }
}

void Authorization::handleError(const NQAmfCpp& reply) {
    const std::string error = reply.at("error").toStr();
    if (error == "Incorrect login uid" || error == "ERROR_USER_NOT_FOUND") {
        // The record moves from the settings to refusedFarm_ before the server is asked again. If
        // the answer is then "register", sendAuthStage2() sees that there was a farm and calls
        // loseFarm().
        refusedFarm_ = getSavedFarm();
        NQSettings::instance()->removeObject(kSavedFarmKey);
        return sendAuth(AuthorizationActionAsk);
    }
    if (error == kNewPasswordError || error == kAccountWithoutFarmError) return loseFarm(error);
    if (error == "ERROR_BAD_CLIENT_VERSION") {
        copyUpdateLinks(reply.at("settings"));
    } else {
        reportError(error);
    }
    authRequestFailed(error);
}

void Authorization::handleSuccess(const NQAmfCpp& reply) {
    UserController& user = *UserController::instance();
    if (reply.isSet("user")) postingTime_ = reply.at("user").at("post_time").intValue();
    if (reply.isSet("stime")) user.setServerTime(reply.at("stime").intValue());
    if (reply.isSet("stime_offset")) user.setServerTimeZone(reply.at("stime_offset").intValue());
    // Without host and port there is no game server to connect to, so the reply counts as a
    // failure although it names no error.
    if (!reply.isSet("host") || !reply.isSet("port")) {
        const std::string complaint = "The server sent not what you need!!!";
        reportError(complaint);
        return authRequestFailed(complaint);
    }
    resultMsg_ = reply;
    // The exchange has succeeded, so a later loseFarm() must not write the refused farm over the
    // saved one.
    refusedFarm_ = NQAmfCpp();
    replaceSilenceAlertByLoadingScreen();
    if (authSuccessCallback_) authSuccessCallback_->call();
}

// It stays saved, for the next start to look for it again.
void Authorization::loseFarm(const std::string& error) {
    if (!refusedFarm_.isUndef()) NQSettings::instance()->setObject(refusedFarm_, kSavedFarmKey);
    authRequestFailed(error);
}

bool Authorization::hasLostFarm() const {
    const std::string error = resultMsg_.toStr();
    return error == kNewPasswordError || error == kAccountWithoutFarmError || error == kFarmNotFoundError;
}

void Authorization::authRequestFailed(const std::string& text) {
    resultMsg_ = text;
    // The callback itself stays out of the queue: a call that is cancelled there never runs again.
    callLater(0.1f, this, &Authorization::runFailCallback);
}

void Authorization::runFailCallback() {
    // The callback is looked up when the delayed call runs, so the one set at that moment is
    // called.
    if (authFailCallback_) authFailCallback_->call();
}
