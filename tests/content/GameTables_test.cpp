// Looks in the game's own tables for what is easily got wrong when they are edited.
#include "Classes/AchievementController/AchievementController.h"
#include "Classes/Collections/CollectionsController.h"
#include "Classes/GameData/ById.h"
#include "Classes/GameData/DataHolder.h"
#include "Classes/GameData/MapObjectData.h"
#include "Classes/GameData/RecipeData.h"
#include "Classes/GameData/ShopData.h"
#include "Classes/GameData/TableLimits.h"
#include "Classes/GlobalEvent/GlobalEventData.h"
#include "Classes/GlobalEvent/RewardIcons.h"
#include "Classes/MainMap/MainMap.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/MainMap/MapObjects/YardAnimalMapObject.h"
#include "Classes/MainMap/MapObjects/YardMapObject.h"
#include "Classes/Network/AdminDataLoader.h"
#include "Classes/UserController/UserController.h"
#include "engine/file/Dictionary.h"
#include "engine/file/Files.h"
#include "server/rules/Chance.h"
#include "server/rules/Demand.h"
#include "server/rules/MineAttempts.h"
#include "server/rules/Tables.h"
#include "tests/support/ErrorLog.h"
#include "tests/support/FakeJava.h"
#include "tests/support/RunningScene.h"

#include <gmock/gmock.h>

#include <filesystem>
#include <set>

using NQ::NQAmfCpp;

// What a brilliant is worth in coins.
constexpr int coinsForBrilliant = 20;

// A table that can't be loaded fails the test, but the function still returns its empty value, so
// the caller goes on.
static NQAmfCpp load(const std::string& table) {
    NQAmfCpp value;
    EXPECT_TRUE(value.load(PACKAGE "/AMF_en_" + table + ".amf")) << table;
    return value;
}

static DataHolder& data() { return *DataHolder::instance(); }

class GameTables : public testing::Test {
protected:
    // Runs once before the tests of the suite. The engine has to know the package before
    // handOverTables() passes the tables to the controllers and holders that the tests then ask.
    static void SetUpTestSuite() {
        engine::files::setPackageDirectory(PACKAGE);
        engine::files::setReadFromPackage(true);
        AdminDataLoader::instance()->handOverTables();
    }

    // The raw table, which gives the ids to go through; recipe() gives the same records as the
    // game has read them.
    const NQAmfCpp recipes = load("recipes");
};

// Takes ids that stand in the recipes table, since the result is used without a look for null.
static const Recipe& recipe(int id) { return *RecipeData::instance()->getRecipeForId(id); }

// A number that the resource has under that key.
static int numberOf(int resourceId, const char* key) {
    return data().getResourceById(resourceId)->at(key).intValue();
}

// From which level on the shop sells something that works by the recipe.
static int levelOfMaker(int recipeId) {
    // Stands for "nobody sells a maker" and has to stay above the real levels: NameOnlyWhatThereIs
    // looks for it. Of two makers sold from levels 7 and 4 on, the result is 4.
    int level = 99;
    for (const ShopDataItem& item : ShopData::instance()->getItems()) {
        MapObjectDataBase object;
        object.setArtikul(item.artikulId);
        if (std::ranges::count(object.getRecipes(), recipeId)) level = std::min(level, item.levelMin);
    }
    return level;
}

TEST_F(GameTables, LoadWithoutComplaints) {
    const FakeJava java{
        {{"ru/quorvo/nqgservice/NQGSHelper.isGoogleBilling()Z", true},
         {"ru/quorvo/nqgservice/NQGSHelper.getModelName()Ljava/lang/String;", std::string("phone")}}};
    const ErrorLog log;
    // The suite has loaded the tables already; they are handed over once more with the log
    // listening. The Java answers above keep questions to the device out of that log.
    AdminDataLoader::instance()->handOverTables();
    EXPECT_THAT(log.messages(), testing::IsEmpty());
    forEachById(load("collections"), [](int id, auto&) {
        // A collection that the controller left out while loading shows here, even if nobody
        // complained.
        EXPECT_TRUE(CollectionsController::instance()->getCollectionById(id)) << id;
    });
}

