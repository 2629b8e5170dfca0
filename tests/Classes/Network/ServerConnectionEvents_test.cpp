/*
 * Feeds decoded messages straight into ServerConnection::parseTovanCommand, without a network, and
 * checks what the events and replies in them do to the player's state. The fixture prepares a
 * level table and a player; receive passes on a whole message, and happen wraps a single event in
 * the "ev" list that the server would send. Results are read back from UserController and other
 * shared instances, or from the listener, which notes changes as short texts in the order they
 * were announced.
 */
#include "Classes/DailyBonus/DailyBonusHelper.h"
#include "Classes/League/LeagueUtils.h"
#include "Classes/League/RatingEggHandler.h"
#include "Classes/Minigames/Fortune/FortuneData.h"
#include "Classes/Network/ServerConnection.h"
#include "NQ/NQSettings.h"
#include "NQ/Text.h"
#include "tests/support/Player.h"
#include "tests/support/StateListener.h"
#include "tests/support/TestFolders.h"
#include "tests/support/WindowStage.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::Pair;

// Takes the members by value, so the code goes into a copy and the caller's record stays as it
// was; an "ec" already among them would be overwritten.
static Record event(const char* code, Record members = {}) {
    members["ec"] = code;
    return members;
}

static Record gold(int change) { return event("moneyChange", {{"type", 1}, {"val", change}}); }

class ServerEventsTest : public testing::Test {
protected:
    ServerEventsTest() {
        // The 12 points of experience lie between the thresholds 10 and 30, which fits level 2 and
        // leaves room for the 5 more that a later test adds without reaching a new level.
        setLevels({0, 10, 30});
        setPlayer(2, 12);
    }

    void receive(const Record& message) { server.parseTovanCommand(std::make_shared<NQ::NQAmfCpp>(message)); }
    void happen(const char* code, const Record& members = {}) {
        receive({{"ev", List{event(code, members)}}});
    }

    TestFolders folders;
    ServerConnection& server = *ServerConnection::instance();
    UserController& user = *UserController::instance();
    StateListener listener;
};

TEST_F(ServerEventsTest, ComeInOrderAndOnlyTheNamedOnesOfAMixedList) {
    // The text, the unknown event and the empty record are passed over without ending the list, so
    // the gold goes from 1 to 11.
    receive({{"ev", List{gold(1), "junk", event("unheardOf"), Record{}, gold(10)}}});
    // A record with named and unnamed entries: the named ones are taken in the order of their
    // keys, a before b, giving 111 and then 1111. The unnamed 5 counts for nothing.
    NQ::NQAmfCpp mixed = Record{{"b", gold(1000)}, {"a", gold(100)}};
    mixed.add(gold(5));
    receive({{"ev", mixed}});
    // Neither a number in place of the list nor a null message may change anything or fail.
    receive({{"ev", 5}});
    server.parseTovanCommand(nullptr);
    EXPECT_THAT(listener.take(), ElementsAre("money 1 0", "money 11 0", "money 111 0", "money 1111 0"));
}

TEST_F(ServerEventsTest, ComeBeforeTheTimeAndThatBeforeTheReply) {
    const Record record = event("userInfo", {{"serverTime", 100}});
    // The steps overwrite the same clock, so the value that remains tells which came last. Here
    // the event sets 100 and "tm" then 200; in the next message "tm" sets 300 before the reply's
    // record sets 100.
    receive({{"ev", List{record}}, {"tm", 200}});
    EXPECT_EQ(user.getServerTime(), 200);
    receive({{"tm", 300}, {"sq", "getMyInfo"}, {"user", record}});
    EXPECT_EQ(user.getServerTime(), 100);
}

TEST_F(ServerEventsTest, ThatWereHeldUpDoNotSetTheClockBack) {
    const struct {
        int told, expected;
    } cases[]{{1000, 1120}, {1117, 1120}, {1118, 1118}, {1125, 1125}, {900, 900}};
    for (const auto& [told, expected] : cases) {
        // Starting from 0 lets 1000 be accepted anew in each round, whatever clock the round
        // before has left.
        user.setServerTime(0);
        receive({{"tm", 1000}});
        user.setServerTime(1120);
        receive({{"tm", told}});
        EXPECT_EQ(user.getServerTime(), expected) << told;
    }
}

