/*
 * Checks how the player's UserController handles collection items: wishes put into request slots,
 * gifts that answer them, items sent to friends, drops, purchases, whole collections and thanks. A
 * test plays both sides, calling what the game would call and then feeding in the server's pushes
 * or replies by hand. Results are read from three places: takeSentCommands for what went to the
 * server, the listener for what the game was told, and ErrorLog for complaints. The first two hand
 * over what has gathered and start empty again, so a bare take() in a test just discards the noise
 * of its setup.
 */
#include "Classes/Bank/ConfirmGoToBank.h"
#include "Classes/Collections/CollectionsController.h"
#include "Classes/GameData/GameBonus.h"
#include "tests/support/ErrorLog.h"
#include "tests/support/Player.h"
#include "tests/support/SentCommands.h"
#include "tests/support/StateListener.h"
#include "tests/support/TestAtlas.h"
#include "tests/support/TestFolders.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;
using testing::Pair;

// Sets up a small world of two items and two collections at server time 1000. The numbers in the
// tests follow from these tables, so a changed price, lifetime or slot count changes the expected
// values further down.
class CollectionsTest : public testing::Test {
protected:
    static constexpr int Shell = 10; // 30 coins
    static constexpr int Pearl = 11; // 4 brilliants
    static constexpr int Seaside = 2;
    static constexpr int Friend = 8;

    CollectionsTest() {
        writeAtlas("Interface", {"W"}, {});
        // The price types match the constants above: 1 is paid in coins and 2 in brilliants.
        const NQ::NQAmfCpp items = Record{{"a", Record{{"id", Shell}, {"price", 30}, {"priceType", 1}}},
                                          {"b", Record{{"id", Pearl}, {"price", 4}, {"priceType", 2}}}};
        // Collection 3 asks for item 99, which the item table does not have. It stands for a
        // collection that can't be completed.
        const NQ::NQAmfCpp collections =
            Record{{"a", Record{{"id", Seaside},
                                {"reward", List{}},
                                {"items", List{Record{{"item", Shell}, {"count", 3}},
                                               Record{{"item", Pearl}, {"count", 1}}}}}},
                   {"b", Record{{"id", 3}, {"items", List{Record{{"item", 99}, {"count", 1}}}}}}};
        // Three wishes give the slots 0 to 2, so 3 is the first index out of range. A wish made at
        // 1000 with a lifetime of 100 runs out at 1100.
        const NQ::NQAmfCpp settings = Record{{"maxWishes", 3}, {"wishLifetime", 100}};
        CollectionsController::instance()->initWithAmf(&collections, &items, &settings);
        setPlayer(5);
        user.setServerTime(1000);
        user.initRequestsSlots();
    }

    // Adds the sender to a gift or thank the way the server does, with the uid as text. The record
    // comes in by value, so the caller's own one stays as it was.
    static NQ::NQAmfCpp fromFriend(Record record = {}) {
        record["sender"] = Record{{"uid", std::to_string(Friend)}, {"name", "Oakfield"}};
        return record;
    }

    TestFolders folders;
    UserController& user = *UserController::instance();
    StateListener listener;
};

