#pragma once

#include "engine/geometry/Geometry.h"

#include <cstdint>
#include <string>
#include <vector>

class RawDataReeder;

// A skeleton's description: its pictures, and where each animation puts them in each frame.
class SkeletAnimationData {
public:
    struct Graphic {
        // The name of the picture without ".png".
        std::string name;
        engine::Point anchor;
    };
    struct LayerFrame {
        // The place in the list of graphics, or kNoGraphic.
        int graphicId = kNoGraphic;
        engine::Point position;
        float scaleX = 0;
        float scaleY = 0;
        float rotationX = 0;
        float rotationY = 0;
        std::uint8_t opacity = 0;
        bool visible = false;
    };
    struct Layer {
        std::vector<LayerFrame> frames;
    };
    struct Animation {
        std::string name;
        engine::Rect box;
        // The lowest one first.
        std::vector<Layer> layers;
    };
    static constexpr int kNoGraphic = 9999;

    SkeletAnimationData() = default;
    // A copy is empty.
    SkeletAnimationData(const SkeletAnimationData&) {}
    virtual ~SkeletAnimationData() = default;

    // Reads a "lib.bin". It stays empty when that fails.
    void create(const std::string& path);
    // The same from the file's bytes.
    void read(const std::vector<std::uint8_t>& file);
    void initGraphics(RawDataReeder& reader);
    void initAnimations(RawDataReeder& reader);
    void addAnimation(Animation animation) { animations_.push_back(std::move(animation)); }

    virtual int getGraphicsCount() const { return static_cast<int>(graphics_.size()); }
    virtual const std::vector<Graphic>& getGraphics() const { return graphics_; }
    virtual int getAnimationsCount() const { return static_cast<int>(animations_.size()); }
    virtual const std::vector<Animation>& getAnimations() const { return animations_; }

    // Empty for kNoGraphic and for unknown ids.
    std::string getSpriteNameForId(int id) const;
    // The first one of that name, or null.
    const Animation* getAnimationByName(const std::string& name) const;

private:
    std::vector<Graphic> graphics_;
    std::vector<Animation> animations_;
};
