/*
 * Checks the player's market, from the plain record through the market window to the sale and info
 * windows that open from it. The fixture fills the tables and the player's goods; the tests then
 * call the window handlers directly and read the outcome from the user, the slots and the queued
 * server commands. A sale is booked as soon as the offer is placed, while a purchase on another
 * farm sends a command and is booked when onBuyItemComplete brings the answer. The clock starts at
 * 1000, and expected times are reckoned from there.
 */
#include "Classes/Market/Market.h"

#include "Classes/Bank/ConfirmGoToBank.h"
#include "Classes/LoadingCircle/LoadingCircle.h"
#include "Classes/Market/MarketGoodsInfo.h"
#include "Classes/Market/MarketItem.h"
#include "Classes/Market/SaleOfGoods.h"
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
#include "tests/support/ProducingFarm.h"
#include "tests/support/TextsBelow.h"

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;

// The player has 7 wheat, which may cost 9 coins apiece, and 10 brilliants. Apples open at level 12.
class Stall : public ProducingFarm {
protected:
    Stall() {
        Record wheat{{"id", kWheat}, {"storageType", "barn"}, {"icon", 1}, {"marketPriceMax", 9}};
        Record apples{{"id", kApple}, {"storageType", "barn"}, {"icon", 1}, {"levelMin", 12}};
        setTable(&DataHolder::resources, Record{{"1", wheat}, {"2", apples}});
        // Bought slots cost 3 brilliants, then 5, until there are 7 slots. An advert costs 1
        // brilliant unless the free one is due.
        setTable(&DataHolder::marketSettings, Record{{"slotDefaultCount", 4},
                                                     {"slotMaxCount", 7},
                                                     {"slotBuyPrice", 3},
                                                     {"slotBuyPriceType", 2},
                                                     {"slotBuyPriceStep", 2},
                                                     {"advPrice", 1},
                                                     {"advPriceType", 2},
                                                     {"advCooldown", 300},
                                                     {"dropPrice", 1},
                                                     {"dropPriceType", 2},
                                                     {"slotUsingFriends", List{Record{{"friendsCnt", 1}}}}});
        // With 7 wheat inside, this leaves room for 13 more, enough for two offers of 5.
        user.setBarnCapacity(20);
        user.setResources(Record{{"1", 7}});
        user.setMarketSlots(4);
    }

    static Market& market() { return *Market::instance(); }
    static void tap(int tag) { market().openSaleOfGoods(market().getMarketItemByTag(tag)); }
    // The price is for the whole lot: 5 pieces cost 20 together, not 20 each.
    static Record offer(int resourceId) { return {{"resourceId", resourceId}, {"count", 5}, {"price", 20}}; }
    // Drops whatever was queued up to here, so that a test compares just the commands of its own
    // taps.
    void open() {
        WindowManager::instance()->addWindow(&market());
        takeSentCommands();
    }
    void openWith(const Record& slots) {
        user.getMarket().updateFromData(Record{{"slots", slots}});
        open();
    }
    void visitWithGold(int gold) {
        user.updateMoney(gold, 10);
        user.setIsUserFarm(false);
        user.setUid(9);
        user.setFriendMarketSlotCount(3);
        openWith({{"1", offer(kWheat)}, {"2", offer(kWheat)}, {"3", offer(kApple)}});
    }
    // The slot must be empty, because a tap on a filled one shows MarketGoodsInfo and there would
    // be no sale window to return.
    SaleOfGoods& openSale(int slot) {
        tap(slot);
        return *SaleOfGoods::existing();
    }

    const ErrorLog log;
};

// Both times equal the clock's 1000, yet the limits differ: an advert with advTime 1000 is already
// over, while the free one with advCooldown 1000 is not due before 1001. The empty update resets
// the cooldown and the slots but keeps slotCurrentFriends.
TEST_F(Stall, TheRecordKeepsItsFriendsAndKnowsWhenAdvertsEnd) {
    MarketData record;
    record.updateFromData(
        Record{{"slotCurrentFriends", 2},
               {"advCooldown", 1000},
               {"slots", Record{{"2", Record{{"advTime", 1000}, {"sold", 2}, {"resourceId", 1}}}}}});
    EXPECT_FALSE(record.haveFreeAdv());
    EXPECT_FALSE(record.getItemInSlot(2)->haveAdv());
    EXPECT_TRUE(record.haveSoldItems());
    EXPECT_FALSE(record.haveNotSoldItems());
    record.updateFromData(Record{});
    EXPECT_TRUE(record.haveFreeAdv());
    EXPECT_FALSE(record.haveSoldItems());
    EXPECT_EQ(record.slotCurrentFriends, 2);
}

