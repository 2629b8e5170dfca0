/*
 * Keeps one skeletal animation as a child node and passes mirroring, playing, stopping and frame
 * sizes on to it. animation_ is a plain pointer that animationDestroyed clears, so this object
 * registers as the animation's delegate, and dropAnimation cuts that link before letting go.
 * Without an animation, playing, stopping and mirroring do nothing.
 */
#include "Classes/MainMap/MapObjects/AnimatedMapObject.h"

#include "Classes/GameData/MapObjectData.h"
#include "Classes/MainMap/MapObjects/MapSkeleton.h"
#include "NQ/Random.h"

AnimatedMapObject* AnimatedMapObject::create(const std::string& name) {
    return createMapObject<AnimatedMapObject>(name);
}

AnimatedMapObject::~AnimatedMapObject() { dropAnimation(); }

bool AnimatedMapObject::initWithAnimationName(const std::string& name, bool batching) {
    // The new picture is made first, so when that fails the object keeps the earlier one.
    SkeletAnimation* const animation = MapSkeleton::create(name, batching);
    if (!animation) return false;
    dropAnimation();
    animation_ = animation;
    animation_->delegate = this;
    addChild(animation_);
    return true;
}

void AnimatedMapObject::dropAnimation() {
    // Cleared first, so that whatever the teardown calls back finds no animation here.
    SkeletAnimation* const animation = std::exchange(animation_, nullptr);
    if (!animation) return;
    animation->delegate = nullptr;
    animation->removeFromAnimationScheduller();
    animation->resetCompleteCallbacks();
    animation->removeFromParent();
}

void AnimatedMapObject::start() {
    const auto record = getObjectData();
    if (!record) return;
    setFlipX(record->isFlipped);
    if (!animation_ || animation_->getAnimationId().empty()) return;
    // The shortest layer sets the limit, so the frame exists in every layer: 40 frames and a
    // fraction of 0.5 give frame 20.
    const auto frames = static_cast<float>(animation_->getShortestLayerFramesCount());
    animation_->seekToFrame(static_cast<int>(randomFraction() * frames));
}

void AnimatedMapObject::setFlipX(bool flip) {
    if (!animation_) return;
    animation_->setFlipX(flip);
    updateFrame();
}

void AnimatedMapObject::playAnimation(const std::string& name, bool once, const BoundCallPtr& callback) {
    if (animation_ && !getIgnoreClicks()) animation_->playAnimation(name, once, callback);
}

bool AnimatedMapObject::haveAnimation(const std::string& name) const {
    return animation_ && animation_->haveAnimation(name);
}

void AnimatedMapObject::clearAnimationId() {
    if (animation_) animation_->restartCache();
}

void AnimatedMapObject::stopAnimationAtFrame(int frame) {
    // Frames count from 0, so a longest layer of 30 frames accepts 0 to 29.
    if (!animation_ || frame < 0 || frame >= animation_->getLongestLayerFramesCount()) return;
    animation_->isPaused = true;
    // It gets no further step that could draw this frame.
    animation_->setIsUpdateAnimationSprites(true);
    animation_->seekToFrame(frame);
}

engine::Rect AnimatedMapObject::touchFrame() {
    return animation_ && getFrameUsing() ? animation_->frame() : engine::Rect();
}

engine::Rect AnimatedMapObject::visibleFrame() { return animation_ ? animation_->frame() : engine::Rect(); }

void AnimatedMapObject::drawBranch() {
    // The base works out getIsOnScreen, so it has to run first; otherwise the sprites would follow
    // the state of the last call.
    BaseMapObject::drawBranch();
    if (animation_) animation_->setIsUpdateAnimationSprites(getIsOnScreen());
}
