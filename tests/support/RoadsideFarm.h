/*
 * Replaces the producing farm's catalogue and objects with a guest road, a courier's box and the
 * settings for one walker. The constructor prepares the tables only; a test calls load to put the
 * road and the box on the map, and can leave a hole in the road. After that runUntil and reaches
 * run frames until the walker gets where the test wants it.
 */
#pragma once

#include "Classes/MainMap/MapObjects/NPCMapObject.h"
#include "Classes/SkeletAnimation/SkeletAnimation.h"
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
#include "tests/support/ProducingFarm.h"

// The producing farm's player at level 8 with 100 coins, on a farm that is a road from 10, 6 to 30, 6 and the
// courier's box.
class RoadsideFarm : public ProducingFarm {
protected:
    // These reuse catalogue ids 1 to 3 of the base class, so its Bed, Tree and Factory have no
    // items of their own here.
    enum Artikul { Road = 1, Box, Walker };
    static constexpr engine::Point kSpot{20, 6};

    RoadsideFarm() {
        setPlayer(8);
        user.updateMoney(100, 10);
        // Loads an empty farm before the catalogue is exchanged, while ids 1 to 4 still stand for
        // the base's producers.
        stage.load({});
        setTable(&DataHolder::settings, Record{{"mapSize", Record{{"width", 60}, {"height", 60}}}});
        BaseMapObject::mapWidth = BaseMapObject::mapHeight = 60;
        setTable(&DataHolder::artikuls,
                 Record{{"1", FarmStage::item({{"choice", "road"}, {"roadType", "guestRoad"}})},
                        {"2", FarmStage::building("courier")},
                        {"3", FarmStage::item({{"choice", "npc"}, {"npcSpeed", 400}})}});
        setTable(&DataHolder::guests, Record{{"5", Record{{"artikulId", int{Walker}}}}});
        // The spawn and return cells are the road's east end, and the spot is kSpot, ten cells to
        // the west. A gap at x = 25, say, lies between them.
        setTable(&DataHolder::guestsConfig, Record{{"spawnX", 30},
                                                   {"spawnY", 6},
                                                   {"spotX", 20},
                                                   {"spotY", 6},
                                                   {"returnX", 30},
                                                   {"returnY", 6},
                                                   {"orderExp", 3}});
    }

    // As a login builds it; the road has no piece at that x.
    void load(int gap = 0) {
        // Road pieces use their x, 10 to 30, as object id, so the box takes 100 to stay clear of
        // them. The default gap of 0 is outside that range and leaves all 21 pieces.
        List objects{FarmStage::object(100, Box, 14, 8)};
        for (int x = 10; x <= 30; ++x) {
            if (x != gap) objects.push_back(FarmStage::object(x, Road, x, 6));
        }
        stage.load(objects);
        log.clear();
    }

    // Runs frames until that holds, for a minute at most.
    template <class Condition>
    bool runUntil(Condition holds) {
        // At most 600 frames of 0.1 seconds. The condition is tested before each frame, so none
        // runs if it holds already.
        for (int i = 0; i < 600 && !holds(); ++i) stage.run(0.1f);
        return holds();
    }
    bool reaches(const NPCMapObject& walker, int state) {
        return runUntil([&] { return walker.getCurrentState() == state; });
    }

    static engine::Point cellOf(const BaseMapObject& object) { return object.getObjectData()->getPosition(); }
    static std::string shows(const NPCMapObject& walker) { return walker.getAnimation()->getAnimationId(); }
    static bool isOpen(const std::string& window) { return WindowManager::instance()->haveWindow(window); }

    MapController& map = *MapController::instance();
    ErrorLog log;
};
