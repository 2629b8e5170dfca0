#pragma once

#include "engine/geometry/Color.h"
#include "engine/graphics/Image.h"
#include "engine/node/Node.h"

#include <string>

// A screen without a window: a real GL context that the engine draws with while this lives.
class GlScreen {
public:
    explicit GlScreen(int width = 960, int height = 640);
    ~GlScreen();
    GlScreen(const GlScreen&) = delete;
    GlScreen& operator=(const GlScreen&) = delete;

    // Clears the screen, then draws the branch as it stands, without a scene.
    void draw(engine::Node* node);
    // Everything in GL is gone and a new context current, as after a phone took the old one away.
    void loseContext();

    // Counted from the lower left corner.
    engine::ColorAlpha pixel(int x, int y) const;
    engine::Image picture() const;
    void savePng(const std::string& path) const;

private:
    void makeContext();

    int width_;
    int height_;
    void* display_ = nullptr;
    void* surface_ = nullptr;
    void* context_ = nullptr;
};
