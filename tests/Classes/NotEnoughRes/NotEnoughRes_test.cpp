/*
 * Exercises the dialog that offers goods an action lacks: how the shortage follows from the stock,
 * what it costs, and what paying for it sets off. A NotEnoughResInfo works out its goods when it
 * is constructed, so stock, orders and train data have to be set before it. The dialog opens
 * through a failed startProduction() or through NotEnoughRes::show(), and buy() then presses its
 * button. The purchase is sent first and the action that was held up follows it, which the tests
 * read back in order with takeSentCommands().
 */
#include "Classes/NotEnoughRes/NotEnoughRes.h"

#include "Classes/Bank/ConfirmGoToBank.h"
#include "Classes/LastCrop/LastCrop.h"
#include "EngineExtensions/Layout/Placement.h"
#include "tests/support/ProducingFarm.h"

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::StartsWith;

// The player has no wheat, which costs 3 brilliants, and a silo full of apples.
class MissingGoods : public ProducingFarm {
protected:
    MissingGoods() {
        // Both goods are kept in the silo, so they compete for the same room.
        const auto priced = [](int brilliants, int gold) {
            return Record{
                {"storageType", "silo"}, {"icon", 1}, {"price", brilliants}, {"marketPriceMax", gold}};
        };
        setTable(&DataHolder::resources, Record{{"1", priced(3, 10)}, {"2", priced(5, 20)}});
        user.setResources(Record{{"2", 20}});
    }

    static BaseMapObject* object(int id) { return MapController::instance()->getObjectFromContainer(id); }
    // Needs an open dialog, since the result of existing() is dereferenced right away.
    static void buy() { NotEnoughRes::existing()->onClick(nullptr); }
    // Fills in the goods by hand instead of deriving them from an action, so that price and layout
    // can be tested with a chosen mix.
    static NotEnoughResInfo lacking(std::vector<Resource> goods) {
        NotEnoughResInfo info;
        info.resources = std::move(goods);
        return info;
    }

    // Members are constructed before the constructor's body runs, so errors logged while the
    // tables are being set are collected too.
    const ErrorLog log;
};

TEST_F(MissingGoods, AreWhatTheActionNeedsBeyondTheStock) {
    user.setResources(Record{{"1", 3}, {"2", 4}});
    user.setOrders(Record{{"2", Record{{"resources", Record{{"1", 3}, {"2", 9}}}}}});
    user.setTrainData(Record{{"boxes", Record{{"2", Record{{"resourceId", kWheat}, {"count", 7}}}}}});
    // Counted beforehand to show that asking for the unknown order 77 adds no entry to the orders.
    const std::size_t orders = user.getOrders().size();
    // The stock is 3 wheat and 4 apples. Five sowings need 5 wheat, so 2 are missing; three need
    // just what is there, and the list is empty rather than holding a zero. Order 2 wants 3 wheat
    // and 9 apples and lacks only 5 apples; box 2 lacks 7 - 3 = 4 wheat. The unknown id 77 and the
    // guest case give an empty list, and nothing is logged.
    const std::pair<NotEnoughResInfo, std::vector<Resource>> cases[] = {
        {{object(Bed), Wheat, 5, NotEnoughToProduce}, {{kWheat, 2}}},
        {{object(Bed), Wheat, 3, NotEnoughToProduce}, {}},
        {{object(Tree), Resource{kApple, 5}, NotEnoughToClear}, {{kApple, 1}}},
        {{2, NotEnoughForOrder}, {{kApple, 5}}},
        {{2, NotEnoughForTrainBox}, {{kWheat, 4}}},
        {{77, NotEnoughForOrder}, {}},
        {{77, NotEnoughForTrainBox}, {}},
        {{2, NotEnoughForGuest}, {}},
    };
    for (const auto& [info, missing] : cases) EXPECT_EQ(info.resources, missing) << info.actionType;
    EXPECT_EQ(user.getOrders().size(), orders);
    EXPECT_THAT(log.messages(), IsEmpty());
}

// Brilliants are the plain sum, 2 * 3 + 1 * 5 = 11. The highest market prices would give 2 * 10 +
// 1 * 20 = 40 gold, and the estimate is seven tenths of that, 28.
TEST_F(MissingGoods, HaveAPriceAndAnEstimateForTheCourier) {
    int brilliants = -1;
    int gold = -1;
    NotEnoughRes::getItemsPrice(brilliants, gold, lacking({{kWheat, 2}, {kApple, 1}}));
    EXPECT_EQ(brilliants, 11);
    EXPECT_EQ(gold, 28);
}