// The table that a member with an id points into; all tables name such members alike. Null for other members.
static DataHolder::Table tableNamedBy(const std::string& member) {
    // The pairs hold pointers to members of DataHolder, which checkIds() applies to the one
    // instance. A new member that carries an id has to be named here, or it is treated as plain
    // data.
    static const std::vector<std::pair<DataHolder::Table, std::set<std::string>>> members = {
        {&DataHolder::resources, {"resourceId", "destructResourceId", "keyResourceId"}},
        {&DataHolder::artikuls,
         {"artikulId", "rootArtikulId", "carArtikulId", "animals", "stationStage1", "stationStage2",
          "stationStage3", "unbuilt", "building", "ready"}},
        {&DataHolder::artikulUpgrades, {"upgradeInfo"}},
        {&DataHolder::clientResources,
         {"icon", "model", "tool_icon", "water_icon", "notify_icon", "clickSound", "destroySound",
          "sowingSound", "collectingSound"}}};
    for (auto& [table, names] : members) {
        if (names.contains(member)) return table;
    }
    return nullptr;
}

// Goes down through a table until it meets a member that tableNamedBy() knows, and looks its id up
// there. Other members are searched in turn, and plain values end the descent. The growing place
// serves for the message and for the one exception below.
static void checkIds(const NQAmfCpp& value, const std::string& place) {
    if (!value.isArray()) return;
    for (auto& [key, member] : value) {
        const std::string here = place + "/" + key;
        DataHolder::Table table = tableNamedBy(key);
        if (!table) {
            checkIds(member, here);
            continue;
        }
        // Inside the map of tiles the usual names of members point to tiles instead.
        if (place == "settings/tilesMap") table = &DataHolder::tiles;
        // A member is either one id or a list, which is represented by its first element. An id of
        // "0" stands for no reference.
        const std::string id = (member.isArray() ? member[0] : member).toStr();
        EXPECT_TRUE(id == "0" || (data().*table)->isSet(id)) << here << " " << id;
    }
    // The loop above took the named members, this one takes the numbered ones. They keep the place
    // of their list, so that records in the list of tiles are still recognised by it.
    for (int i = 0; i < value.size(); ++i) checkIds(value[i], place);
}

TEST_F(GameTables, NameOnlyWhatThereIs) {
    for (const char* const table :
         {"artikuls", "chestSettings", "collections", "courierSettings", "environmentSettings", "guests",
          "minigames", "orderCustomers", "ordersSettings", "recipes", "resources", "settings", "store",
          "trainSettings"}) {
        checkIds(load(table), table);
    }
    forEachById(recipes, [](int id, auto&) {
        // A resource carries its own id, so a number above 0 shows that the record was found.
        for (auto& [resource, count] : recipe(id).getCosts()) EXPECT_GT(numberOf(resource, "id"), 0) << id;
        for (auto& [resource, count] : recipe(id).getProduction())
            EXPECT_GT(numberOf(resource, "id"), 0) << id;
        EXPECT_LT(levelOfMaker(id), 99) << "nothing works by recipe " << id;
    });
    for (auto& [key, artikul] : *data().artikuls) {
        // The lists of recipes are checked here because checkIds() does not know that name as a
        // reference.
        for (const auto& id : server::elementsOf(artikul.at("typeInfo").at("recipes")))
            EXPECT_TRUE(recipes.isSet(id.toStr())) << key << " works by recipe " << id.toStr();
    }
    for (auto& [id, resource] : *data().resources) {
        EXPECT_THAT(resource.at("storageType").toStr(), testing::AnyOf("barn", "silo"))
            << "storage of " << id;
    }
}