// Slots -1 and 3 lie outside the range and slot 0 is taken by the time Pearl asks for it, so one
// of the four requests gets through and one command is sent.
TEST_F(CollectionsTest, ARequestFreesItsSlotWhenItIsCancelled) {
    EXPECT_FALSE(user.requestCollectionItem(-1, Shell));
    EXPECT_FALSE(user.requestCollectionItem(3, Shell));
    EXPECT_TRUE(user.requestCollectionItem(0, Shell));
    EXPECT_FALSE(user.requestCollectionItem(0, Pearl));
    EXPECT_THAT(takeSentCommands(), ElementsAre("requestCollectionItem itemId=10 slotId=0"));
    EXPECT_EQ(user.getCollectionRequestSlot(0).timeout, 1100);
    EXPECT_EQ(user.getRequestSlotIdForCollectionItem(Shell), 0);
    EXPECT_TRUE(user.hasRequestedCollectionsItems());
    EXPECT_THAT(listener.take(), ElementsAre("request 0 10"));

    user.cancelCollectionItemRequest(0, true);
    EXPECT_THAT(listener.take(), IsEmpty()) << "the payment is not confirmed yet";
    // A refused payment leaves the wish in place and uses up the open cancellation. The true that
    // follows finds nothing to confirm, so the wish is still there after both replies.
    user.onCancelCollectionItemRequestComplete(false);
    user.onCancelCollectionItemRequestComplete(true);
    EXPECT_TRUE(user.hasRequestedCollectionsItems());
    // With true the slot is freed when the server confirms; with false, as further down, it is
    // freed within the call and no reply is awaited.
    user.cancelCollectionItemRequest(0, true);
    user.onCancelCollectionItemRequestComplete(true);
    EXPECT_FALSE(user.hasRequestedCollectionsItems());
    user.requestCollectionItem(0, Shell);
    user.cancelCollectionItemRequest(0, false);
    EXPECT_FALSE(user.hasRequestedCollectionsItems());
    EXPECT_EQ(user.getFreeCollectionRequestSlotId(), 0) << "it can be used again at once";
    // The last number of a cancelled event tells whether it was paid for. The unpaid cancellation
    // at the end brings no money event.
    EXPECT_THAT(listener.take(), ElementsAre("money 0 0", "cancelled 0 1", "request 0 10", "cancelled 0 0"));

    const ErrorLog errors;
    user.cancelCollectionItemRequest(3, false);
    EXPECT_THAT(errors.messages(), ElementsAre("Wrong slot id: 3"));
}

// A gift goes through three states here: wished for, received and taken. Taking is refused in the
// first and the last, and for slot 5, which does not exist.
TEST_F(CollectionsTest, AGiftIsTakenOnce) {
    user.requestCollectionItem(1, Shell);
    takeSentCommands();
    user.takeGiftedCollectionItem(1, true);
    user.takeGiftedCollectionItem(5, true);
    EXPECT_THAT(takeSentCommands(), IsEmpty()) << "there is no gift yet";
    listener.take();

    // The gift names an item but no slot. The controller looks for the slot that wished for it,
    // here slot 1.
    user.processNewCollectionItemGift(fromFriend({{"itemId", Shell}}));
    EXPECT_TRUE(user.hasGiftedCollectionsItems());
    // The sender becomes a known person through the gift, without becoming a friend.
    EXPECT_EQ(user.getFriendByUid("8")->getPersonalType(), PersonalTypeNone);
    user.takeGiftedCollectionItem(1, true);
    user.takeGiftedCollectionItem(1, true);
    EXPECT_THAT(takeSentCommands(), ElementsAre("takeGiftedCollectionItem slotId=1 toThank=1"));
    // The gift event carries slot, item and sender. The second attempt to take it adds neither an
    // event nor an item.
    EXPECT_THAT(listener.take(), ElementsAre("gift 1 10 8", "items 10 1", "gift taken 1"));
    EXPECT_THAT(user.getCollectionItems(), ElementsAre(Pair(Shell, 1)));

    EXPECT_EQ(user.getFreeCollectionRequestSlotId(), 0);
    // Slots 0 and 2 are filled so that slot 1 is the one left to find. Its gift is taken, but its
    // timeout of 1100 still holds it at time 1000 and lets it go at 1101.
    user.requestCollectionItem(0, Pearl);
    user.requestCollectionItem(2, Pearl);
    EXPECT_EQ(user.getFreeCollectionRequestSlotId(), -1) << "slot 1 has to cool down";
    user.setServerTime(1101);
    EXPECT_EQ(user.getFreeCollectionRequestSlotId(), 1);

    const ErrorLog errors;
    // Slot 1 no longer waits for Shell and the other two want Pearl, so this gift has no slot to
    // go to and is logged.
    user.processNewCollectionItemGift(fromFriend({{"itemId", Shell}}));
    EXPECT_THAT(errors.messages(), ElementsAre("Slot for itemID = 10 not exists."));
}

