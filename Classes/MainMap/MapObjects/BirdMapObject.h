#pragma once

#include "Classes/MainMap/MapObjects/BirdBehavior.h"
#include "Classes/MainMap/MapObjects/WildMapObject.h"

#include <memory>

class DecorMapObject;

// A sparrow or a bat. The object and its shadow stay on the ground; only its picture is in the air.
class BirdMapObject : public WildMapObject {
public:
    static BirdMapObject* create(const std::string& name);
    ~BirdMapObject() override { leavePerch(); }

    void start() override;
    // It turns back, takes off, is startled, or vanishes for a while.
    void onClick(engine::Touch* touch) override;
    // The decoration on which it sits, or is about to, is disturbed.
    void flyOff();
    void processObjectMove(float progress) override;
    void onObjectMoveComplete() override;

    engine::Rect touchFrame() override { return visibleFrame(); }
    engine::Rect visibleFrame() override;
    void updateSelfRect() override;

protected:
    bool isPlaceAvailable(engine::Point cell) const override;
    bool checkPlaceEmpty(engine::Point cell) const override;
    void moveComplete(bool arrived) override;
    int getSearchDistance() const override;
    float getMoveSpeed() const override;

private:
    void createShadow();
    void appear();
    void chooseState();
    void showState(BirdState state);
    bool isLandingOrTakingOff() const;

    void flyOn();
    void tryMoveToLand();
    // Straight to a decoration that has a free perch for it. False when there is none.
    bool flyToPerch();
    void leavePerch();
    void sitOnLand();
    void takeoffFromLand();
    // Heads for a free cell nearby, and reaches that height on the way. False when there is no such cell.
    bool glideToHeight(float height);
    void flyTo(engine::Point destination, float climb);
    void keepWithinFlyingHeights(float progress);
    float getHeight() const;

    void playThen(const std::string& animation, void (BirdMapObject::*callback)());
    void showClick1Reaction();
    void showClick2Reaction();
    void showPose();
    void click1Callback();
    void click2Callback();

    std::unique_ptr<BirdBehavior> behavior_;
    SkeletAnimation* shadow_ = nullptr;
    BirdState state_ = BirdState::Parked;
    int speed_ = 0;
    float heightBase_ = 0;  // at the start of the running step
    float heightSpeed_ = 0; // what it climbs during that step
    // While it sits on a decoration, or is on its way there.
    engine::WeakRef<DecorMapObject> decoration_;
    engine::Ref<Node> perch_;
    bool isRising_ = true;
    bool isClickable_ = true;
};
