/*
 * Tests the row of friends: which icons exist while it scrolls, how it follows changed data, and
 * when its icons may be used. Friends are put into the player's data first and the row is opened
 * afterwards, so openWith() has to come after settings that must hold from the start. Icons are
 * looked up by uid, and a null result means that the place has no icon at the moment.
 */
#include "Classes/Friends/Friends.h"

#include "Classes/Friends/ChoiceNetworkWindow.h"
#include "Classes/Friends/FriendIcon.h"
#include "Classes/Tutorial/TutorialManager.h"
#include "EngineExtensions/ScrollView2/ScrollView2.h"
#include "NQ/NQSettings.h"
#include "tests/support/SentCommands.h"
#include "tests/support/SocialStage.h"

using testing::ElementsAre;
using testing::IsEmpty;

// The row is narrower than one of its places.
class FriendsBar : public SocialStage {
protected:
    // The friend in place N has the uid 100 + N.
    void openWith(int friends) {
        // Levels fall as uids rise (100 has 50, 101 has 49), so ordering by level, highest first,
        // agrees with the order of adding.
        for (int i = 0; i < friends; ++i)
            user.updatePersonalData(Record{{"uid", 100 + i}, {"level", 50 - i}}, PersonalTypeFriend);
        stage.open(Friends::instance());
    }
    static Friends& bar() { return *Friends::existing(); }
    static FriendIcon* iconOf(int uid) { return bar().getFriendWithUid(uid, PersonalTypeFriend); }

    // Scrolls so that the given place is at the left edge, then reports which places have icons. A
    // place is 1.2 * 24 = 28.8 wide, so 5.5 moves the container to -158.4, into the middle of
    // place 5.
    static std::vector<int> placesShownFrom(float place) {
        for (const auto& child : bar().getChildren()) {
            auto* const view = dynamic_cast<ScrollView2*>(child.get());
            if (!view) continue;
            view->getContainer()->setPosition({-place * 1.2f * 24, 0});
            // The position is set directly, so the row is told of the scroll by hand.
            bar().scrollViewDidScroll(view, {});
        }
        std::vector<int> places;
        // Twenty uids are more than any test here opens, so icons past the end would show up too.
        for (int i = 0; i < 20; ++i) {
            if (iconOf(100 + i)) places.push_back(i);
        }
        return places;
    }
};

TEST_F(FriendsBar, HasIconsOnlyAroundWhatIsInView) {
    openWith(10);
    EXPECT_THAT(placesShownFrom(0), ElementsAre(0));
    EXPECT_THAT(placesShownFrom(5.5f), ElementsAre(5));
    EXPECT_THAT(placesShownFrom(30), IsEmpty()) << "dragged far beyond the end";
    EXPECT_THAT(placesShownFrom(9.5f), ElementsAre(9));
    // Going back must bring icons again for places that were left before.
    EXPECT_THAT(placesShownFrom(1.5f), ElementsAre(1));
    EXPECT_THAT(placesShownFrom(-3), testing::Contains(0));
}

TEST_F(FriendsBar, FollowsChangesOfTheTabShownAndStaysLocked) {
    openWith(0);
    // The lock comes before the friend does, so an icon made later has to take it over.
    bar().lock(true);
    user.updatePersonalData(Record{{"uid", 100}}, PersonalTypeFriend);
    // News about followers must not refresh the friends' tab.
    user.dispatchUpdateFriends(PersonalTypeFollower);
    EXPECT_FALSE(iconOf(100));
    user.dispatchUpdateFriends(PersonalTypeFriend);
    ASSERT_TRUE(iconOf(100));
    EXPECT_FALSE(iconOf(100)->getIsEnabled());
}

TEST_F(FriendsBar, TheLessonLeavesItUnlockedWithoutTheSuperFriend) {
    openWith(1);
    user.setTutorialStep(59);
    // Uid 1 is not in the row, which holds uid 100 alone, so the lesson finds no icon to select.
    setTable(&DataHolder::superFriendSettings, Record{{"uid", 1}});
    TutorialManager::instance()->selectSuperFriend();
    EXPECT_TRUE(iconOf(100)->getIsEnabled());
}

TEST_F(FriendsBar, VisitsBeginAtLevelFive) {
    setTable(&DataHolder::superFriendSettings, Record{{"uid", 100}});
    user.updatePersonalData(Record{{"uid", 7}, {"level", 4}}, PersonalTypeNone);
    openWith(1);
    bar().friendClicked(iconOf(100));
    EXPECT_THAT(takeSentCommands(), IsEmpty());

    // One level more, from 4 to 5, and the same click sends the command and closes the row.
    user.getSelfPersData()->setLevel(5);
    bar().friendClicked(iconOf(100));
    EXPECT_THAT(takeSentCommands(), ElementsAre("getUserInfo uid=100"));
    EXPECT_FALSE(Friends::existing());
}

TEST_F(FriendsBar, OffersTheNetworksToAPlayerWithAPortalLoginAlone) {
    NQ::NQSettings::instance()->setBool(true, "KestroLoggedIn");
    openWith(0);
    bar().onAddFriends(nullptr);
    EXPECT_TRUE(ChoiceNetworkWindow::existing());
}
