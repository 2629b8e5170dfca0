/*
 * Checks the wishes a player sends to friends and those that friends send to him. Outgoing wishes
 * sit in numbered slots and are added by addNewWish() or taken from server records, while incoming
 * ones arrive from the server and end by an answer or by their timeout. Changes are announced
 * through the listener, and time moves only when a test sets it. A cooldown per friend is kept
 * apart from the wish that started it.
 */
#include "tests/support/Player.h"
#include "tests/support/StateListener.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

class WishesTest : public testing::Test {
protected:
    WishesTest() {
        // Three slots, a life of 100 seconds and 300 seconds before the same friend can be asked
        // again; the tests start at 1000, so the limits are 1100 and 1300.
        setTable(&DataHolder::wishesSettings,
                 Record{{"storageCapacity", 3}, {"wishesLifetime", 100}, {"wishesPerUserCooldown", 300}});
        setPlayer(5);
        user.updatePersonalData(Record{{"uid", 8}, {"name", "Oakfield"}}, PersonalTypeFriend);
        user.setServerTime(1000);
    }

    UserController& user = *UserController::instance();
    StateListener listener;
};

TEST_F(WishesTest, AWishWaitsAndRunsOut) {
    user.addNewWish(5, 3, 40, 8, 1);
    EXPECT_THAT(listener.take(), ElementsAre("wishes", "wish added"));
    const WishReqData wish = user.getWishData().getOutgoingWish(1);
    // The call passed just the uid 8; the name comes from the personal data stored by the fixture.
    EXPECT_EQ(wish.person.getName(), "Oakfield");
    EXPECT_EQ(wish.price, Money(40, Money::Gold));
    EXPECT_EQ(user.getOutogingWishStatus(1), 1);

    user.setServerTime(1100);
    // The status turns at 1100 itself, while the timeout check sends its news one second later.
    EXPECT_EQ(user.getOutogingWishStatus(1), 4);
    user.checkOutgoingWisesTimoutEnds();
    EXPECT_THAT(listener.take(), IsEmpty());
    user.setServerTime(1101);
    user.checkOutgoingWisesTimoutEnds();
    user.checkOutgoingWisesTimoutEnds();
    EXPECT_THAT(listener.take(), ElementsAre("wishes")) << "that is news only once";
    // The first call marks the change and sends the event, the second finds it marked already. The
    // timeout check after that stays silent too.
    EXPECT_TRUE(user.markWishesChangeSeen(true, 1));
    EXPECT_FALSE(user.markWishesChangeSeen(true, 1));
    user.checkOutgoingWisesTimoutEnds();
    EXPECT_THAT(listener.take(), ElementsAre("wish viewed"));

    user.removeOutgoingWish(1);
    EXPECT_EQ(user.getOutogingWishStatus(1), 0);
}

TEST_F(WishesTest, SlotsAreLimited) {
    user.addNewWish(5, 3, 40, 8, 1);
    user.addNewWish(5, 3, 40, 9, 3);
    // Slots 1 and 3 are taken, so 2 is the free one.
    EXPECT_EQ(user.getFreeWishDogSlot(), 2);
    EXPECT_EQ(user.getNumFreeWishDogSlots(), 1);
    user.addNewWish(6, 3, 40, 10, 2);
    user.addNewWish(7, 3, 40, 10, 2);
    // The second wish for slot 2 was ignored, since an occupied slot is not overwritten.
    EXPECT_EQ(user.getWishData().getOutgoingWish(2).resourceId, 6);
    EXPECT_EQ(user.getFreeWishDogSlot(), 0);
    EXPECT_EQ(user.getNumFreeWishDogSlots(), 0);
    // The pointer is cleared as the table is deleted, so nothing can reach freed memory. Without
    // settings the capacity is unknown, and even the slot emptied next is not offered.
    delete std::exchange(DataHolder::instance()->wishesSettings, nullptr);
    user.removeOutgoingWish(1);
    EXPECT_EQ(user.getFreeWishDogSlot(), 0);
    EXPECT_EQ(user.getNumFreeWishDogSlots(), 0);
}