TEST_F(ServerEventsTest, MayLackTheirMembersOrHaveThemOfAnyKind) {
    writeWindowAtlas({}); // a league's result opens a window
    std::vector<std::string> codes, tags, keys;
    explode("userInfo newOrder newGuest courierJobDone statisticUpdate newTrain trainBoxFriendDone "
            "marketItemSold resourceDrop friendHelpedMeWithTree chestDrop newRain dailyBonus ratingChange "
            "ratingWeekScore artikulDrop updateObject newFortune removeFortune newFortuneRewards bankReward "
            "updateIngoingWishes updateOutgoingWishes collectionItemDrop newCollectionItemGift "
            "newCollectionThank userFollow userUnfollow fabricProductionStopped videoBonus",
            " ", &codes);
    explode(
        "getUserInfo getMyInfo buyMarketItem completeTrainFriendBoxOrder helpFriendWithTree minigameStart "
        "tryFortuneGame cancelCollectionItemWish sendCollectionItems inviteFriendToFabric",
        " ", &tags);
    explode(
        "achievements actions bonusData chest collectionItemRequests collectionItems collectionItemThanks "
        "courier dailyBonus data drop environment expansions fortune friends guest guests helper item "
        "market money object order orders rating resources rewards sender session skills statistics "
        "train user wishes",
        " ", &keys);
    user.updateMoney(50, 30);
    // The undefined entry is never stored, so that round sends the messages without members. The
    // others put a text, a number, a list and a record of the wrong shape under every key.
    for (const NQ::NQAmfCpp& junk : List{{}, "junk", 7, List{1, "two"}, Record{{"1", "one"}}}) {
        Record members;
        for (const std::string& key : keys) {
            if (!junk.isUndef()) members[key] = junk;
        }
        for (const std::string& code : codes) happen(code.c_str(), members);
        for (const std::string& tag : tags) {
            // The same record serves as a reply, with the junk beside "sq" at the top level
            // instead of inside an event. The tag is overwritten on each pass.
            members["sq"] = tag;
            receive(members);
        }
    }
    // Junk must not be read as an amount: the 50 gold set above and the 12 points from the fixture
    // are still there.
    EXPECT_EQ(user.getMoneyGold(), 50);
    EXPECT_EQ(user.getExp(), 12);
}

TEST_F(ServerEventsTest, ChangeMoneyAndExperience) {
    user.updateMoney(50, 30);
    happen("moneyChange", {{"type", 2}, {"val", -10}});
    // A type other than 1 or 2 leaves both amounts alone, yet the listener is told of the money
    // once more, hence the repeated "money 50 20".
    happen("moneyChange", {{"type", 3}, {"val", 7}});
    happen("expChange", {{"val", 5}});
    EXPECT_THAT(listener.take(), ElementsAre("money 50 30", "money 50 20", "money 50 20", "exp 17"));
}

TEST_F(ServerEventsTest, BringWhatIsNewOnTheFarm) {
    happen("newOrder", {{"slotId", 3}, {"order", Record{{"customer", 4}}}});
    happen("newGuest", {{"slotId", 2}, {"guest", Record{{"guestId", 14}}}});
    happen("newTrain", {{"leaving", 900}});
    happen("resourceDrop", {{"resourceId", 2}, {"count", 4}});
    happen("chestDrop", {{"aliveTill", 800}});
    happen("artikulDrop", {{"artikulId", 20}, {"count", 2}});
    // An empty bonusData is enough for an offer, as its presence decides and not its content.
    happen("dailyBonus", {{"bonusData", Record{}}});
    EXPECT_EQ(user.getOrder(3).customer, 4);
    EXPECT_EQ(user.getGuestsData().at(2).guestId, 14);
    EXPECT_EQ(user.getTrainData().leaving, 900);
    EXPECT_THAT(user.getDropResourceInfo(), ElementsAre(Pair(2, 4)));
    EXPECT_EQ(user.getChestData().aliveTill, 800);
    EXPECT_EQ(user.getStoredObjectCount(20), 2);
    EXPECT_TRUE(DailyBonusHelper::instance()->hasOffer());
}

TEST_F(ServerEventsTest, ALevelUpWaitsDuringAVisit) {
    user.setIsUserFarm(false);
    // With another farm on show the level up is kept in the player's data, where it can be found
    // later.
    happen("levelUp", {{"newLevel", 3}});
    EXPECT_EQ(user.getLevelupData().at("newLevel").intValue(), 3);
}

TEST_F(ServerEventsTest, ARainWaitsForTheEndOfTheLast) {
    happen("newRain", {{"start", 100}, {"till", 200}});
    // This rain starts at the very second the known one ends and is still ignored; only the start
    // at 201 lies beyond 200 and replaces it.
    happen("newRain", {{"start", 200}, {"till", 300}});
    EXPECT_EQ(user.getRainData().till, 200);
    happen("newRain", {{"start", 201}, {"till", 400}});
    EXPECT_EQ(user.getRainData().till, 400);
}

TEST_F(ServerEventsTest, ConcernThePlayersOwnTrainAndMarketDuringAVisit) {
    user.setTrainData(Record{{"boxes", Record{{"1", Record{}}, {"4", Record{}}}}});
    user.getSelfMarket().updateFromData(Record{{"slots", Record{{"2", Record{{"resourceId", 5}}}}}});
    user.setIsUserFarm(false);
    // There is no box 9, so its event must pass without an effect on the boxes that exist. The
    // helper's uid comes as text and is read as the number 21.
    for (const int box : {4, 9})
        happen("trainBoxFriendDone", {{"boxId", box}, {"helper", Record{{"uid", "21"}}}});
    happen("marketItemSold", {{"slotId", 2}, {"buyer", Record{{"uid", 21}}}});

    // During a visit the player's own train has to be asked for explicitly, since getTrainData can
    // then give the friend's.
    TrainData& train = user.getSelfTrainData();
    EXPECT_EQ(train.getBoxById(4).helpedUid, 21);
    EXPECT_TRUE(train.getBoxById(4).done);
    EXPECT_FALSE(train.getBoxById(1).done || train.getBoxById(9).done);
    const MarketItemData& item = *user.getSelfMarket().getItemInSlot(2);
    EXPECT_TRUE(item.sold);
    // The event names no resource, so finding 5 here shows that it was merged into the item
    // instead of replacing it.
    EXPECT_EQ(item.resourceId, 5);
    EXPECT_EQ(item.buyer.getUid(), 21);
}