// The list of an atlas is read on the first question and kept for the later ones, as hundreds of
// names may be looked up in the same atlas. The Ref keeps the frames alive after this call.
static void expectFrame(const std::string& atlas, const std::string& name) {
    static std::map<std::string, engine::Ref<engine::Dictionary>> frames;
    if (!frames[atlas]) {
        const std::string list = PACKAGE "/" + atlas + ".plist";
        frames[atlas] = engine::Dictionary::createFromFile(list)->dictionary("frames");
    }
    EXPECT_TRUE(frames[atlas]->get(name)) << atlas << " has no picture \"" << name << '"';
}

// Records without an id for the picture are passed over. The others name a graphic, and its name
// is the one that the atlas has to contain.
static void expectPictures(const std::string& atlas, const NQAmfCpp& table, const char* member) {
    for (auto& [key, record] : table) {
        const std::string id = record.at(member).toStr();
        if (!id.empty()) expectFrame(atlas, data().getGraphicNameById(id));
    }
}

TEST_F(GameTables, NoLengthReachesItsLimit) {
    const NQAmfCpp config = load("config");
    for (const auto& [name, stamp] : config.at("templates")) {
        NQAmfCpp table = load(name);
        // Keeps the table as it was before limitLengths() shortens what is too long. Equal bytes
        // afterwards mean that nothing had to be cut. The comparison stands inside EXPECT_TRUE so
        // that a failure does not print whole tables.
        const std::string bytes = table.serializeAmf();
        limitLengths(table);
        EXPECT_TRUE(table.serializeAmf() == bytes) << name;
    }
}

TEST_F(GameTables, PicturesAndSoundsArePackaged) {
    expectPictures("Icons", *data().resources, "icon");
    expectPictures("Icons", recipes, "icon");
    expectPictures("Icons", *data().artikuls, "tool_icon");
    for (const char* const tool : {"water_icon", "notify_icon"}) {
        expectFrame("Icons", data().getGraphicNameById(data().settings->at(tool).toStr()));
    }
    expectPictures("Collections", load("collectionItems"), "image");
    // Items of the shop and tiles name their frames directly, without the id of a graphic in
    // between.
    for (const ShopDataItem& item : ShopData::instance()->getItems()) expectFrame("ShopIcons", item.icon);
    for (auto& [id, tile] : *data().tiles) expectFrame("MapTiles", tile.at("fileName").toStr());
    for (auto& [id, customer] : load("orderCustomers")) {
        const std::string picture = data().getGraphicNameById(customer.at("icon").toStr());
        // Customers have files of their own rather than frames in an atlas.
        EXPECT_TRUE(std::filesystem::exists(PACKAGE "/" + picture)) << picture;
    }
    for (auto& [id, artikul] : *data().artikuls) {
        const std::string skeleton = data().getGraphicNameById(artikul.at("model").toStr());
        EXPECT_TRUE(std::filesystem::exists(PACKAGE "/GraphicDump/" + skeleton + "/lib.bin"))
            << id << " " << skeleton;
    }
    for (auto& [id, resource] : *data().clientResources) {
        const std::string sound = resource.at("soundName").toStr();
        // An entry without the name of a sound is of another kind.
        if (sound.empty()) continue;
        EXPECT_TRUE(std::filesystem::exists(PACKAGE "/" + sound + ".ogg")) << sound;
    }
}

TEST_F(GameTables, GlobalEventsFitTheWeekAndPayWhatThereIs) {
    const auto events = load("guestEvents");
    GlobalEventData::instance()->updateEvents(&events);
    // The ids have to run from 1 without a gap: getEventById() must return the very id that was
    // asked for, or the test ends.
    for (int id = 1; id <= events.assocSize(); ++id) {
        const GlobalEventDescription event = GlobalEventData::instance()->getEventById(id);
        ASSERT_EQ(event.id, id);
        // In seconds: the event and the time to collect its rewards together have to stay below
        // the 604800 of a week.
        EXPECT_LT(event.duration + event.rewardDuration, 7 * 24 * 3600);
        // Whoever is let into the event must already be able to have the resource that it
        // collects.
        EXPECT_LE(data().getResourceById(event.resourceId)->at("levelMin").intValue(), event.levelMin);
        // Reaching the common goal has to fill the last box, neither less nor more.
        EXPECT_EQ(event.countFullBoxes(event.resourceGlobalGoal), GlobalEventDescription::kBoxCount);
        std::vector<GlobalEventBox> rewards(event.boxes.begin(), event.boxes.end());
        for (const auto& [place, reward] : event.rewards) rewards.push_back(reward);
        for (const GlobalEventBox& reward : rewards) {
            // The four conditions count as 0 or 1, so the sum demands exactly one kind of reward.
            // An object together with experience would give 2.
            EXPECT_EQ(reward.hasArtikul() + reward.hasResource() + reward.hasMoney() + (reward.exp != 0), 1);
            // Reads as "if it has an object, then it has an icon"; rewards of other kinds pass.
            EXPECT_TRUE(!reward.hasArtikul() || !artikulRewardIcon(reward.artikulId).empty());
            EXPECT_TRUE(!reward.hasResource() || !resourceRewardIcon(reward.rewardResourceId).empty());
        }
    }
}

