/*
 * Drives the wish windows and the dog through a fixture with one friend, low limits and a clock
 * that tests move on, then checks windows, user data and sent commands. On the friend's farm a tap
 * on the dog leads to the request or the status window, on the player's own farm to the list. So
 * tests of requests call visit before tapDog. Sent commands gather until takeSentCommands takes
 * them, so a test empties them before the step it judges.
 */
#include "Classes/Bank/ConfirmGoToBank.h"
#include "Classes/MainMap/MapObjects/WishDogMapObject.h"
#include "Classes/SkeletAnimation/SkeletAnimation.h"
#include "Classes/Wishes/WishListWindow.h"
#include "Classes/Wishes/WishReqWindow.h"
#include "Classes/Wishes/WishStatusWindow.h"
#include "EngineExtensions/ScrollView2/ScrollView2.h"
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
#include "tests/support/Finger.h"
#include "tests/support/ProducingFarm.h"
#include "tests/support/Products.h"

using testing::ElementsAre;
using testing::IsEmpty;
using testing::StartsWith;

// The player has level 12 and 500 coins. Wheat may cost from 2 to 7 coins; apples have no picture.
class Wishing : public ProducingFarm {
protected:
    static constexpr int kFriend = 9;
    // Of the request window.
    enum Button { CountDown = 1, CountUp, PriceDown, PriceUp, Ask };

    // Tests reach the limits quickly: two wish slots, a lifetime of 100 and a cool-down of 200.
    // The last call drops whatever commands the setup has sent.
    Wishing() {
        setPlayer(12);
        user.updateMoney(500, 10);
        setTable(&DataHolder::wishesSettings, Record{{"levelMin", 10},
                                                     {"storageCapacity", 2},
                                                     {"wishesLifetime", 100},
                                                     {"wishesPerUserCooldown", 200},
                                                     {"itemMaxCount", 40},
                                                     {"cancelPrice", 1},
                                                     {"cancelPriceType", 2},
                                                     {"skipUserCooldownPrice", 2},
                                                     {"skipUserCooldownPriceType", 2}});
        setTable(&DataHolder::artikuls, Record{{"1", FarmStage::building("begDog")}});
        stage.load({FarmStage::object(1, 1, 28, 16)});
        FarmStage::writeSquares("Icons", 20, {"wheat"});
        setProducts({{kWheat, "wheat", {{"storageType", "silo"}, {"sellMinPrice", 2}, {"marketPriceMax", 7}}},
                     {kApple, "apple"}});
        takeSentCommands();
    }

    static Record wish(const Record& changes = {}) {
        Record record{{"person", Record{{"uid", kFriend}}},
                      {"resourceId", kWheat},
                      {"resourceCount", 5},
                      {"price", 20},
                      {"timeout", 1100},
                      {"updateTime", 900}};
        for (const auto& [key, value] : changes) record[key] = value;
        return record;
    }
    void setOutgoing(const Record& wishes) { user.updateOutgoingWishes(Record{{"data", wishes}}); }
    void setIncoming(const Record& wishes) { user.updateIngoingWishes(Record{{"data", wishes}}); }
    // The order matters: the friend's data goes in first, and getCurrentPersData is asked after
    // setUid, so that the follower flag lands on the friend.
    void visit(int level = 12, bool isFollower = true) {
        user.updatePersonalData(Record{{"uid", kFriend}, {"level", level}}, PersonalTypeFriend);
        user.setIsUserFarm(false);
        user.setUid(kFriend);
        user.getCurrentPersData()->setMyFollower(isFollower);
    }

    static void tapDog() { WishDogMapObject::existing()->onClick(nullptr); }
    static engine::Node* tagged(int tag) {
        engine::Node* const node = engine::Node::create();
        node->setTag(tag);
        return node;
    }
    // The enum value is the index among the children of buttonsController. The cast is unchecked,
    // so another child placed before these buttons would shift what the values mean.
    static AButton* button(Button number) {
        return static_cast<AButton*>(WishReqWindow::existing()->buttonsController->getChildren().at(number));
    }
    static ScrollView2* list() {
        for (const auto& child : WishListWindow::existing()->getChildren())
            if (auto* const view = dynamic_cast<ScrollView2*>(child.get())) return view;
        return nullptr;
    }
    WishReqWindow& openRequest() {
        visit();
        tapDog();
        stage.run(0.6f);
        return *WishReqWindow::existing();
    }
    // The count and the price that are asked for.
    std::pair<int, int> deal() {
        // Slot 1 is read back whatever happened, so it must be free beforehand. If no request was
        // made, the result is 0 and 0.
        WishReqWindow::existing()->onMakeDeal(button(Ask));
        const WishReqData made = user.getWishData().getOutgoingWish(1);
        return {made.resourceCount, made.price.getCount()};
    }

