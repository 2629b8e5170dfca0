#pragma once

#include "Classes/MainMap/MapObjects/RoamingMapObject.h"

class YardMapObject;

enum class YardAnimalState { None, Hungry, Standing, Active, Ready, Panic };

// The picture of one slot of a yard. It wanders about while the slot produces. Wherever it is, it stays a
// child of its yard's cell, between the yard's two layers; only its record follows the cell under it.
class YardAnimalMapObject : public RoamingMapObject {
public:
    static YardAnimalMapObject* create(const std::string& name, const std::string& behavior);

    void start() override;
    // Only onto a yard of its kind that has room.
    bool canPlaceWholeObjectAtPlaceholder(CellPlaceholder* cell) override;
    bool placeWholeObjectAtPlaceholder(CellPlaceholder* cell) override { return placeOnCell(cell); }
    void removeFromMap() override;
    void reorderZ(float = 0) override;
    // Gives its record the cell of which it is a child.
    void updateCoords();

    void setYard(YardMapObject* yard, int slot);
    YardMapObject* getCurrentYard() const; // null for none
    int getCurrentSlot() const { return currentSlot_; }

    YardAnimalState getCurrentState() const { return currentState_; }
    void showState(YardAnimalState state);
    // It is hungry afterwards.
    void showHarvest();
    // It leaps to the end of its step, and fidgets there.
    void showActivity();
    // Ends its walk or pause where it is.
    void stop();

protected:
    virtual bool canShowStandingState() const { return true; }

    bool isPlaceAvailable(engine::Point cell) const override;
    void onStepStart(engine::Point offset) override;
    void moveComplete(bool arrived) override;
    int getSearchDistance() const override { return searchDistance_; }
    float getMoveSpeed() const override { return moveSpeed_; }
    void makeStep() override;

private:
    void changeState();
    void chooseAction();
    void chooseActionLater();
    void processStanding();
    void processWalking();
    void processPanik() { playAnimation("active"); }
    void onHarvestAnimationComplete();

    engine::WeakRef<BaseMapObject> currentYard_;
    int currentSlot_ = 0;
    int searchDistance_ = 1;
    float moveSpeed_ = 0;
    YardAnimalState currentState_ = YardAnimalState::None;
};

// It rests only in one part of its pond.
class FishAnimalMapObject : public YardAnimalMapObject {
protected:
    bool canShowStandingState() const override;
};