TEST_F(GameTables, ObjectsAnswerATapWithAShortSound) {
    // A second of sound takes about half of that.
    constexpr std::uintmax_t mostBytes = 25'000;
    for (auto& [id, artikul] : *data().artikuls) {
        for (const char* const member : {"clickSound", "destroySound"}) {
            if (!artikul.isSet(member)) continue;
            const std::string sound = data().getSoundNameById(artikul.at(member).toStr());
            // file_size() throws if the file does not exist, so a missing sound fails the test
            // too.
            EXPECT_LT(std::filesystem::file_size(PACKAGE "/" + sound + ".ogg"), mostBytes)
                << id << " " << sound;
        }
    }
}

TEST_F(GameTables, FootprintsAreThoseThatTheMapSortsByTheirMiddle) {
    // Width comes first. {4, 1}, {3, 15} and {5, 3} stand here one way round only, so an object of
    // that size passes as long as the player can't move it.
    const std::set<std::pair<int, int>> sorted = {{1, 1}, {1, 2}, {2, 1}, {2, 2}, {4, 1},  {3, 15},
                                                  {4, 4}, {5, 3}, {6, 6}, {8, 8}, {10, 10}};
    forEachById(*data().artikuls, [&](int id, const NQAmfCpp& artikul) {
        MapObjectDataBase object;
        object.setArtikul(id);
        const std::string use = artikul.at("typeInfo").at("use").toStr();
        // Roads, blocked ground and crossings are not held to these sizes.
        if (object.typeChoice == "road" || use == "blocked" || use == "crossing") return;
        EXPECT_TRUE(sorted.contains({object.width, object.height})) << id;
        EXPECT_TRUE(!object.canMove() || sorted.contains({object.height, object.width})) << id << " turned";
    });
}

// Animals that find no room stand inside others.
static int countPlacesInYard(int artikulId) {
    UserController& user = *UserController::instance();
    MapController& map = *MapController::instance();
    const auto record = user.createMapObjectData(true);
    record->setArtikul(artikulId);
    record->x = record->y = 30;
    // The record gets its full number of slots before the yard is built from it; slots are then
    // counted from 1.
    record->getProducts().resize(record->getSlotsMaxCount());
    map.createMapObject(record);
    YardMapObject& yard = *map.getObject<YardMapObject>(record->objectId);
    yard.createYard();
    std::set<std::pair<float, float>> places;
    for (int slot = 1; slot <= record->getSlotsMaxCount(); ++slot) {
        if (yard.haveAnimalInSlot(slot))
            places.emplace(yard.getAnimal(slot)->getPosition().x, yard.getAnimal(slot)->getPosition().y);
    }
    // Clears the ground again, since the next yard is put on the same cell.
    map.removeObjectFromMap(&yard);
    return int(places.size());
}

