/*
 * Sends the commands of the shop as a player would and judges them by the saved farm, which is
 * read anew for each check. The helpers build the keys of a command from the state of the farm at
 * that moment, and buy measures a purchase by the coins that are gone. A refused command isn't
 * reported to the test; it shows in a price of 0 or in a farm whose bytes are the same as before.
 */
#include "Classes/Shop/WeeklyOffers.h"
#include "server/rules/Calendar.h"
#include "tests/server/Village.h"

using server::Currency;
using server::Farm;

class Shopping : public Village {
protected:
    Shopping() {
        usePlan(R"({"like": "first", "level": 7, "money": {"1": 1000}, "artikulStorage": {"73": 1}})");
        ann = newPlayer("ann");
    }

    int idOfFirst(int artikulId) {
        // The farm is a variable of the loop because its objects are read from it. As a temporary
        // within the range expression it could be gone before the first pass.
        for (Farm farm = farmOf(ann->uid); const server::FarmObject& object : farm.objects()) {
            if (object.record.at("artikulId").intValue() == artikulId)
                return object.record.at("id").intValue();
        }
        return 0;
    }
    // Counts on the last object in the list having the highest id.
    int nextId() {
        return server::elementsOf(farmOf(ann->uid).record.at("objects")).back().at("id").intValue() + 1;
    }
    Members purchase(int artikulId, int x, int y) {
        return {{"objectId", nextId()}, {"artikulId", artikulId}, {"params", Members{{"x", x}, {"y", y}}}};
    }
    // An animal has no place of its own: it names the yard, the first object with artikulId 32, as
    // its container.
    Members animal(int artikulId) {
        return {{"artikulId", artikulId}, {"params", Members{{"container", idOfFirst(32)}}}};
    }
    // Gives the coins that it cost.
    int buy(const Members& keys) {
        // A refusal costs nothing, so tests take 0 for one.
        const int before = farmOf(ann->uid).money(Currency::Coins);
        send(ann, "buyArtikul", keys);
        return before - farmOf(ann->uid).money(Currency::Coins);
    }

    Player ann;
};

TEST_F(Shopping, BedsGetDearerAndEndAtTheLimitOfTheLevel) {
    std::vector<int> prices;
    // The beds lie two apart in rows of six: number 7 goes to x = 38 + 1 * 2 = 40 and y = 12 + 1 *
    // 2 = 14. Six cost 10 and four cost 15; the eleventh is refused, hence the 0.
    for (int i = 0; i < 11; ++i) prices.push_back(buy(purchase(25, 38 + i % 6 * 2, 12 + i / 6 * 2)));
    EXPECT_THAT(prices, testing::ElementsAre(10, 10, 10, 10, 10, 10, 15, 15, 15, 15, 0));
}

TEST_F(Shopping, AnAnimalIsASlotOfItsYard) {
    const int first = buy(animal(42));
    EXPECT_GT(first, 0);
    EXPECT_GT(buy(animal(42)), first);
    EXPECT_EQ(farmOf(ann->uid).object(idOfFirst(32)).slotsCount(), 2);
}

TEST_F(Shopping, ATreeGrowsAtOnce) {
    buy(purchase(61, 40, 14));
    const server::Product fruit = farmOf(ann->uid).object(idOfFirst(61)).product(1);
    EXPECT_EQ(fruit.recipeId, 1211);
    EXPECT_GT(fruit.readyAt, now);
}

TEST_F(Shopping, AFactoryIsCompletedWhenItsTimeIsOverOrPaidFor) {
    buy(purchase(51, 40, 14));
    const Members mill{{"objectId", idOfFirst(51)}};
    const auto builtAt = [&] {
        return farmOf(ann->uid).object(idOfFirst(51)).record.at("buildingTime").intValue();
    };
    // Comes 20 seconds too early, so the building time must stay as it is.
    send(ann, "completeBuilding", mill);
    EXPECT_EQ(builtAt(), now + 20);
    send(ann, "speedUpBuilding", mill);
    send(ann, "completeBuilding", mill);
    EXPECT_EQ(builtAt(), 0);
    EXPECT_EQ(farmOf(ann->uid).money(Currency::Brilliants), 12);
}

