/*
 * Plays the whole exchange of collection items: wishing for one, clearing a wish, receiving and
 * thanking, helping a friend, and trading a complete collection for its reward. The tests call the
 * windows' handlers directly, read the commands that were sent and feed in answers through the
 * server connection. Wishes, gifts, money and stock belong to the user, so an answer can take
 * effect after its window has gone. The windows are singletons: once one has closed, it has to be
 * fetched again instead of using the old pointer.
 */
#include "Classes/Bank/ConfirmGoToBank.h"
#include "Classes/Collections/CollectionItemWindow.h"
#include "Classes/Collections/CollectionNode.h"
#include "Classes/Collections/CollectionWidgets.h"
#include "Classes/Collections/CollectionsController.h"
#include "Classes/Collections/CollectionsFriendHelpWindow.h"
#include "Classes/Collections/CollectionsFriendNeedHelpWindow.h"
#include "Classes/Collections/CollectionsSlotWindow.h"
#include "Classes/Collections/CollectionsThanksWindow.h"
#include "Classes/Collections/CollectionsWindow.h"
#include "Classes/Collections/InviteFriendsFromCollectionsWindow.h"
#include "Classes/LoadingCircle/LoadingCircle.h"
#include "Classes/MainMap/MapObjects/CollectionsBoardMapObject.h"
#include "Classes/Network/ServerConnection.h"
#include "EngineExtensions/CallerManager/DeferredCalls.h"
#include "EngineExtensions/ScrollView2/ScrollView2.h"
#include "tests/support/Player.h"
#include "tests/support/SentCommands.h"
#include "tests/support/SocialStage.h"

#include <memory>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Thirty collections, each of the one item that has its number and rewarded with two wheat. The silo takes
// three, and the player has ten brilliants.
class CollectionWindows : public SocialStage {
protected:
    static constexpr int kWheat = 1;
    static constexpr int kMilk = 2;
    static constexpr int kFriend = 8;
    static constexpr int kUnknownItem = 99;

    CollectionWindows() {
        setPlayer(5);
        setTable(&DataHolder::resources,
                 Record{{"1", Record{{"storageType", "silo"}}}, {"2", Record{{"storageType", "barn"}}}});
        loadCollections(3);
        // Without this call the time stays at 1000 until a test sets it, which keeps the 90
        // seconds of a wish exact.
        cancelCalls(&user); // its clock
        user.setServerTime(1000);
        user.setSiloCapacity(3);
        user.updateMoney(0, 10);
        ServerConnection::instance();
        takeSentCommands();
    }

    static Record wheat(int count) {
        return {{"bonus", Record{{"choice", "changeResource"}, {"resourceId", kWheat}, {"count", count}}}};
    }
    static Record fromFriend(Record record) {
        record["sender"] = Record{{"uid", kFriend}, {"name", "Oakfield"}};
        return record;
    }
    // Also used in the middle of a test, to load the tables again as a new login does. The user's
    // slots are set up last, because their number comes from the settings just loaded. A wish
    // lives 90 seconds and costs 6 brilliants to clear, so ten brilliants pay for one clearing and
    // not for two.
    void loadCollections(int slots) {
        NQ::NQAmfCpp items, collections;
        for (int id = 10; id < 40; ++id) {
            items[std::to_string(id)] = Record{{"id", id}, {"price", 4}, {"priceType", 2}};
            collections[std::to_string(id)] = Record{
                {"id", id}, {"items", List{Record{{"item", id}, {"count", 1}}}}, {"reward", List{wheat(2)}}};
        }
        const NQ::NQAmfCpp settings =
            Record{{"maxWishes", slots}, {"wishLifetime", 90}, {"cancelPrice", 6}, {"cancelPriceType", 2}};
        CollectionsController::instance()->initWithAmf(&collections, &items, &settings);
        user.initRequestsSlots();
    }
    // The wish comes first, since the gift names only its item and has to find a slot that asked
    // for it.
    void receiveGift() {
        user.requestCollectionItem(0, 10);
        user.processNewCollectionItemGift(fromFriend({{"itemId", 10}}));
        takeSentCommands();
    }
    // The answer is matched by the command's name alone. Whether it means yes or no depends on the
    // status in data, and a missing status is not read alike by the two commands tested here.
    static void answer(const char* command, const Record& data) {
        ServerConnection::instance()->parseTovanCommand(
            std::make_shared<NQ::NQAmfCpp>(Record{{"rs", 1}, {"sq", command}, {"data", data}}));
    }

