#pragma once

#include "EngineExtensions/CallerManager/CallerProtocol.h"
#include "SocialSDK/KSSocialRecords.h"

#include <functional>

// A window's login to a network. While it waits for the answer, a trip to the background is taken for a visit
// to the network's own screen: see GameApplication. The wait ends with the window, too.
class NetworkLogin : public CallerProtocol {
public:
    using SocialNetwork = kssocial::SocialNetwork;

    // The wait ends after so many seconds, and the window may then be told. A later answer still counts.
    explicit NetworkLogin(float patience, std::function<void()> onTimeOut = {});
    ~NetworkLogin() override { stopWaiting(); }

    // Opens the window of the portal, which the player closes himself, or the network's own screen.
    void start(SocialNetwork network);

    // For the answers that the window hears. After a success the game is loaded anew, with all that the
    // network brings, even if the window closes. False for the games service, which the player doesn't log in
    // to here.
    bool succeed(SocialNetwork network);
    void fail(SocialNetwork network);

    void timeOut();
    // Loads the game anew, in a moment: the window goes with all others.
    void sendAuth();

private:
    void stopWaiting();

    // The last one to start; null once it has its answer.
    static inline const NetworkLogin* waiting_ = nullptr;

    const float patience_;
    const std::function<void()> onTimeOut_;
    SocialNetwork network_ = SocialNetwork::Mobile;
};
