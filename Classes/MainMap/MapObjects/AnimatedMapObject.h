#pragma once

#include "Classes/MainMap/MapObjects/BaseMapObject.h"
#include "Classes/SkeletAnimation/SkeletAnimationProtocol.h"
#include "EngineExtensions/CallerManager/BoundCall.h"

class SkeletAnimation;

// A map object whose picture is one skeletal animation.
class AnimatedMapObject : public BaseMapObject, public SkeletAnimationProtocol {
public:
    static AnimatedMapObject* create(const std::string& name);
    ~AnimatedMapObject() override;
    // An earlier picture goes.
    bool initWithAnimationName(const std::string& name, bool batching);

    // Mirrors it as its record says, and sets it to a random frame so that neighbours don't move in step.
    void start() override;
    void setFlipX(bool flip) override;

    SkeletAnimation* getAnimation() const { return animation_; } // null for none
    // Dropped while it ignores clicks. The callback runs at the end of what is played once.
    void playAnimation(const std::string& name, bool once = false, const BoundCallPtr& callback = {});
    bool haveAnimation(const std::string& name) const;
    // The next play starts anew, even of the same name.
    void clearAnimationId();
    void stopAnimationAtFrame(int frame);

    // While off, it is hit through its cells alone.
    ACCESSORS(bool, FrameUsing, frameUsing_)
    // On while it is being harvested or removed.
    ACCESSORS(bool, IgnoreClicks, ignoreClicks_)

    engine::Rect touchFrame() override;
    engine::Rect visibleFrame() override;
    void drawBranch() override;

    void restartAnimation() override { updateFrame(); }
    void animationDestroyed() override { animation_ = nullptr; }

private:
    void dropAnimation();

    SkeletAnimation* animation_ = nullptr;
    bool frameUsing_ = true;
    bool ignoreClicks_ = false;
};
