/*
 * Checks how a full player record from the server becomes the state of the game, and what later
 * records, visits to friends, replies and events may change in it. playerRecord builds one record
 * that touches nearly every part of the state, and expectWholeRecord reads those parts back, so a
 * test can disturb the state and then ask whether it is still, or again, complete. The fixture
 * first sets up the tables that give the ids in the record a meaning. Messages go in through
 * userInfo and getUserInfo directly, through parseTovanMessage as events, or through receive as
 * whole replies; the listener shows what was announced and in which order.
 */
#include "Classes/AchievementController/AchievementController.h"
#include "Classes/Collections/CollectionsController.h"
#include "Classes/DailyBonus/DailyBonusHelper.h"
#include "Classes/GameData/GameBonus.h"
#include "Classes/GameData/MapObjectData.h"
#include "Classes/League/RatingEggHandler.h"
#include "Classes/Network/ServerConnection.h"
#include "Classes/UserController/UserController.h"
#include "NQ/NQSettings.h"
#include "tests/support/GameTables.h"
#include "tests/support/SharedFeats.h"
#include "tests/support/StateListener.h"
#include "tests/support/TestFolders.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;
using testing::Pair;
using testing::UnorderedElementsAre;

// The values here and the checks in expectWholeRecord belong together, so a change to one needs
// the same change in the other. The "ec" member lets the same record serve as an event, as the
// user of a reply or as a direct argument.
static Record playerRecord() {
    // Used both for the order waiting in slot 3 and for the one already done. It asks for 5 of
    // resource 1, of which the record brings 40, so it can be completed.
    const Record wheatOrder{{"customer", 4},
                            {"resources", Record{{"1", 5}}},
                            {"moneyToPass", 2},
                            {"moneyToPassType", 1},
                            {"resourcesReward", Record{{"2", 1}}}};
    // The uid is text here, while most getters below give it as the number 21. Type 2 marks
    // someone the player follows; 4 is someone who follows him, and 6 is both.
    const Record friendly{{"uid", "21"}, {"name", "Ann"}, {"level", 9}, {"type", 2}};
    const Record wish{{"person", friendly}, {"timeout", 900},     {"price", 7},
                      {"resourceId", 1},    {"resourceCount", 3}, {"updateTime", 400}};
    // Times are chosen around the serverTime of 500: the rain from 480 to 600 is falling, the
    // courier is hired for 60 more seconds until 560, and chest, train and wish all still have
    // time left.
    return {
        {"ec", "userInfo"},
        {"uid", 7},
        {"name", "Windmill"},
        {"level", 2},
        {"exp", 12},
        {"cheatMoney", Record{{"1", 70}, {"2", 6}}},
        {"achievementRating", 30},
        {"statistics", Record{{"ORDER_DONE", Record{{"value", Record{{"0", 60}}}}},
                              {"RESOURCE_COLLECTED", Record{{"value", Record{{"1", 4}, {"2", 5}}}}}}},
        {"chest", Record{{"aliveTill", 800}, {"drop", Record{{"money", 3}, {"moneyType", 2}}}}},
        {"achievements", Record{{"11", 1}}},
        {"friends", Record{{"0", friendly}}},
        {"market", Record{{"slotCurrentFriendsCnt", 5}}},
        {"wishes", Record{{"lastAccessTime", 450}, {"outgoing", Record{{"1", wish}}}}},
        {"skills", Record{{"marketSlots", 6}, {"achievementPoints", 8}}},
        {"collectionItems", Record{{"31", 2}}},
        {"collectionItemThanks",
         Record{{"0", Record{{"sender", friendly},
                             {"item", Record{{"bonus", Record{{"choice", "changeExp"}, {"value", 5}}}}}}}}},
        {"collectionItemRequests",
         Record{{"1", Record{{"itemId", 31}, {"timeout", 950}, {"sender", friendly}}}}},
        {"collectionItemDrop", Record{{"itemId", 32}, {"count", 1}}},
        {"money", Record{{"1", 300}, {"2", 15}}},
        {"serverTime", 500},
        {"courier", Record{{"employTimeout", 560}, {"relaxTimeout", 530}}},
        {"train", Record{{"arriving", 100}, {"leaving", 900}, {"boxes", Record{{"1", Record{{"done", 1}}}}}}},
        {"expansions", Record{{"101", 1}}},
        {"orderDone", wheatOrder},
        {"orders", Record{{"3", wheatOrder}}},
        {"tutorialStep", 77},
        {"environment",
         Record{{"rain", Record{{"start", 480}, {"till", 600}}}, {"rainEnabled", 1}, {"nightEnabled", 0}}},
        {"objects", Record{{"0", Record{{"id", 5}, {"artikulId", 20}}}}},
        {"resources", Record{{"1", 40}, {"2", 3}}},
        {"resourceDrop", Record{{"resourceId", 2}, {"count", 4}}},
        {"artikulStorage", Record{{"20", 2}}},
        {"artikulUnlocked", Record{{"20", 1}}},
        {"guests",
         Record{{"slots", Record{{"2", Record{{"guestId", 14}, {"order", Record{{"resourceId", 1}}}}}}}}},
        {"declinedGevents", Record{{"3", 1}}},
        {"registerTime", 50},
    };
}