TEST_F(GameTables, YardsHaveRoomForAsManyAnimalsAsTheySay) {
    // The index is the number that the word means: numbers.at(6) is "six". More than ten slots
    // would make at() throw until the list is extended.
    static const std::vector<std::string> numbers{"no",  "one",   "two",   "three", "four", "five",
                                                  "six", "seven", "eight", "nine",  "ten"};
    const FakeJava java{{{"ru/quorvo/games/mobile/unique/Unique.getTotalRamSize()I", 2000}}};
    const RunningScene scene;
    scene->addChild(MainMap::instance());
    forEachById(*data().artikuls, [](int id, const NQAmfCpp& artikul) {
        if (artikul.at("typeInfo").at("choice").toStr() != "yard") return;
        const int most = artikul.at("typeInfo").at("slotsMax").intValue();
        EXPECT_EQ(countPlacesInYard(id), most) << "yard " << id;
        std::string description = artikul.at("description").toStr();
        // A description may begin with the number, and "Six" would not match "six".
        description[0] = char(std::tolower(description[0]));
        EXPECT_THAT(description, testing::HasSubstr(numbers.at(most)))
            << "yard " << id << " has room for " << most;
    });
}

TEST_F(GameTables, WhatAPlayerCanMakeHeCanPay) {
    forEachById(recipes, [](int id, auto&) {
        const int level = recipe(id).getLevelMin();
        // The building has to be for sale by the time the recipe opens, and the loop below asks
        // the same of what the recipe uses.
        EXPECT_LE(levelOfMaker(id), level) << "recipe " << id;
        for (auto& [resource, count] : recipe(id).getCosts()) {
            EXPECT_LE(numberOf(resource, "levelMin"), level) << "recipe " << id << " takes " << resource;
        }
    });
    for (auto& [id, resource] : *data().resources) {
        const Recipe* const first =
            RecipeData::instance()->getRecipeForResourceId(resource.at("id").intValue());
        // The level written at a resource has to agree with that of its recipe, as both are kept
        // by hand in different tables. What no recipe makes is passed over.
        EXPECT_TRUE(!first || first->getLevelMin() == resource.at("levelMin").intValue()) << id;
    }
}

// For the least that anybody asks, or for brilliants.
static int cheapestPurchase(const server::Tables& tables, int resourceId, int count) {
    return std::min(leastPriceOf(tables, {{resourceId, count}}),
                    count * numberOf(resourceId, "price") * coinsForBrilliant);
}

// The most that a star adds to what an order pays, in per cent.
static int bonusOfStars(const server::Tables& tables) {
    int most = 0;
    for (const auto& [id, upgrade] : tables["artikulUpgrades"]) {
        for (const auto& bonus : server::elementsOf(upgrade.at("bonuses")))
            if (bonus.at("bonusType").toStr() == "orderMoney")
                most = std::max(most, bonus.at("value").intValue());
    }
    return most;
}