    const ErrorLog log;
};

TEST_F(Wishing, TheDogTakesWishesOnlyToFriendsWhoHaveTheLevelAndWhileASlotIsFree) {
    // Three refusals follow: a friend who is no follower, a friend whose level 9 is below levelMin
    // 10, and a player whose two slots are both taken.
    visit(12, false);
    tapDog();
    visit(9);
    tapDog();
    visit();
    const Record toOther = wish({{"person", Record{{"uid", 3}}}});
    setOutgoing({{"1", toOther}, {"2", toOther}});
    tapDog();
    EXPECT_FALSE(WishReqWindow::existing() || WishStatusWindow::existing());
    user.removeOutgoingWish(2);
    tapDog();
    EXPECT_TRUE(WishReqWindow::existing());
}

TEST_F(Wishing, TheDogBegsWhileWishesWaitButFinishesAReaction) {
    const auto shown = [] { return WishDogMapObject::existing()->getAnimation()->getAnimationId(); };
    EXPECT_THAT(shown(), StartsWith("stay"));
    setIncoming({{"1", wish()}});
    EXPECT_THAT(shown(), StartsWith("ask"));
    // The refusal starts a reaction, and the wish that arrives next must not cut it short. Begging
    // resumes after the reaction has run out.
    logic.refuseUserWishes({1});
    setIncoming({{"2", wish()}});
    EXPECT_EQ(shown(), "sorry");
    stage.run(1);
    EXPECT_THAT(shown(), StartsWith("ask"));
}

TEST_F(Wishing, TheDogNoticesWhatRunsOut) {
    // Both wishes time out at 1100. The incoming one is gone after pass(100), while the outgoing
    // one counts as news one second later.
    setOutgoing({{"1", wish({{"updateTime", 0}})}});
    setIncoming({{"4", wish()}});
    pass(100);
    EXPECT_THAT(user.getWishData().incoming, IsEmpty());
    EXPECT_EQ(user.getWishData().getNewOutdoingWishesNum(user.getServerTime()), 0);
    pass(1);
    EXPECT_EQ(user.getWishData().getNewOutdoingWishesNum(user.getServerTime()), 1);
}

TEST_F(Wishing, ThePriceFollowsTheCountAndKeepsToItsBounds) {
    WishReqWindow& window = openRequest();
    // At 2 coins apiece, 11 wheat cost at least 22, so a cost of 1 is out of bounds and the button
    // for less is disabled. The push and the two calls after it together end at 23, which leaves
    // 500 - 23 = 477 coins.
    window.setArticleCount(11);
    window.setArticleCost(1);
    EXPECT_FALSE(button(PriceDown)->getIsEnabled());
    window.ButtonPushed(button(PriceUp));
    window.onDealMoreCost(button(PriceUp));
    window.onDealMoreCost(button(PriceUp));
    EXPECT_EQ(deal(), std::pair(11, 23));
    EXPECT_EQ(user.getMoneyGold(), 477);
    EXPECT_THAT(takeSentCommands(),
                ElementsAre("makeWishForResource price=23 resourceCount=11 resourceId=1 slotId=1 userId=9"));
    EXPECT_TRUE(WishStatusWindow::existing());
}

TEST_F(Wishing, WithoutTheCoinsNothingIsAsked) {
    user.updateMoney(34, 0);
    openRequest();
    EXPECT_EQ(deal(), std::pair(0, 0));
    EXPECT_TRUE(ConfirmGoToBank::existing());
}

TEST_F(Wishing, AHeldButtonStepsInTensUntilTheFingerLeavesIt) {
    FarmStage::writeSquares("Interface", 20,
                            {"btn_close_window", "header_base", "header_ending", "btn_plus"});
    WishReqWindow& window = openRequest();
    const engine::Point place = window.buttonsController->toWorld(button(CountUp)->getPosition());
    Finger finger;
    finger.press(place);
    window.tapOnScedule();
    // The clock moves on a second between the two ticks with the finger down. The third tick
    // follows the move away from the button and must leave the count at 20.
    user.setServerTime(user.getServerTime() + 1);
    window.tapOnScedule();
    finger.moveTo(place + engine::Point{0, 100});
    window.tapOnScedule();
    finger.lift();
    EXPECT_EQ(deal(), std::pair(20, 70));
}