// The server's list replaces what the slots held. Slot 0 is empty and its timeout of 900 is over,
// slot 1 comes with a sender and so holds a gift, and the Pearl wished for in slot 2 is gone
// because the list doesn't mention it.
TEST_F(CollectionsTest, TheServerFillsTheSlots) {
    user.requestCollectionItem(2, Pearl);
    listener.take();
    // Key 3 is a number out of range and gets logged. Key x is no number and is skipped silently;
    // were it read as 0, slot 0 would not be free below.
    const NQ::NQAmfCpp requests = Record{{"0", Record{{"itemId", 0}, {"timeout", 900}}},
                                         {"1", fromFriend({{"itemId", Shell}, {"timeout", 1050}})},
                                         {"3", Record{{"itemId", Shell}}},
                                         {"x", Record{{"itemId", Shell}}}};
    const ErrorLog errors;
    user.setRequestedCollectionItemsFromAmf(requests);
    EXPECT_THAT(errors.messages(), ElementsAre("Slot index is wrong, slotId = 3"));
    EXPECT_THAT(errors.entries()[0].location, testing::EndsWith(" setRequestedCollectionItemsFromAmf"));
    EXPECT_THAT(listener.take(), ElementsAre("gift 1 10 8"));
    EXPECT_EQ(user.getFreeCollectionRequestSlotId(), 0);
    EXPECT_FALSE(user.hasRequestedCollectionsItems());

    // From here the same getters answer for the farm being visited, whose slots are kept apart
    // from the player's own.
    user.setIsUserFarm(false);
    EXPECT_FALSE(user.hasGiftedCollectionsItems());
    user.setFriendRequestedCollectionItemsFromAmf(Record{{"2", Record{{"itemId", Pearl}}}});
    EXPECT_THAT(listener.take(), ElementsAre("friend's requests"));
    EXPECT_TRUE(user.hasRequestedCollectionsItems());
}

// Replies carry no slot, so they are matched to the sent commands in order: the refusal belongs to
// slot 0, the next to slot 1, the third to slot 2. The fourth has no command left and changes
// nothing.
TEST_F(CollectionsTest, SendingTakesTheItemOrItsPrice) {
    user.updateMoney(100, 0);
    user.addCollectionItems(Shell, 1);
    listener.take();
    user.sendCollectionItem(Friend, 0, Pearl);
    user.sendCollectionItem(Friend, 1, Shell);
    user.sendCollectionItem(Friend, 2, Shell);
    EXPECT_EQ(takeSentCommands().size(), 3u);
    user.onSendCollectionItemComplete(false);
    user.onSendCollectionItemComplete(true);
    EXPECT_THAT(user.getCollectionItems(), IsEmpty());
    user.onSendCollectionItemComplete(true);
    user.onSendCollectionItemComplete(true);
    // The fields are friend, slot, item, whether it was paid for, and success. Slot 1 uses up the
    // single Shell, so slot 2 costs its price: 100 - 30 = 70 coins.
    EXPECT_THAT(listener.take(),
                ElementsAre("sent 8 0 11 0 0", "sent 8 1 10 0 1", "money 70 0", "sent 8 2 10 1 1"));
    user.setIsUserFarm(false);
    EXPECT_EQ(user.getCollectionRequestSlot(0).sender, user.getSelfUid()) << "refused, but served";
    EXPECT_EQ(user.getCollectionRequestSlot(2).sender, user.getSelfUid());
}

// Replies are matched by order alone, so commands left open from a lost connection would take the
// answers meant for later ones. Once they are forgotten, a late reply has no effect.
TEST_F(CollectionsTest, ANewConnectionAnswersNoOldCommands) {
    user.addCollectionItems(Shell, 1);
    user.sendCollectionItem(Friend, 0, Shell);
    user.cancelCollectionItemRequest(0, true);
    user.forgetOpenRequests();
    listener.take();
    user.onSendCollectionItemComplete(true);
    user.onCancelCollectionItemRequestComplete(true);
    EXPECT_THAT(listener.take(), IsEmpty());
}

// Drops pile up until they are taken, then go out as a single command. With none waiting, nothing
// is sent.
TEST_F(CollectionsTest, DropsAreCollectedTogether) {
    user.takeCollectionItemsDrops({});
    EXPECT_THAT(takeSentCommands(), IsEmpty());
    user.setCollectionItemDropFromAmf(Record{{"itemId", Shell}, {"count", 2}});
    // Shell already has a drop waiting, so this one is ignored: the player ends up with 2, not 5
    // or 7. Item 99 is accepted although the item table lacks it.
    user.processCollectionItemDrop(Record{{"itemId", Shell}, {"count", 5}});
    user.processCollectionItemDrop(Record{{"itemId", 99}, {"count", 1}});
    user.takeCollectionItemsDrops({});
    user.takeCollectionItemsDrops({});
    EXPECT_THAT(takeSentCommands(), ElementsAre("takeCollectionItemDrop"));
    EXPECT_THAT(user.getCollectionItems(), ElementsAre(Pair(Shell, 2), Pair(99, 1)));
}

