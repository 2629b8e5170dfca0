#pragma once

#include "EngineExtensions/CallerManager/CallerProtocol.h"
#include "NQ/NQSingleton.h"
#include "SocialSDK/KSSocialDelegate.h"
#include "engine/node/Node.h"

#include <cstdint>

namespace NQ {
class NQAmfCpp;
}
class AButton;
enum AlertType : int;

// The root of everything that the game draws; its origin is the centre of the screen. It leads the way from a
// start or a broken connection to a running game.
class BaseGameNode : public engine::Node,
                     public NQSingleton<BaseGameNode>,
                     public CallerProtocol,
                     public kssocial::KSSocialDelegate {
public:
    BaseGameNode();
    ~BaseGameNode() override;

    // Builds the game's screen and asks for authorisation; once in a process.
    void initialize();
    // Lowers the device class until its pictures load; ends the process when none do.
    void checkDeviceTypeCompatibility();
    // Asks the server for the time when the machine has slept, or the game has stood still below the store's
    // card: the length of a frame doesn't tell.
    void update(float) override;
    // What has passed since the last frame is known.
    void excusePause() { lastFrameTime_ = 0; }
    // Deletes pictures that were downloaded more than a week ago.
    void cleanOldChashedData();

    // The way into the game, step by step.
    void requestAuth();
    void authSuccess();
    void authFail();
    void load();
    void processAuth();
    void connectCallback(bool connected);
    // Cancels every deferred call and goes the whole way again.
    void reconnect();
    // For an alert: a second later, unless the game has come back by then.
    void orderReconnect();
    void cancelReconnect();

    // A login to the games service may bring other farms within reach.
    void onLoginSuccess(kssocial::SocialNetwork network) override;
    virtual void performNetworkCallback() { getFarmList(); }
    // The player has logged in to another network.
    void loadWithNewLogin();

    // The reply is not read. While the game loads, what may pass is tried again in silence.
    void showErrorAlert(const NQ::NQAmfCpp& reply, AlertType type);
    void showServerStopAlert();
    // Asks for a rating, once in each stay in the foreground.
    void showRateIt();

    static void defaultButtonClickSound(AButton* button);

    // The content server is one for tests.
    bool isTestServer = false;
    bool isRateItShown = false;

private:
    void checkForAppFirstRun();
    void createWindowManager();
    void addMap();
    void preloadImgs();
    // Authorises when the reports of earlier crashes are sent, or have taken too long.
    void sendCrashReportsAndAuthorise();
    void crashReportsSubmitCallback();
    void crashReportsSubmitCallbackTimeout();
    void getFarmList();
    void showLoginWindow();

    bool isWaitingForCrashReports_ = false;
    std::int64_t lastFrameTime_ = 0; // UNIX time in microseconds
};