TEST_F(GameTables, WorkPaysAndResellingDoesNot) {
    const server::Tables tables(PACKAGE);
    server::Chance chance(1);
    const auto expectNoTrade = [&tables](int price, int id, int count) {
        // Allows a sale to bring up to an eighth of its own price more than the purchase: goods
        // bought for 70 may sell for 80, as 7 * 80 = 8 * 70. Whole numbers on both sides avoid
        // rounding.
        EXPECT_LE(7 * price, 8 * cheapestPurchase(tables, id, count)) << count << " of " << id;
    };
    // At the player's stall, also what no farm makes.
    for (auto& [key, resource] : *data().resources) {
        const int id = resource.at("id").intValue();
        // The comparisons below need real prices, so a missing one ends the test here.
        for (const char* const price : {"price", "sellMinPrice", "marketPriceMax"})
            ASSERT_GT(resource.at(price).doubleValue(), 0) << id << " lacks its " << price;
        for (const int count : {1, 10}) {
            expectNoTrade(server::worthOf(tables, {{id, count}}), id, count);
            EXPECT_GE(server::askingPrice(tables, chance, {{id, count}}), cheapestPurchase(tables, id, count))
                << id;
        }
        // The pay is drawn anew each time, so one order would say little. With a pay of 200 and a
        // bonus of 15 per cent, 200 + 30 = 230 are compared.
        for (int orders = 0; orders < 20; ++orders) {
            const int pay = server::fairPay(tables, chance, {{id, 100}}).coins;
            expectNoTrade(pay + pay * bonusOfStars(tables) / 100, id, 100);
        }
        const int mostInAWish = data().wishesSettings->at("itemMaxCount").intValue();
        // The lowest price has to lie below the worth, or a seller would have nothing to choose
        // between.
        EXPECT_LT(leastPriceOf(tables, {{id, mostInAWish}}), worthOf(tables, {{id, mostInAWish}}))
            << "no choice of prices for " << id;
    }
    // To the customers of each level.
    for (int level = 1; level <= tables.highestLevel(); ++level) {
        const int kinds = int(server::goodsMadeAt(tables, level).size());
        for (const auto& [id, count] : server::drawDemand(tables, chance, level, kinds)) {
            const int pay = server::fairPay(tables, chance, {{id, count}}).coins;
            expectNoTrade(pay, id, count);
            // Together with the line above this leaves a narrow range: an order pays more than the
            // stall, but not so much that buying the goods for it becomes a trade.
            EXPECT_GT(pay, server::worthOf(tables, {{id, count}})) << "the stall pays as much for " << id;
        }
    }
    forEachById(recipes, [](int id, auto&) {
        // Two pieces at 30 made from three at 15 leave 60 - 45 = 15. A recipe that comes to 0 or
        // less would make the player poorer by his work.
        int worth = 0;
        for (auto& [made, count] : recipe(id).getProduction())
            worth += count * numberOf(made, "marketPriceMax");
        for (auto& [used, count] : recipe(id).getCosts()) worth -= count * numberOf(used, "marketPriceMax");
        EXPECT_GT(worth, 0) << "recipe " << id;
        EXPECT_GT(recipe(id).getHarvestExp(), 0) << "recipe " << id;
        EXPECT_GT(recipe(id).getHarvestTime(), 0) << "recipe " << id;
        EXPECT_GT(recipe(id).getHarvestPrice(), 0) << "recipe " << id;
    });
}

// Of a full tram, as the finds would sell.
static double worthOfMineGame(const NQAmfCpp& difficulty, int chests) {
    double worth = 0;
    double weights = 0;
    for (const auto& find : server::elementsOf(difficulty.at("reward"))) {
        const double count = (find.at("minCount").intValue() + find.at("maxCount").intValue()) / 2.0;
        weights += find.at("weight").intValue();
        worth += find.at("weight").intValue() * count *
                 numberOf(find.at("resourceId").intValue(), "marketPriceMax");
    }
    return chests * worth / weights;
}

TEST_F(GameTables, TheThirdFurtherGameInTheMineCostsMoreThanItBrings) {
    const server::Tables tables(PACKAGE);
    const NQAmfCpp& mine = tables["minigames"].at("mine");
    // The last tier is taken for the fullest tram, so the tiers have to stand in rising order.
    const int mostChests = server::elementsOf(mine.at("rewardTiers")).back().at("chests").intValue();
    for (const auto& difficulty : server::elementsOf(mine.at("difficulties"))) {
        EXPECT_GT(worthOf(tables, server::priceOfAttempt(tables, "resource", -2).goods),
                  worthOfMineGame(difficulty, mostChests));
    }
}

TEST_F(GameTables, ATreasureIsWorthItsKey) {
    const NQAmfCpp luck = load("luck");
    const int price = data().chestSettings->at("openPrice").intValue();
    for (const char* const list : {"firstPrizes", "prizes"}) {
        const NQAmfCpp& prizes = luck.at("chest").at(list);
        for (int i = 0; i < prizes.size(); ++i) {
            // What a player gets at the lowest level that the table allows: 100 and 10 per level
            // from level 5 on make 150.
            const int least = prizes[i].at("least").intValue() +
                              prizes[i].at("perLevel").intValue() * luck.at("levelMin").intValue();
            // Brings the prize to coins: goods at their lowest selling price, brilliants at their
            // fixed rate, and other money as coins already. The price of the key is in brilliants,
            // so it is converted below; a key for 5 asks for a prize of 100.
            const int coins = prizes[i].isSet("resourceId")
                                  ? numberOf(prizes[i].at("resourceId").intValue(), "sellMinPrice")
                              : prizes[i].at("moneyType").intValue() == Money::Brilliants ? coinsForBrilliant
                                                                                          : 1;
            EXPECT_GE(least * coins, price * coinsForBrilliant) << list << " " << i;
        }
    }
}

