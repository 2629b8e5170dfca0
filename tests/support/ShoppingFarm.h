/*
 * Sets up a small farm and a shop whose offers differ in level, price, lock and count limit, for
 * tests of buying, building and removing. The constructor fills the catalogue and the shop first,
 * then loads the two objects that refer to the catalogue, and then sets capacity and money. At the
 * end it clears the sent commands and the error log, so that a test starts with both empty.
 */
#pragma once

#include "Classes/GameData/MapObjectData.h"
#include "Classes/GameData/ShopData.h"
#include "Classes/GameLogic/GameLogic.h"
#include "Classes/MainMap/MapController.h"
#include "Classes/Network/ServerConnection.h"
#include "EngineExtensions/CallerManager/DeferredCalls.h"
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
#include "tests/support/ErrorLog.h"
#include "tests/support/FarmStage.h"
#include "tests/support/Player.h"
#include "tests/support/SentCommands.h"

#include <gmock/gmock.h>

// A player at level 3 with 100 coins, at server time 1000. On his farm stand a bench and a stump.
class ShoppingFarm : public testing::Test {
protected:
    // The first two are also the ids of their objects.
    enum Artikul { Bench = 1, Stump, Bush, Statue, Prize, Gate, Mill };
    static constexpr int kAxe = 9;

    ShoppingFarm() {
        setPlayer(3);
        setTable(&DataHolder::resources, Record{{"9", Record{{"storageType", "barn"}}}});
        setTable(&DataHolder::settings, Record{{"mapSize", Record{{"width", 64}, {"height", 60}}},
                                               {"objectDestroyExp", 5},
                                               {"buildFinishPriceByTime", 3},
                                               {"buildFinishPriceType", 2}});
        NQ::NQAmfCpp catalogue;
        for (int id = Bench; id <= Mill; ++id) {
            // The mill is the one manufacture; the other six are buildings of type "birdPlace".
            NQ::NQAmfCpp& item = catalogue[std::to_string(id)] =
                id == Mill ? FarmStage::item({{"choice", "manufacture"}}) : FarmStage::building("birdPlace");
            item["id"] = id;
            item["description"] = "description";
            item["flags"] = id == Stump ? 4 : 11;
        }
        // The keys are ids written out: "2" is Stump, which names kAxe as its resource, and "7" is
        // Mill, the only item given a building time.
        catalogue["2"]["destructResourceId"] = kAxe;
        catalogue["7"]["buildingTime"] = 60;
        catalogue["7"]["buildingTimeExtra"] = List{600, 0};
        setTable(&DataHolder::artikuls, catalogue);

        NQ::NQAmfCpp store;
        const auto sell = [&](int id, int level, int price, Record more = {}) {
            // The extra fields go in first, so the ones set below win if a key occurs in both.
            NQ::NQAmfCpp& offer = store[std::to_string(id)] = more;
            offer["id"] = id;
            offer["artikulId"] = id;
            offer["levelMin"] = level;
            offer["tab"] = id == Mill ? "manufactures" : "decorations";
            offer["price"] = Record{{"choice", "exact"}, {"price", price}, {"priceType", 1}};
        };
        // Against level 3 and 100 coins, Bush (level 2, price 30) and Mill (level 1, price 10) are
        // within reach, Statue (level 3, price 500) is 400 coins short, and Gate (level 9, price
        // 500) misses on both. Stump has no offer at all.
        sell(Bench, 1, 500, {{"countByLevel", Record{{"1", 1}, {"8", 2}}}});
        sell(Bush, 2, 30);
        sell(Statue, 3, 500);
        sell(Prize, 1, 0, {{"isLocked", 1}});
        sell(Gate, 9, 500, {{"countByLevel", Record{{"9", 1}}}});
        sell(Mill, 1, 10);
        ShopData::instance()->create(&store);

        // From here on the server time changes only when a test sets it.
        cancelCalls(&user); // its clock
        user.setServerTime(1000);
        stage.load({FarmStage::object(Bench, Bench, 28, 16), FarmStage::object(Stump, Stump, 30, 16)});
        user.setBarnCapacity(20);
        user.updateMoney(100, 0);
        ServerConnection::instance();
        takeSentCommands();
        log.clear();
    }

    static bool isOpen(const std::string& window) { return WindowManager::instance()->haveWindow(window); }

    ErrorLog log;
    FarmStage stage;
    UserController& user = *UserController::instance();
    GameLogic& logic = *GameLogic::instance();
};
