/*
 * Plays a global event from the guest's arrival to the payout. A downloaded list of events decides
 * whether a guest walks onto the farm; a tap on him opens the invitation, and the event's own
 * download opens the window for handing in goods or the one for the reward. The terms come from a
 * table that the fixture builds and hands to the controller, while the user controller holds the
 * event joined, the events declined and the player's score. Server time drives the ends, so tests
 * either let time pass or set the clock.
 */
#include "Classes/GameData/Flags.h"
#include "Classes/GlobalEvent/GlobalEventController.h"
#include "Classes/GlobalEvent/GlobalEventGuestWindow.h"
#include "Classes/GlobalEvent/GlobalEventRewardWindow.h"
#include "Classes/GlobalEvent/GlobalEventWindow.h"
#include "Classes/LastCrop/LastCrop.h"
#include "Classes/MainMap/DropController/DropController.h"
#include "Classes/MainMap/MapObjects/GlobalEventMapObject.h"
#include "tests/support/RoadsideFarm.h"

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;

// Event 5 wants 9 wheat, from 900 to 1100; its rewards wait until 1200. The time is 1000.
class GlobalEvent : public RoadsideFarm {
protected:
    static constexpr int kEvent = 5;

    GlobalEvent() {
        FarmStage::writeSquares("Interface", 24,
                                {"btn_close_window", "header_base", "header_ending", "progress_bar_shape",
                                 "xp_bar_bar", "btn_plus", "btn_plus_inactive", "gold_coin",
                                 "tasks_icon_brill", "exp_star_order"});
        setTable(
            &DataHolder::guestEventSettings,
            Record{{"artikulId", int{Walker}}, {"spawnX", 30}, {"spawnY", 6}, {"stayX", 20}, {"stayY", 6}});
        setTerms({});
        load();
    }

    static Record apples(int count) {
        return {{"changeResource", List{Record{{"resourceId", kApple}, {"count", count}}}}};
    }
    // Each box takes one wheat, and they pay 1, 2, 4, 8 and 16 apples. The sixth is one too many.
    void setTerms(const List& rewards, int entryPrice = 30) {
        List boxes;
        // The shift doubles the apples from box to box: 1, 2, 4, 8, 16, and 32 for the sixth, so a
        // sum of apples tells which boxes have paid.
        for (int i = 0; i < 6; ++i) boxes.push_back(Record{{"resourceCount", 1}, {"reward", apples(1 << i)}});
        terms = Record{{"1", Record{{"id", 1},
                                    {"levelMin", 8},
                                    {"levelMax", 9},
                                    {"duration", 200},
                                    {"rewardDuration", 100},
                                    {"entryPrice", entryPrice},
                                    {"entryPriceType", 1},
                                    {"resourceId", kWheat},
                                    {"resourceGlobalGoal", 9},
                                    {"boxes", boxes},
                                    {"rewards", rewards}}}};
        controller.setEventAmf(&terms);
    }
    // The table is handed over again after the change, so the controller gets a chance to take it
    // in. This has to happen before the event is opened.
    void changeTerm(const char* key, const NQ::NQAmfCpp& value) {
        terms["1"][key] = value;
        controller.setEventAmf(&terms);
    }
    // The id names this one run of the event, and eventId points to row 1 of the terms. A status
    // of 1 stands for an event that is running, 2 for one whose results are out.
    static Record entry(int status, int startTime = 900, int id = kEvent) {
        return {{"id", id}, {"eventId", 1}, {"status", status}, {"startTime", startTime}};
    }
    static Record file(int status, int startTime = 900) { return {{"5", entry(status, startTime)}}; }
    static GlobalEventMapObject* guest() { return GlobalEventMapObject::getGuest(); }