TEST_F(ServerEventsTest, KeepTheTwoRatingsApart) {
    writeWindowAtlas({}); // a league's result opens a window
    happen("ratingChange", {{"value", 5}, {"lastUpdate", Record{{"place", 3}}}});
    // Without a "lastUpdate" this changes just the value; the place 3 from the event before must
    // remain.
    happen("ratingChange", {{"value", 6}});
    happen("ratingEggChange", {{"value", 7}});
    EXPECT_EQ(user.getLeagueData(RatingType::Eggs).value, 7);
    // The week's score of the egg league goes to the settings and must not mark a result as
    // pending in the other league.
    happen("ratingEggWeekScore", {{"rating", 9}});
    EXPECT_EQ(user.getLeagueData(RatingType::Week).value, 6);
    EXPECT_EQ(user.getLeagueData(RatingType::Week).place, 3);
    EXPECT_FALSE(LeagueUtils::instance()->getVariables(RatingType::Week).resultPending);
    EXPECT_EQ(NQ::NQSettings::instance()->objectForKey("LastEggLeagueRewardKey_7").at("rating").intValue(),
              9);

    // Eggs are kept by object and production key: of object 5 only key 2 carries some, so asking
    // for key 1 gives 0.
    const Record production{{"1", Record{}}, {"2", Record{{"harvestRatingEggs", 4}}}, {"3", Record{}}};
    happen("updateObject", {{"object", Record{{"id", 5}, {"production", production}}}});
    EXPECT_EQ(RatingEggHandler::instance()->takeEggs(5, 1), 0);
    EXPECT_EQ(RatingEggHandler::instance()->takeEggs(5, 2), 4);
}

TEST_F(ServerEventsTest, AThimbleGameLastsUntilItIsRemovedAndThenPays) {
    const Record prize{{"bonus", Record{{"choice", "changeMoney"}, {"money", 8}, {"moneyType", 1}}}};
    // The second event arrives while a session is running and is ignored, so the star count stays
    // at 1 and not 2.
    for (const int stars : {1, 2}) {
        happen("newFortune",
               {{"session", Record{{"superGameStar", stars}}}, {"rewards", Record{{"0", prize}}}});
    }
    EXPECT_EQ(FortuneData::instance()->getStarsCount(), 1);
    receive({{"sq", "tryFortuneGame"}, {"data", Record{{"reward", prize}}}});
    happen("removeFortune");
    EXPECT_FALSE(FortuneData::instance()->haveSession());
    // The prize of 8 was named in both events and in the reply, but is paid a single time.
    EXPECT_EQ(user.getMoneyGold(), 8);
}

TEST(ServerConnection, SortsRewardsAndCountsTheFirstOfEachKind) {
    const auto reward = [](const char* name, const Record& data) {
        return Record{{"name", name}, {"data", data}};
    };
    // Money is gathered by type and resources by id. The second reward for resource 5 is dropped
    // instead of added, so its count stays 2 and not 11, and experience goes into neither map.
    const Record rewards{{"0", reward("changeResource", {{"resourceId", 5}, {"count", 2}})},
                         {"1", reward("changeResource", {{"resourceId", 5}, {"count", 9}})},
                         {"2", reward("changeMoney", {{"moneyType", 2}, {"money", 3}})},
                         {"3", reward("changeExp", {{"value", 1}})}};
    std::map<int, int> money;
    std::map<int, int> resources;
    ServerConnection::fillBonusItemsFromAmf(rewards, money, resources);
    EXPECT_THAT(money, ElementsAre(Pair(2, 3)));
    EXPECT_THAT(resources, ElementsAre(Pair(5, 2)));
}

TEST_F(ServerEventsTest, AReloadForgetsARewardAndAnErrandThatTheServerDoesNotHave) {
    const Record wheat{{"resourceId", 1}, {"count", 2}};
    happen("userInfo", {{"orderDone", Record{{"customer", 1}}},
                        {"courier", Record{{"order", wheat}, {"bought", wheat}}}});
    ASSERT_TRUE(user.haveDoneOrder() && user.getCourier().bought);
    // A record that has "orders" but no "orderDone" says that no reward is waiting, and a courier
    // without "order" and "bought" has no errand. A record without these parts at all would leave
    // the state as it is.
    happen("userInfo", {{"orders", Record{}}, {"courier", Record{{"employTimeout", 5}}}});
    EXPECT_FALSE(user.haveDoneOrder());
    EXPECT_FALSE(user.getCourier().order || user.getCourier().bought);
}