    // Goes depth first: a match comes before the matches below it, and siblings keep the order in
    // which the parent holds them. Tests pick by index and rely on that. The pointers own nothing,
    // so search again after anything that may rebuild the tree.
    template <class T>
    static std::vector<T*> allIn(const engine::Node* parent) {
        std::vector<T*> found;
        for (const auto& child : parent->getChildren()) {
            if (auto* const match = dynamic_cast<T*>(child.get())) found.push_back(match);
            for (T* const below : allIn<T>(child.get())) found.push_back(below);
        }
        return found;
    }
    // The slot is set before the window is shown. Commands sent up to then are dropped, so the
    // test sees only what its own clicks send.
    CollectionsSlotWindow* openSlot() {
        CollectionsSlotWindow::instance()->initWithSlot(0);
        stage.open(CollectionsSlotWindow::instance());
        takeSentCommands();
        return CollectionsSlotWindow::instance();
    }
    CollectionsFriendHelpWindow* openGift() {
        CollectionsFriendHelpWindow::instance()->initWithFriendHelpInfo(kFriend, 0, 10);
        stage.open(CollectionsFriendHelpWindow::instance());
        return CollectionsFriendHelpWindow::instance();
    }
};

}

// Collection 15 is the sixth of thirty, row 5 counted from 0. The first twenty cards are made
// outwards from rows 4 and 5, and after row 0 only downwards to 19. The other ten follow once the
// window is open, which spares the player the wait for thirty.
TEST_F(CollectionWindows, TheListBeginsAtTheCompleteCollectionAndGrowsFromThere) {
    user.addCollectionItems(15, 1);
    CollectionsWindow* const window = CollectionsWindow::instance();
    std::vector<int> rows;
    for (const CollectionNode* const card : allIn<CollectionNode>(window))
        rows.push_back(static_cast<int>(-card->getPosition().y / CollectionNode::cardHeight()));
    EXPECT_THAT(rows, ElementsAre(4, 5, 3, 6, 2, 7, 1, 8, 0, 9, 10, 11, 12, 13, 14, 15, 16, 17, 18, 19));
    // Of the 30 rows, 25 lie from row 5 to the end.
    EXPECT_EQ(allIn<ScrollView2>(window).at(0)->getContentOffset().y, -25 * CollectionNode::cardHeight());
    stage.open(window);
    EXPECT_EQ(allIn<CollectionNode>(window).size(), 30u);
}

TEST_F(CollectionWindows, ARewardWaitsForRoomInItsStorageAndOutlastsANewLogin) {
    user.addResource(kMilk, 1, true); // in a barn without room
    user.addCollectionItems(10, 2);
    stage.open(CollectionsWindow::instance());
    // The tables are replaced while the window is open, so its cards must not depend on the
    // collections they were built from.
    loadCollections(0);
    stage.run(1);

    CollectionNode* const card = allIn<CollectionNode>(CollectionsWindow::instance()).at(0);
    card->onGetReward(nullptr);
    // The first reward fills the silo to 2 of 3. The second would make 4, so it sends nothing and
    // the other item stays with the player. The milk in the full barn does not matter, as wheat
    // goes to the silo.
    card->onGetReward(nullptr);
    EXPECT_THAT(takeSentCommands(), ElementsAre("realizeCollection collectionId=10"));
    EXPECT_EQ(user.getResourceCount(kWheat), 2);
    EXPECT_EQ(heldCountOf(10), 1);
}

// The wish was made at 1000. Taking the gift does not free its slot; the button stays enabled
// until 1090, when the 90 seconds are over.
TEST_F(CollectionWindows, ASlotIsFreeOnceItHasCooledDown) {
    receiveGift();
    stage.open(CollectionsWindow::instance());
    user.takeGiftedCollectionItem(0, false);
    const AButton* const slot = allIn<AButton>(CollectionsWindow::instance()->buttonsController.get()).at(2);
    EXPECT_TRUE(slot->getIsEnabled());
    user.setServerTime(1090);
    stage.run(1.1f);
    EXPECT_FALSE(slot->getIsEnabled());
}

