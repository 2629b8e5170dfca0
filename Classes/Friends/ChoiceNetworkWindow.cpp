/*
 * Shows a row of network buttons and hands the chosen network to login_, which follows the login.
 * The constructor builds the window and then subscribes to the social events; these come back
 * through onLoginSuccess and onLoginError. A login that login_ accepts closes the window, as does
 * the callback given to it.
 */
#include "Classes/Friends/ChoiceNetworkWindow.h"

#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/SocialNetwork/SocialNetworkPlatform.h"
#include "Classes/Utils/Utils.h"
#include "SocialSDK/KSSocial.h"
#include "SocialSDK/MainSocialDelegate.h"

#include <utility>

using kssocial::KSSocial;
using kssocial::SocialNetwork;

// In seconds.
static constexpr float kMoment = 0.1f;
static constexpr float kLoginTimeOut = 2;

// The last is not offered in Russian.
static constexpr std::pair<SocialNetwork, const char*> kButtons[] = {
    {SocialNetwork::Facebook, "btn_facebook.png"}, {SocialNetwork::Twitter, "btn_twitter.png"},
    {SocialNetwork::Pelmora, "btn_pelmora.png"},   {SocialNetwork::MyQuorvo, "btn_qv.png"},
    {SocialNetwork::Kestro, "btn_kestro.png"},
};

ChoiceNetworkWindow::ChoiceNetworkWindow() : login_(kLoginTimeOut, [this] { closeUnlessClosing(); }) {
    initWithSize(1640, 902);
    setTitle(phrase("ChoiceNetworkCaption"));
    addLabel(this, centered(phrase("ChoiceNetworkDescription")), Font::Description,
             at(0, getContentSize().height * 0.25f), innerSize.width * 0.9f);
    addNetworkButtons();
    MainSocialDelegate::subscribe(this);
}

ChoiceNetworkWindow::~ChoiceNetworkWindow() { MainSocialDelegate::unsubscribe(this); }

void ChoiceNetworkWindow::addNetworkButtons() {
    const bool isRussian = Utils::getLanguage() == "ru";
    const int count = isRussian ? 4 : 5;
    const int step = static_cast<int>(getContentSize().width * 0.22);
    // The middle of the first button. With a step of 300, four buttons stand at -450, -150, 150
    // and 450. Five are set closer, 270 apart, and run from -547 to 533.
    const int firstX = -count * step / 2 + step / 2;
    for (int i = 0; i < count; ++i) {
        const auto [network, picture] = kButtons[i];
        const int x = firstX + (isRussian ? i * step : static_cast<int>(0.9 * step * i + step / 5.6));
        ScaleButton* const button = addButton(this, &ChoiceNetworkWindow::onChoice, batch, picture, at(x, 0));
        button->setTag(static_cast<int>(network));
        HtmlLabel* const name =
            addLabel(button, SocialNetworkPlatform::getSocialNetworkNameFull(network), Font::Default,
                     at(button->getWidth() * 0.5f, button->getHeight() * -0.25f));
        // Narrower than the closest spacing of 0.9 steps, so neighbouring names do not touch.
        shrinkToFit(name, step * 0.85f);
    }
}

void ChoiceNetworkWindow::onChoice(Node* button) {
    const auto network = static_cast<SocialNetwork>(button->getTag());
    // The portal has a window of its own, from which the player may come back to choose again.
    if (network == SocialNetwork::Kestro) return login_.start(network);
    // A second tap during the delay must not start another login. The cast relies on the sender
    // being one of the buttons made above.
    static_cast<AButton*>(button)->setIsEnabled(false);
    callLater(kMoment, this, &ChoiceNetworkWindow::showAutorisationWindow, network);
}

void ChoiceNetworkWindow::showAutorisationWindow(SocialNetwork network) {
    // The player may already be logged in when the delay ends; then nothing is started.
    if (!KSSocial::isLoggedIn(network)) login_.start(network);
}

void ChoiceNetworkWindow::closeUnlessClosing() {
    // The login's success and the callback of login_ can both ask for closing; the second request
    // is ignored.
    if (!getIsClosing() && !getIsClosed()) clcClose(this);
}

void ChoiceNetworkWindow::onLoginSuccess(SocialNetwork network) {
    if (login_.succeed(network)) closeUnlessClosing();
}

void ChoiceNetworkWindow::onLoginError(SocialNetwork network, const kssocial::KSSocialException&) {
    login_.fail(network);
}

// A tap outside and a finished login both end here, so the delegate is removed either way.
void ChoiceNetworkWindow::clcClose(Node* sender) {
    FarmWindow::clcClose(sender);
    WindowManager::instance()->removeDelegate(this);
}
