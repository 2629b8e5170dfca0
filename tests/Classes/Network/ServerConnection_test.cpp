#include "Classes/Network/ServerConnection.h"

#include "tests/support/GameTables.h"

#include <gtest/gtest.h>

#include <functional>

TEST(ServerConnection, QueuesWhatThePlayerDoes) {
    ServerConnection& server = *ServerConnection::instance();
    struct Case {
        std::function<void()> action;
        std::string command;
        Record parameters;
        bool isAnswered = true;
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
         false},
        {[&] { server.markWishesChangeSeen(); }, "markWishesChangeSeen", {}, false},
    };
    for (const Case& example : cases) example.action();
    for (const Case& example : cases) {
        Record expected = example.parameters;
        expected["rc"] = example.command;
        if (example.isAnswered) expected["sq"] = example.command;
        const SendingBuffer::Request sent = server.getSendingBuffer().takeForSend();
        ASSERT_TRUE(sent);
        EXPECT_EQ(sent->dump(), NQ::NQAmfCpp(expected).dump());
    }
    EXPECT_TRUE(server.getSendingBuffer().empty());
}
