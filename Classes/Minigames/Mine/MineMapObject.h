#pragma once

#include "Classes/MainMap/MapObjects/AnimatedMapObject.h"
#include "Classes/Minigames/MinigameProtocol.h"
#include "NQ/Listening.h"
#include "NQ/NQSingleton.h"

#include <vector>

class Batch;
struct Resource;

// The mine in one stage of its building: for the next stage the map makes another object. Rewards that found
// no room in the storage lie in front of it, and each click collects one.
class MineMapObject : public NQSingleton<MineMapObject>, public AnimatedMapObject, public MinigameProtocol {
public:
    static MineMapObject* create(const std::string& name) {
        return createSingletonMapObject<MineMapObject>(name);
    }
    MineMapObject();
    // The catalogue item for its stage; 0 while the stage is not known.
    static int getMineArtikul();

    void start() override;
    void onClick(engine::Touch* touch) override;
    bool ignoreClickIfNotUsersObject() const override { return true; }
    void startMinigame(const std::string& type) override;
    void takeMinigameRewards(const std::string& type) override;

    // Shows the manager's status, and waits for its end.
    void updateStatus();
    // After its building was paid to end.
    void speedUp();

private:
    void playDefaultAnimation();
    void updateTime();
    void unbuiltClick();
    void buildingClick();
    void readyClick();
    void showDrops();
    void showDrop(Node* node, int resourceId, int index);
    void showCollectingDrop(const Resource& drop);

    int timerEndTime_ = 0;
    // The last click found no room for the first drop; the next one goes past it.
    bool storageFullShown_ = false;
    std::vector<Node*> dropNodes_;
    Batch* const interfaceBatch_;
    Batch* const iconsBatch_;
    Listening<MinigameProtocol> minigameListening_{this};
};
