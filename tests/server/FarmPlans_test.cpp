// Looks in the plans of the farms for what is easily got wrong when they or the tables are edited.
#include "server/farms/Neighbours.h"
#include "server/rules/Footprint.h"
#include "server/storage/Transaction.h"
#include "tests/server/Village.h"

#include <algorithm>
#include <set>

using server::Cell;
using server::Farm;
using server::FarmObject;
using server::FarmPlan;

// Builds farms from plans without registering anybody and offers the checks that apply to every
// plan.
class FarmPlans : public Village {
protected:
    Farm build(const FarmPlan& plan) const { return {plan.build(tables, now), tables, now}; }

    void expectNoOverlap(Farm farm) const {
        std::map<Cell, int> holders;
        for (const FarmObject& object : farm.objects()) {
            const int artikulId = object.record.at("artikulId").intValue();
            for (const Cell& cell : footprintOf(object).cells()) {
                // The cell keeps its first holder when a second object claims it, so the message
                // can name both. One shared cell is enough for a report; the rest of that object
                // is skipped.
                const auto [holder, isFree] = holders.emplace(cell, artikulId);
                EXPECT_TRUE(isFree) << artikulId << " and " << holder->second << " at " << cell.first << ", "
                                    << cell.second;
                if (!isFree) break;
            }
        }
    }

    // Looks only at what the store sells. Whatever else the plan puts down may stand on land that
    // is not bought yet.
    void expectBoughtThingsOnOwnLand(Farm farm) const {
        for (const FarmObject& object : farm.objects()) {
            if (!tables["store"].isSet(object.record.at("artikulId").toStr())) continue;
            for (const auto& [id, area] : tables["expansions"]) {
                EXPECT_TRUE(farm.record.at("expansions").isSet(id) ||
                            !server::boundsOfArea(area).overlaps(footprintOf(object)))
                    << object.record << " on " << id;
            }
        }
    }

    // Room is asked for 10 of 101 and 10 of 131 together. The answer must equal `hasRoom`, so a
    // farm that is meant to be full fails as well when it has room.
    void expectSound(const Farm& farm, bool hasRoom = true) const {
        SCOPED_TRACE("the farm \"" + farm.record.at("name").toStr() + '"');
        expectNoOverlap(farm);
        expectBoughtThingsOnOwnLand(farm);
        EXPECT_EQ(farm.hasRoomFor({{101, 10}, {131, 10}}), hasRoom);
    }

    const server::Tables tables{PACKAGE};
};

// Names of plan files without their extension. A new plan with full storages has to be entered
// here, or expectSound fails for it.
static const std::set<std::string> kFullOnPurpose{"festival", "full-silo", "miner", "poor", "well-stocked"};

TEST_F(FarmPlans, NothingStandsInAnothersWay) {
    expectSound(build(FarmPlan::builtIn("first")));
    // Takes whatever lies in the folder, so a new plan is checked without being listed.
    for (const auto& file : std::filesystem::directory_iterator(FARMS)) {
        const std::string name = file.path().stem();
        expectSound(build(FarmPlan::fromFile(file)), !kFullOnPurpose.contains(name));
    }
    server::Transaction transaction(world);
    for (int uid = 1; uid <= 15; ++uid) expectSound(server::settledNeighbour(transaction, uid));
}

// Counts the spawn places that no object covers; there must be at least as many as rabbits come
// out. Each place adds 0 or 1 to the sum.
TEST_F(FarmPlans, LeaveRoomForTheRabbitsToComeOut) {
    const Value& beasts = tables["beastSettings"];
    std::vector<Farm> farms{build(FarmPlan::builtIn("first")),
                            build(FarmPlan::fromFile(FARMS "/grown.json"))};
    server::Transaction transaction(world);
    for (int uid = 1; uid <= 15; ++uid) farms.push_back(server::settledNeighbour(transaction, uid));
    for (Farm& farm : farms) {
        std::set<Cell> held;
        for (const FarmObject& object : farm.objects()) held.merge(footprintOf(object).cells());
        int free = 0;
        for (const Value& place : server::elementsOf(beasts.at("spawns")))
            free += !held.contains({place.at("x").intValue(), place.at("y").intValue()});
        EXPECT_GE(free, beasts.at("rabbitCount").intValue()) << farm.record.at("name");
    }
}

TEST_F(FarmPlans, ANewPlayerCanBuildOnTheFirstLandOnly) {
    Farm farm = build(FarmPlan::builtIn("first"));
    std::set<Cell> held;
    for (const FarmObject& object : farm.objects()) held.merge(footprintOf(object).cells());
    // A footprint starts at its lowest x and its highest y: this one covers x 40 to 47 and y 34 to
    // 39. It must be checked before the first land is merged below, which contains these cells and
    // would make them all look held.
    for (const Cell& cell : server::Footprint{40, 39, 8, 6}.cells())
        EXPECT_FALSE(held.contains(cell)) << "the mill's place";

    // The first land is x 24 to 53 and y 8 to 39. Together with the areas for sale and the objects
    // it has to cover the whole map; a cell left over would be ground to build on that nobody has
    // to buy.
    held.merge(server::Footprint{24, 39, 30, 32}.cells());
    for (const auto& [id, area] : tables["expansions"]) held.merge(server::boundsOfArea(area).cells());
    const Value& size = tables["settings"].at("mapSize");
    const int height = size.at("height").intValue();
    for (const Cell& cell : server::Footprint{0, height - 1, size.at("width").intValue(), height}.cells())
        EXPECT_TRUE(held.contains(cell)) << cell.first << ", " << cell.second;
}