// A width of 1600 gives four columns 400 apart. The last row is centred on its own, so its two
// items stand at -200 and 200 instead of under the first two columns. Dividing by byDevice(1)
// keeps the expected places independent of the device's scale.
TEST_F(MissingGoods, StandInCentredRowsOfFour) {
    const engine::Node* const list =
        NotEnoughRes::createItemsListNode(1600, lacking(std::vector(6, Resource{kWheat, 1})));
    std::vector<engine::Point> places;
    for (const auto& item : list->getChildren()) places.push_back(item->getPosition() / byDevice(1));
    EXPECT_EQ(places, (std::vector<engine::Point>{
                          {-600, 80}, {-200, 80}, {200, 80}, {600, 80}, {-200, -80}, {200, -80}}));
}

TEST_F(MissingGoods, AreBoughtEvenIntoAFullSiloAndTheBedIsSown) {
    ASSERT_FALSE(logic.startProduction(Bed, Wheat, 1));
    ASSERT_TRUE(NotEnoughRes::existing());
    // A second request is turned down while the dialog is open, and the purchase below is still
    // the wheat, not this apple.
    EXPECT_FALSE(NotEnoughRes::existing()->initDialog(lacking({{kApple, 1}})));
    buy();
    EXPECT_THAT(takeSentCommands(),
                ElementsAre("buyResource count=1 resourceId=1", StartsWith("startProduction")));
    // One wheat at 3 brilliants leaves 7 of the 10 the player starts with.
    EXPECT_EQ(user.getMoneyBrilliant(), 7);
    EXPECT_EQ(slot(Bed).recipeId, Wheat);
    EXPECT_FALSE(NotEnoughRes::existing());
}

TEST_F(MissingGoods, FillEmptySlotsAsFarAsTheyGoAndOpenNoSecondDialog) {
    // With slot 1 busy, only slot 2 can take a Bread although two were asked for. The rest ends in
    // the log, not in a new dialog that would offer the goods again.
    slot(Factory, 1) = {2000, Wheat};
    ASSERT_FALSE(logic.startProduction(Factory, Bread, 2));
    buy();
    EXPECT_EQ(slot(Factory, 1).recipeId, Wheat);
    EXPECT_EQ(slot(Factory, 2).recipeId, Bread);
    EXPECT_EQ(slot(Factory, 3).recipeId, 0);
    EXPECT_THAT(log.messages(), Contains("Cant sowing!!!"));
    EXPECT_FALSE(NotEnoughRes::existing());
}

TEST_F(MissingGoods, ThatCostTooMuchLeadToTheBank) {
    // Four wheat cost 4 * 3 = 12 brilliants and the player has 10. The bank is asked for
    // brilliants, not gold, and the dialog stays open behind it with nothing taken or sent.
    NotEnoughRes::show({object(Bed), Wheat, 4, NotEnoughToProduce});
    buy();
    ASSERT_TRUE(ConfirmGoToBank::existing());
    EXPECT_FALSE(ConfirmGoToBank::existing()->getIsGold());
    EXPECT_TRUE(NotEnoughRes::existing());
    EXPECT_EQ(user.getMoneyBrilliant(), 10);
    EXPECT_THAT(takeSentCommands(), IsEmpty());
}

// The dialog outlives its object: the wheat is still paid for and put in stock, but no
// startProduction follows.
TEST_F(MissingGoods, AreKeptWhenTheirObjectHasLeftTheMap) {
    ASSERT_FALSE(logic.startProduction(Bed, Wheat, 1));
    MapController::instance()->removeObjectFromMap(object(Bed));
    stage.run(0.1f);
    buy();
    EXPECT_THAT(takeSentCommands(), ElementsAre(StartsWith("buyResource")));
    EXPECT_EQ(user.getResourceCount(kWheat), 1);
}

TEST_F(MissingGoods, AreNotOfferedForAChestThatHasGone) {
    const NotEnoughResInfo key(nullptr, Resource{kWheat, 1}, NotEnoughForChest);
    NotEnoughRes::show(key);
    EXPECT_FALSE(NotEnoughRes::existing());
    EXPECT_THAT(log.messages(), Contains("Chest settings not loaded!"));

    // With the settings in place the message above no longer explains the refusal; what is left is
    // the chest itself, which is null.
    setTable(&DataHolder::chestSettings, Record{{"openPrice", 10}, {"openPriceType", 2}});
    NotEnoughRes::show(key);
    stage.run(0.1f);
    EXPECT_FALSE(NotEnoughRes::existing());
}