    void bringGuest(int status, int startTime = 900) {
        controller.downloadGuestsEventDataAmfComplete(file(status, startTime));
        // A failed ASSERT leaves this helper only, and the test that called it goes on. The guest
        // is checked for null before his state is waited for.
        ASSERT_TRUE(guest() && reaches(*guest(), NPCMapObject::Waiting));
    }
    void openEvent(int status, int startTime = 900) {
        // The event must be the active one before the guest is brought, as results are shown only
        // to those who joined or declined.
        user.setActiveGlobalEvent(kEvent);
        bringGuest(status, startTime);
        controller.eventConfigDownloadSuccess(true, file(status, startTime), kEvent, guest());
    }
    // Presses plus once per piece and then hands in. The event window must be open already, and
    // more presses than there is room for are allowed.
    static void handIn(int count) {
        for (int i = 0; i < count; ++i) GlobalEventWindow::existing()->onPlusGood(nullptr);
        GlobalEventWindow::existing()->takeProducts(nullptr);
    }
    // Needs a guest on the map; once he is gone there is nothing to ask.
    static bool isLeaving() { return guest()->getCurrentState() == NPCMapObject::Leaving; }

    GlobalEventController& controller = *GlobalEventController::instance();
    NQ::NQAmfCpp terms;
};

TEST_F(GlobalEvent, TheGuestComesOnlyToThoseWhomTheEventConcerns) {
    const struct {
        const char* name;
        int status, startTime, level, active;
        // The clock is at 1000. An invitation from 799 ended at 999 and is over. Rewards last 300
        // seconds from the start, so those from 700 can still be had at 1000, while those from 699
        // are missed. The level limits of 8 and 9 no longer matter to a player who has joined.
        bool hasDeclined, comes;
    } cases[] = {
        {"invited", 1, 900, 8, -1, false, true},
        {"too low", 1, 900, 7, -1, false, false},
        {"too high", 1, 900, 10, -1, false, false},
        {"outgrown after joining", 1, 900, 10, kEvent, false, true},
        {"declined", 1, 900, 8, -1, true, false},
        {"over", 1, 799, 8, -1, false, false},
        {"reward", 2, 700, 8, kEvent, false, true},
        {"reward missed", 2, 699, 8, kEvent, false, false},
        {"results after declining", 2, 700, 8, -1, true, true},
        {"never answered", 2, 700, 8, -1, false, false},
    };
    for (const auto& player : cases) {
        // Each case starts on a freshly loaded farm, so that a guest from the case before can not
        // be taken for a new one.
        load();
        stage.run(0.1f);
        setPlayer(player.level);
        user.setActiveGlobalEvent(player.active);
        user.setDeclinedGlobalEvents(player.hasDeclined ? Record{{"5", 1}} : Record{});
        controller.downloadGuestsEventDataAmfComplete(file(player.status, player.startTime));
        EXPECT_EQ(guest() != nullptr, player.comes) << player.name;
    }
}

TEST_F(GlobalEvent, AnotherEventKeepsTheGuestAwayOnlyWhileItLasts) {
    user.setActiveGlobalEvent(6);
    user.setGlobalEventSelfScore(3);
    Record both = file(1);
    // Both runs use the same terms, so only their ids tell them apart. The guest has to belong to
    // 6, the one the player has joined.
    both["6"] = entry(1, 900, 6);
    controller.downloadGuestsEventDataAmfComplete(both);
    ASSERT_TRUE(guest());
    EXPECT_EQ(guest()->getTemplateEventId(), 6);
    EXPECT_EQ(user.getGlobalEventSelfScore(), 3);

    load();
    stage.run(0.1f);
    // Event 6 is no longer in the list. The player is set free from it and the score of 3 is
    // cleared, so that it does not count for event 5.
    controller.downloadGuestsEventDataAmfComplete(file(1));
    ASSERT_TRUE(guest());
    EXPECT_EQ(guest()->getTemplateEventId(), kEvent);
    EXPECT_EQ(user.getActiveGlobalEvent(), kNoGlobalEvent);
    EXPECT_EQ(user.getGlobalEventSelfScore(), 0);
}

TEST_F(GlobalEvent, ALateDownloadBringsNoSecondGuestAndNoneToAFriend) {
    user.setIsUserFarm(false);
    controller.downloadGuestsEventDataAmfComplete(file(1));
    EXPECT_FALSE(guest());
    user.setIsUserFarm(true);
    bringGuest(1);
    const GlobalEventMapObject* const first = guest();
    controller.downloadGuestsEventDataAmfComplete(file(1));
    // The same pointer shows that the guest was kept and not replaced by another.
    EXPECT_EQ(guest(), first);
}

