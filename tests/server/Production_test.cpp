/*
 * Plays a player's farm work through the commands a client sends and then checks what was saved:
 * stock, points, money and the seconds left in a slot. A test first calls settle, which fixes the
 * plan and creates the player that the other helpers send for. Time is the variable now, which the
 * tests move forward themselves, so ripening needs no real waiting. Commands go out through start,
 * harvest and speedUp, and their effect is read back through farm and timesLeft; where a command
 * must be refused, the saved bytes are compared before and after.
 */
#include "tests/server/Village.h"

using server::Currency;
using server::Farm;
using testing::ElementsAre;
using testing::Pair;

// Goods, and the recipes that make them.
constexpr int wheat = 101, corn = 102, apple = 121, egg = 131, feed = 141, bread = 144;

class Production : public Village {
protected:
    // In the order in which the plan has them.
    enum Object { bed = 1, secondBed, yard, mill, millWithStar, tree, barn };

    // The plan has to be set before newPlayer, since the new farm is made from it. The entry
    // "beds" has two columns and so gives the ids 1 and 2, which is why the ids of Object run one
    // ahead of the plan's entries. The silo comes last and has no name there.
    void settle(int exp, const std::string& resources = R"({"101": 20, "102": 1, "141": 2})", int level = 2) {
        usePlan(R"({"level": )" + std::to_string(level) + R"(, "exp": )" + std::to_string(exp) +
                R"(, "tutorialStep": -1, "resources": )" + resources +
                R"(, "money": {"1": 0, "2": 10}, "objects": {
            "beds": {"artikulId": 25, "columns": 2}, "yard": {"artikulId": 32, "slots": 2},
            "mill": {"artikulId": 51, "slots": 3}, "better mill": {"artikulId": 511}, "tree": {"artikulId": 61},
            "barn": {"artikulId": 331}, "silo": {"artikulId": 341}}})");
        player = newPlayer("ann");
    }

    // A slot of 0 or less leaves the member out. A factory is harvested that way, without naming a
    // slot.
    static Value at(int id, int slot) {
        return slot > 0 ? Members{{"id", id}, {"slot", slot}} : Members{{"id", id}};
    }
    void start(int id, int slot, int recipeId) {
        send(player, "startProduction", {{"recipeId", recipeId}, {"objects", Elements{at(id, slot)}}});
    }
    Value harvest(int id, int slot) {
        return send(player, "harvestProduction", {{"objects", Elements{at(id, slot)}}});
    }
    void speedUp(int id, int slot) { send(player, "speedUpProduction", {{"objectId", id}, {"slot", slot}}); }

    Farm farm() { return farmOf(player->uid); }
    int counted(const char* statistic, int id) {
        return farm().record.at("statistics").at(statistic).at("value").at(std::to_string(id)).intValue();
    }
    // For each slot the seconds from now; -1 for an empty one.
    std::vector<int> timesLeft(int id) {
        Farm saved = farm();
        std::vector<int> times;
        for (int slot = 1; slot <= saved.object(id).slotsCount(); ++slot) {
            const server::Product product = saved.object(id).product(slot);
            // A recipeId of 0 marks an empty slot. A ripe product gives 0 or less: one that was
            // ready ten seconds ago gives -10.
            times.push_back(product.recipeId == 0 ? -1 : product.readyAt - now);
        }
        return times;
    }

    Player player;
};

TEST_F(Production, EachFurtherSlotOfAFactoryHasItsOwnPrice) {
    // The fourth slot costs 6 of the 10 brilliants. The 4 that are left and the lack of coins pay
    // for none of the later offers, so those must leave the saved bytes as they were.
    settle(10);
    const auto buySlot = [&](int id) { send(player, "buyArtikulManufactureSlot", {{"objectId", id}}); };
    buySlot(mill);
    EXPECT_EQ(timesLeft(mill).size(), 4u);
    EXPECT_EQ(farm().money(Currency::Brilliants), 4);

    const std::string before = bytesOf(player->uid);
    for (const int id : {mill, millWithStar, yard, bed})
        buySlot(id); // 10 brilliants, 300 coins, not for sale
    EXPECT_EQ(bytesOf(player->uid), before);
}

