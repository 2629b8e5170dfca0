#pragma once

#include "Classes/MainMap/MapObjects/AnimatedMapObject.h"
#include "NQ/NQSingleton.h"

// The station as a ruin, under repair or in service. With each stage it is built anew.
class TrainStationMapObject : public NQSingleton<TrainStationMapObject>, public AnimatedMapObject {
public:
    static TrainStationMapObject* create(const std::string& name) {
        return createSingletonMapObject<TrainStationMapObject>(name);
    }

    void start() override;
    // Opens the window that fits the moment.
    void onClick(engine::Touch* touch) override;
    bool ignoreClickIfNotUsersObject() const override { return false; }

    // Ends the repair now. The caller takes the price.
    void repairTrainSpeedUp();

    // The sign that a friend's train asks for help.
    void updateNeedHelp();
    void showNeedHelp(bool show);
    virtual Node* getSoldIcon() const { return soldIcon_; } // null while there is none

private:
    void playDefaultAnimation() { playAnimation("default"); }
    void updateBuildTime();
    void finishRepair();
    void showNeededLevel(int level);

    Node* soldIcon_ = nullptr;
};
