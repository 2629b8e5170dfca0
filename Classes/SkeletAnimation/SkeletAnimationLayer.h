#pragma once

#include "Classes/SkeletAnimation/SkeletAnimationData.h"
#include "EngineExtensions/Batch/LazySprite.h"

#include <memory>
#include <string>

class SkeletAnimation;

// One picture of one animation, moved frame by frame.
class SkeletAnimationLayer {
public:
    using Record = std::shared_ptr<const SkeletAnimationData::Layer>;

    // Sprite and name are those of the picture. A layer without a picture has neither.
    SkeletAnimationLayer(SkeletAnimation& owner, Record record, LazySprite* sprite, std::string name);
    virtual ~SkeletAnimationLayer() = default;

    const std::string& getName() const { return name_; }
    LazySprite* getSprite() const { return sprite_; }
    // For those who show the picture in their own way: the layer draws it no more.
    void forgetSprite() { sprite_ = nullptr; }

    // Draws the current frame and moves on by so many, until the end or a stop.
    void playFrame(int step);
    void updateForCurrentFrame();
    // Draws that frame; the next one follows. Its length sets the layer to its end.
    void setCurrentFrame(int frame);
    int getCurrentFrame() const { return currentFrame_; }
    int layerLength() const { return static_cast<int>(record_->frames.size()); }
    bool isAnimationDone() const { return currentFrame_ >= layerLength(); }

    void reloadAnimation();
    void resetCurrentFrame() { reloadAnimation(); }
    void stop() { stopped_ = true; }
    bool isStopped() const { return stopped_; }
    void hideLayer();
    void showLayer();

    void setFlipped(bool flipped);
    // To be called after the owner's opacity has changed.
    void updateOpacity();

private:
    bool drawsFrame() const;
    void drawSprite(bool visible);
    // As the last frame says.
    void placeSprite();

    SkeletAnimation& owner_;
    Record record_;
    LazySprite* sprite_;
    std::string name_;
    int currentFrame_ = 0;
    // The last one, or null.
    const SkeletAnimationData::LayerFrame* drawnFrame_ = nullptr;
    bool stopped_ = false;
    bool flipped_ = false;
};