TEST_F(WishesTest, AFriendIsNotAskedTwiceInARow) {
    // Returns the time at which the cooldown of the visited friend ends, or 0, and hands out the
    // open wish to him if the caller wants it.
    const auto coolDown = [this](WishReqData* wish = nullptr) {
        int end = 0;
        WishReqData found;
        user.getOutWishStatusForCurrentNeighbour(end, wish ? *wish : found);
        return end;
    };
    user.addNewWish(5, 3, 40, 8, 1);
    user.setServerTime(1100);
    user.removeOutgoingWish(1);
    user.addNewWish(6, 3, 40, 8, 2);
    EXPECT_EQ(coolDown(), 0) << "on his own farm";
    user.setIsUserFarm(false);
    user.setUid(8);
    WishReqData wish;
    // The cooldown dates from the first wish, 1000 + 300. Neither removing that wish nor sending
    // another at 1100 moves it, but the wish handed out is the new one.
    EXPECT_EQ(coolDown(&wish), 1300);
    EXPECT_EQ(wish.resourceId, 6);
    user.setServerTime(1300);
    // At the end time itself the friend can be asked again.
    EXPECT_EQ(coolDown(), 0);
}

TEST_F(WishesTest, TheServersWordCounts) {
    user.addNewWish(5, 3, 40, 9, 3);
    const NQ::NQAmfCpp wish = Record{{"person", Record{{"uid", 8}}},
                                     {"timeout", 1050},
                                     {"price", 40},
                                     {"resourceId", 5},
                                     {"updateTime", 900}};
    NQ::NQAmfCpp answered = wish;
    answered["updateTime"] = 901;
    answered["approved"] = false;
    answered["refused"] = true;
    user.getWishData().updateFromData(Record{{"lastAccessTime", 900},
                                             {"outgoing", Record{{"1", wish}, {"2", answered}, {"x", wish}}},
                                             {"ingoing", Record{{"70", wish}, {"71", answered}}},
                                             {"userCooldowns", Record{{"8", 1200}, {"9", 1500}}}});
    const WishData& wishes = user.getWishData();
    // The server's list replaces the local one: slot 3 is gone, and the key that is no number is
    // skipped.
    EXPECT_EQ(wishes.outgoing.size(), 2u);
    // A change counts as seen if it is no later than lastAccessTime: 900 is, 901 is not.
    EXPECT_TRUE(wishes.getOutgoingWish(1).seen);
    EXPECT_FALSE(wishes.getOutgoingWish(2).seen);
    // This record says approved is false and refused is true, and the status is 2 all the same.
    EXPECT_EQ(user.getOutogingWishStatus(2), 2) << "it is there, whatever it says";
    EXPECT_EQ(wishes.getCooldownForUser(8), 1200);
    // The local wish set 1300 for friend 9, and the server's 1500 does not replace it. Friend 8
    // had no entry, so his is taken over.
    EXPECT_EQ(wishes.getCooldownForUser(9), 1300) << "the present one stays";

    listener.take();
    user.updateIngoingWishes(Record{{"data", Record{{"70", Record{{"resourceId", 0}}}}}});
    EXPECT_EQ(wishes.incoming.size(), 1u);
    user.updateOutgoingWishes(Record{{"data", Record{{"1", answered}}}});
    EXPECT_EQ(user.getOutogingWishStatus(1), 2);
    EXPECT_THAT(listener.take(), ElementsAre("wishes", "wishes"));
}

TEST_F(WishesTest, FriendsWishesEndByAnswerOrTime) {
    const auto wish = [](int timeout) { return Record{{"timeout", timeout}, {"resourceId", 5}}; };
    user.updateIngoingWishes(
        Record{{"data", Record{{"1", wish(1050)}, {"2", wish(1051)}, {"3", wish(1051)}, {"4", wish(1051)}}}});
    listener.take();
    user.checkIngoingWishesCD();
    EXPECT_THAT(listener.take(), IsEmpty());
    // An incoming wish ends at its timeout: 1050 is over, while the three with 1051 remain.
    user.setServerTime(1050);
    user.checkIngoingWishesCD();
    EXPECT_THAT(listener.take(), ElementsAre("wishes"));
    user.answerIncominWishs(true, {2});
    user.answerIncominWishs(false, {3, 99});
    EXPECT_THAT(listener.take(), ElementsAre("wishes", "wish accepted", "wishes", "wish declined"));
    // Wish 1 ran out, 2 and 3 were answered, and the unknown id 99 was passed over, which leaves
    // wish 4.
    EXPECT_EQ(user.getWishData().incoming.size(), 1u);
}
