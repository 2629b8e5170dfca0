/*
 * Sets up a farm with producers, recipes and stock for tests of production. The constructor first
 * fills the game tables, then stops the user's own clock, loads the objects that refer to those
 * tables, and last gives the player his stock. Tests then act through logic and look at the
 * outcome through record and slot. Commands sent during the setup are taken away, so a test sees
 * just its own.
 */
#pragma once

#include "Classes/GameData/MapObjectData.h"
#include "Classes/GameData/RecipeData.h"
#include "Classes/GameLogic/GameLogic.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/Network/ServerConnection.h"
#include "EngineExtensions/CallerManager/DeferredCalls.h"
#include "tests/support/ErrorLog.h"
#include "tests/support/FarmStage.h"
#include "tests/support/Player.h"
#include "tests/support/SentCommands.h"
#include "tests/support/ServerClock.h"

#include <gmock/gmock.h>

// A farm with one empty producer of each kind, at server time 1000. The player has 10 wheat in a silo for
// 20, and 10 brilliants.
class ProducingFarm : public testing::Test {
protected:
    // Of the objects, and of their catalogue items.
    enum ObjectId { Bed = 1, Tree, Factory, Yard, SecondBed };
    // Unknown is left out of setRecipes, for tests that need an id without a recipe.
    enum RecipeId { Wheat = 11, Bread, FirstApples, SecondApples, Unknown };
    static constexpr int kWheat = 1;
    static constexpr int kApple = 2;

    ProducingFarm() {
        setPlayer(3);
        setTable(&DataHolder::resources, Record{{"1", Record{{"storageType", "silo"}, {"icon", 1}}},
                                                {"2", Record{{"storageType", "silo"}, {"icon", 1}}}});
        setRecipes(600);
        Record factory = producer({{"choice", "manufacture"}, {"slotsDefault", 3}});
        // The factory alone is given an upgrade; its upgradeInfo 1 is the key of the entry in
        // artikulUpgrades below, which holds a speed bonus of 33.
        factory["upgrade"] = Record{{"level", 1}, {"upgradeInfo", 1}};
        const List bonuses{Record{{"bonusType", "speed"}, {"value", 33}}};
        setTable(&DataHolder::artikulUpgrades, Record{{"1", Record{{"bonuses", bonuses}}}});
        // The tree's stages name its recipes in order. int{} turns the enumerators into plain
        // numbers for the list.
        const List stages{int{FirstApples}, int{SecondApples}};
        setTable(&DataHolder::artikuls,
                 Record{{"1", producer({{"choice", "bed"}})},
                        {"2", producer({{"choice", "tree"}, {"slotsDefault", 1}, {"stages", stages}})},
                        {"3", factory},
                        {"4", producer({{"choice", "yard"}, {"slotsDefault", 3}})}});
        // With the clock cancelled, server time stays at 1000 until a test moves it, for example
        // with pass(), and the results do not depend on frames run.
        cancelCalls(&user); // its clock
        user.setServerTime(1000);
        // Object id, catalogue id, then the cell. Both beds share catalogue item 1, so object 5
        // needs no item of its own.
        stage.load({FarmStage::object(Bed, Bed, 28, 16), FarmStage::object(Tree, Tree, 30, 16),
                    FarmStage::object(Factory, Factory, 32, 16), FarmStage::object(Yard, Yard, 34, 16),
                    FarmStage::object(SecondBed, Bed, 28, 18)});
        user.setSiloCapacity(20);
        user.setResources(Record{{"1", 10}});
        user.updateMoney(0, 10);
        ServerConnection::instance();
        // The result is dropped on purpose: this empties the sending buffer of what the setup put
        // there.
        takeSentCommands();
    }

    // The type must have a "choice", for the title is made from it: "bed" gives "The bed".
    static Record producer(const Record& typeInfo) {
        Record item = FarmStage::item(typeInfo);
        item["title"] = "The " + typeInfo.find("choice")->toStr();
        return item;
    }

    // Each costs a wheat and gives two goods and 5 experience; to end it early costs 4 brilliants.
    static void setRecipes(int wheatTime) {
        // Builds the whole set anew on each call. Only Wheat takes its time from the argument;
        // Bread, FirstApples and SecondApples keep 601, 100 and 200 seconds.
        NQ::NQAmfCpp recipes;
        const auto add = [&](int id, const char* title, int seconds, int goods) {
            const List yield{Record{{"id", goods}, {"count", 2}}};
            recipes[std::to_string(id)] = Record{{"id", id},
                                                 {"title", title},
                                                 {"model", *FarmStage::item({}).find("model")},
                                                 {"harvestTime", seconds},
                                                 {"harvestPrice", 4},
                                                 {"harvestExp", 5},
                                                 {"costs", Record{{"1", 1}}},
                                                 {"production", Record{{"resources", yield}}}};
        };
        add(Wheat, "Wheat", wheatTime, kWheat);
        add(Bread, "Bread", 601, kApple);
        add(FirstApples, "Apples", 100, kApple);
        // Has the same title and product as FirstApples, so the two differ in id and time alone.
        add(SecondApples, "Apples", 200, kApple);
        RecipeData::instance()->create(&recipes);
    }

    // While the player looks on.
    void letNightFall() {
        // Unlike makeItNight, this leaves the level and the server time alone and switches through
        // the map's controller.
        user.setEnvConfig(Record{{"nightInterval", 600}});
        user.setIsNightShown(true);
        MapController::instance()->switchDayNight();
    }

    // The object must exist, as the pointer is followed unchecked; the same holds for slot, whose
    // numbers begin at 1 by default.
    MapObjectDataBase& record(int objectId) { return *user.getMapObjectDataForObjectId(objectId); }
    productInfo& slot(int objectId, int number = 1) { return *record(objectId).changeProductAtSlot(number); }

    FarmStage stage;
    UserController& user = *UserController::instance();
    GameLogic& logic = *GameLogic::instance();
};
