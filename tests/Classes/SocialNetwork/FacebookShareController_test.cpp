#include "Classes/SocialNetwork/FacebookShareController.h"

#include "Classes/Friends/PublishConfirmWindow.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/Network/Authorization.h"
#include "Classes/Occasions/Occasions.h"
#include "tests/support/Player.h"
#include "tests/support/SocialStage.h"

class Sharing : public SocialStage {
protected:
    Sharing() {
        logins = {2};
        MapController::instance()->setIsGameLoading(false); // none is coming
    }

    static NQ::NQAmfCpp entry(const NQ::NQAmfCpp& differences = Record{}) {
        NQ::NQAmfCpp all =
            Record{{"actionType", "levelUp"}, {"isActive", 1}, {"postType", "mineWall"}, {"name", "Hi"}};
        for (const auto& [key, value] : differences) all[key] = value;
        return all;
    }
    // And declines.
    bool isAsking() {
        stage.run(6);
        PublishConfirmWindow* const window = PublishConfirmWindow::existing();
        if (window) window->clcClose(nullptr);
        stage.run(0.3f);
        return window != nullptr;
    }
    bool asksAboutLevelUp() {
        FacebookShareController::instance()->share(ShareLevelUp, "", ShareAsksPlayer);
        return isAsking();
    }
};

TEST_F(Sharing, TheFirstEntryOfAKnownKindDecides) {
    setLevels({0, 10, 50});
    setPlayer(2, 20);
    visitFriendOfLevel(1);
    const std::pair<Record, bool> cases[] = {
        {Record{{"requiredLevel", 2}}, true},
        {Record{{"requiredLevel", 1}}, false},
        {Record{{"isActive", 0}}, false},
        {Record{{"postType", "notification"}}, false},
        {Record{{"postType", "smoke signal"}}, true},
        {Record{{"actionType", "buyingGold"}, {"isActive", 0}}, true},
    };
    for (const auto& [differences, asks] : cases) {
        setTable(&DataHolder::facebookOpenGraph, Record{{"10", entry(differences)}, {"9", entry()}});
        EXPECT_EQ(asksAboutLevelUp(), asks) << NQ::NQAmfCpp(differences);
    }
    logins.clear();
    EXPECT_FALSE(asksAboutLevelUp());
}

TEST_F(Sharing, ASingleFeatIsOfferedOnceToEachPlayer) {
    for (const char* const frequency : {"single", "singlePerSession"}) {
        setTable(&DataHolder::facebookOpenGraph, Record{{"a", entry(Record{{"frequency", frequency}})}});
        for (const int uid : {7, 8}) {
            user.setSelfUid(uid);
            EXPECT_TRUE(asksAboutLevelUp()) << frequency;
            EXPECT_FALSE(asksAboutLevelUp()) << frequency;
        }
    }
}

TEST_F(Sharing, AQuestionThatWasSweptAwayComesBackUntilItIsAnswered) {
    Occasions& occasions = *Occasions::instance();
    for (const char* const frequency : {"single", "singlePerSession"}) {
        setTable(&DataHolder::facebookOpenGraph,
                 Record{{frequency, entry(Record{{"frequency", frequency}})}});
        FacebookShareController::instance()->share(ShareLevelUp, "", ShareAsksPlayer);
        stage.run(6);
        ASSERT_TRUE(PublishConfirmWindow::existing()) << frequency;
        PublishConfirmWindow::existing()->safeRemove();
        EXPECT_TRUE(isAsking()) << frequency;
        occasions.renewPromises();
        EXPECT_FALSE(isAsking()) << frequency;
        EXPECT_FALSE(asksAboutLevelUp()) << frequency;
    }
}

TEST_F(Sharing, AFeatWaitsForTheTable) {
    EXPECT_FALSE(asksAboutLevelUp());
    stage.run(6);
    setTable(&DataHolder::facebookOpenGraph, Record{{"a", entry()}});
    stage.run(4.5f);
    EXPECT_TRUE(isAsking());
}

TEST_F(Sharing, OnlyTheFirstGapIsFilled) {
    EXPECT_EQ(FacebookShareController::findAndReplace("%s and %s", "100%s"), "100%s and %s");
}

TEST_F(Sharing, APlainWallPostComesOnceAnHour) {
    Authorization::instance()->setPostingTime(1000);
    for (const int passed : {3599, 3600}) {
        user.setServerTime(1000 + passed);
        PublishConfirmWindow::show("Hi", PublishWallPost, {});
        EXPECT_EQ(isAsking(), passed == 3600);
    }
}
