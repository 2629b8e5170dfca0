#pragma once

#include "Classes/MainMap/MapObjects/RoamingMapObject.h"
#include "Classes/UserController/UserControllerProtocols.h"
#include "NQ/Listening.h"

// One visit of the train: it runs in, stands at the station until its time, and leaves over the crossing.
class TrainMapObject : public RoamingMapObject, public TrainProtocol {
public:
    static TrainMapObject* create(const std::string& name) { return createMapObject<TrainMapObject>(name); }

    // Cells: where it appears, brakes, stands, gathers speed and vanishes.
    void setup(engine::Point entry, engine::Point slow, engine::Point halt, engine::Point speedUp,
               engine::Point finish);
    // Server times.
    void setTime(int arriving, int leaving);
    int getArriving() const { return arriveTime_; }
    // Puts it on the map, where its timetable has it now.
    void start() override;

    void onClick(engine::Touch* touch) override;
    bool placeWholeObjectAtPlaceholder(CellPlaceholder* cell) override;
    void removeFromMap() override { leaveCell(); }
    void reorderZ(float = 0) override;
    engine::Rect touchFrame() override;
    engine::Rect visibleFrame() override;

    void updateTrain() override {}
    void sendTrain() override;
    void buildStation() override {}

protected:
    bool isPlaceAvailable(engine::Point) const override { return true; }
    bool checkPlaceEmpty(engine::Point) const override { return true; }
    int getSearchDistance() const override { return 2; }
    float getMoveSpeed() const override;
    void moveComplete(bool success) override;

private:
    enum class State { New, Starting, Braking, RunningIn, Standing, Hidden, RunningOut };

    bool placeAt(engine::Point point);
    void checkTime();
    void changeState();
    void runIn();
    void driveOn(State state, engine::Point point);
    void stop();
    void depart();
    void vanish();
    void tryMoveToDestination() { move(destination_); }
    void playSmokeAnimation() { playAnimation("motion"); }
    // After braking or starting.
    void showAnimation();
    void playSignal();
    void queueSignal();

    // A train has stopped and not left: one that is placed now doesn't run in again.
    static inline bool arrived = false;

    State state_ = State::New;
    int arriveTime_ = 0;
    int leaveTime_ = 0;
    engine::Point startPoint_;
    engine::Point slowPoint_;
    engine::Point stopPoint_;
    engine::Point movePoint_;
    engine::Point finishPoint_;
    engine::Point destination_;
    Listening<TrainProtocol> listening_{this};
};
