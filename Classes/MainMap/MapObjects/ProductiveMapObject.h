#pragma once

#include "Classes/MainMap/MapObjects/AnimatedMapObject.h"
#include "Classes/Network/ReconnectProtocol.h"
#include "NQ/Listening.h"

#include <map>
#include <optional>

// A map object that makes goods in slots, which count from 1. It shows each slot's product in the phase that
// its time left falls in, and sleeps until the next one begins.
class ProductiveMapObject : public AnimatedMapObject, public ReconnectProtocol {
public:
    struct Phase {
        int number = 0;         // 0 shows nothing
        int secondsToNext = -1; // below 1 when no change is coming

        bool operator==(const Phase&) const = default;
    };

    void start() override;
    void onReconnect() override { updatePhases(); }
    void onCaughtUp() override { updatePhases(); }

    // What the player sees of an action, once the rules have applied it to the record.
    virtual void addRecipe(int slot);
    virtual void harvest(int slot, int recipeId) { showDrop(slot, recipeId, 0); }
    virtual void speedup(int slot) { updatePhase(slot); }
    // Opens the fan. A negative slot stands for none in particular.
    virtual void processClick(int slot);
    // All that a harvest brings flies to the heads-up interface, after so many seconds. Nothing happens off
    // the map.
    virtual void showDrop(int slot, int recipeId, int delay);
    // Goods fly one by one, from base + offset seconds on. The offset moves on behind the last.
    static void dropResources(const std::map<int, int>& resources, float& offset, engine::Point from,
                              float base);

    // addRecipe for every slot.
    void setProducts();
    virtual void updatePhases();
    virtual void updatePhase(int slot);
    virtual Phase getCurrentPhase(int /*slot*/) { return {1, -1}; }

protected:
    virtual void showPhase(int /*slot*/, int /*phase*/) {}
    // With the ripe one.
    virtual int getGrowPhasesCount() const { return 1; }
    virtual void onHarvestComplete() {}
    virtual void onRecipeAdded(int /*slot*/) {}
    // From the centre of the screen.
    virtual engine::Point getPosOfDrop(int slot);

    // The phase, from 1, of the slot's product with that time left, and the exact time until it ends.
    // None when no time is left or the slot is empty.
    std::optional<Phase> findGrowingPhase(int slot, int timeLeft) const;

private:
    int getSlotsCount() const;
    void createPhaseIntervals(int slot, int harvestTime, int changes);

    // By slot. The times left at which its phase changes, falling to 0.
    std::map<int, std::vector<int>> thresholds_;
    std::map<int, BoundCallPtr> phaseCalls_;
    Listening<ReconnectProtocol> reconnectListening_{this};
};
