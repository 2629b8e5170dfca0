/*
 * Answers the wishes of two friends by approving, refusing or marking them as seen, and compares
 * wheat, coins and sent commands. Approval asks for the goods of all chosen wishes together before
 * anything is taken. The trade then plays out over the frames of a running scene, so the scene has
 * to run on before the final sums are compared.
 */
#include "Classes/GameLogic/GameLogic.h"

#include "Classes/MainMap/DropController/DropController.h"
#include "Classes/NotEnoughRes/NotEnoughRes.h"
#include "EngineExtensions/CallerManager/CallerScheduler.h"
#include "tests/support/ErrorLog.h"
#include "tests/support/Player.h"
#include "tests/support/Products.h"
#include "tests/support/RunningScene.h"
#include "tests/support/SentCommands.h"
#include "tests/support/TestAtlas.h"
#include "tests/support/TestFolders.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;
using testing::StartsWith;

static constexpr int kWheat = 1;

// Two friends wish for 5 and 3 wheat, and offer 10 coins each.
class AnsweringWishes : public testing::Test {
protected:
    // The members below are set up before this body runs, so the folders are there when the atlas
    // is written and the error log is already listening.
    AnsweringWishes() {
        writeAtlas("Interface", {"W"}, {});
        setPlayer(20);
        setProducts({{kWheat, "wheat"}});
        const auto wish = [](int count) {
            return Record{{"resourceId", kWheat},
                          {"resourceCount", count},
                          {"price", 10},
                          {"timeout", 5000},
                          {"updateTime", 1}};
        };
        user.getWishData().updateIngoingWishes(Record{{"1", wish(5)}, {"2", wish(3)}});
        // The scheduler and the drop controller both work through the scene, and the tests rely on
        // its frames to finish a trade.
        CallerScheduler::startScheduler(scene.get());
        scene->addChild(DropController::instance());
    }

    TestFolders folders;
    RunningScene scene;
    ErrorLog log;
    UserController& user = *UserController::instance();
    GameLogic& logic = *GameLogic::instance();
};

TEST_F(AnsweringWishes, ApprovingNeedsTheGoodsOfAllTogether) {
    user.setResources(Record{{"1", 7}});
    // The wishes need 5 + 3 = 8 wheat and the player has 7, so one is missing. With 7 either wish
    // alone could be met, but neither is.
    EXPECT_THAT(NotEnoughResInfo({1, 2}).resources, ElementsAre(Resource{kWheat, 1}));
    logic.approveUserWishes({1, 2}, {});
    ASSERT_TRUE(NotEnoughRes::existing());
    NotEnoughRes::existing()->safeRemove();
    EXPECT_EQ(user.getResourceCount(kWheat), 7);
    EXPECT_THAT(takeSentCommands(), IsEmpty());

    user.setResources(Record{{"1", 9}});
    // There is no wish 3, and it does not keep the other two from being met: 9 - 8 leaves 1 wheat,
    // and two payments of 10 make 20 coins.
    logic.approveUserWishes({1, 2, 3}, {});
    scene.frames(180);
    EXPECT_EQ(user.getResourceCount(kWheat), 1);
    EXPECT_EQ(user.getMoneyGold(), 20);
    EXPECT_THAT(takeSentCommands(), ElementsAre(StartsWith("approveUserWishes")));
}

TEST_F(AnsweringWishes, WhatAFriendHadTakenBackIsNotTraded) {
    user.setResources(Record{{"1", 9}});
    logic.approveUserWishes({1, 2}, {});
    // The reply comes twice and also names 77, which was not granted. In the end only the second
    // wish counts: 9 - 3 = 6 wheat and 10 coins.
    for (int reply = 0; reply < 2; ++reply) logic.undoGrantedWishes(List{1, 77});
    scene.frames(300);
    EXPECT_EQ(user.getResourceCount(kWheat), 6);
    EXPECT_EQ(user.getMoneyGold(), 10);
}

TEST_F(AnsweringWishes, OnlyAChangeThatWasNewIsReportedAsSeen) {
    logic.markWishesChangeSeen(true, 1);
    // The same call is made twice but does not send twice: the three marks lead to one command in
    // all.
    logic.markWishesChangeSeen(false, 1);
    logic.markWishesChangeSeen(false, 1);
    logic.refuseUserWishes({1});
    EXPECT_THAT(takeSentCommands(), ElementsAre("markWishesChangeSeen", StartsWith("refuseUserWishes")));
}
