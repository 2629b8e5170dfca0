#pragma once

#include "Classes/MainMap/MapObjects/OneCellMapObject.h"

// The treasure chest at the roadside. It waits for a key until its time runs out.
class ChestMapObject : public OneCellMapObject {
public:
    static constexpr const char* kSkeleton = "decor_treasure_chest_2x1";

    // Unless one stands there already.
    static void placeAtFarm();
    // The one that is on the farm, or null.
    static ChestMapObject* instance() { return _currentChest.get(); }

    void start() override;
    void onClick(engine::Touch* touch) override;
    void removeFromMap() override;

    bool canOpen() const { return state_ == State::Closed; }
    // The caller has taken the key or its price. The goods are the player's at once; the window pays the
    // money.
    void openChest();
    // An open one leaves the map.
    void collectChest();

private:
    enum class State { Closed, Opening, Opened, TimedOut };

    void createChest();
    void openChestComplete();
    void checkTime();
    void chestTimeout();
    void leaveAfter(const std::string& animation);
    void removeCurChest();

    static inline engine::WeakRef<ChestMapObject> _currentChest;

    State state_ = State::Closed;
    int aliveTill_ = 0;
};