TEST_F(CollectionWindows, ClearingASlotIsPaidOnlyWhenTheServerAgrees) {
    // The item is in no table, yet the wish must still open in its window and be cleared.
    user.requestCollectionItem(0, kUnknownItem);
    CollectionsSlotWindow* const window = openSlot();
    window->onBtnClick(nullptr);
    EXPECT_THAT(takeSentCommands(), ElementsAre("cancelCollectionItemWish slotId=0 toPay=1"));
    // Status 0 is a refusal: the wait ends, the window stays and nothing is charged. The answer
    // without a status below counts as agreement and takes 6 of the 10 brilliants.
    answer("cancelCollectionItemWish", {{"status", 0}});
    EXPECT_FALSE(LoadingCircle::existing());
    ASSERT_TRUE(CollectionsSlotWindow::existing());
    EXPECT_EQ(user.getMoneyBrilliant(), 10);

    window->onBtnClick(nullptr);
    answer("cancelCollectionItemWish", {});
    EXPECT_FALSE(CollectionsSlotWindow::existing());
    EXPECT_EQ(user.getMoneyBrilliant(), 4);
    stage.run(1);

    user.requestCollectionItem(0, 10);
    // Only 4 brilliants are left for a price of 6, so the player is asked to go to the bank before
    // any command is sent.
    openSlot()->onBtnClick(nullptr);
    EXPECT_TRUE(ConfirmGoToBank::existing());
    EXPECT_THAT(takeSentCommands(), IsEmpty());
}

// Both the loading circle and the window are gone when the answer arrives. The charge must not
// hang on either, or the slot would be cleared for nothing: 10 - 6 leaves 4.
TEST_F(CollectionWindows, ClearingASlotIsPaidAlsoWhenThePlayerHasNotWaitedForTheAnswer) {
    user.requestCollectionItem(0, 10);
    openSlot()->onBtnClick(nullptr);
    LoadingCircle::hide();
    stage.run(1);
    CollectionsSlotWindow::existing()->onBackKey();
    stage.run(1);
    ASSERT_FALSE(CollectionsSlotWindow::existing());
    answer("cancelCollectionItemWish", {});
    EXPECT_EQ(user.getMoneyBrilliant(), 4);
}

TEST_F(CollectionWindows, ARequestThatRunsOutIsClearedForNothingButNotItsGift) {
    user.requestCollectionItem(0, 10);
    CollectionsSlotWindow* window = openSlot();
    // 1000 + 90 is the end of the wish, and from that second on clearing is free, hence toPay=0.
    user.setServerTime(1090);
    stage.run(1);
    window->onBtnClick(nullptr);
    EXPECT_THAT(takeSentCommands(), ElementsAre("cancelCollectionItemWish slotId=0 toPay=0"));
    stage.run(1);

    user.requestCollectionItem(0, 10);
    window = openSlot();
    // The gift comes while the window still shows the plain wish. This second wish runs from 1090
    // to 1180, and a click after its end must not throw the gift away with it.
    user.processNewCollectionItemGift(fromFriend({{"itemId", 10}}));
    user.setServerTime(1180);
    stage.run(1);
    window->onBtnClick(nullptr);
    EXPECT_TRUE(user.hasGiftedCollectionsItems());
}

// A tap outside sends nothing and keeps the gift, so the same slot can be opened again. The back
// key takes it without thanks, and the button takes it with thanks.
TEST_F(CollectionWindows, AGiftIsLeftByATapOutsideAndTakenByClosing) {
    receiveGift();
    openGift()->clickOutsideWindow();
    stage.run(1);
    EXPECT_THAT(takeSentCommands(), IsEmpty());
    openGift()->onBackKey();
    stage.run(1);
    EXPECT_THAT(takeSentCommands(), ElementsAre("takeGiftedCollectionItem slotId=0 toThank=0"));
    receiveGift();
    openGift()->onThankClick(nullptr);
    EXPECT_THAT(takeSentCommands(), ElementsAre("takeGiftedCollectionItem slotId=0 toThank=1"));
}

// The second thank arrives while the window shows the first and waits behind it. Two wheat fit
// into the silo of three; three more would make 5, so the second click sends nothing. With the
// capacity at 5 they fit exactly, and the window closes after the last thank.
TEST_F(CollectionWindows, ThanksWithoutRoomStay) {
    user.processNewCollectionThank(fromFriend({{"item", wheat(2)}}));
    stage.open(CollectionsThanksWindow::instance());
    user.processNewCollectionThank(fromFriend({{"item", wheat(3)}}));
    CollectionsThanksWindow::instance()->onTakeBtnClick(nullptr);
    ASSERT_TRUE(CollectionsThanksWindow::existing());
    CollectionsThanksWindow::instance()->onTakeBtnClick(nullptr);
    EXPECT_THAT(takeSentCommands(), ElementsAre("takeThanksForCollectionItem"));
    EXPECT_EQ(user.getResourceCount(kWheat), 2);

    user.setSiloCapacity(5);
    CollectionsThanksWindow::instance()->onTakeBtnClick(nullptr);
    EXPECT_FALSE(CollectionsThanksWindow::existing());
    EXPECT_EQ(user.getResourceCount(kWheat), 5);
}

