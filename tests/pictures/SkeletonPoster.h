#pragma once

#include "engine/geometry/Color.h"
#include "engine/node/Node.h"

#include <string>
#include <vector>

class SkeletAnimation;
class Stage;

// Skeletons side by side, each on the cells that it covers and with a caption.
class SkeletonPoster {
public:
    struct Exhibit {
        std::string caption;
        std::vector<SkeletAnimation*> skeletons; // all in one place, the lowest first
        int width = 1, height = 1;               // in cells
        bool showsBox = false;
    };

    SkeletonPoster(Stage& stage, bool night);
    ~SkeletonPoster();

    void add(const Exhibit& exhibit);
    void addText(const std::string& text);
    void newRow();
    void save(const std::string& step);

private:
    // Where the upper left corner of something of that size comes to lie.
    engine::Point takeRoom(engine::Size size);
    engine::ColorAlpha lit(engine::ColorAlpha color) const;

    Stage& stage_;
    const bool night_;
    const engine::Ref<engine::Node> sheet_;
    engine::Point pen_;
    engine::Size size_;
};

// The skeleton at that part of an animation, from 0 for its first frame to 1 for its last.
SkeletAnimation* frozenSkeleton(const std::string& name, const std::string& animation, float part = 0);
std::vector<std::string> animationsOf(const std::string& skeleton);
