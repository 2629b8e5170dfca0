#pragma once

#include "Classes/MainMap/MapObjects/RoamingMapObject.h"

#include <set>
#include <source_location>

class AButton;
class RainShower;

// The rain cloud. It drifts over the farm or is dragged, and waters what it stays over for half a second. It
// has no record, and lives in the map's rain holder, whose x and y it keeps at the cell below it.
class Rain : public RoamingMapObject {
public:
    // In seconds and server time. Null without its skeleton.
    static Rain* create(int duration, int endTime);
    // Takes away whichever cloud is over the farm.
    static void clearSky();

    // It appears, rains, roams and ends by itself.
    void start() override;
    void removeFromMap() override;
    void onClick(engine::Touch*) override {}
    // Its drops reach far, and a lesson shows it off the map: it is always drawn.
    engine::Rect getSelfRect() const override;

    // For a cloud that is not started. The rain thins from phase 1 to phase 3.
    void setPhase(int phase);
    void startRain();
    void addToTouchDispather();
    // Gives it the look of being held, or takes it away.
    void touchCloud(bool grabbed);
    AButton* getObjectButton() const;

    void touchesBegan(const engine::TouchSet& touches) override;
    void touchesMoved(const engine::TouchSet& touches) override;
    void touchesEnded(const engine::TouchSet& touches) override;
    void touchesCancelled(const engine::TouchSet& touches) override { touchesEnded(touches); }

    void reorderZ(float = 0) override;
    void processObjectMove(float) override {}
    void onObjectMoveComplete() override {}

private:
    void initialize(int duration, int endTime);
    void appear();
    void checkPhase();
    void createRain();
    void disappear();
    // Reports that there is none.
    CellPlaceholder* getHolder(const std::source_location& caller = std::source_location::current()) const;

    engine::Point getNextMovePoint() const; // an offset
    void moveOnDelta(engine::Point delta, bool immediately);
    void onMoveComplete();
    void moveToNextPoint();

    void handleTouch(engine::Touch* touch);
    void handleMoving();
    void handleEnd();

    void startAffect();
    void startAffectAtPos(engine::Point cell);
    // Ends the watering of what is no longer below it.
    void stopAffect();
    void stopWateringBeds();

    RainShower* shower_ = nullptr;
    engine::Ref<engine::Touch> finger_; // that holds it
    std::set<int> wateredIds_;          // of beds and puddles
    engine::Point lastTarget_;          // where its move ends
    engine::Point grabOffset_;          // in the map layer, from the cloud to the finger
    float tilt_ = 0;                    // of new drops, in degrees
    int phase_ = 0;                     // 0 while it does not rain
    int endTime_ = 0;
    int duration_ = 0;
    bool isRoaming_ = false;
};