TEST_F(GlobalEvent, TheGuestWalksInOnceAndLeavesWithTheInvitation) {
    controller.downloadGuestsEventDataAmfComplete(file(1));
    // He is still walking in, and a tap before he waits must open nothing.
    guest()->onClick(nullptr);
    EXPECT_FALSE(isOpen("GlobalEventGuestWindow"));
    ASSERT_TRUE(reaches(*guest(), NPCMapObject::Waiting));

    load();
    stage.run(0.1f);
    controller.downloadGuestsEventDataAmfComplete(file(1));
    // On the second load he stands in his place at once, without any time for walking.
    EXPECT_EQ(guest()->getCurrentState(), NPCMapObject::Waiting);
    // This brings the clock to 1100, the last second of the invitation, and he still stays. Two
    // more seconds take it past the end.
    pass(100);
    EXPECT_FALSE(isLeaving());
    pass(2);
    EXPECT_TRUE(isLeaving());
    EXPECT_TRUE(runUntil([] { return !guest(); }));
}

TEST_F(GlobalEvent, TheGuestLeavesInTimeAlsoWhenANightHasFallenSinceHeCame) {
    bringGuest(1);
    letNightFall();
    pass(102);
    EXPECT_TRUE(isLeaving());
}

TEST_F(GlobalEvent, TheGuestLeavesInTimeAlsoWhenTheMachineHasSlept) {
    // Without joining, the guest stays up to 1100; for a player who has joined he stays through
    // the reward time, up to 1200. The second number is the first moment at which he must go.
    for (const auto& [event, end] : {std::pair{kNoGlobalEvent, 1101}, {kEvent, 1201}}) {
        load();
        stage.run(0.1f);
        user.setServerTime(1000);
        user.setActiveGlobalEvent(event);
        bringGuest(1);
        // The clock jumps instead of running, so a countdown begun at his arrival would be far
        // behind. One second later he must still be there, and after one more he must leave.
        user.setServerTime(end - 2);
        pass(1);
        EXPECT_FALSE(isLeaving()) << end;
        pass(1);
        EXPECT_TRUE(isLeaving()) << end;
    }
}

TEST_F(GlobalEvent, WhatOutlivesTheGuestDoesNotUseHim) {
    bringGuest(1);
    GlobalEventMapObject* const tapped = guest();
    tapped->onClick(nullptr);
    // Level 10 is above the limit of 9 and the player has not joined, which sends the guest away
    // while his window stays open.
    user.changeLevel(10);
    ASSERT_TRUE(runUntil([] { return !guest(); }));
    GlobalEventGuestWindow::existing()->onClickYep(nullptr);
    EXPECT_THAT(takeSentCommands(), IsEmpty());
    // The pointer is kept on purpose after the guest has left the map, like a download that was
    // asked for while he stood there. It must not be used, and no window may open.
    controller.eventConfigDownloadSuccess(true, file(1), kEvent, tapped);
    EXPECT_FALSE(isOpen("GlobalEventWindow"));
}

TEST_F(GlobalEvent, AGuestWhoHasGoneCanStillBeDeclined) {
    bringGuest(1);
    guest()->onClick(nullptr);
    user.changeLevel(10);
    ASSERT_TRUE(runUntil([] { return !guest(); }));
    GlobalEventGuestWindow::existing()->onClickNope(nullptr);
    EXPECT_THAT(takeSentCommands(), ElementsAre("guestEventDecline id=5"));
}

TEST_F(GlobalEvent, JoiningNeedsThePrice) {
    // One coin more than the player has. The invitation stays open, so it can still be accepted
    // later.
    setTerms({}, 101);
    bringGuest(1);
    guest()->onClick(nullptr);
    GlobalEventGuestWindow::existing()->onClickYep(nullptr);
    EXPECT_THAT(takeSentCommands(), IsEmpty());
    EXPECT_EQ(user.getActiveGlobalEvent(), kNoGlobalEvent);
    EXPECT_TRUE(isOpen("GlobalEventGuestWindow"));
}

TEST_F(GlobalEvent, AnInvitationThatHasRunOutDoesNotOpen) {
    bringGuest(1);
    // The clock is moved without letting the stage run, so it is the tap itself that has to notice
    // the end.
    user.setServerTime(1101);
    guest()->onClick(nullptr);
    EXPECT_FALSE(isOpen("GlobalEventGuestWindow"));
    EXPECT_TRUE(isLeaving());
    stage.run(1);
}