TEST_F(Production, ABedIsSownAndHarvestedWithTheClientsNumbers) {
    settle(10);
    start(bed, 1, wheat);
    EXPECT_EQ(farm().stock(wheat), 19);
    EXPECT_THAT(timesLeft(bed), ElementsAre(120));

    // Wheat takes 120 seconds. At 117 the harvest is refused with 3 left; at 118 it is accepted,
    // because 2 seconds between the clocks are tolerated. The repeated harvest finds an empty bed
    // and must pay nothing: 20 - 1 + 2 = 21 wheat and 10 + 1 = 11 points.
    now += 117;
    harvest(bed, 1);
    EXPECT_THAT(timesLeft(bed), ElementsAre(3));
    now += 1; // and the client's clock is two seconds ahead
    EXPECT_FALSE(harvest(bed, 1).isSet("ev")) << "the client credits the experience itself";
    harvest(bed, 1);

    EXPECT_THAT(timesLeft(bed), ElementsAre(-1));
    EXPECT_EQ(farm().stock(wheat), 21);
    EXPECT_EQ(farm().exp(), 11);
    EXPECT_EQ(counted("RECIPE_START", wheat), 1);
    EXPECT_EQ(counted("RESOURCE_COLLECTED", wheat), 2);
}

TEST_F(Production, ItCountsFromTheClientsTimeAsFarAsThatCanBeBelieved) {
    settle(10);
    // The first sowing is dated 8 seconds back, so 120 - 8 = 112 are left. The second claims 1000
    // seconds but is taken back only to the time of the first, which gives 112 again.
    for (const auto& [id, ago] : {std::pair(bed, 8), {secondBed, 1000}}) {
        send(player, "startProduction",
             {{"recipeId", wheat}, {"objects", Elements{at(id, 1)}}, {"sendServerTime", now - ago}});
    }
    EXPECT_THAT(timesLeft(bed), ElementsAre(112));
    EXPECT_THAT(timesLeft(secondBed), ElementsAre(112)) << "he sowed it after the first";

    // The wheat is ripe exactly now. A harvest dated 60 seconds back falls before that moment and
    // is refused, leaving 0; one dated now empties the bed.
    now += 112;
    for (const int ago : {60, 0}) {
        send(player, "harvestProduction", {{"objects", Elements{at(bed, 1)}}, {"sendServerTime", now - ago}});
        EXPECT_THAT(timesLeft(bed), ElementsAre(ago == 0 ? -1 : 0)) << "it was ripe only now";
    }
}

// Each of them waits in the client until the server is back.
TEST_F(Production, WhatWasSownAndHarvestedWhileTheServerWasAwayCounts) {
    settle(10);
    start(bed, 1, wheat);
    now += 230;
    const auto act = [this](const char* command, int ago) {
        send(player, command,
             {{"recipeId", wheat}, {"objects", Elements{at(bed, 1)}}, {"sendServerTime", now - ago}});
    };
    // Counted from the first sowing, the wheat is ripe at 120 and it is now 230. The harvest is
    // dated 230 - 110 = 120 and the new sowing 230 - 109 = 121, so the next wheat is ripe at 241,
    // in 11 seconds. The harvest must go first, as a bed in use can't be sown.
    act("harvestProduction", 110);
    act("startProduction", 109);
    EXPECT_THAT(timesLeft(bed), ElementsAre(11));
}

TEST_F(Production, TheObjectsOfAStrokeStandOrFallEachByItself) {
    settle(10);
    // There is no object 99, and that must not stop the rest. Objects are handled in the order of
    // the list, so the first bed takes the only corn and the second gets none.
    send(player, "startProduction",
         {{"recipeId", corn}, {"objects", Elements{at(99, 1), at(bed, 1), at(secondBed, 1)}}});
    EXPECT_THAT(timesLeft(bed), ElementsAre(300));
    EXPECT_THAT(timesLeft(secondBed), ElementsAre(-1));
    EXPECT_EQ(farm().stock(corn), 0);
}