// The slot gained through a friend is the fifth and does not raise the price, so the two bought
// ones still cost 3 and 5. They bring the stall to its maximum of 7, where the button for buying
// disappears.
TEST_F(Stall, EachBoughtSlotMakesTheNextDearerAndThoseOfFriendsDoNot) {
    user.getMarketSlotUsingFriends(1);
    open();
    EXPECT_FALSE(market().getMarketItemByTag(Market::BuyForFriendsTag));
    tap(Market::BuyForMoneyTag);
    tap(Market::BuyForMoneyTag);
    EXPECT_EQ(user.getMoneyBrilliant(), 10 - 3 - 5);
    EXPECT_TRUE(market().getMarketItemByTag(7));
    EXPECT_FALSE(market().getMarketItemByTag(Market::BuyForMoneyTag));
}

TEST_F(Stall, CountAndPriceStayWithinTheirLimits) {
    struct Case {
        void (SaleOfGoods::*stepper)(engine::Node*);
        int taps;
        int count;
        int price;
    };
    open();
    // An untouched offer is 3 of the 7 wheat for 13. The counts 7 and 1 are priced at 4 apiece,
    // giving 28 and 4. For 3 pieces the price ends at 3 * 9 = 27 above and at 1 coin apiece below.
    // The taps overshoot on purpose, to show that the steppers stop at the limits.
    for (const Case& row :
         {Case{&SaleOfGoods::onPlusGood, 0, 3, 13}, Case{&SaleOfGoods::onPlusGood, 9, 7, 28},
          Case{&SaleOfGoods::onMinusGood, 9, 1, 4}, Case{&SaleOfGoods::onPlusPrice, 30, 3, 27},
          Case{&SaleOfGoods::onMinusPrice, 30, 3, 3}}) {
        // The row before has taken its goods out of the barn, and each row's figures assume 7
        // wheat.
        user.setResources(Record{{"1", 7}});
        SaleOfGoods& sale = openSale(1);
        for (int i = 0; i < row.taps; ++i) (sale.*row.stepper)(nullptr);
        sale.onOfferingItems(nullptr);
        MarketItemData& placed = *user.getMarket().getItemInSlot(1);
        EXPECT_EQ(placed.count, row.count);
        EXPECT_EQ(placed.price.getCount(), row.price);
        EXPECT_EQ(user.getResourceCount(kWheat), 7 - row.count);
        // Empties the slot, so that the next row's tap opens the sale window again.
        placed.clear();
    }
}

// Choosing the barn tab drops the selection, so the plus button and the offer that follow find no
// good: the window stays open and nothing is sent.
TEST_F(Stall, ATabForgetsTheChosenGoodEvenWhenItShowsAlready) {
    open();
    SaleOfGoods& sale = openSale(1);
    sale.updateTabBar(sale.buttonsController->getButtonByTag(StorageBarn));
    sale.onPlusGood(nullptr);
    sale.onOfferingItems(nullptr);
    EXPECT_EQ(SaleOfGoods::existing(), &sale);
    EXPECT_THAT(takeSentCommands(), IsEmpty());
}

// The first advert is free and runs until 1000 + 300 = 1300. The second would cost 1 brilliant,
// which the player lacks, so the bank is offered before anything is booked: 7 - 3 = 4 wheat remain
// and one command is queued.
TEST_F(Stall, AnAdvertThatCannotBePaidLeavesTheGoodsInTheBarn) {
    user.updateMoney(0, 0);
    open();
    for (const int slot : {1, 2}) {
        SaleOfGoods& sale = openSale(slot);
        sale.onCheck(nullptr);
        sale.onOfferingItems(nullptr);
    }
    EXPECT_TRUE(ConfirmGoToBank::existing());
    EXPECT_EQ(user.getMarket().getItemInSlot(1)->advTime, 1300);
    EXPECT_EQ(user.getResourceCount(kWheat), 4);
    EXPECT_EQ(takeSentCommands().size(), 1u);
}

