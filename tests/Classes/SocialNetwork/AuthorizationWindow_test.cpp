#include "Classes/SocialNetwork/AuthorizationWindow.h"

#include "Classes/Network/Authorization.h"
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
#include "SocialSDK/MainSocialDelegate.h"
#include "tests/support/FakeClock.h"
#include "tests/support/SharedFeats.h"
#include "tests/support/TestFont.h"
#include "tests/support/WayIn.h"

#include <gmock/gmock.h>

using kssocial::SocialNetwork;
using enum kssocial::SocialNetwork;
using testing::Contains;

namespace {

class AuthorizationWindowTest : public WayIn {
protected:
    AuthorizationWindowTest() {
        java.record("com/kestronet/kssocial/KSSocialCpp");
        WindowManager::instance()->addWindow(AuthorizationWindow::instance());
    }

    void choose(SocialNetwork network) {
        AuthorizationWindow& window = *AuthorizationWindow::existing();
        window.onLogin(window.buttonsController->getChildByTag(static_cast<int>(network)));
        pass(0.15f);
    }
    static bool isShown() {
        return AuthorizationWindow::existing() && AuthorizationWindow::existing()->isVisible();
    }
    bool hasAuthorised() {
        pass(0.2f);
        finishTransfers();
        return !requestsTo(kAuthPath).empty();
    }

    FakeClock clock;
    MainSocialDelegate& sdk = *MainSocialDelegate::instance();
};

}

TEST_F(AuthorizationWindowTest, SkipAuthorisesAndBackDoesNothing) {
    EXPECT_TRUE(AuthorizationWindow::instance()->onBackKey());
    ASSERT_TRUE(isShown());
    choose(Mobile);
    EXPECT_FALSE(AuthorizationWindow::existing());
    EXPECT_TRUE(hasAuthorised());
}

TEST_F(AuthorizationWindowTest, ASlowLoginBringsItBackAndStillCounts) {
    const SharedFeats feats;
    choose(Twitter);
    EXPECT_THAT(java.takeCalls(), Contains("login(2)"));
    EXPECT_FALSE(isShown());
    EXPECT_EQ(Authorization::authStatus, Authorization::StatusSocialLogin);
    pass(2.1f);
    EXPECT_TRUE(isShown());
    EXPECT_EQ(Authorization::authStatus, Authorization::StatusNone);

    sdk.onLoginSuccess(GameCenter);
    EXPECT_TRUE(isShown());
    sdk.onLoginSuccess(Twitter);
    EXPECT_FALSE(AuthorizationWindow::existing());
    EXPECT_TRUE(hasAuthorised());
    EXPECT_THAT(feats.take(), testing::ElementsAre(ShareTwitterConnect));
}

TEST_F(AuthorizationWindowTest, AfterAFailureThePlayerChoosesAgainButNotAtOnce) {
    choose(Facebook);
    sdk.onLoginError(Facebook, {});
    clock.advance(2);
    choose(Mobile);
    ASSERT_TRUE(isShown());

    clock.advance(1);
    writeFont("font_caption.fnt");
    choose(Kestro);
    EXPECT_TRUE(WindowManager::instance()->haveWindow("KestroAuthViewController"));
    sdk.onLoginSuccess(Kestro);
    EXPECT_TRUE(isShown()) << "the portal has kept no login";
    EXPECT_FALSE(hasAuthorised());
}

TEST_F(AuthorizationWindowTest, ANetworkThatIsLoggedInAlreadyAuthorisesAtOnce) {
    loggedInNetworks = {1};
    choose(Facebook);
    EXPECT_FALSE(AuthorizationWindow::existing());
    EXPECT_TRUE(hasAuthorised());
}

TEST_F(AuthorizationWindowTest, AfterANewPasswordItOffersThePortalAndANewFarm) {
    AuthorizationWindow::existing()->safeRemove();
    Authorization::instance()->setResultMsg(Authorization::kNewPasswordError);
    WindowManager::instance()->addWindow(AuthorizationWindow::instance());
    std::vector<int> choices;
    for (const auto& button : AuthorizationWindow::existing()->buttonsController->getChildren())
        choices.push_back(button->getTag());
    EXPECT_THAT(choices, testing::UnorderedElementsAre(int(Kestro), int(Mobile)));

    choose(Mobile);
    finishTransfers();
    EXPECT_EQ(requestsTo(kAuthPath).at(0).at("action").toStr(), "register");
}

TEST_F(AuthorizationWindowTest, OfflineItGivesWayToAnAlertWhateverCameBefore) {
    Authorization::instance()->setResultMsg(Authorization::kNewPasswordError);
    isOnline = false;
    choose(Facebook);
    EXPECT_FALSE(AuthorizationWindow::existing());
    EXPECT_THAT(java.takeCalls(), testing::Not(Contains("login(1)")));
    EXPECT_THAT(windows(), testing::HasSubstr("Alert"));
}