class PlayerFromServerTest : public testing::Test {
protected:
    PlayerFromServerTest() {
        setLevels({0, 10, 30});
        setTable(&DataHolder::resources,
                 Record{{"1", Record{{"storageType", "silo"}}}, {"2", Record{{"storageType", "barn"}}}});
        // Object 5 of the record names artikul 20, and its typeChoice "bed" can come only from
        // this table.
        setTable(&DataHolder::artikuls, Record{{"20", Record{{"typeInfo", Record{{"choice", "bed"}}}}}});
        setTable(&DataHolder::achievementsCategories, Record{{"1", Record{{"id", 1}}}});
        // The 60 orders of the record pass the levels at 10 and 50 but not the one at 90, so the
        // achievement stands at level 2. The third level is left for the test about feats.
        setTable(&DataHolder::achievements,
                 Record{{"11", Record{{"id", 11},
                                      {"category", 1},
                                      {"condition", Record{{"choice", "ORDER_DONE"}}},
                                      {"levels", List{Record{{"value", 10}}, Record{{"value", 50}},
                                                      Record{{"value", 90}}}}}}});
        awards.initController();
        const NQ::NQAmfCpp none{};
        const NQ::NQAmfCpp settings = Record{{"maxWishes", 3}};
        CollectionsController::instance()->initWithAmf(&none, &none, &settings);
        user.initRequestsSlots();
    }

    // Called after a first record and again after repeated, partial or foreign ones, so it must
    // hold for the state as a whole and not just for what the last message brought.
    void expectWholeRecord() {
        EXPECT_TRUE(user.getIsUserFarm());
        EXPECT_EQ(user.getUid(), 7);
        EXPECT_EQ(user.getSelfPersData()->getName(), "Windmill");
        EXPECT_EQ(user.getLevel(), 2);
        EXPECT_EQ(user.getExp(), 12);
        EXPECT_EQ(user.getMoneyGold(), 300);
        EXPECT_EQ(user.getMoneyBrilliant(), 15);
        EXPECT_EQ(user.getCheatMoneyGold(), 70);
        EXPECT_EQ(user.getCheatMoneyBrilliant(), 6);
        EXPECT_EQ(user.getServerTime(), 500);
        EXPECT_EQ(user.getRegisterTime(), 50);
        EXPECT_EQ(user.getTutorialStep(), 77);

        // Adds up the values under both keys, 4 and 5, as the empty list narrows nothing down.
        EXPECT_EQ(StatisticsManager::instance()->getStatisticsSum("RESOURCE_COLLECTED", {}), 9);
        EXPECT_EQ(awards.getAchByID(11)->getLevel(), 2);
        // Two levels are reached but one is taken, as the record's "achievements" says, so the two
        // numbers must not be mixed up.
        EXPECT_EQ(awards.getAchByID(11)->getTaken(), 1);
        EXPECT_EQ(user.getAchievements().at("11").intValue(), 1);
        EXPECT_EQ(user.getAchievementRating(), 30);
        EXPECT_EQ(user.getAchievmentPoints(), 8);

        EXPECT_EQ(user.getResourceCount(1), 40);
        EXPECT_EQ(user.getResourceCount(2), 3);
        EXPECT_THAT(user.getDropResourceInfo(), ElementsAre(Pair(2, 4)));
        EXPECT_THAT(user.getStoredObjects(), ElementsAre(Pair(20, 2)));
        EXPECT_TRUE(user.isArtikulUnlocked(20));
        EXPECT_EQ(user.getMapObjectDataForObjectId(5)->typeChoice, "bed");
        EXPECT_TRUE(user.haveExpansion(101));

        EXPECT_EQ(user.checkOrderState(3), OrderCanBeCompleted);
        EXPECT_EQ(user.getLastDoneOrder().rewardResourceId, 2);
        EXPECT_EQ(user.getGuestBySlot(2)->guestId, 14);
        // The employTimeout of 560 less the server's time of 500; the clock must therefore be set
        // from the same record.
        EXPECT_EQ(user.getCourierHireTime(), 60);
        EXPECT_TRUE(user.checkIsFullTrain());
        EXPECT_EQ(user.getTrainData().leaving, 900);
        EXPECT_EQ(user.getMarketSlots(), 6);
        EXPECT_EQ(user.getMarket().slotCurrentFriendsCnt, 5);
        EXPECT_EQ(user.getChestData().money, Money(3, Money::Brilliants));
        // Being active depends on the time and being shown on the switches in "environment", where
        // rain is on and night is off.
        EXPECT_TRUE(user.isRainActive());
        EXPECT_TRUE(user.getIsRainShown());
        EXPECT_FALSE(user.getIsNightShown());
        EXPECT_THAT(user.getDeclinedGlobalEvents(), ElementsAre(3));

        EXPECT_TRUE(user.getFriendByUid("21")->isFollowed());
        EXPECT_THAT(user.getCollectionItems(), ElementsAre(Pair(31, 2)));
        EXPECT_EQ(user.getCollectionRequestSlot(1).sender, 21);
        // Stops here if the list is empty, since the next line reads its first entry.
        ASSERT_EQ(user.getCollectionsThanks().size(), 1);
        EXPECT_EQ(user.getCollectionsThanks()[0].bonus->getCount(), 5);
        EXPECT_EQ(user.getWishData().getOutWishForUser(21).resourceCount, 3);
    }

