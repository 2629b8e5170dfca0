#pragma once

#include "Classes/SkeletAnimation/SkeletAnimationData.h"
#include "EngineExtensions/Batch/LazySprite.h"

#include <string>

class SkeletAnimation;

// One picture of an animation, moved frame by frame.
class SkeletAnimationLayer {
public:
    // The name is that of the picture; a layer without a picture has none.
    SkeletAnimationLayer(const SkeletAnimationData::Layer& record, LazySprite* sprite, std::string name,
                         SkeletAnimation* owner);
    virtual ~SkeletAnimationLayer() = default;

    const std::string& getName() const { return name_; }
    // Null for a layer without a picture.
    LazySprite* getSprite() const { return sprite_; }
    // For those who show the picture in their own way: the layer draws it no more.
    void forgetSprite() { sprite_ = nullptr; }

private:
    const SkeletAnimationData::Layer& record_;
    LazySprite* sprite_;
    std::string name_;
    SkeletAnimation* owner_;
};