// All their items are for sale from the first day on.
TEST_F(GameTables, BrilliantsBuyFewLevelsThroughCollections) {
    forEachById(load("collections"), [](int id, const NQAmfCpp& collection) {
        int brilliants = 0;
        int exp = 0;
        for (const NQAmfCpp& needed : server::elementsOf(collection.at("items"))) {
            const NQAmfCpp item = load("collectionItems").at(needed.at("item").toStr());
            // The sum below adds prices without looking at the currency, so all of them have to be
            // in brilliants.
            ASSERT_EQ(item.at("priceType").intValue(), Money::Brilliants) << id;
            brilliants += item.at("price").intValue() * needed.at("count").intValue();
        }
        for (const NQAmfCpp& reward : server::elementsOf(collection.at("reward"))) {
            const NQAmfCpp& bonus = reward.at("bonus");
            exp += bonus.at("value").intValue();
            // Brilliants that the collection gives back lower its real price.
            if (bonus.at("moneyType").intValue() == Money::Brilliants)
                brilliants -= bonus.at("money").intValue();
        }
        // A brilliant may buy about 5 points of experience. For 52 points the collection has to
        // cost at least 52 / 5 = 10, as the division drops the rest.
        EXPECT_GE(brilliants, exp / 5) << "collection " << id;
    });
}

// That the level's window names, as it does not do with land.
TEST_F(GameTables, EachLevelTakesLongerAndShowsSomethingNew) {
    int lastStep = 0;
    for (int level = 2; level <= int(data().levels.size()); ++level) {
        // The levels hold running totals: 0, 10 and 30 give steps of 10 and 20. The count starts
        // at level 2, since level 1 has none before it, and at() throws if a level is left out.
        const int step = data().levels.at(level) - data().levels.at(level - 1);
        EXPECT_GT(step, lastStep) << "level " << level;
        lastStep = step;
        // Counts what the shop opens at exactly this level and adds the resources that begin with
        // it; one of either kind is enough.
        int news = int(ShopData::instance()->getItemIdsByExactUserLevel(level).size());
        for (auto& [id, resource] : *data().resources) news += resource.at("levelMin").intValue() == level;
        EXPECT_GT(news, 0) << "level " << level;
    }
}

TEST_F(GameTables, TheNewspaperSaysFromWhichLevelTheCloudsCome) {
    const std::string level = data().environmentSettings->at("rainMinLevel").toStr();
    for (const std::string language : {"en", "ru", "de", "fr", "es", "it"}) {
        NQAmfCpp news;
        ASSERT_TRUE(news.load(PACKAGE "/AMF_" + language + "_news.amf"));
        for (const auto& article : server::elementsOf(news.at("articles"))) {
            if (article.at("picture").toStr() != "news_rain") continue;
            // The characters around the number keep a level 7 from being found in 17 or 70.
            EXPECT_THAT(article.at("body").toStr(), testing::ContainsRegex("[^0-9]" + level + "[^0-9]"));
        }
    }
}

TEST_F(GameTables, TheShopPromisesNothingBeyondTheLastLevel) {
    for (const ShopDataItem& item : ShopData::instance()->getItems()) {
        // A level missing from the table can't be reached, so a count tied to it would be a
        // promise that is not kept.
        for (const auto& [level, count] : item.countByLevel)
            EXPECT_TRUE(data().levels.contains(level)) << item.id;
    }
}