TEST_F(Production, WhatCantBeTrueChangesNothing) {
    settle(10, R"({"101": 20, "103": 5, "141": 5, "143": 1, "131": 1})");
    start(bed, 1, wheat);
    start(mill, 1, feed);
    const std::string before = bytesOf(player->uid);
    const std::function<void()> cases[] = {
        [&] { start(bed, 1, wheat); },
        [&] { start(secondBed, 2, wheat); },
        [&] { start(secondBed, -1, wheat); },
        [&] { start(secondBed, 1, corn); },
        [&] { start(secondBed, 1, 103); },
        [&] { start(secondBed, 1, feed); },
        [&] { start(secondBed, 1, 9999); },
        [&] { start(yard, 3, egg); },
        [&] { start(mill, 1, feed); },
        [&] { start(mill, 4, feed); },
        [&] { start(mill, 2, bread); },
        [&] { start(tree, 1, 1213); },
        [&] { start(barn, 1, wheat); },
        [&] { harvest(secondBed, 1); },
        [&] { harvest(mill, 0); },
        [&] { harvest(millWithStar, 0); },
        [&] { harvest(tree, 1); },
        [&] { harvest(barn, 0); },
        [&] { speedUp(secondBed, 1); },
        [&] { speedUp(millWithStar, 1); },
        [&] { speedUp(bed, 2); },
        [&] { speedUp(99, 1); },
    };
    // Time stands still and each case must leave the bytes alone, so all of them meet the same
    // state. A failure prints the index of the case in the array and not two long byte strings.
    for (const auto& attempt : cases) {
        attempt();
        EXPECT_TRUE(bytesOf(player->uid) == before) << "case " << &attempt - cases;
    }
}

TEST_F(Production, EachAnimalHasItsOwnTime) {
    settle(10);
    // An egg takes 90 seconds from the start of its own slot, so the first has 80 left when the
    // second begins. Speeding up brings only the first to 0 and costs 1 brilliant. Doing it again
    // to a ripe product is free, so 9 of 10 remain.
    start(yard, 1, egg);
    now += 10;
    start(yard, 2, egg);
    speedUp(yard, 1);
    EXPECT_THAT(timesLeft(yard), ElementsAre(0, 90));
    speedUp(yard, 1);
    EXPECT_EQ(farm().money(Currency::Brilliants), 9);
    harvest(yard, 1);
    EXPECT_THAT(timesLeft(yard), ElementsAre(-1, 90));
    EXPECT_EQ(farm().stock(egg), 1);
}

TEST_F(Production, ATreeGoesThroughItsStagesAndThenBearsNoMore) {
    settle(0, "{}", 20);
    std::vector<int> apples;
    for (int i = 0; i < 4; ++i) {
        now += 7200;
        harvest(tree, 1);
        apples.push_back(farm().stock(apple));
    }
    // The list holds the running stock, so 2, 5, 9 are yields of 2, 3 and 4. The fourth harvest
    // adds nothing, and the slot reads as empty.
    EXPECT_THAT(apples, ElementsAre(2, 5, 9, 9));
    EXPECT_THAT(timesLeft(tree), ElementsAre(-1));
}

TEST_F(Production, AFactoryWorksThroughItsQueueAndFasterWithAStar) {
    settle(10);
    start(millWithStar, 1, feed);
    start(millWithStar, 2, feed);
    // Feed takes 54 seconds here and 60 in the plain mill. The second waits for the first, hence
    // 108.
    EXPECT_THAT(timesLeft(millWithStar), ElementsAre(54, 108));

    now += 54;
    // Only one product is done, so the second harvest takes nothing: 2 + 3 = 5 feed. The product
    // still in work moves up to slot 1.
    harvest(millWithStar, 0);
    harvest(millWithStar, 0);
    EXPECT_THAT(timesLeft(millWithStar), ElementsAre(54, -1));
    EXPECT_EQ(farm().stock(feed), 5);
    EXPECT_EQ(farm().object(millWithStar).record.at("productionTime").intValue(), 54);
}