TEST_F(FarmPlans, TheFirstFarmHasWhatTheLessonsCountOn) {
    Farm farm = build(FarmPlan::builtIn("first"));
    std::map<int, int> counts;
    for (const FarmObject& object : farm.objects()) {
        const int artikulId = object.record.at("artikulId").intValue();
        ++counts[artikulId];
        if (object.is("bed")) {
            // Every bed of the first farm carries a crop of recipe 101 that is ripe already, so a
            // new player can harvest without waiting.
            EXPECT_EQ(object.product(1).recipeId, 101);
            EXPECT_LT(object.product(1).readyAt, now);
        }
        // Both lines read as "if it is this artikul, then": objects of other kinds pass. The place
        // of 197 is also what the test of moving objects in Commands relies on when it expects x
        // to stay 44.
        EXPECT_TRUE(artikulId != 32 || object.slotsCount() == 0);
        EXPECT_TRUE(artikulId != 197 || (footprintOf(object).x == 44 && footprintOf(object).y == 17));
    }
    // A count of 0 demands that there is none of 51. Kinds that are not listed may occur in any
    // number.
    for (const auto& [artikulId, count] :
         server::Goods{{25, 6}, {32, 1}, {51, 0}, {158, 1}, {197, 1}, {318, 1}})
        EXPECT_EQ(counts[artikulId], count) << artikulId;
    EXPECT_EQ(server::goodsOf(farm.record.at("resources")), (server::Goods{{101, 10}, {141, 3}, {181, 1}}));
    EXPECT_EQ(farm.exp(), 0);
}

TEST_F(FarmPlans, GrownHasOneOfEverythingAndCrowdedIsCrowded) {
    Farm grown = build(FarmPlan::fromFile(FARMS "/grown.json"));
    std::set<std::string> owned;
    for (const FarmObject& object : grown.objects()) owned.insert(object.record.at("artikulId").toStr());
    // Each offer must stand on the farm, with two exceptions: animals, which are not looked for
    // among the farm's own objects, and offers that are locked.
    for (const auto& [id, offer] : tables["store"]) {
        const bool livesInAYard = tables["artikuls"].at(id).at("typeInfo").at("choice").toStr() == "animal";
        EXPECT_TRUE(livesInAYard || offer.isSet("isLocked") || owned.contains(id)) << id;
    }
    EXPECT_EQ(build(FarmPlan::fromFile(FARMS "/crowded.json")).record.at("objects").size(), 2500);
}

TEST_F(FarmPlans, LongNamesRenamesAllNeighbours) {
    const auto isLong = [](const std::string& name) {
        // Counts characters and not bytes: in UTF-8 each further byte of a character has the form
        // 10xxxxxx and is left out. "Ф" is the two bytes D0 A4 and counts once.
        return std::ranges::count_if(name, [](char byte) { return (byte & 0xC0) != 0x80; }) == 20;
    };
    const FarmPlan plan = FarmPlan::fromFile(FARMS "/long-names.json");
    EXPECT_FALSE(build(plan).record.isSet("neighbourNames"));
    // The names are no part of the built farm and are handed over separately. This has to come
    // before the rivals and the neighbour are read below.
    server::renameNeighbours(plan.neighbourNames());
    for (const server::Neighbour& rival : server::rivals()) EXPECT_TRUE(isLong(rival.name)) << rival.name;
    server::Transaction transaction(world);
    EXPECT_TRUE(isLong(server::settledNeighbour(transaction, 13).record.at("name").toStr()));
}

TEST_F(FarmPlans, TheSuperFriendIsANeighbour) {
    server::settleNeighbours(world);
    const Value& settings = tables["superFriendSettings"];
    const Farm farm = farmOf(settings.at("uid").intValue());
    // Compared as text, so it does not matter whether the table writes the level as a number or as
    // a string.
    for (const char* key : {"name", "level"})
        EXPECT_EQ(farm.record.at(key).toStr(), settings.at(key).toStr());
}

// usePlan itself must throw, not the later registration. The cases run from broken JSON over a
// missing or unknown "like" to an unknown artikul and a slots entry that does not fit.
TEST_F(FarmPlans, AFaultyPlanIsNamedBeforeAnybodyRegisters) {
    for (const char* plan :
         {"{", "{}", R"({"like": "plan.json"})", R"({"like": "nothing"})", R"({"like": "first", "exp": 500})",
          R"({"like": "first", "objects": {"house": {"artikulId": 9999}}})",
          R"({"like": "first", "objects": {"hens": {"slots": 7}}})"})
        EXPECT_THROW(usePlan(plan), std::runtime_error) << plan;
}