// Pearl costs 4 brilliants and the player has 3, so the way to the bank is offered and no command
// goes out. Item 99 has no price and is not sold. Shell is paid for and handed over at once,
// without waiting for a reply.
TEST_F(CollectionsTest, ItemsAreBoughtWithTheirMoney) {
    user.updateMoney(100, 3);
    user.buyCollectionItem(Pearl);
    EXPECT_TRUE(ConfirmGoToBank::existing());
    user.buyCollectionItem(99);
    EXPECT_THAT(takeSentCommands(), IsEmpty());
    user.buyCollectionItem(Shell);
    EXPECT_THAT(takeSentCommands(), ElementsAre("buyCollectionItems count=1 id=10"));
    EXPECT_EQ(user.getMoneyGold(), 70);
    EXPECT_THAT(user.getCollectionItems(), ElementsAre(Pair(Shell, 1)));
}

TEST_F(CollectionsTest, AWholeCollectionCanBeRealised) {
    user.setCollectionItemsFromAmf(Record{{"10", 3}, {"x", 5}});
    EXPECT_FALSE(user.canRealizeCollection(Seaside));
    EXPECT_FALSE(user.canRealizeCollection(3)) << "nobody knows its item";
    user.addCollectionItems(Pearl, 1);
    EXPECT_TRUE(user.canRealizeCollection(Seaside));
    listener.take();
    const FarmCollection& seaside = *CollectionsController::instance()->getCollectionById(Seaside);
    user.realizeCollection(seaside);
    // One Shell and one Pearl are used up: 3 becomes 2 and 1 becomes 0. Pearl stays in the map
    // with a count of 0, so having an entry does not mean having the item.
    EXPECT_THAT(user.getCollectionItems(), ElementsAre(Pair(Shell, 2), Pair(Pearl, 0)));
    EXPECT_THAT(takeSentCommands(), ElementsAre("realizeCollection collectionId=2"));
    EXPECT_THAT(listener.take(), ElementsAre("collection 2"));

    const ErrorLog errors;
    // Shell is still there, so the item named in the complaint is Pearl.
    user.realizeCollection(seaside);
    EXPECT_THAT(errors.messages(),
                ElementsAre("Absent item for realized collection. Collection id: 2, item id: 11"));
}

// A pushed thank is added to the list, while the server's full list replaces it. That is why the
// indices start again at 0 and two thanks remain of three.
TEST_F(CollectionsTest, ThanksWaitUntilTheyAreTaken) {
    const NQ::NQAmfCpp coins =
        Record{{"bonus", Record{{"choice", "changeMoney"}, {"money", 5}, {"moneyType", 1}}}};
    // A bonus of a kind the game does not know still leaves its thank in the list.
    const NQ::NQAmfCpp unknown = Record{{"bonus", Record{{"choice", "something new"}}}};
    user.processNewCollectionThank(fromFriend({{"item", coins}}));
    user.setCollectionItemThanksFromAmf(
        Record{{"a", fromFriend({{"item", coins}})}, {"b", fromFriend({{"item", unknown}})}});
    EXPECT_THAT(listener.take(), ElementsAre("thank 0", "thank 0", "thank 1"));
    ASSERT_EQ(user.getCollectionsThanks().size(), 2u);
    EXPECT_EQ(user.getCollectionsThanks()[0].sender, Friend);
    EXPECT_EQ(user.getCollectionsThanks()[0].bonus->getCount(), 5);
    EXPECT_TRUE(user.hasCollectionsThanks());
    user.takeGiftedCollectionItemThanks();
    EXPECT_THAT(takeSentCommands(), ElementsAre("takeThanksForCollectionItem"));
    for (CollectionItemThank& thank : user.getCollectionsThanks()) thank.taken = true;
    EXPECT_FALSE(user.hasCollectionsThanks());
}
