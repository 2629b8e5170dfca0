#pragma once

#include <cstdint>
#include <string>
#include <vector>

// The contents of a "lib.bin", written for a test. Scales, rotations and anchors are in hundredths.
struct SkeletonFile {
    struct Graphic {
        std::string name;
        int anchorX = 0;
        int anchorY = 0;
    };
    struct Frame {
        int graphic = 0;
        float x = 0;
        float y = 0;
        int scaleX = 100;
        int scaleY = 100;
        int rotationX = 0;
        int rotationY = 0;
        int opacity = 255;
        int visibility = 1;
    };
    using Layer = std::vector<Frame>;
    struct Animation {
        std::string name;
        std::vector<Layer> layers;
        float x = 0;
        float y = 0;
        float width = 0;
        float height = 0;
    };

    std::vector<Graphic> graphics;
    std::vector<Animation> animations;

    std::string bytes() const {
        constexpr int kNameWidth = 12;
        std::string pictures = shorts({kNameWidth, static_cast<int>(graphics.size())});
        for (const Graphic& graphic : graphics)
            pictures += padded(graphic.name, kNameWidth) + shorts({graphic.anchorX, graphic.anchorY});

        std::string moves = shorts({static_cast<int>(animations.size())});
        for (const Animation& animation : animations) {
            moves += shorts({kNameWidth}) + padded(animation.name, kNameWidth);
            for (const float value : {animation.x, animation.y, animation.width, animation.height})
                moves += plain(value);
            moves += shorts({static_cast<int>(animation.layers.size())});
            for (const Layer& layer : animation.layers) {
                moves += shorts({static_cast<int>(layer.size())});
                for (const Frame& frame : layer) {
                    moves += shorts({frame.graphic}) + plain(frame.x) + plain(frame.y) +
                             shorts({frame.scaleX, frame.scaleY, frame.rotationX, frame.rotationY}) +
                             static_cast<char>(frame.opacity) + static_cast<char>(frame.visibility);
                }
            }
        }
        return plain(static_cast<std::int32_t>(pictures.size())) +
               plain(static_cast<std::int32_t>(moves.size())) + pictures + moves;
    }

private:
    // Little-endian, like this machine.
    template <class Value>
    static std::string plain(Value value) {
        return {reinterpret_cast<const char*>(&value), sizeof value};
    }
    static std::string shorts(const std::vector<int>& values) {
        std::string result;
        for (const int value : values) result += plain(static_cast<std::int16_t>(value));
        return result;
    }
    // What stands behind the zero is never read.
    static std::string padded(std::string text, std::size_t width) {
        text += '\0';
        text.resize(width, '?');
        return text;
    }
};
