#include "Classes/NotEnoughRes/NotEnoughRes.h"

#include "Classes/Bank/ConfirmGoToBank.h"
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
        const auto priced = [](int brilliants, int gold) {
            return Record{
                {"storageType", "silo"}, {"icon", 1}, {"price", brilliants}, {"marketPriceMax", gold}};
        };
        setTable(&DataHolder::resources, Record{{"1", priced(3, 10)}, {"2", priced(5, 20)}});
        user.setResources(Record{{"2", 20}});
    }

    static BaseMapObject* object(int id) { return MapController::instance()->getObjectFromContainer(id); }
    static void buy() { NotEnoughRes::existing()->onClick(nullptr); }
    static NotEnoughResInfo lacking(std::vector<Resource> goods) {
        NotEnoughResInfo info;
        info.resources = std::move(goods);
        return info;
    }

    const ErrorLog log;
};

TEST_F(MissingGoods, AreWhatTheActionNeedsBeyondTheStock) {
    user.setResources(Record{{"1", 3}, {"2", 4}});
    user.setOrders(Record{{"2", Record{{"resources", Record{{"1", 3}, {"2", 9}}}}}});
    user.setTrainData(Record{{"boxes", Record{{"2", Record{{"resourceId", kWheat}, {"count", 7}}}}}});
    const std::size_t orders = user.getOrders().size();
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

TEST_F(MissingGoods, HaveAPriceAndAnEstimateForTheCourier) {
    int brilliants = -1;
    int gold = -1;
    NotEnoughRes::getItemsPrice(brilliants, gold, lacking({{kWheat, 2}, {kApple, 1}}));
    EXPECT_EQ(brilliants, 11);
    EXPECT_EQ(gold, 28);
}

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
    EXPECT_FALSE(NotEnoughRes::existing()->initDialog(lacking({{kApple, 1}})));
    buy();
    EXPECT_THAT(takeSentCommands(),
                ElementsAre("buyResource count=1 resourceId=1", StartsWith("startProduction")));
    EXPECT_EQ(user.getMoneyBrilliant(), 7);
    EXPECT_EQ(slot(Bed).recipeId, Wheat);
    EXPECT_FALSE(NotEnoughRes::existing());
}

TEST_F(MissingGoods, FillEmptySlotsAsFarAsTheyGoAndOpenNoSecondDialog) {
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
    NotEnoughRes::show({object(Bed), Wheat, 4, NotEnoughToProduce});
    buy();
    ASSERT_TRUE(ConfirmGoToBank::existing());
    EXPECT_FALSE(ConfirmGoToBank::existing()->getIsGold());
    EXPECT_TRUE(NotEnoughRes::existing());
    EXPECT_EQ(user.getMoneyBrilliant(), 10);
    EXPECT_THAT(takeSentCommands(), IsEmpty());
}

TEST_F(MissingGoods, AreKeptWhenTheirObjectHasLeftTheMap) {
    ASSERT_FALSE(logic.startProduction(Bed, Wheat, 1));
    MapController::instance()->removeObjectFromMap(object(Bed));
    stage.run(0.1f);
    buy();
    EXPECT_THAT(takeSentCommands(), ElementsAre(StartsWith("buyResource")));
    EXPECT_EQ(user.getResourceCount(kWheat), 1);
}

TEST_F(MissingGoods, AChestThatHasGoneIsNotPaidFor) {
    const NotEnoughResInfo key(nullptr, Resource{kWheat, 1}, NotEnoughForChest);
    NotEnoughRes::show(key);
    EXPECT_FALSE(NotEnoughRes::existing());
    EXPECT_THAT(log.messages(), Contains("Chest settings not loaded!"));

    setTable(&DataHolder::chestSettings, Record{{"openPrice", 10}, {"openPriceType", 2}});
    NotEnoughRes::show(key);
    buy();
    EXPECT_FALSE(NotEnoughRes::existing());
    EXPECT_EQ(user.getMoneyBrilliant(), 10);
    EXPECT_THAT(takeSentCommands(), IsEmpty());
}
