#pragma once

#include "Classes/Minigames/Mine/Drop.h"
#include "Classes/Minigames/MinigameBase.h"

#include <cstdint>
#include <set>
#include <vector>

class Batch;
class HtmlLabel;
class ScaleButton;
class SkeletAnimation;

// The mine's game: the tram follows the finger and catches rocks until it is full. It fills the screen, and
// places count in points from the screen's centre.
class MinigameMine : public MinigameBase {
public:
    MinigameMine();

    void setIsPaused(bool paused) override;
    void initGame() override;
    std::string getMinigameType() const override;
    void gameFinished() override;

    // The farm is hidden while it is open.
    void open() override;
    void close() override;
    void safeRemove() override;

    // The tick.
    void update(float) override;
    void registerTouches() override;
    void touchesBegan(const engine::TouchSet& touches) override;
    void touchesMoved(const engine::TouchSet& touches) override;

    const std::vector<engine::Ref<Drop>>& getActiveDrops() const { return activeDrops_; }
    // Its origin is the tram's centre.
    const engine::Rect& getTramRect() const { return tramRect_; }

private:
    // What is seen: MinigameMineScenery.cpp. The nodes belong to the board.
    void addInterface();
    void addShaft();
    void addShaftFrame(Batch* gameBatch, float width);
    SkeletAnimation* addAnimation(Node* parent, const std::string& name, engine::Point position, int z);
    void showLoad();
    void playBlastAnimation(engine::Point point, bool isBomb);
    void showFlyScore(engine::Point point, int score);

    // While it is paused, or another window lies above it.
    bool isStill() const;
    void steerTo(float x);
    void moveTram(float milliseconds);
    void moveDrop(Drop& drop, float milliseconds);
    void catchDrop(Drop& drop);
    void blowUp(Drop& drop);
    void releaseColumn(Drop& drop);
    void generateDrops();
    bool addDrop(); // false when no column is free
    void cleanupDrops();

    const engine::Size winSize_;
    // The screen's height in parts of that which the board is drawn for.
    const float scale_;
    // The same for skeletons, which have one size for all devices.
    const float animationScale_;
    Node* dropLayer_ = nullptr;
    SkeletAnimation* tram_ = nullptr;
    HtmlLabel* scoreLabel_ = nullptr;
    HtmlLabel* massLabel_ = nullptr;
    ScaleButton* pauseButton_ = nullptr;
    int halfRange_ = 0; // the tram's way to either side
    float trackY_ = 0;

    std::vector<MineDrop> dropKinds_;
    std::vector<int> dropWeights_;
    int capacity_ = 0;
    float tramStep_ = 0;  // points a millisecond, before the scale
    float fallSpeed_ = 0; // points a millisecond
    float rockRate_ = 0;  // rocks a second

    engine::Rect tramRect_;
    float tramTarget_ = 0;
    std::int64_t lastTick_ = 0; // time of day, in microseconds
    int freezeUntil_ = 0;       // the last second of the time of day in which the tram stands; 0 for none
    float spawnClock_ = 0;      // seconds since the last rocks
    int dropIndex_ = 0;
    std::vector<engine::Ref<Drop>> activeDrops_;
    // A column is busy while its rock is high up.
    std::set<int> freeColumns_;
    std::vector<int> events_; // the numbers of the rocks in the tram
    int mass_ = 0;
    int score_ = 0;
    bool paused_ = false;
    bool full_ = false;
};
