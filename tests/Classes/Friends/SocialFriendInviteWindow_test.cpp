/*
 * Checks whom the invitation window offers and when its send button works. The friends' data must
 * be in place before init(), since the offer is made from it; openWith() keeps that order and then
 * puts the window on the stage. Everybody offered starts out selected.
 */
#include "Classes/Friends/SocialFriendInviteWindow.h"

#include "EngineExtensions/GameButtons/AButton.h"
#include "tests/support/SocialStage.h"

using enum kssocial::SocialNetwork;
using testing::IsEmpty;

class InviteWindow : public SocialStage {
protected:
    // These are positions among the children of buttonsController, so they depend on the order in
    // which the buttons are added.
    enum Button { allBox = 1, sendButton = 2 };

    // Of these only "ann" plays.
    void openWith(const std::vector<kssocial::KSSocialUser>& friends) {
        user.updatePersonalData(Record{{"uid", 5}, {"socialid", Record{{"fb", "ann"}}}}, PersonalTypeFriend);
        user.socialFriendsReceived(Facebook, friends);
        // A failed ASSERT leaves only this helper, and the test itself goes on.
        ASSERT_TRUE(window.init());
        stage.open(&window);
    }
    bool canSend() const {
        return static_cast<AButton&>(*window.buttonsController->getChildren().at(sendButton)).getIsEnabled();
    }

    SocialFriendInviteWindow& window = *SocialFriendInviteWindow::instance();
};

TEST_F(InviteWindow, OffersThoseWhoDoNotPlay) {
    openWith({{.userId = "ann"}, {.userId = "bob"}, {.userId = "cy"}});
    // A second init() must refuse and leave the selection as it was.
    EXPECT_FALSE(window.init());
    EXPECT_THAT(window.getSelection(), testing::UnorderedElementsAre("bob", "cy"));
    EXPECT_TRUE(canSend());
    // All are selected at first, so one tap on the box clears them, and with nobody left sending
    // is disabled.
    stage.tap(&window, allBox);
    EXPECT_THAT(window.getSelection(), IsEmpty());
    EXPECT_FALSE(canSend());
}

TEST_F(InviteWindow, OffersNoMoreThanTheSettingsAllow) {
    // The limit has to be set before openWith(): three could be invited, two are offered.
    setTable(&DataHolder::settings, Record{{"socInviteMaxFriends", 2}});
    openWith({{.userId = "bob"}, {.userId = "cy"}, {.userId = "di"}});
    EXPECT_EQ(window.getSelection().size(), 2u);
}

TEST_F(InviteWindow, SendsNothingWhenEverybodyPlays) {
    // The window still opens with nobody to offer.
    openWith({{.userId = "ann"}});
    EXPECT_FALSE(canSend());
}