TEST_F(GameTables, ADearerPackOfTheBankIsTheBetterBargain) {
    std::map<int, std::map<int, double>> bargains; // what a cent buys, by currency and price
    const NQAmfCpp bank = load("mobileBank");
    for (const auto& [id, rate] : bank.at("2").at("rates")) {
        // Offers with a discount break the row on purpose and are left out.
        if (rate.isSet("discount")) continue;
        const int price = rate.at("price").intValue();
        // The bonus belongs to the bargain: 500 and 50 more for a price of 100 make 5.5.
        bargains[rate.at("moneyType").intValue()][price] =
            (rate.at("money").doubleValue() + rate.at("moneyBonus").doubleValue()) / price;
    }
    // The inner map is sorted by price, so comparing each pack with the one before it covers the
    // whole row. Currencies are kept apart, as their amounts can't be compared.
    for (const auto& [currency, byPrice] : bargains) {
        double last = 0;
        for (const auto& [price, bargain] : byPrice) {
            EXPECT_GT(bargain, last) << "currency " << currency << " at " << price;
            last = bargain;
        }
    }
}

TEST_F(GameTables, EachUpgradeIsBetterThanTheLast) {
    for (auto& [id, artikul] : *data().artikuls) {
        const NQAmfCpp* const next = data().getArtikulById(artikul.at("upgrade").at("artikulId").toStr());
        // The last stage has no successor, and neither has what can't be upgraded.
        if (!next) continue;
        EXPECT_EQ(next->at("upgrade").at("level").intValue(),
                  artikul.at("upgrade").at("level").intValue() + 1)
            << id;
        for (const char* const storage : {"storageBarnCapacity", "storageSiloCapacity"}) {
            // Only what the present stage stores is compared; the next one has to hold strictly
            // more of it.
            if (!artikul.at("skills").isSet(storage)) continue;
            EXPECT_GT(next->at("skills").at(storage).intValue(), artikul.at("skills").at(storage).intValue())
                << id;
        }
    }
}

TEST_F(GameTables, AchievementsRiseAndSayWhatToDo) {
    AchievementController& achievements = *AchievementController::instance();
    const NQAmfCpp phrases = load("phrases");
    for (int i = 0; i < achievements.getCount(); ++i) {
        // The place in the list and the id have to go together, the first achievement having id 1.
        EXPECT_EQ(achievements.getAch(i).id, i + 1) << "they stand in the order of the table's names";
        int last = 0;
        for (const TAchLevel& level : achievements.getAch(i).levels) {
            // Each goal has to lie above the last, and the first above 0; otherwise one step would
            // fulfil two levels at once.
            EXPECT_GT(level.value, last) << achievements.getAch(i).title;
            EXPECT_TRUE(phrases.isSet(level.descriptionPhraseId)) << level.descriptionPhraseId;
            last = level.value;
        }
    }
}

// Every area is a rectangle of cells.
TEST_F(GameTables, LandForSaleLiesOnTheFarmAndIsSoldOnce) {
    std::set<std::pair<int, int>> sold;
    const NQAmfCpp& farm = data().settings->at("mapSize");
    for (auto& [id, area] : *data().expansions) {
        // Corners 0 and 2 lie opposite each other and describe the whole rectangle. Corner 0 has
        // to be the one with the smaller numbers, as the loops count upwards from it.
        const NQAmfCpp& from = area.at("polygon")[0];
        const NQAmfCpp& to = area.at("polygon")[2];
        // The far corner belongs to the area, so it has to stay below the size: a farm 50 wide has
        // the cells 0 to 49.
        EXPECT_LT(to.at("x").intValue(), farm.at("width").intValue()) << id;
        EXPECT_LT(to.at("y").intValue(), farm.at("height").intValue()) << id;
        for (int x = from.at("x").intValue(); x <= to.at("x").intValue(); ++x) {
            for (int y = from.at("y").intValue(); y <= to.at("y").intValue(); ++y) {
                // emplace() reports false for a cell that an earlier area has taken. An area from
                // (3, 3) to (5, 4) adds 3 * 2 = 6 cells.
                EXPECT_TRUE(sold.emplace(x, y).second) << id << " has " << x << ", " << y;
            }
        }
    }
}