    void receive(const Record& message) { server.parseTovanCommand(std::make_shared<NQ::NQAmfCpp>(message)); }

    TestFolders folders;
    ServerConnection& server = *ServerConnection::instance();
    UserController& user = *UserController::instance();
    AchievementController& awards = *AchievementController::instance();
    StateListener listener;
};

TEST_F(PlayerFromServerTest, FillsTheWholeStateOnceAndForAll) {
    server.parseTovanMessage(playerRecord());
    expectWholeRecord();
    EXPECT_THAT(listener.take(), ElementsAre("thank 0", "gift 1 31 21", "exp 12", "money 300 15", "order 3 4",
                                             "resource 1", "resource 2", "gift 1 31 21"));
    // The same record again must replace and not add: two stored objects stay two and the one
    // thank stays one.
    server.parseTovanMessage(playerRecord());
    expectWholeRecord();
}

TEST_F(PlayerFromServerTest, KeepsWhatARecordLacks) {
    server.userInfo(playerRecord());
    // Empties the listener, so that what is found further down comes from the two poor records
    // alone.
    listener.take();
    // The money isn't taken because nobody asked for this record, and a uid or registerTime of 0
    // counts as missing. The empty record after it must not clear anything either.
    server.userInfo(Record{{"money", Record{{"1", 4}}}, {"registerTime", 0}, {"uid", 0}});
    server.userInfo({});
    EXPECT_THAT(listener.take(), IsEmpty());
    expectWholeRecord();
}

TEST_F(PlayerFromServerTest, ShowsAFriendsFarmAndComesHomeWithANewRecord) {
    server.userInfo(playerRecord());
    // The friend's bed has the same id, 5, as an object of the player, so eggs noted under that id
    // would later be given to him.
    const Record bed{{"id", 5},
                     {"artikulId", 20},
                     {"production", Record{{"1", Record{{"recipeId", 1}, {"harvestRatingEggs", 3}}}}}};
    // No name is given, so "Ann" has to be found among the friends by the uid 21.
    server.getUserInfo(Record{{"uid", 21},
                              {"level", 30},
                              {"train", Record{{"leaving", 700}}},
                              {"expansions", Record{{"102", 1}}},
                              {"market", Record{{"slotCurrentFriendsCnt", 9}}},
                              {"guestData", Record{{"storages", Record{{"barn", 11}, {"silo", 12}}}}},
                              {"objects", Record{{"0", bed}}},
                              {"skills", Record{{"marketSlots", 13}}},
                              {"collectionItemRequests", Record{{"2", Record{{"itemId", 33}}}}}});
    EXPECT_FALSE(user.getIsUserFarm());
    EXPECT_EQ(user.getFarmName(), "Ann");
    EXPECT_EQ(user.getLevel(), 30);
    // Level, train and market are now the friend's, but experience remains the player's own.
    EXPECT_EQ(user.getExp(), 12);
    EXPECT_EQ(user.getTrainData().leaving, 700);
    EXPECT_TRUE(user.haveExpansion(102));
    // The friend's expansions take the place of the player's and aren't joined to them.
    EXPECT_FALSE(user.haveExpansion(101));
    EXPECT_EQ(user.getMarket().slotCurrentFriendsCnt, 9);
    EXPECT_EQ(user.getFriendMarketSlotCount(), 13);
    EXPECT_EQ(user.getFriendBarnItemsCount(), 11);
    EXPECT_EQ(user.getFriendSiloItemsCount(), 12);
    EXPECT_EQ(user.getCollectionRequestSlot(2).itemId, 33);
    EXPECT_EQ(RatingEggHandler::instance()->takeEggs(5, 1), 0) << "those are the friend's";
    // The way home is a full record, which must replace whatever the visit has put on show.
    server.userInfo(playerRecord());
    expectWholeRecord();
}

