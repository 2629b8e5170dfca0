/*
 * Drives the window where the player picks a social network. The fixture opens it, presses the
 * Twitter button and lets 0.15 s pass, so every test begins with a login asked for and not yet
 * answered. The tests then answer, close or wait, and judge by Authorization::authStatus and by
 * the number of authorisation requests.
 */
#include "Classes/Friends/ChoiceNetworkWindow.h"

#include "Classes/Network/Authorization.h"
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
#include "SocialSDK/MainSocialDelegate.h"
#include "tests/support/WayIn.h"

#include <gmock/gmock.h>

using enum kssocial::SocialNetwork;

class NetworkChoice : public WayIn {
protected:
    NetworkChoice() {
        java.record("com/kestronet/kssocial/KSSocialCpp");
        ChoiceNetworkWindow* const window = ChoiceNetworkWindow::instance();
        WindowManager::instance()->addWindow(window);
        // Buttons are found by tag, and the tag is the numeric value of the network.
        window->onChoice(window->buttonsController->getChildByTag(static_cast<int>(Twitter)));
        pass(0.15f);
    }

    // Call it after the last answer: it gives the request 0.3 s to start and finishes the
    // transfers before counting.
    std::size_t authorisations() {
        pass(0.3f);
        finishTransfers();
        return requestsTo(kAuthPath).size();
    }
};

TEST_F(NetworkChoice, ALoginAuthorisesOnce) {
    EXPECT_THAT(java.takeCalls(), testing::Contains("login(2)"));
    // GameCenter was not picked, so its success must leave the window open.
    MainSocialDelegate::instance()->onLoginSuccess(GameCenter);
    EXPECT_TRUE(ChoiceNetworkWindow::existing());
    MainSocialDelegate::instance()->onLoginSuccess(Twitter);
    EXPECT_EQ(authorisations(), 1u);
}

TEST_F(NetworkChoice, ALoginStillCountsWhileTheWindowCloses) {
    ChoiceNetworkWindow::existing()->clcClose(nullptr);
    pass(0.1f);
    MainSocialDelegate::instance()->onLoginSuccess(Twitter);
    EXPECT_EQ(authorisations(), 1u);
}

TEST_F(NetworkChoice, WithoutAnAnswerItGivesUp) {
    EXPECT_EQ(Authorization::authStatus, Authorization::StatusSocialLogin);
    // With the 0.15 s of the fixture this makes 2.25 s without an answer.
    pass(2.1f);
    EXPECT_FALSE(ChoiceNetworkWindow::existing());
    EXPECT_EQ(Authorization::authStatus, Authorization::StatusNone);
    EXPECT_EQ(authorisations(), 0u);
}

TEST_F(NetworkChoice, ClosedBeforeAnAnswerItEndsTheWait) {
    ChoiceNetworkWindow::existing()->clcClose(nullptr);
    pass(0.5f);
    EXPECT_EQ(Authorization::authStatus, Authorization::StatusNone);
}
