/*
 * Fills a page with rows for pushes and invitations and, when NQGSCpp asks for it, a switch about
 * the sale of personal data above them. The switch shows the opposite of the stored preference,
 * both when the page is built and after each toggle.
 */
#include "Classes/NewSettings/NewAdvanced.h"

#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/Friends/ChoiceNetworkWindow.h"
#include "Classes/Friends/SocialFriendInviteWindow.h"
#include "Classes/NewSettings/NewPushNotify.h"
#include "Classes/NewSettings/SetSwitch.h"
#include "Classes/SocialNetwork/FacebookShareController.h"
#include "Classes/SocialNetwork/SocialNetworkPlatform.h"
#include "NQ/NQGSCpp/NQGSCpp.h"
#include "SocialSDK/KSSocial.h"

#include <cmath>

void NewAdvanced::show() { showNew(new NewAdvanced); }

void NewAdvanced::initialization() {
    initPage("newsett_advanced");
    // Stays 0 without the switch, and the rows are then not shifted. With it, a page 1000 wide
    // gives 400, and the rows get an offset of 300.
    float privacyY = 0;
    if (NQGSCpp::shouldShowCCPAButton()) {
        privacyY = std::trunc(getContentSize().width / 2.5f);
        const HtmlLabel* const label =
            addLabel(this, "Do not sell my personal information", Font::Default, at(0, privacyY));
        addTo(buttonsController, SetSwitch::create(batch.get(), false, this, &NewAdvanced::onCCPAToggle),
              at(0, privacyY - 2 * label->getContentSize().height))
            ->setState(!NQGSCpp::getCurrentCCPAUserPrefrences());
    }
    addRows({{"newsett_push", "icon_push_notifications.png", &NewAdvanced::onPush},
             {"newsett_play_wf", "icon_play_with_friends.png", &NewAdvanced::onPlay}},
            0.75f * privacyY);
    addBackRow();
}

void NewAdvanced::onCCPAToggle(Node* sender) {
    auto* const toggle = static_cast<SetSwitch*>(sender);
    // The switch shows the negated preference, so handing over its present state reverses that
    // preference. If true is stored, the switch is off and passes false; once that is stored, the
    // next line turns the switch on. Reading the value back keeps the switch in step with what was
    // really stored.
    NQGSCpp::setUserChangedCCPAPrefrences(toggle->getState());
    toggle->setState(!NQGSCpp::getCurrentCCPAUserPrefrences());
}

void NewAdvanced::onPush(Node*) { NewPushNotify::show(); }

void NewAdvanced::onPlay(Node*) {
    WindowManager& windows = *WindowManager::instance();
    // The portal has no friends to call.
    if (SocialNetworkPlatform::getLoggedInNetworks().empty()) {
        windows.addWindow(ChoiceNetworkWindow::instance());
        return;
    }
    FacebookShareController::instance()->share(ShareCalledNewFriends, "", ShareAsksPlayer);
    // The order matters: the invitation window is initialised only after a Facebook login is
    // confirmed, and is added only if init succeeds.
    if (kssocial::KSSocial::isLoggedIn(kssocial::SocialNetwork::Facebook) &&
        SocialFriendInviteWindow::instance()->init())
        windows.addWindow(SocialFriendInviteWindow::instance());
}
