#pragma once

#include "Classes/GameLogic/Money.h"
#include "Classes/MainMap/MapObjects/ProductiveMapObject.h"

class Batch;

// A factory: its slots are a queue, and what is finished lies at its door. A new one is a building site
// until its time is up and the player has tapped it.
class ManufactureMapObject : public ProductiveMapObject {
public:
    static ManufactureMapObject* create(const std::string& name);

    void start() override;
    void onClick(engine::Touch* touch) override;

    // Shows the site in its place.
    void runBuilding();
    // For each hour of building that has begun; 0 coins when none is left.
    Money getSpeedupPrice() const;
    bool speedupBuilding();

    void harvest(int slot, int recipeId) override;
    // It has one picture for all slots, and sleeps until the next product is finished.
    void updatePhases() override;
    void updatePhase(int /*slot*/) override {}
    Phase getCurrentPhase(int slot) override;

protected:
    int getGrowPhasesCount() const override { return 2; }
    void onRecipeAdded(int /*slot*/) override { updatePhases(); }

private:
    int getBuildingTimeLeft() const;
    void playBuildingAnimation(const std::string& name, bool once = false, const BoundCallPtr& callback = {});
    void playBuildingDefaultAnimation() { playBuildingAnimation("phase_1"); }
    void updateBuildingPhases();
    void updateBuildTimer();
    void unwrap();
    void buildingComplete();
    void showOriginalObject();

    void updateReadyProducts(const MapObjectDataBase& record);
    void updateFinishedProduct(int recipeId, int index);

    // Both are made for the first product.
    Batch* glowBatch_ = nullptr;
    Batch* iconBatch_ = nullptr;
    std::vector<Node*> readyHolders_; // one for each product at the door, the oldest first
    BoundCallPtr updateCall_;
    SkeletAnimation* buildingAnimation_ = nullptr;
    BoundCallPtr buildTimer_;
};
