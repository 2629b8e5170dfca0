#pragma once

// Whoever shows a skeletal animation can hear of it.
class SkeletAnimationProtocol {
public:
    // Each time that an animation begins, also from a loop's end.
    virtual void restartAnimation() = 0;
    virtual void animationDestroyed() = 0;
    virtual ~SkeletAnimationProtocol() = default;
};
