#pragma once

#include "Classes/MainMap/MapObjects/AnimatedMapObject.h"

// What only stands there: ornaments, wild things, and the unseen pieces that block land.
class DecorMapObject : public AnimatedMapObject {
public:
    static DecorMapObject* create(const std::string& name);
    ~DecorMapObject() override;

    void start() override;
    void onClick(engine::Touch* touch) override;
    void setMovingMode(bool moving) override;
    void playDefaultAnimation() { playAnimation("default"); }

    // For birds. The call runs once, when they are disturbed: by a tap, or because the decoration is lifted
    // or goes.
    void setClickCallback(BoundCallPtr call) { clickCallback_ = std::move(call); }
    bool isBirdPlace() const;
    Node* getSlotNode(); // a free perch, or null
    void clearSlot(Node* perch);

    // After it was cleared with a tool: the rewards fly, the record goes at once and the picture a moment
    // later.
    void removeDecor();

private:
    void initClickAnimation();
    void showLongObjectClick();
    void showWideObjectClick();
    void disturbBirds();
    void removeDecorFinish();

    BoundCallPtr clickCallback_;
    std::vector<engine::Ref<Node>> usedPerches_;
    bool isTall_ = false;
};