TEST_F(PlayerFromServerTest, TakesExperienceAndMoneyOnlyFromTheRecordThatHeAskedFor) {
    server.userInfo(playerRecord());
    // Stands for progress made on the device, which a record may not know of yet.
    user.updateExp(20);
    user.updateMoney(1, 2);
    // Nobody asked for this one, so its 12 points and 300 gold must not undo the newer amounts.
    server.userInfo(playerRecord());
    EXPECT_EQ(user.getExp(), 20);
    EXPECT_EQ(user.getMoneyGold(), 1);
    // The request is what makes the difference: the same record as its reply does set experience
    // and money.
    server.getMyInfo();
    receive({{"sq", "getMyInfo"}, {"user", playerRecord()}});
    expectWholeRecord();
}

TEST_F(PlayerFromServerTest, HandsOffersAndRatingsToTheirOwners) {
    // The player is at level 2, which is enough for the one league and a level short for the
    // other.
    setTable(&DataHolder::ratingSettings, Record{{"levelMin", 2}});
    setTable(&DataHolder::ratingEggSettings, Record{{"levelMin", 3}});
    Record record = playerRecord();
    record["rating"] = Record{{"value", 5}};
    // The value of 6 is refused for the low level, but the last week's score of 7 is still noted
    // in the settings.
    record["ratingEgg"] = Record{{"value", 6}, {"lastWeekScore", 7}};
    record["actions"] = Record{{"firstPayment", Record{{"started", 40}}}};
    record["dailyBonus"] = Record{{"count", 3}, {"bonusData", Record{}}};
    record["guestEvent"] = Record{{"id", 8}, {"score", 9}};
    server.userInfo(record);
    EXPECT_EQ(user.getLeagueData(RatingType::Week).value, 5);
    EXPECT_EQ(user.getLeagueData(RatingType::Eggs).value, 0) << "his level is too low";
    // The key ends in the player's uid, so scores of several players on one device stay apart.
    EXPECT_EQ(NQ::NQSettings::instance()->intForKey("LastEggLeagueRewardKey_7"), 7);
    EXPECT_EQ(NQ::NQSettings::instance()->intForKey("uid"), 7);
    EXPECT_EQ(user.getPaymentActionStart(), 40);
    EXPECT_EQ(user.getActiveGlobalEvent(), 8);
    EXPECT_EQ(user.getGlobalEventSelfScore(), 9);
    EXPECT_TRUE(DailyBonusHelper::instance()->hasOffer());

    // Empty records differ from missing ones: without firstPayment the start goes back to -1, and
    // without bonusData the offer ends. The day isn't mentioned and stays at 3.
    server.userInfo(Record{{"actions", Record{}}, {"dailyBonus", Record{}}});
    EXPECT_EQ(user.getPaymentActionStart(), -1);
    EXPECT_FALSE(DailyBonusHelper::instance()->hasOffer());
    EXPECT_EQ(DailyBonusHelper::instance()->getDay(), 3);
}

TEST_F(PlayerFromServerTest, TheDailyChestIsNotHandedOnToAnotherPlayer) {
    server.userInfo(Record{{"uid", 7}, {"dailyBonus", Record{{"bonusData", Record{}}}}});
    // The same uid without a dailyBonus keeps the offer, so it is the change to uid 8 below that
    // ends it.
    server.userInfo(Record{{"uid", 7}});
    EXPECT_TRUE(DailyBonusHelper::instance()->hasOffer());
    server.userInfo(Record{{"uid", 8}});
    EXPECT_FALSE(DailyBonusHelper::instance()->hasOffer());
}

