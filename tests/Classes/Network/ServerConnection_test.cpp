/*
 * Calls methods of the shared ServerConnection and reads the requests they leave in its
 * SendingBuffer. The first test compares whole requests, the second checks which calls are joined
 * into one command, and the third which requests wait for a confirmation. Requests leave the
 * buffer in the order they were made, so a test has to take them in the order of its calls.
 */
#include "Classes/Network/ServerConnection.h"

#include "Classes/UserController/UserController.h"
#include "tests/support/GameTables.h"

#include <gtest/gtest.h>

#include <functional>

TEST(ServerConnection, QueuesWhatThePlayerDoes) {
    ServerConnection& server = *ServerConnection::instance();
    struct Case {
        std::function<void()> action;
        std::string command;
        Record parameters;
        // Follows the command unless given, which works only because command is declared, and so
        // initialized, before it.
        std::string replyTag = command; // empty for none
    };
    const Case cases[]{
        {[&] { server.buyResource(5, 3); }, "buyResource", {{"resourceId", 5}, {"count", 3}}},
        {[&] { server.getMarketSlotUsingFriends(); }, "getMarketSlotUsingFriends", {}},
        {[&] { server.getAchievementReward(4); }, "getAchievementReward", {{"achievementId", 4}}},
        {[&] { server.takeCollectionItemDrop(); }, "takeCollectionItemDrop", {}},
        {[&] { server.requestCollectionItem(2, 9); },
         "requestCollectionItem",
         {{"slotId", 2}, {"itemId", 9}}},
        {[&] { server.cancelCollectionItemWish(2, true); },
         "cancelCollectionItemWish",
         {{"slotId", 2}, {"toPay", true}}},
        {[&] { server.sendCollectionItem(77, 2, 9); },
         "sendCollectionItems",
         {{"userId", "77"}, {"slotId", 2}, {"itemId", 9}}},
        {[&] { server.takeGiftedCollectionItem(2, false); },
         "takeGiftedCollectionItem",
         {{"slotId", 2}, {"toThank", false}}},
        {[&] { server.takeThanksForCollectionItem(); }, "takeThanksForCollectionItem", {}},
        {[&] { server.buyCollectionItems(9, 1); }, "buyCollectionItems", {{"id", 9}, {"count", 1}}},
        {[&] { server.realizeCollection(6); }, "realizeCollection", {{"collectionId", 6}}},
        {[&] { server.addNewWish(5, 3, 40, 77, 2); },
         "makeWishForResource",
         {{"slotId", 2}, {"userId", "77"}, {"resourceId", 5}, {"resourceCount", 3}, {"price", 40}},
         ""},
        {[&] { server.markWishesChangeSeen(); }, "markWishesChangeSeen", {}, ""},
        {[&] { server.askForWish(false, {7, 3, 5}); }, "refuseUserWishes", {{"slotIds", List{3, 5, 7}}}, ""},
        {[&] { server.speedupProduction(4, 0); },
         "speedUpProduction",
         {{"objectId", 4}, {"slot", 0}},
         "speedup"},
        {[&] { server.buyArtikul(4, 20, 1, 2); },
         "buyArtikul",
         {{"objectId", 4}, {"artikulId", 20}, {"params", Record{{"x", 1}, {"y", 2}}}}},
        {[&] { server.buyAnimal(4, 20, 9); },
         "buyArtikul",
         {{"artikulId", 20}, {"params", Record{{"container", 9}}}},
         "buyAnimal"},
        {[&] { server.setNextTutorialStep(3, false); }, "checkTutorialStep", {{"step", 3}}},
        {[&] { server.setNextTutorialStep(3, true); }, "checkTutorialStep", {{"step", 3}, {"finish", 1}}},
        {[&] { server.getUserInfo(42); }, "getUserInfo", {{"uid", "42"}}},
        {[&] {
             // Keys and values alternate here: rc becomes the command, sq the reply tag, and the
             // other pairs the parameters.
             server.requestTemplate("rc", "minigameFinish", "sq", std::string("minigameFinish"), "score", 5,
                                    "eventStream", NQ::NQAmfCpp(List{1, 2}));
         },
         "minigameFinish",
         {{"score", 5}, {"eventStream", List{1, 2}}}},
    };
    // Everything is queued before anything is taken. The loop below therefore also checks the
    // order, and that neighbours with the same rc, such as the two checkTutorialStep requests,
    // stay separate.
    for (const Case& example : cases) example.action();
    for (const Case& example : cases) {
        Record expected = example.parameters;
        expected["rc"] = example.command;
        if (!example.replyTag.empty()) expected["sq"] = example.replyTag;
        const SendingBuffer::Request sent = server.getSendingBuffer().takeForSend();
        ASSERT_TRUE(sent);
        EXPECT_EQ(sent->dump(), NQ::NQAmfCpp(expected).dump());
    }
    EXPECT_TRUE(server.getSendingBuffer().empty());
}

TEST(ServerConnection, MakesOneCommandOfASweepOverManyObjects) {
    ServerConnection& server = *ServerConnection::instance();
    const auto expectNext = [&](const char* tag, const List& objects) {
        const SendingBuffer::Request sent = server.getSendingBuffer().takeForSend();
        ASSERT_TRUE(sent);
        EXPECT_EQ(sent->at("sq").toStr(), tag);
        EXPECT_EQ(sent->at("objects").dump(), NQ::NQAmfCpp(objects).dump());
    };
    // The first start arrives through the observers, the next two by direct calls, and both ways
    // feed the same command. Objects 1 and 2 share the second argument 30 and are joined; object 3
    // comes with 31 and gets its own command. Slot 0 is left out of an entry, slot 2 is written.
    ObserversContainer<ActionsProtocol>::notify(&ActionsProtocol::startProduction, 1, 30, 0);
    server.startProduction(2, 30, 2);
    server.startProduction(3, 31, 0);
    server.harvestProduction(4, 0);
    server.harvestProduction(5, 0);
    expectNext("start", {Record{{"id", 1}}, Record{{"id", 2}, {"slot", 2}}});
    expectNext("start", {Record{{"id", 3}}});
    expectNext("harvest", {Record{{"id", 4}}, Record{{"id", 5}}});
    // The harvest of 4 and 5 has been taken by now, so 6 must open a new command instead of
    // joining that one.
    server.harvestProduction(6, 0);
    expectNext("harvest", {Record{{"id", 6}}});
}

TEST(ServerConnection, WatchesACommandOnlyOnceTheServersTimeIsKnown) {
    ServerConnection& server = *ServerConnection::instance();
    SendingBuffer& buffer = server.getSendingBuffer();
    server.openChest();
    // Until a server time is set the request gets no uniqid, and it is not watched for a
    // confirmation.
    EXPECT_FALSE(buffer.getLastRequest()->isSet("uniqid"));
    UserController::instance()->setServerTime(500);
    server.openChest();
    server.openChest();
    // The two requests made at time 500 are 500;0 and 500;1. Confirming 500;0 removes the first;
    // 499;1 has a matching number but another time and must remove nothing.
    buffer.confirmSendedMessage("500;0");
    buffer.confirmSendedMessage("499;1");
    ASSERT_EQ(buffer.getSendedBuffer().size(), 1);
    EXPECT_EQ(buffer.getSendedBuffer().front()->at("uniqid").toStr(), "500;1");
}