TEST_F(Wishing, TheStatusGoesFromWaitingOverTheCoolDownToANewRequest) {
    openRequest();
    deal();
    stage.run(0.6f);
    // After 100 seconds, the whole lifetime, the wish is still waiting; one more second ends it.
    // The cool-down of 200 counts from the request, not from the refusal: 100 + 1 + 100 = 201 is
    // past it, and the request window takes over.
    pass(100);
    EXPECT_EQ(WishStatusWindow::getWishStatus(), WishStatusWindow::Waiting);
    pass(1);
    takeSentCommands();
    WishStatusWindow::existing()->onTakeWishResult(tagged(0));
    EXPECT_THAT(takeSentCommands(), ElementsAre("takeRefusedWish slotId=1"));
    tapDog();
    stage.run(0.6f);
    EXPECT_EQ(WishStatusWindow::getResetPrice().getCount(), 2);
    pass(100);
    EXPECT_FALSE(WishStatusWindow::existing());
    EXPECT_TRUE(WishReqWindow::existing());
}

TEST_F(Wishing, AMissingPictureSpoilsOnlyThatWishsStatus) {
    visit();
    setOutgoing({{"1", wish({{"resourceId", kApple}})}});
    tapDog();
    EXPECT_FALSE(WishStatusWindow::existing());
    setOutgoing({{"1", wish()}});
    tapDog();
    EXPECT_TRUE(WindowManager::instance()->haveWindow("WishStatusWindow"));
}

TEST_F(Wishing, GoodsWaitUntilThereIsRoom) {
    // Wish 1 is approved but lacks room, and wish 2 is not approved, so neither sends a command.
    // With 10 wheat in stock, a capacity of 21 is just enough for 11 more.
    setOutgoing({{"1", wish({{"approved", 1}, {"resourceCount", 11}})}, {"2", wish()}});
    tapDog();
    WishListWindow& window = *WishListWindow::existing();
    window.onOutgoingTakeWish(tagged(1));
    window.onOutgoingTakeWish(tagged(2));
    EXPECT_THAT(takeSentCommands(), IsEmpty());
    user.setSiloCapacity(21);
    window.onOutgoingTakeWish(tagged(1));
    EXPECT_EQ(user.getResourceCount(kWheat), 21);
    EXPECT_THAT(takeSentCommands(), ElementsAre("takeApprovedWish slotId=1"));
}

TEST_F(Wishing, OnlyRowsThatWereInViewAsAWholeAreSeen) {
    // The apple wish is the latest but has no picture, so it gets no row and the list counts 5.
    // The times 901 to 905 put wish 5 at the top and wish 1 at the bottom, out of view until
    // scrolled to.
    Record wishes{{"9", wish({{"resourceId", kApple}, {"updateTime", 999}})}};
    for (int id = 1; id <= 5; ++id) wishes[std::to_string(id)] = wish({{"updateTime", 900 + id}});
    setIncoming(wishes);
    tapDog();
    EXPECT_THAT(takeSentCommands(), IsEmpty());
    stage.run(0.6f);
    EXPECT_EQ(list()->getItems()->count(), 5);
    const WishData& data = user.getWishData();
    EXPECT_TRUE(data.getIncomingWish(5).seen);
    EXPECT_FALSE(data.getIncomingWish(2).seen || data.getIncomingWish(1).seen);
    list()->setContentOffset({0, -list()->getLowerScrollBound()});
    stage.run(0.1f);
    EXPECT_TRUE(data.getIncomingWish(1).seen);
}

TEST_F(Wishing, TicksStayAndTheListRestsWhileGoodsAreLacking) {
    setIncoming({{"1", wish({{"resourceCount", 11}})}, {"2", wish()}});
    tapDog();
    stage.run(0.6f);
    WishListWindow& window = *WishListWindow::existing();
    // A second check takes the tick off again, so wish 2 ends unticked and wish 1 remains. Its 11
    // wheat are more than the 10 in stock, so accepting opens NotEnoughRes. A wish that arrives
    // meanwhile must not wake the list's buttons.
    for (const int id : {1, 2, 2}) window.onIncomimgWishCheck(tagged(id));
    engine::Node* const accept = window.buttonsController->getChildren().at(2);
    window.onIncomingAnswerClick(accept);
    EXPECT_TRUE(WindowManager::instance()->haveWindow("NotEnoughRes"));
    EXPECT_THAT(window.getIncomingSelectedSlots(), ElementsAre(1));
    setIncoming({{"3", wish()}});
    EXPECT_FALSE(list()->getButtons()->getIsActive());
}
