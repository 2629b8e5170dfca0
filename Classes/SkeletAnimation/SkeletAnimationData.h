#pragma once

#include "engine/geometry/Geometry.h"

#include <cstdint>
#include <string>
#include <vector>

class RawDataReeder;

// A skeleton as read from its "lib.bin".
class SkeletAnimationData {
public:
    struct Graphic {
        // The picture's file name without its extension.
        std::string name;
        engine::Point anchor;
    };
    struct LayerFrame {
        // The graphic's place in the list of graphics, or kNoGraphic.
        std::int16_t graphicId = 0;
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
        // The lowest first.
        std::vector<Layer> layers;
    };
    static constexpr int kNoGraphic = 9999;
};