TEST_F(PlayerFromServerTest, NothingOfAFarmStaysOnAnother) {
    setTable(&DataHolder::wishesSettings, Record{{"wishesPerUserCooldown", 300}});
    server.userInfo(playerRecord());
    // Starts a cooldown for user 21, which has to be gone on the other farm; without this wish the
    // check for 0 would prove little.
    user.addNewWish(1, 3, 7, 21, 2);
    user.setLeagueData(LeagueData(Record{{"value", 5}}), RatingType::Week);
    user.updatePersonalData(Record{{"uid", 30}}, PersonalTypeFriend);

    Record other{{"uid", 8}};
    // Given as empty, these parts are cleared by the record itself. Rain and league aren't in it
    // at all and have to go because the uid is another.
    for (const char* const key : {"achievements", "artikulUnlocked", "friends", "resourceDrop", "wishes"})
        other[key] = Record{};
    server.userInfo(other);
    EXPECT_THAT(user.getFriendsList(), IsEmpty());
    EXPECT_FALSE(user.isArtikulUnlocked(20));
    EXPECT_FALSE(user.haveResourceDrop());
    EXPECT_FALSE(user.isRainActive());
    EXPECT_EQ(awards.getCountTaken(), 0);
    EXPECT_EQ(user.getWishData().getCooldownForUser(21), 0);
    EXPECT_EQ(user.getLeagueData(RatingType::Week).value, 0);
}

TEST_F(PlayerFromServerTest, StaysAtHomeWhenAVisitsReplyNamesNobody) {
    server.userInfo(playerRecord());
    // Without a uid there is no farm to show, so the level of 30 must not be taken. The second
    // reply lacks the user altogether.
    receive({{"sq", "getUserInfo"}, {"user", Record{{"level", 30}}}});
    receive({{"sq", "getUserInfo"}});
    expectWholeRecord();
}

TEST_F(PlayerFromServerTest, FeatsOfThePastAreNoNews) {
    const SharedFeats feats;
    awards.setIsStartGame(false); // by an earlier record
    server.userInfo(playerRecord());
    user.setTutorialStep(-1);
    // The new statistics replace the old ones as a whole, so the resource sum falls to 0. 70
    // orders lie between the levels at 50 and 90 and bring nothing new.
    server.userInfo(Record{{"statistics", Record{{"ORDER_DONE", Record{{"value", Record{{"0", 70}}}}}}}});
    EXPECT_EQ(StatisticsManager::instance()->getStatisticsSum("RESOURCE_COLLECTED", {}), 0);
    EXPECT_THAT(feats.take(), IsEmpty());
    // Now an event raises the count to 90 and so reaches the third level during play, which is the
    // one feat to share.
    server.parseTovanMessage(
        Record{{"ec", "statisticUpdate"}, {"code", "ORDER_DONE"}, {"objectId", 0}, {"value", 90}});
    EXPECT_EQ(feats.take().size(), 1u);
}

TEST_F(PlayerFromServerTest, KnowsWhoFollowsHim) {
    const auto isFollower = [this] { return user.getFriendByUid("22")->isFollowMe(); };
    // Type 6 sets both directions at once, so the unfollow below can be seen to take away one and
    // leave the other.
    server.parseTovanMessage(Record{{"ec", "userFollow"}, {"user", Record{{"uid", 22}, {"type", 6}}}});
    EXPECT_TRUE(isFollower());
    server.parseTovanMessage(Record{{"ec", "userUnfollow"}, {"userId", 22}});
    EXPECT_FALSE(isFollower());
    EXPECT_TRUE(user.getFriendByUid("22")->isFollowed());
    // An unfollow by somebody unknown must not create an entry for him.
    server.parseTovanMessage(Record{{"ec", "userUnfollow"}, {"userId", 23}});
    EXPECT_EQ(user.getFriendByUid("23"), nullptr);
}

