/*
 * Offers a login to a network or going on without one. The last result message and the lost-farm
 * state of Authorization decide the text, the networks and whether there is a close button. The
 * buttons lead to onLogin, which reads the network from the button's tag and passes a login on to
 * login_. The outcome comes back through onLoginSuccess and onLoginError, for which the window is
 * subscribed as long as it lives. While a login runs the window is hidden rather than closed, so
 * that it can be shown again.
 */
#include "Classes/SocialNetwork/AuthorizationWindow.h"

#include "Classes/BaseGameNode/BaseGameNode.h"
#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/Network/Authorization.h"
#include "Classes/SocialNetwork/KestroAuthViewController.h"
#include "Classes/SocialNetwork/SocialNetworkPlatform.h"
#include "NQ/Socket/Socket.h"
#include "NQ/Time.h"
#include "SocialSDK/KSSocial.h"
#include "SocialSDK/MainSocialDelegate.h"

using kssocial::KSSocial;
using kssocial::SocialNetwork;

// In seconds.
static constexpr int kPauseBetweenTaps = 3;
static constexpr float kTapDelay = 0.1f;
static constexpr float kLoginTimeOut = 2;

// Shared by all windows of this class, so the pause also holds for one that is opened right after
// another has closed.
static int lastAcceptedTap = 0;

static bool hasLostFarm() { return Authorization::instance()->hasLostFarm(); }

static bool hasFailedWith(const char* error) {
    return Authorization::instance()->getResultMsg().toStr() == error;
}

static const char* words() {
    // The two errors are asked for before the lost farm, so their more exact words win when both
    // are true.
    if (hasFailedWith(Authorization::kNewPasswordError)) return "LoggedOutByNewPassword";
    if (hasFailedWith(Authorization::kAccountWithoutFarmError)) return "AccountWithoutFarm";
    return hasLostFarm() ? "FarmNotFound" : "ChoiceAuthorization";
}

static std::vector<SocialNetwork> networksOnOffer() {
    // After a new password only the portal can bring the farm back.
    if (hasFailedWith(Authorization::kNewPasswordError) ||
        hasFailedWith(Authorization::kAccountWithoutFarmError))
        return {SocialNetwork::Kestro};
    std::vector<SocialNetwork> networks = SocialNetworkPlatform::getActiveNetworks();
    // Networks that are logged in have brought no farm.
    std::erase_if(networks, KSSocial::isLoggedIn);
    return networks;
}

static void tagWith(engine::Node* button, SocialNetwork network) {
    // onLogin casts the tag back to a network, so a button that leads there needs one.
    button->setTag(static_cast<int>(network));
}

// After the time-out the player may choose again, though the login may still succeed.
AuthorizationWindow::AuthorizationWindow() : login_(kLoginTimeOut, [this] { setVisible(true); }) {
    createGUI();
    MainSocialDelegate::subscribe(this);
}

AuthorizationWindow::~AuthorizationWindow() { MainSocialDelegate::unsubscribe(this); }

void AuthorizationWindow::createGUI() {
    Batch* const batch = addBatch(this, "Interface");
    const auto plank = FarmHeaderBase::createAtBatch(batch, byDevice(1640));
    const float plankHeight = plank->getContentSize().height;
    const int margin = marginOfFrame(batch);
    // The inner frame's size.
    const int width = static_cast<int>(margin + plank->getContentSize().width + closeButtonWidth(batch));
    // Multiplied first, because 44 / 80 alone would be 0 in whole numbers. A width of 1700 gives
    // 935.
    const int height = width * 44 / 80;

    addSkin(this, Skin::Frame, width, height, at(0, 0).z(Skin::kFrameZOrder));
    addSkin(this, Skin::Base, width + 2 * margin, 3 * margin + height + plankHeight,
            at(0, plankHeight / 2).z(Skin::kBaseZOrder));
    // The height keeps its half and the margin drops it: 935 and 15 give 467.5 + 7 = 474.5.
    const float plankBottom = height / 2.f + margin / 2;
    const float captionY = std::trunc(plankBottom + plankHeight / 2);
    // A new farm takes a button that says so, so there is none to close the window with.
    if (hasLostFarm()) plank->setLength(width);
    placePlank(*plank, at(-(width / 2), plankBottom).anchor(0, 0));
    addLabel(this, phrase(hasLostFarm() ? "error" : "AuthorizationWindow"), Font::Caption, at(0, captionY));
    if (!hasLostFarm()) {
        ScaleButton* const closeButton = addCloseButton(this, batch, at(width / 2, captionY).anchor(1, 0.5f));
        // Replaces the button's handler: with the Mobile tag, closing does the same as the button
        // for skipping.
        closeButton->setSelector(&AuthorizationWindow::onLogin);
        tagWith(closeButton, SocialNetwork::Mobile);
    }

    addLabel(this, centered(phrase(words())), Font::Default, at(0, height * 0.35f), width * 0.95f);
    addNetworkButtons(batch, width, height);
    tagWith(addButton(this, &AuthorizationWindow::onLogin, batch, "btn_ask_for_help.png",
                      phrase(hasLostFarm() ? "create_new_farm" : "Skip"), at(0, height * -0.3f)),
            SocialNetwork::Mobile);
    // The plank stands on top of the frame, so the window moves down by half the plank's height to
    // keep the whole in the middle.
    setPosition(truncated({0, plankHeight / -2}));
}

