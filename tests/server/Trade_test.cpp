/*
 * Checks that the offers and orders which the game makes up leave no profit to a player who buys
 * goods and sells them on. settle brings a new player to the point where neighbours, courier,
 * customers, guests and train have all made their offers. The test then compares each price with
 * two bounds from the tables: what the goods are worth at the stall and the least price that a
 * seller may ask.
 */
#include "server/farms/Neighbours.h"
#include "server/rules/Demand.h"
#include "tests/server/Village.h"

using server::Goods;

// A player at whom all who buy and sell have called.
class Trade : public Village {
protected:
    static constexpr int kCheese = 148;

    void settle(int level) {
        usePlan(R"({"level": )" + std::to_string(level) +
                R"(, "tutorialStep": -1, "money": {"1": 5000, "2": 50}, "train": {}, "objects": {}})");
        server::settleNeighbours(world);
        // All levels share one world, so each gets a player with a name of its own.
        ann = newPlayer("ann" + std::to_string(level));
        send(ann, "repairTrain", {{"isAlterPrice", false}});
        pass(4 * 3600);
        send(ann, "courierEmploy", {{"employType", 1}});
        send(ann, "courierCreateOrder", {{"resourceId", kCheese}});
        // Twelve steps of a minute, so that the game acts at each of these times and not just at
        // the last.
        for (int minute = 0; minute < 12; ++minute) pass(60);
    }
    void pass(int seconds) {
        now += seconds;
        game.doWhatIsDue();
    }

    void expectFairSeller(const Value& offer) const {
        const Goods goods{{offer.at("resourceId").intValue(), offer.at("count").intValue()}};
        EXPECT_GE(offer.at("price").intValue(), leastPriceOf(tables, goods));
    }
    void expectFairCustomer(const Goods& goods, int pay) const {
        EXPECT_GT(pay, server::worthOf(tables, goods)) << "the stall pays as much";
        // Allows a pay of at most 8/7 of the least price, in whole numbers to avoid rounding. With
        // a least price of 70, a pay of 80 passes (560 against 560) and 81 fails (567).
        EXPECT_LE(7 * pay, 8 * leastPriceOf(tables, goods)) << "it pays to buy for him";
    }

    const server::Tables tables{PACKAGE};
    Player ann;
};

TEST_F(Trade, CustomersPayMoreThanTheStallAndNobodySellsMuchCheaper) {
    for (const int level : {14, 25, 40}) {
        settle(level);
        const Value farm = farmOf(ann->uid).record;
        for (int uid = 1; uid <= server::kNeighbourCount; ++uid) {
            const server::Farm neighbour = farmOf(uid);
            for (const auto& [slot, offer] : neighbour.record.at("market").at("slots"))
                expectFairSeller(offer);
        }
        // The exact sizes here and below keep the loops from passing over empty lists.
        ASSERT_EQ(farm.at("courier").at("order").at("results").size(), 3);
        for (const Value& offer : server::elementsOf(farm.at("courier").at("order").at("results")))
            expectFairSeller(offer);

        ASSERT_EQ(farm.at("orders").size(), 8);
        for (const auto& [slot, order] : farm.at("orders"))
            expectFairCustomer(server::goodsOf(order.at("resources")), order.at("money").intValue());
        ASSERT_EQ(farm.at("guests").at("slots").size(), 2);
        for (const auto& [slot, guest] : farm.at("guests").at("slots")) {
            const Value& wish = guest.at("order");
            expectFairCustomer({{wish.at("resourceId").intValue(), wish.at("count").intValue()}},
                               wish.at("price").intValue());
        }
        // The train pays for each box and once more for the whole, so it is judged as one load.
        // Boxes with the same resource are added up: 3 and 2 count as 5.
        Goods load;
        int pay = farm.at("train").at("reward").at("money").intValue();
        for (const auto& [id, box] : farm.at("train").at("boxes")) {
            load[box.at("resourceId").intValue()] += box.at("count").intValue();
            pay += box.at("money").intValue();
        }
        ASSERT_FALSE(load.empty());
        expectFairCustomer(load, pay);
    }
}