TEST_F(Shopping, WhatIsStoredIsPlacedAndARockGivesWayToAPickaxe) {
    send(ann, "moveObjectToFarm", {{"artikulId", 73}, {"params", Members{{"x", 40}, {"y", 14}}}});
    EXPECT_EQ(farmOf(ann->uid).record.at("artikulStorage").at("73").intValue(), 0);

    constexpr int pickaxe = 182;
    send(ann, "buyResource", {{"resourceId", pickaxe}, {"count", 1}});
    const int rock = idOfFirst(192);
    send(ann, "destructObject", {{"objectId", rock}});
    // Other rocks may be left on the farm, so the id is compared instead of expecting 0.
    EXPECT_NE(idOfFirst(192), rock);
    EXPECT_EQ(farmOf(ann->uid).stock(pickaxe), 0);
}

TEST_F(Shopping, EachWeekSellsWhatItsTableLists) {
    const server::Tables tables(PACKAGE);
    // Each round moves the clock on by a week, and the place by two: x is 38, 40, 42 and 44, so
    // the purchases of one week don't stand in the way of the next.
    for (int week = 0; week < 4; ++week, now += server::kWeek) {
        int offers = 0;
        for (const auto& [name, item] : tables["store"]) {
            if (!item.isSet("week") || item.at("levelMin").intValue() > 7) continue;
            const bool isListed = isWeekOf(item.at("week").intValue(), now);
            offers += isListed;
            // Works in both directions: a listed item must cost something, and one of another week
            // must be refused.
            EXPECT_EQ(buy(purchase(item.at("artikulId").intValue(), 38 + 2 * week, 14)) > 0, isListed)
                << name;
        }
        // Without an offer in the week the loop above would pass without having bought anything.
        EXPECT_GT(offers, 0) << "for a player of level 7 in week " << week;
    }
}

TEST_F(Shopping, WhatCantBeTrueChangesNothing) {
    Members underAnOldId = purchase(25, 40, 14);
    underAnOldId["objectId"] = 1;
    // All the keys are built before the first command is sent. The new ids stay right because no
    // case may add an object.
    const std::pair<const char*, Members> cases[] = {
        {"buyArtikul", underAnOldId},
        {"buyArtikul", purchase(25, 47, 32)},  // on the hen yard
        {"buyArtikul", purchase(25, 53, 18)},  // half on locked land
        {"buyArtikul", purchase(25, 40, 999)}, // off the farm
        {"buyArtikul", purchase(54, 40, 14)},  // above the level
        {"buyArtikul", purchase(318, 40, 14)}, // not sold
        {"buyArtikul", purchase(42, 40, 14)},  // a hen without a yard
        {"buyArtikul", animal(43)},            // a cow among the hens
        {"moveObjectToFarm", purchase(71, 40, 14)},
        {"moveObjectToFarm", purchase(73, 47, 32)},
        {"moveObject", {{"objectId", idOfFirst(25)}, {"x", 47}, {"y", 32}}},
        {"destructObject", {{"objectId", idOfFirst(25)}}},
        {"destructObject", {{"objectId", idOfFirst(192)}}}, // without a pickaxe
        {"speedUpBuilding", {{"objectId", idOfFirst(25)}}},
        {"takeResourceDrop", {}},
    };
    // Taken once for all cases, so a change by any of them would show.
    const std::string before = bytesOf(ann->uid);
    for (const auto& [command, keys] : cases) {
        send(ann, command, keys);
        EXPECT_TRUE(bytesOf(ann->uid) == before) << command << Value(keys).dump();
    }
}