TEST_F(MissingGoods, AreNoLongerOfferedWhenWhatAsksForThemIsGone) {
    const Record box{{"resourceId", kWheat}, {"count", 3}};
    const auto forOrder = [] { return NotEnoughResInfo(1, NotEnoughForOrder); };
    const auto forBox = [] { return NotEnoughResInfo(1, NotEnoughForTrainBox); };
    const auto forWish = [] { return NotEnoughResInfo(std::set{1}); };
    // These are functions because the info reads the user's data when it is built, and that data
    // is set anew in each round of the loop below.
    const struct {
        const char* what;
        NotEnoughResInfo (*lack)();
        std::function<void()> happen;
    } cases[] = {
        {"another order", forOrder, [&] { user.newOrder(1, Record{{"resources", Record{{"1", 4}}}}); }},
        {"an order that has run out", forOrder, [&] { user.setServerTime(1101); }},
        {"a box that a friend has filled", forBox, [&] { user.getTrainData().getBoxById(1).done = true; }},
        {"a train that has left", forBox, [&] { user.setServerTime(2001); }},
        {"another train", forBox, [&] { user.getTrainData().arriving = 950; }},
        {"a wish that was taken back", forWish, [&] { user.getWishData().incoming.clear(); }},
    };
    // Each round starts at time 1000 with an order that runs until 1100 and a train that is there
    // from 900 to 2000. So 1101 and 2001 are just past the end, and an arrival of 950 marks a
    // different train. The dialog has to survive one run before the change and be gone after the
    // next.
    for (const auto& [what, lack, happen] : cases) {
        SCOPED_TRACE(what);
        user.setServerTime(1000);
        user.newOrder(1, Record{{"expires", 1100}, {"resources", Record{{"1", 3}}}});
        user.setTrainData(Record{{"arriving", 900}, {"leaving", 2000}, {"boxes", Record{{"1", box}}}});
        user.getWishData().incoming[1] = WishReqData(1, 0, Record{{"resourceId", 1}, {"resourceCount", 3}});
        NotEnoughRes::show(lack());
        stage.run(0.1f);
        ASSERT_TRUE(NotEnoughRes::existing());
        happen();
        stage.run(0.1f);
        EXPECT_FALSE(NotEnoughRes::existing());
    }
}

TEST_F(MissingGoods, AreBoughtForTheLastOfACropOnlyAfterAWarning) {
    setTable(&DataHolder::resources,
             Record{{"1", Record{{"storageType", "silo"}, {"icon", 1}, {"price", 3}, {"flags", 2}}}});
    user.setResources(Record{{"1", 2}});
    user.newOrder(1, Record{{"resources", Record{{"1", 4}}}});
    // The order wants 4 wheat and the player has 2. The 2 he buys would go out with his own,
    // leaving none, hence the warning.
    NotEnoughRes::show({1, NotEnoughForOrder});
    buy();
    ASSERT_TRUE(LastCrop::existing());
    // Declining sends nothing but leaves the dialog open, so buy() can be pressed again.
    LastCrop::existing()->onNo(nullptr);
    EXPECT_THAT(takeSentCommands(), IsEmpty());

    buy();
    LastCrop::existing()->onYes(nullptr);
    EXPECT_THAT(takeSentCommands(),
                ElementsAre("buyResource count=2 resourceId=1", "completeOrder slotId=1"));
    // Two wheat at 3 brilliants each: 10 - 6 = 4.
    EXPECT_EQ(user.getMoneyBrilliant(), 4);
    EXPECT_FALSE(NotEnoughRes::existing());

    // What is sown comes back, and of what he has none of he loses nothing.
    user.setResources(Record{{"1", 1}});
    EXPECT_EQ(NotEnoughResInfo(object(Bed), Wheat, 2, NotEnoughToProduce).lastCrop, 0);
    EXPECT_EQ(NotEnoughResInfo(object(Factory), Bread, 2, NotEnoughToProduce).lastCrop, kWheat);
    user.setResources(Record{{"1", 0}});
    EXPECT_EQ(NotEnoughResInfo(object(Factory), Bread, 2, NotEnoughToProduce).lastCrop, 0);
}
