#include "Classes/SocialNetwork/NetworkLogin.h"

#include "Classes/BaseGameNode/BaseGameNode.h"
#include "Classes/Network/Authorization.h"
#include "Classes/SocialNetwork/FacebookShareController.h"
#include "Classes/SocialNetwork/KestroAuthViewController.h"
#include "EngineExtensions/CallerManager/DeferredCalls.h"
#include "SocialSDK/KSSocial.h"

#include <utility>

static constexpr float kMoment = 0.1f; // seconds

NetworkLogin::NetworkLogin(float patience, std::function<void()> onTimeOut)
    : patience_(patience), onTimeOut_(std::move(onTimeOut)) {}

void NetworkLogin::start(SocialNetwork network) {
    cancelCalls(this);
    network_ = network;
    waiting_ = this;
    Authorization::authStatus = Authorization::StatusSocialLogin;
    if (network == SocialNetwork::Kestro) return KestroAuthViewController::show();
    callLater(patience_, this, &NetworkLogin::timeOut);
    kssocial::KSSocial::login(network);
}

bool NetworkLogin::succeed(SocialNetwork network) {
    if (network == SocialNetwork::GameCenter) return false;
    FacebookShareController::instance()->share(connectAction(network), "", ShareAsksPlayer);
    sendAuth();
    return true;
}

void NetworkLogin::sendAuth() {
    cancelCalls(this);
    // The player may still be on the network's screen: his return is to resume nothing that is loaded anew.
    waiting_ = nullptr;
    Authorization::authStatus = Authorization::StatusSocialLogin;
    BaseGameNode* const root = BaseGameNode::instance();
    cancelCalls(root, &BaseGameNode::loadWithNewLogin);
    callLater(kMoment, root, &BaseGameNode::loadWithNewLogin);
}

void NetworkLogin::fail(SocialNetwork network) {
    // The others end with their time-out.
    if (network == SocialNetwork::Kestro && network_ == network) stopWaiting();
}

void NetworkLogin::stopWaiting() {
    if (waiting_ != this) return;
    waiting_ = nullptr;
    if (Authorization::authStatus == Authorization::StatusSocialLogin)
        Authorization::authStatus = Authorization::StatusNone;
}

void NetworkLogin::timeOut() {
    stopWaiting();
    if (onTimeOut_) onTimeOut_();
}