TEST_F(GlobalEvent, BoxesPayOnceEachAndTheLastOneToo) {
    // The first box is already filled, so its one apple must not be paid again.
    user.setGlobalEventSelfScore(1);
    openEvent(1);
    handIn(0);
    EXPECT_EQ(user.getResourceCount(kApple), 0);
    // The score goes from 1 to 3 and fills the second and third box, which pay 2 and 4 apples.
    handIn(2);
    EXPECT_EQ(user.getResourceCount(kApple), 2 + 4);
    // The goal leaves room for six.
    handIn(8);
    EXPECT_EQ(user.getResourceCount(kApple), 2 + 4 + 8 + 16);
    // The score of 3 leaves 9 - 3 = 6 pieces of room, so two of the eight presses have no effect.
    // Of 10 wheat, 2 + 6 are gone. The sixth box would have added 32 apples.
    EXPECT_EQ(user.getResourceCount(kWheat), 2);
    EXPECT_THAT(takeSentCommands(), ElementsAre("guestEventCommit amount=2", "guestEventCommit amount=6"));
}

TEST_F(GlobalEvent, TheLastOfACropIsHandedInAfterAQuestion) {
    setTable(&DataHolder::resources,
             Record{{"1", Record{{"storageType", "silo"}, {"icon", 1}, {"flags", int{ResourceIsCrop}}}}});
    openEvent(1);
    // Two pieces are left, so handing in one keeps a last one and needs no question, while the
    // next would take the whole crop.
    user.takeResource(kWheat, user.getResourceCount(kWheat) - 2);
    handIn(1);
    EXPECT_FALSE(LastCrop::existing());
    handIn(1);
    ASSERT_TRUE(LastCrop::existing());
    LastCrop::existing()->onNo(nullptr);
    stage.run(1);
    EXPECT_EQ(user.getResourceCount(kWheat), 1);
    // Plus is not pressed again: the piece chosen before the refusal is still chosen, and only the
    // question has to be answered anew.
    GlobalEventWindow::existing()->takeProducts(nullptr);
    LastCrop::existing()->onYes(nullptr);
    EXPECT_EQ(user.getResourceCount(kWheat), 0);
    EXPECT_THAT(takeSentCommands(), ElementsAre("guestEventCommit amount=1", "guestEventCommit amount=1"));
}

TEST_F(GlobalEvent, ABoxGrantsAllItsObjectsAlsoWithoutTheirPicture) {
    const Record reward{{"changeArtikul", List{Record{{"artikulId", int{Box}}, {"count", 3}}}}};
    changeTerm("boxes", List{Record{{"resourceCount", 1}, {"reward", reward}}, Record{{"resourceCount", 5}}});
    openEvent(1);
    handIn(1);
    // The second box takes 5 pieces and gets one, so it is not filled, and the first must not pay
    // again: the count stays at 3.
    handIn(1);
    EXPECT_EQ(user.getStoredObjectCount(Box), 3);
}

TEST_F(GlobalEvent, AGoalOfNothingIsShownEmptyAndTakesNoGoods) {
    changeTerm("resourceGlobalGoal", 0);
    // A share of nothing would mean a division by zero, so it is fixed at 0 whatever the score.
    EXPECT_EQ(GlobalEventData::instance()->getEventById(1).shareOfGoal(7), 0);
    openEvent(1);
    handIn(1);
    EXPECT_THAT(takeSentCommands(), IsEmpty());
}

