#pragma once

#include "Classes/MainMap/MapObjects/AnimatedMapObject.h"

// Base of all that walks, drives or flies. It holds no cells, and finds its way step by step, without looking
// ahead. Points are cells unless they are called offsets, which are in the map layer.
class RoamingMapObject : public AnimatedMapObject {
public:
    // What a search for a cell gives when it finds none.
    static constexpr engine::Point kNoCell{};

    RoamingMapObject();
    ~RoamingMapObject() override;

    void move(engine::Point destination);
    // The map keeps it in the middle of the screen until its walk ends; then the callback runs.
    void followObject(const BoundCallPtr& callback);
    void onObjectMoveComplete() override { makeStep(); }

    // Whether it stands on that cell or is stepping into it.
    bool isIntersects(engine::Point cell) const;
    // Whether no walker does.
    static bool isPlaceEmpty(engine::Point cell);
    static bool isPointInArea(engine::Point point, engine::Point origin, int width, int height);
    // On the farm, one step from that cell.
    engine::Point getRandomNearEmptyPlace(engine::Point cell) const;

protected:
    // Whether it may stand there, other walkers aside.
    virtual bool isPlaceAvailable(engine::Point /*cell*/) const { return false; }
    virtual void onStepStart(engine::Point /*offset*/) {}
    virtual void processMove(engine::Point offset);
    virtual void moveComplete(bool arrived);
    // The length of a step in cells, 1 or more.
    virtual int getSearchDistance() const { return 1; }
    // Points a second.
    virtual float getMoveSpeed() const { return 50; }
    // Whether it may step there now.
    virtual bool checkPlaceEmpty(engine::Point cell) const;
    virtual void makeStep();

    static CellPlaceholder* getPlaceholderAt(engine::Point cell); // null outside the grid
    static bool isOnFarm(engine::Point cell);
    // After it was put somewhere else: the cell of its last step is free for others.
    void forgetStep() { stepTarget_ = kNoCell; }

private:
    // Sets the step target. The relaxed search steps onto taken cells too.
    bool tryGetNextStepPoint(bool relaxed);
    bool isInPath(engine::Point cell) const;

    static inline std::vector<RoamingMapObject*> instances;

    engine::Point stepTarget_;
    engine::Point destination_;
    engine::Point leftCell_;          // where the present step began
    std::vector<engine::Point> path_; // the cells left during this walk
    bool following_ = false;
    BoundCallPtr completion_;
};
