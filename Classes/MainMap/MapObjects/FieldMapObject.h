#pragma once

#include "Classes/GameData/ProductionRules.h"
#include "Classes/MainMap/MapObjects/ProductiveMapObject.h"
#include "Classes/Network/UntoldProtocol.h"

class WaterClock;
struct productInfo;

// A bed. Its one slot grows a crop through three phases to a ripe fourth, and rain makes that come sooner.
class FieldMapObject : public ProductiveMapObject, public UntoldProtocol {
public:
    static FieldMapObject* create(const std::string& name);
    FieldMapObject();

    void start() override;
    void removeFromMap() override;
    void onClick(engine::Touch* touch) override;
    void harvest(int slot, int recipeId) override;
    Phase getCurrentPhase(int slot) override;

    void setFlipX(bool flip) override;
    // Has room for the crop, around the middle of the soil.
    engine::Rect visibleFrame() override;
    void drawBranch() override;
    SkeletAnimation* getCrop() const { return crop_; } // null while nothing grows

    // The rain cloud has come over it, and has left. The server hears of a watering when it ends.
    // In the tutorial the first one is only a demonstration.
    void startWater();
    void stopWater();
    bool isUnderRain() const { return watering_.isOn; }
    void tellServer() override;
    // After that lesson.
    void restorePlant(int finishTime);

protected:
    void showPhase(int slot, int phase) override;
    int getGrowPhasesCount() const override { return kRipePhase; }
    void onHarvestComplete() override;
    void onRecipeAdded(int slot) override;

private:
    static constexpr int kSlot = 1;
    static constexpr int kRipePhase = 4;

    struct Watering {
        bool isOn = false;
        bool isDemonstration = false;
        int seconds = 0;
        int effectiveSeconds = 0; // those that have moved the finish time
        int finishTimeBefore = 0;
        RainGrowth growth;
    };

    void loadSounds();
    void removeCrop();

    productInfo* getProduct() const; // null for none
    void startDemonstration();
    void demoWatering();
    void startWaterTimer(void (FieldMapObject::*tick)(), int secondsGone, int secondsInAll);
    void stopWaterTimer();
    void waterTimer();
    void processWatering();
    void forgetWatering();

    std::string sowingSound_;
    std::string collectingSound_;
    SkeletAnimation* crop_ = nullptr;
    engine::WeakRef<SkeletAnimation> harvestedCrop_;
    WaterClock* waterClock_ = nullptr; // null until the first watering
    BoundCallPtr waterTimer_;
    Watering watering_;
    Listening<UntoldProtocol> listening_{this};
};