TEST_F(PlayerFromServerTest, KnowsBetterThanTheServerWhomHeFollows) {
    user.updatePersonalData(Record{{"uid", 22}}, PersonalTypeFollower);
    for (const bool isFollowed : {true, false}) {
        user.getFriendByUid("22")->setFollowed(isFollowed);
        // The server's type is the opposite of what was just set on the device: 4 leaves out that
        // he is followed, 6 claims it. The local choice must win, while the news that he follows
        // the player is taken.
        const Record asServerKnowsHim{{"uid", 22}, {"type", isFollowed ? 4 : 6}};
        server.parseTovanMessage(Record{{"ec", "userFollow"}, {"user", asServerKnowsHim}});
        EXPECT_EQ(user.getFriendByUid("22")->isFollowed(), isFollowed);
        EXPECT_TRUE(user.getFriendByUid("22")->isFollowMe());
    }
}

TEST_F(PlayerFromServerTest, AnAnswerToAWishThatHeHasTakenBackChangesNothing) {
    // Refuses the wishes in slots 1 and 2 and returns their states. Slot 2 holds no wish, so its
    // state stays 0 and nothing may be created there.
    const auto hearRefusal = [this] {
        const Record refused{{"resourceId", 1}, {"refused", 1}};
        server.parseTovanMessage(
            Record{{"ec", "updateOutgoingWishes"}, {"data", Record{{"1", refused}, {"2", refused}}}});
        return std::pair(user.getOutogingWishStatus(1), user.getOutogingWishStatus(2));
    };
    server.userInfo(playerRecord());
    EXPECT_EQ(hearRefusal(), std::pair(3, 0));

    // The old wish goes and a new one takes the same slot, so a refusal still on its way for the
    // old one would seem to be meant for the new.
    user.removeOutgoingWish(1);
    // Sends the command, whereas the call after it changes the local state; both are needed, as
    // the unconfirmed command is what shows that the server can't have meant the new wish.
    server.addNewWish(1, 3, 7, 21, 1);
    user.addNewWish(1, 3, 7, 21, 1);
    const int waiting = user.getOutogingWishStatus(1);
    EXPECT_EQ(hearRefusal(), std::pair(waiting, 0)) << "the server doesn't know the new one yet";
    // Confirms the latest command by its own uniqid. From then on the server knows the new wish,
    // and the same refusal counts.
    receive({{"rs", 1}, {"uniqid", server.getSendingBuffer().getSendedBuffer().back()->at("uniqid")}});
    EXPECT_EQ(hearRefusal(), std::pair(3, 0));
}

TEST_F(PlayerFromServerTest, HearsWhatHisFriendsDo) {
    server.userInfo(playerRecord());
    user.requestCollectionItem(0, 33);
    user.requestCollectionItem(2, 34);
    user.cancelCollectionItemRequest(2, true);
    // Two gifts are under way to the same friend. The bare reply below settles this first one, so
    // the reply with status 1 further down belongs to item 31.
    user.sendCollectionItem(21, 1, 35);
    user.sendCollectionItem(21, 0, 31);
    receive({{"sq", "sendCollectionItems"}});
    listener.take();
    const Record sender{{"uid", "21"}};
    const Record wishes{{"4", Record{{"resourceId", 1}}}};
    server.parseTovanMessage(Record{{"ec", "newCollectionItemGift"}, {"itemId", 33}, {"sender", sender}});
    // The record has already brought one thank at index 0, so this one is announced as "thank 1".
    server.parseTovanMessage(Record{{"ec", "newCollectionThank"}, {"sender", sender}});
    server.parseTovanMessage(Record{{"ec", "collectionItemDrop"}, {"itemId", 35}, {"count", 2}});
    // Takes what has been collected so far: item 32 from the record and item 35 from the event
    // just before.
    user.takeCollectionItemsDrops({});
    receive({{"sq", "cancelCollectionItemWish"}, {"rs", 1}});
    receive({{"sq", "sendCollectionItems"}, {"data", Record{{"status", 1}}}});
    server.parseTovanMessage(Record{{"ec", "updateIngoingWishes"}, {"data", wishes}});
    // The money stands before "cancelled" because it is announced with the reply about the
    // cancelled wish, and "sent" repeats the friend, item and status of the second gift.
    EXPECT_THAT(listener.take(), ElementsAre("gift 0 33 21", "thank 1", "items 32 1", "items 35 2",
                                             "money 300 15", "cancelled 2 1", "sent 21 0 31 0 1", "wishes"));
    EXPECT_EQ(user.getWishData().getIncomingWish(4).resourceId, 1);
    server.parseTovanMessage(Record{{"ec", "updateOutgoingWishes"}, {"data", wishes}});
    EXPECT_EQ(user.getWishData().getOutgoingWish(4).resourceId, 1);
}