TEST_F(Production, AFactoryDoesNothingInAPause) {
    settle(10);
    start(mill, 1, feed);
    now += 3600;
    // The queue ran empty at 60, so this product is counted from its own command and not from the
    // end of the first, which would make it ripe at once. The first stays in slot 1 until it is
    // harvested or moved out.
    start(mill, 2, feed);
    EXPECT_THAT(timesLeft(mill), ElementsAre(60 - 3600, 60, -1));
}

TEST_F(Production, AFactorysSlotsAreThoseThatTheClientSees) {
    settle(10);
    for (const int slot : {1, 2, 3}) start(mill, slot, feed);

    // The client has moved the first product out of the queue, so that the second is in its slot 1.
    now += 70;
    // After 70 seconds the three stand at -10, 50 and 110. Slot 1 means the first unfinished
    // product, so the second becomes 0, and the third, which follows it, needs its full 60 from
    // now.
    speedUp(mill, 1);
    EXPECT_THAT(timesLeft(mill), ElementsAre(-10, 0, 60));
    // Now two are finished and leave the slots for finished(). The third moves up to slot 1, and
    // the new one is queued behind it in slot 2 at 60 + 60 = 120.
    start(mill, 2, feed);
    EXPECT_THAT(timesLeft(mill), ElementsAre(60, 120, -1));
    EXPECT_THAT(farm().object(mill).finished(), ElementsAre(feed, feed));

    // Two of the harvests take the finished products, 3 feed each. The third finds none and must
    // leave the queue alone.
    for (int i = 0; i < 3; ++i) harvest(mill, 0);
    EXPECT_EQ(farm().stock(feed), 2 + 6);
    EXPECT_THAT(timesLeft(mill), ElementsAre(60, 120, -1));
}

TEST_F(Production, AFullSiloTakesNoHarvestButALevelsGiftsDontFillItYet) {
    settle(9, R"({"101": 48})", 1);
    start(bed, 1, wheat);
    start(secondBed, 1, wheat);
    now += 120;
    // Two sowings leave 46 wheat. The first harvest gives 2 and lifts 9 points to 10, which brings
    // a level with 4 gifts. These don't count against the room yet, so the second harvest still
    // fits: 46 + 4 wheat and 4 gifts.
    harvest(bed, 1);
    harvest(secondBed, 1);
    EXPECT_EQ(farm().stored("silo"), 50 + 4);

    // From the new login on the gifts do count. The silo is then too full, and the ripe wheat
    // stays in the bed at 0.
    player = logIn(authorize(device("ann"), "login", player->uid));
    start(bed, 1, wheat);
    now += 120;
    harvest(bed, 1);
    EXPECT_THAT(timesLeft(bed), ElementsAre(0));
}

TEST_F(Production, EveryLevelThatIsReachedIsToldWithWhatItBrings) {
    settle(9, "{}", 1);
    for (int i = 0; i < 2; ++i) {
        now += 7200;
        const Value reply = harvest(tree, 1); // 12 and 18 points
        ASSERT_EQ(reply.at("ev").size(), 1);
        const Value levelUp = eventIn(reply, "levelUp");
        EXPECT_EQ(levelUp.at("newLevel").intValue(), 2 + i);
        std::vector<std::pair<std::string, int>> items;
        // A change of money carries no resourceId, which reads as 0 in the pair.
        for (const auto& [key, item] : levelUp.at("bonus").at("items"))
            items.emplace_back(item.at("name").toStr(), item.at("data").at("resourceId").intValue());
        if (i == 0) {
            EXPECT_THAT(items, ElementsAre(Pair("changeMoney", 0), Pair("changeResource", corn)));
        }
    }
    EXPECT_EQ(farm().level(), 3);
    EXPECT_EQ(farm().stock(corn), 4);
    EXPECT_EQ(farm().money(Currency::Brilliants), 14);

    // A copy in memory, so the saved farm stays at level 3. One gain that passes many levels must
    // still tell each of them, and the level stops at the highest in the tables.
    Farm leaping = farm();
    leaping.gainExp(1'000'000'000);
    EXPECT_EQ(leaping.level(), server::Tables(PACKAGE).highestLevel());
    EXPECT_EQ(std::ssize(leaping.events), leaping.level() - 3);
}
