#pragma once

#include "content/baker/Drawing.h"
#include "content/baker/KeyFrames.h"

#include <array>
#include <map>
#include <optional>
#include <string>
#include <vector>

class Sources;

// A skeleton's settings, with all that they repeat of others filled in.
struct Skeleton {
    // A part as it stands at rest.
    struct Layer {
        std::string graphic; // empty for an invisible spot
        std::string name;
        std::string parent; // the layer that it moves with
        double x = 0, y = 0, rotation = 0, scale = 1, scaleX = 1, scaleY = 1, opacity = 1;
        bool takenOut = false;

        const std::string& nameInGame() const { return graphic.empty() ? name : graphic; }
    };

    // Left, top, width and height.
    using Box = std::array<double, 4>;

    struct Animation {
        std::vector<Layer> layers;              // the lowest first
        std::map<std::string, KeyFrames> moves; // by layer
        double seconds = 0;
        std::optional<Box> box;

        const Layer& layer(const std::string& name) const;
    };

    // In `moves`: all layers together.
    static constexpr const char* allLayers = "all";

    // From skeletons/NAME.json, which need not exist.
    static Skeleton read(const Sources& sources, const std::string& name);

    std::vector<std::string> lineage; // its own name, then those of the skeletons that it repeats
    std::array<int, 2> footprint = {1, 1};
    std::map<std::string, Anchor> anchors; // of the graphics that aren't held where their drawing says
    std::map<std::string, std::string> colours;
    std::vector<std::string> untrimmed;
    bool night = true;
    std::map<std::string, Animation> animations;
};