TEST_F(Stall, CountsDownToTheFreeAdvertAlsoWhenTheMachineHasSlept) {
    user.getSelfMarket().advCooldown = 30000;
    open();
    const SaleOfGoods& sale = openSale(1);
    // Jumps the clock without letting the seconds between tick by. One second later it reads
    // 29993, so the label must show 7, which a counter lowered once per tick would miss.
    user.setServerTime(30000 - 8);
    pass(1);
    EXPECT_THAT(textsBelow(sale), Contains("7 sec"));
    // Now the clock stands at exactly 30000, and the free advert is due only after that moment.
    pass(7);
    EXPECT_THAT(textsBelow(sale), Contains("freeAdAfter")) << "it would still cost something";
    pass(1);
    EXPECT_THAT(textsBelow(sale), testing::Not(Contains("freeAdAfter")));
}

TEST_F(Stall, WhatIsSoldMeanwhileCanNoLongerBeRemovedOrAdvertised) {
    openWith({{"1", offer(kWheat)}});
    tap(1);
    stage.run(0.1f);
    ASSERT_TRUE(MarketGoodsInfo::existing());
    // The info window must notice this by itself on a later frame, since nobody tells it.
    user.getMarket().getItemInSlot(1)->sold = true;
    stage.run(0.1f);
    EXPECT_FALSE(MarketGoodsInfo::existing());
}

// One purchase can be pending at a time: the tap on slot 2 is ignored while slot 1 waits. A
// refusal leaves the gold alone but empties the slot on show.
TEST_F(Stall, APurchaseWaitsForTheAnswer) {
    visitWithGold(20);
    EXPECT_FALSE(market().getMarketItemByTag(3)->getSelector()) << "apples are locked";
    tap(1);
    tap(2);
    EXPECT_THAT(takeSentCommands(), ElementsAre(testing::HasSubstr("slotId=1")));
    Market::onBuyItemComplete(false);
    EXPECT_EQ(user.getMoneyGold(), 20);
    EXPECT_EQ(market().getMarketItemByTag(1)->getResourceId(), 0);

    // An answer that carries just the command's name ends the wait too, and slot 2 keeps its
    // goods, so it can be tapped again. The purchase that succeeds costs 20 and adds 5 wheat to
    // the 7.
    tap(2);
    ServerConnection::instance()->parseTovanCommand(
        std::make_shared<NQ::NQAmfCpp>(Record{{"sq", "buyMarketItem"}}));
    EXPECT_FALSE(LoadingCircle::existing());
    tap(2);
    Market::onBuyItemComplete(true);
    EXPECT_FALSE(LoadingCircle::existing());
    EXPECT_EQ(user.getMoneyGold(), 0);
    EXPECT_EQ(user.getResourceCount(kWheat), 12);
}

// The answer is booked for the player even when the market window is gone, and the slot is emptied
// as well.
TEST_F(Stall, WhatWasBoughtArrivesAlsoWithoutTheWindowAndOnAnotherFarm) {
    visitWithGold(40);
    tap(1);
    market().safeRemove();
    ASSERT_FALSE(Market::existing());
    Market::onBuyItemComplete(true);
    EXPECT_EQ(user.getMoneyGold(), 20);
    EXPECT_EQ(user.getResourceCount(kWheat), 12);
    EXPECT_EQ(user.getMarket().getItemInSlot(1)->resourceId, 0);

    open();
    tap(2);
    // The player has moved on to a third farm before the answer comes. Gold and wheat are still
    // booked, but slot 2 now belongs to a different seller and must keep its goods.
    user.setUid(10);
    Market::onBuyItemComplete(true);
    EXPECT_EQ(user.getMoneyGold(), 0);
    EXPECT_EQ(user.getResourceCount(kWheat), 17);
    EXPECT_EQ(user.getMarket().getItemInSlot(2)->resourceId, kWheat) << "that is another seller's";
    // With no purchase pending, a further answer must not hand out the goods twice.
    Market::onBuyItemComplete(true);
    EXPECT_EQ(user.getResourceCount(kWheat), 17);
}

TEST_F(Stall, NothingIsBoughtWithoutRoomOrGold) {
    visitWithGold(20);
    // 7 + 5 = 12 pieces do not fit into 11. With a capacity of 12 they just do, and then the
    // missing coin, 19 against 20, stops the purchase and brings up the bank.
    user.setBarnCapacity(11);
    tap(1);
    user.setBarnCapacity(12);
    user.updateMoney(19, 10);
    tap(1);
    EXPECT_TRUE(ConfirmGoToBank::existing());
    EXPECT_THAT(takeSentCommands(), IsEmpty());
}
