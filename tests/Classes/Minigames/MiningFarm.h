/*
 * Prepares a farm whose mine has yet to be built, so that tests can take the mine minigame through
 * its states. The constructor fills the item, rock and minigame tables first, then starts the
 * manager and loads a stage with one closed mine. Tests hand in server state with setMine, often
 * built by won or difficulty, and let time go by with run, which moves the clock and the stage in
 * step.
 */
#pragma once

#include "Classes/Minigames/Mine/MinigameMineDescription.h"
#include "Classes/Minigames/MinigameManager.h"
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
#include "tests/support/FakeClock.h"
#include "tests/support/ProducingFarm.h"

// A farm with an unbuilt mine. Its chests hold wheat, or rarely apples.
class MiningFarm : public ProducingFarm {
protected:
    // The values double as table keys: 21, 22 and 23 must stay equal to the id strings that the
    // constructor writes into artikuls.
    enum Item { Closed = 21, Scaffold, Entrance };
    // Numbered like the keys "1" to "3" of the mineRocks table below, so the order here matters.
    enum Rock { Stone = 1, Gold, Dynamite };

    MiningFarm() {
        Record items;
        for (const char* const id : {"21", "22", "23"}) items[id] = FarmStage::building("mine");
        setTable(&DataHolder::artikuls, items);
        setTable(&DataHolder::mineRocks,
                 Record{{"1", Record{{"picture", "thing"}, {"mass", 10}, {"score", 5}}},
                        {"2", Record{{"picture", "thing"}, {"mass", 10}, {"score", 50}}},
                        {"3", Record{{"picture", "thing"}, {"debuff", "freeze"}, {"debuffParam", 3}}}});
        // The two tiers used below meet at 100: a score of 99 fits only the first, while 100 lies
        // within the bounds of both.
        const auto tier = [](int from, int to, int chests) {
            return Record{{"scoreMin", from}, {"scoreMax", to}, {"chests", chests}};
        };
        // The unary plus turns an enumerator into a plain int before it enters the record. The
        // first difficulty also lists rock 77, which has no entry in mineRocks.
        const Record mineRecord{
            {"artikulIds", Record{{"unbuilt", +Closed}, {"building", +Scaffold}, {"ready", +Entrance}}},
            {"levelMin", 3},
            {"buildPrice", 10},
            {"buildPriceType", 2},
            {"buildTime", 5},
            {"moneyPriceBase", 4},
            {"moneyPriceMod", 1},
            {"moneyPriceType", 2},
            {"resourcePrice", List{Record{{"resourceId", kWheat}, {"count", 8}, {"mod", 3}}}},
            {"rentBundles", List{Record{{"rentCount", 5}, {"rentPrice", 9}, {"rentPriceType", 2}},
                                 Record{{"rentCount", 1}, {"rentPrice", 3}, {"rentPriceType", 2}}}},
            {"rewardTiers", List{tier(10, 100, 1), tier(100, 999, 3)}},
            {"params", Record{{"cartSpeed", 300}, {"capacity", 40}}},
            {"difficulties", List{difficulty({Stone, Gold, 77}), difficulty({Dynamite})}}};
        setTable(&DataHolder::minigames,
                 Record{{"freeAttempts", 2}, {"cooldown", 100}, {"mine", mineRecord}});
        manager.init();
        for (const char* const skeleton : {"minigame_tram", "minigame_stone_blast", "mine_entrance_st3_6x6"})
            stage.addSkeleton(skeleton);
        FarmStage::writeSquares("MinigameMine", 20, {"difficulty_1", "difficulty_2"});
        stage.load({FarmStage::object(Closed, Closed, 20, 16)});
    }

    // Rocks get equal weights. The rewards weigh 3 for wheat against 1 for apples, so wheat holds
    // three quarters of the total.
    static Record difficulty(const std::vector<int>& rockIds) {
        const auto reward = [](int good, int weight) {
            return Record{{"resourceId", good}, {"weight", weight}, {"minCount", 1}, {"maxCount", 5}};
        };
        List rocks;
        for (const int id : rockIds) rocks.push_back(Record{{"id", id}, {"weight", 10}});
        return {{"speed", 40},
                {"rpm", 60},
                {"rocks", rocks},
                {"reward", List{reward(kWheat, 3), reward(kApple, 1)}}};
    }

    MinigameMineDescription& mine() { return *manager.getMinigameDescription<MinigameMineDescription>(); }
    MinigameStatus status() { return manager.getMinigameStatus("mine"); }
    // As the server tells it at a login.
    void setMine(const Record& state) {
        manager.parseUserInfo(Record{{"mine", state}});
        run(0.2f);
    }
    static Record won(int chests, int level = 1) {
        return {{"current", Record{{"rseed", 1}, {"rewardCnt", chests}, {"difficulty", level}}}};
    }
    static bool isOpen(const char* window) { return WindowManager::instance()->haveWindow(window); }
    // The time of day passes too, the server's doesn't.
    void run(float seconds) {
        // A broken frame counts as a whole one: 0.51 seconds make 30.6, so 31 frames run. Zero
        // seconds run none.
        for (int frame = 0; frame < seconds * 60; ++frame) {
            clock.advance(1.0 / 60);
            stage.run(1.0f / 60);
        }
    }

    FakeClock clock;
    MinigameManager& manager = *MinigameManager::instance();
};