TEST_F(CollectionWindows, EveryAnswerToAGiftEndsTheWait) {
    user.updatePersonalData(Record{{"uid", kFriend}}, PersonalTypeFollower);
    user.setUid(kFriend);
    user.setIsUserFarm(false);
    // The unknown item gets no button, so two buttons stand for three wishes. The key is the slot:
    // item 11 goes out with slotId=1.
    user.setFriendRequestedCollectionItemsFromAmf(Record{{"0", Record{{"itemId", kUnknownItem}}},
                                                         {"1", Record{{"itemId", 11}}},
                                                         {"2", Record{{"itemId", 12}}}});
    auto* const window = CollectionsFriendNeedHelpWindow::instance();
    stage.open(window);
    // Searched anew for each use, because an answer can remove buttons.
    const auto buttons = [window] { return allIn<ButtonText>(window); };
    ASSERT_EQ(buttons().size(), 2u);

    window->onGiftClick(buttons()[0]);
    // The first gift is still unanswered, so this click sends nothing.
    window->onGiftClick(buttons()[1]);
    EXPECT_THAT(takeSentCommands(), ElementsAre("sendCollectionItems itemId=11 slotId=1 userId=8"));
    answer("sendCollectionItems", {});
    EXPECT_FALSE(LoadingCircle::existing());

    window->onGiftClick(buttons()[0]);
    // With no status, as above, the wish stays and can be tried again. Status 0 removes its
    // button, and status 1 completes the gift. The player holds no item 12 and pays its price of
    // 4, which leaves 6.
    answer("sendCollectionItems", {{"status", 0}});
    ASSERT_EQ(buttons().size(), 1u);
    window->onGiftClick(buttons()[0]);
    answer("sendCollectionItems", {{"status", 1}});
    EXPECT_FALSE(CollectionsFriendNeedHelpWindow::existing());
    EXPECT_EQ(user.getMoneyBrilliant(), 6);
}

// The answer names no item, so it is taken for whichever gift is pending. The new login has to
// drop the gift of 11; otherwise the answer meant for 12 would take 11 from the player.
TEST_F(CollectionWindows, AGiftWhoseAnswerWasLostWithTheLinkIsNotTakenForTheNext) {
    user.addCollectionItems(11, 1);
    user.addCollectionItems(12, 1);
    user.sendCollectionItem(kFriend, 0, 11);
    ServerConnection::instance()->authOutput(Record{});
    user.sendCollectionItem(kFriend, 1, 12);
    answer("sendCollectionItems", {{"status", 1}});
    EXPECT_EQ(heldCountOf(11), 1);
    EXPECT_EQ(heldCountOf(12), 0);
}

TEST_F(CollectionWindows, WithoutFriendsThePlayerIsOfferedToFindSome) {
    logins = {1};
    CollectionItemWindow::instance()->initWithCollectionItem(
        *CollectionsController::instance()->getCollectionItem(10));
    stage.open(CollectionItemWindow::instance());
    CollectionItemWindow::instance()->onRequestItemButton(nullptr);
    EXPECT_THAT(takeSentCommands(), IsEmpty());
    ASSERT_TRUE(InviteFriendsFromCollectionsWindow::existing());
    EXPECT_EQ(allIn<ButtonText>(InviteFriendsFromCollectionsWindow::existing()).size(), 2u);
}

TEST_F(CollectionWindows, TheBoardShowsItsSignWhileSomethingWaits) {
    // The board is not put on a map, so this reference is what keeps it alive.
    const engine::Ref board(engine::autoreleased(CollectionsBoardMapObject::instance()));
    receiveGift();
    EXPECT_TRUE(board->isNotifying());
    // A collection here needs one item, so the gift just taken completes it. The sign goes only
    // when the collection has been traded in.
    user.takeGiftedCollectionItem(0, false);
    EXPECT_TRUE(board->isNotifying()) << "the collection is complete";
    user.realizeCollection(*CollectionsController::instance()->getCollectionById(10));
    EXPECT_FALSE(board->isNotifying());

    user.processNewCollectionThank(fromFriend({{"item", wheat(2)}}));
    EXPECT_TRUE(board->isNotifying());
    // On a friend's farm the player's own thanks no longer count; the sign then depends on that
    // friend's wishes.
    user.setIsUserFarm(false);
    user.setFriendRequestedCollectionItemsFromAmf(Record{});
    EXPECT_FALSE(board->isNotifying());
    user.setFriendRequestedCollectionItemsFromAmf(Record{{"0", Record{{"itemId", 11}}}});
    EXPECT_TRUE(board->isNotifying());
}