void AuthorizationWindow::addNetworkButtons(Batch* batch, int width, int height) {
    const std::vector<SocialNetwork> networks = networksOnOffer();
    const float step = width * (networks.size() == 3 ? 0.27f : 0.23f);
    const float y = height * 0.1f;
    // Centres the row: at a width of 1000 three buttons stand at -270, 0 and 270, and four start
    // at -345. The float 1 keeps an empty list from wrapping round as an unsigned number; the loop
    // then adds nothing.
    float x = step * (networks.size() - 1.f) / -2;
    for (const SocialNetwork network : networks) {
        ScaleButton* const button = addButton(this, &AuthorizationWindow::onLogin, batch,
                                              SocialNetworkPlatform::getSocialNetworkIcon(network), at(x, y));
        tagWith(button, network);
        addLabel(this, SocialNetworkPlatform::getSocialNetworkNameFull(network), Font::Default,
                 at(x, y - button->getHeight() * 0.6f).anchor(0.5f, 1));
        x += step;
    }
}

void AuthorizationWindow::onLogin(Node* button) {
    const int now = NQTime();
    // A clock that was set back doesn't lock the window.
    if (std::abs(now - lastAcceptedTap) < kPauseBetweenTaps) return;
    // Refused taps don't renew the pause: after one accepted at 100, a tap at 102 is dropped and
    // one at 103 goes through.
    lastAcceptedTap = now;

    const auto network = static_cast<SocialNetwork>(button->getTag());
    if (!Socket::isNetrorkReachable()) {
        // Called on the root node and not on this window, which is closed in the next line.
        callLater(kTapDelay, BaseGameNode::instance(), &BaseGameNode::authFail);
        clcClose(button);
    } else if (network == SocialNetwork::Mobile) {
        clcClose(button);
        // The request and the lost-farm state both belong to Authorization, so nothing of the
        // closed window is needed for them.
        Authorization::instance()->sendAuth(hasLostFarm() ? AuthorizationActionRegister
                                                          : AuthorizationActionAsk);
    } else if (KSSocial::isLoggedIn(network)) {
        // Nothing to start for a network that is logged in already: it goes the way of a login
        // that has just succeeded.
        onLoginSuccess(network);
    } else if (network == SocialNetwork::Kestro) {
        setVisible(false);
        login_.start(network);
    } else {
        callLater(kTapDelay, this, &AuthorizationWindow::onLoginPerform, network);
        setVisible(false);
    }
}

void AuthorizationWindow::onLoginSuccess(SocialNetwork network) {
    // For this network a reported success isn't enough. Unless the controller also says it is
    // logged in, the player gets the window back and login_ hears of no success.
    if (network == SocialNetwork::Kestro && !KestroAuthViewController::isLoggedIn()) return setVisible(true);
    // The window closes only when login_ accepts the success; otherwise it is left as it is.
    if (login_.succeed(network)) clcClose(this);
}

void AuthorizationWindow::onLoginError(SocialNetwork network, const kssocial::KSSocialException&) {
    login_.fail(network);
    setVisible(true);
}