// When a box holds several kinds, the later one takes the place of the earlier, as coins do with
// experience. An unknown item with a count hides the experience too, but unknown goods leave it
// shown. An unknown currency keeps its count of 10 but has no picture.
TEST_F(GlobalEvent, ARewardIsShownByTheLastOfItsKinds) {
    constexpr int none = GlobalEventData::BoxRewardRect::kNoDrop;
    const struct {
        const char* name;
        GlobalEventBox box;
        int dropType, count;
    } cases[] = {
        {"nothing", {}, none, 0},
        {"brilliants", {.moneyType = 2, .money = 5}, DropBrilliants, 5},
        {"experience and coins", {.exp = 40, .moneyType = 1, .money = 500}, DropGold, 500},
        {"unknown currency", {.moneyType = 3, .money = 10}, none, 10},
        {"no item and experience", {.artikulId = 99, .exp = 40}, DropExp, 40},
        {"unknown item and experience", {.artikulId = 99, .artikulCount = 1, .exp = 40}, none, 0},
        {"unknown goods", {.exp = 40, .rewardResourceId = 99, .rewardResourceCount = 2}, DropExp, 40},
    };
    for (const auto& expected : cases) {
        const auto reward = GlobalEventData::getRewardSpriteForBox(engine::Node::create(), expected.box);
        EXPECT_EQ(reward.dropType, expected.dropType) << expected.name;
        EXPECT_EQ(reward.count, expected.count) << expected.name;
        // Picture and hint go together with the drop type: both are there or neither is.
        EXPECT_EQ(reward.node != nullptr, expected.dropType != none) << expected.name;
        EXPECT_EQ(reward.hint != nullptr, expected.dropType != none) << expected.name;
    }
}

TEST_F(GlobalEvent, ItsWindowsCloseWithItAlsoWhenTheMachineHasSlept) {
    bringGuest(1);
    guest()->onClick(nullptr);
    // Opened while the invitation is still up, so that both windows are there and must close at
    // the same end.
    controller.eventConfigDownloadSuccess(true, file(1), kEvent, guest());
    user.setServerTime(1099);
    // At 1100 the event still runs and both stay open; at 1101 both must be gone.
    pass(1);
    EXPECT_TRUE(GlobalEventGuestWindow::existing());
    EXPECT_TRUE(GlobalEventWindow::existing());
    pass(1);
    EXPECT_FALSE(GlobalEventGuestWindow::existing());
    EXPECT_FALSE(GlobalEventWindow::existing());
}

TEST_F(GlobalEvent, APlaceEarnsTheRewardOfTheNearestBetterOne) {
    // The rows are out of order, and place 4 comes twice, with the later row winning. A player
    // gets the row with the highest place that is not beyond his own: 10 gets that of 4, 250 that
    // of 11, and 3 is ahead of them all and gets nothing.
    setTerms({Record{{"place", 4}, {"changeExp", 1}}, Record{{"place", 11}, {"changeExp", 2}},
              Record{{"place", 4}, {"changeExp", 3}}});
    const GlobalEventDescription event = GlobalEventData::instance()->getEventById(1);
    for (const auto& [place, exp] : {std::pair{3, 0}, {4, 3}, {10, 3}, {11, 2}, {250, 2}})
        EXPECT_EQ(event.rewardOf(place).exp, exp) << place;
}

TEST_F(GlobalEvent, APayoutThatWasStoppedGoesOnWithoutPayingTwice) {
    setTerms({Record{{"place", 1}, {"changeResource", *apples(3).find("changeResource")}}});
    // From 750 the event itself ended at 950, and the reward can be had until 1050, so the window
    // for it opens.
    openEvent(2, 750);
    GlobalEventRewardWindow::existing()->takeReward(nullptr);
    EXPECT_THAT(log.messages(), Contains("iconName.empty()"));
    // The first try breaks off with an error before the server is told, so the event is not yet
    // finished and can be tried again.
    EXPECT_THAT(takeSentCommands(), IsEmpty());

    GlobalEventRewardWindow::existing()->takeReward(nullptr);
    // Three apples and not six, so the two tries together pay once.
    EXPECT_EQ(user.getResourceCount(kApple), 3);
    EXPECT_THAT(takeSentCommands(), ElementsAre("guestEventFinish"));
    EXPECT_EQ(user.getActiveGlobalEvent(), kNoGlobalEvent);
    EXPECT_TRUE(isLeaving());
}

TEST_F(GlobalEvent, WhoDidNotJoinIsDoneWithItWhenHeClosesTheResults) {
    user.declineEvent(kEvent);
    bringGuest(2, 750);
    controller.eventConfigDownloadSuccess(true, file(2, 750), kEvent, guest());
    GlobalEventRewardWindow::existing()->clcClose(nullptr);
    ASSERT_TRUE(runUntil([] { return !guest(); }));
    // The same results are still in the list and still in time, but closing them has settled the
    // event, so no guest comes back.
    controller.downloadGuestsEventDataAmfComplete(file(2, 750));
    EXPECT_FALSE(guest());
}
