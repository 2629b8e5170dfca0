// This file is compiled with access to private members, so that it can draw all sprites by a program of its
// own.
#include "driver/Sight.h"

#include "Classes/MainMap/CellPlaceholder/CellPlaceholder.h"
#include "Classes/MainMap/MainMap.h"
#include "Classes/MainMap/MapObjects/BaseMapObject.h"
#include "Classes/MainMap/MapObjects/WhatIsMeant.h"
#include "driver/Failure.h"
#include "driver/Game.h"
#include "driver/Picture.h"
#include "engine/graphics/Renderer.h"
#include "engine/graphics/ShaderCache.h"

#include <algorithm>
#include <map>

using engine::Node;
using engine::Point;
using engine::Ref;
using engine::ShaderCache;
using engine::ShaderProgram;

namespace driver {

// Writes the number's high byte as red and its low byte as green, with no half tones: a point
// either gets the whole number or, when too transparent, keeps what was drawn before. Blue stays
// 0, by which the reader tells numbers from other colours.
static constexpr const char* kNumberFragment = R"(
varying vec4 v_fragmentColor;
varying mediump vec2 v_texCoord;
uniform sampler2D u_texture;
uniform float u_leastOpacity;
uniform float u_high;
uniform float u_low;
void main() {
    if (v_fragmentColor.a * texture2D(u_texture, v_texCoord).a < u_leastOpacity) discard;
    gl_FragColor = vec4(u_high, u_low, 0.0, 1.0);
}
)";

namespace {

// While it lives, all that is drawn by the engine's program for sprites has the colour of a number.
class NumberDrawing {
public:
    explicit NumberDrawing(float leastOpacity) {
        program().setUniform("u_leastOpacity", leastOpacity);
        // From here program_ holds the engine's own program, until the destructor swaps it back.
        std::swap(cache_.spriteProgram_, program_);
    }
    ~NumberDrawing() {
        // Sprites that still wait in the renderer have to be drawn before the swap, or they would
        // get their usual colours.
        engine::Renderer::instance().flush();
        std::swap(cache_.spriteProgram_, program_);
    }
    void draw(std::size_t number, Node& node) {
        // A channel of eight bits holds 1.0 as 255, hence the division. Number 300 is drawn as
        // 1/255 and 44/255, and read back as 1 * 256 + 44.
        cache_.spriteProgram_->setUniform("u_high", static_cast<float>(number / 256) / 255);
        cache_.spriteProgram_->setUniform("u_low", static_cast<float>(number % 256) / 255);
        node.drawBranch();
    }

private:
    ShaderProgram& program() {
        static constexpr const char* key = "numberShader";
        program_ = cache_.get(key);
        if (!program_) program_ = cache_.build(key, kNumberFragment);
        return *program_;
    }

    ShaderCache& cache_ = ShaderCache::instance();
    ShaderProgram* program_ = nullptr;
};

}

// Drawing may change the list.
static std::vector<Ref<Node>> visibleChildrenOf(const Node& node) {
    std::vector<Ref<Node>> children;
    std::ranges::copy_if(node.getChildren(), std::back_inserter(children), &Node::isVisible);
    return children;
}

// Draws the map once with each thing in the colour of its number, then turns the picture into a
// table that gives a number for each pixel. As later drawing covers earlier, the table names the
// thing that lies on top. It shows that one moment and doesn't follow the map.
Sight::Sight(Game& game, float leastOpacity) {
    MainMap* const map = MainMap::existing();
    if (!map || !map->isInScene()) throw Failure("there is no map");
    game.openEyes();

    // Number 0 means that there is no thing, so the first object gets 1.
    things_ = {nullptr};
    std::map<const BaseMapObject*, std::size_t> numbers;
    const auto numberOf = [&](Node& node) -> std::size_t {
        auto* const object = dynamic_cast<BaseMapObject*>(&node);
        if (!object) return 0;
        // Nodes that stand for the same object share its number, so a press on either is found as
        // that object.
        BaseMapObject& meant = whatIsMeantBy(*object);
        // The number offered is the index that push_back() fills next; the two must stay in step,
        // or numbers would lead to the wrong things.
        const auto [known, isNew] = numbers.try_emplace(&meant, things_.size());
        if (isNew) things_.push_back(&meant);
        return known->second;
    };

    const engine::Image picture = takePicture([&] {
        NumberDrawing drawing(leastOpacity);
        glClear(GL_COLOR_BUFFER_BIT);
        for (const Ref<Node>& child : visibleChildrenOf(*map)) {
            const auto* const cell = dynamic_cast<const CellPlaceholder*>(child.get());
            if (!cell) {
                // Drawn with 0 and not left out, since it may cover things that were drawn before
                // it.
                drawing.draw(0, *child);
            } else if (cell->showsAnythingIn(BaseMapObject::screenRect)) {
                for (const Ref<Node>& thing : visibleChildrenOf(*cell))
                    drawing.draw(numberOf(*thing), *thing);
            }
        }
        // Whatever lies above the map.
        for (const Node* below = map; below->getParent(); below = below->getParent()) {
            // Climbs from the map to the root. On each level, the children after the current
            // branch are drawn later and so lie above it; drawing them with 0 wipes out the things
            // that they hide.
            const std::vector<Ref<Node>> layers = visibleChildrenOf(*below->getParent());
            auto layer = std::ranges::find(layers, below, &Ref<Node>::get);
            while (++layer != layers.end()) drawing.draw(0, **layer);
        }
    });

    width_ = picture.width;
    height_ = picture.height;
    // A pixel takes four bytes.
    numbers_.resize(picture.pixels.size() / 4);
    for (std::size_t i = 0; i < numbers_.size(); ++i) {
        const std::size_t number = picture.pixels[4 * i] * 256u + picture.pixels[4 * i + 1];
        // What has a program of its own is no thing on the map.
        const bool isNumber = picture.pixels[4 * i + 2] == 0 && number < things_.size();
        numbers_[i] = static_cast<std::uint16_t>(isNumber ? number : 0);
    }
}

BaseMapObject* Sight::at(Point point) const {
    return at(static_cast<int>(point.x), static_cast<int>(point.y));
}

int Sight::countAround(const BaseMapObject& object, Point point, int distance) const {
    const int x = static_cast<int>(point.x);
    const int y = static_cast<int>(point.y);
    int count = 0;
    // The square is cut off at the edges of the screen, so it holds fewer points there.
    for (int row = std::max(0, y - distance); row <= std::min(y + distance, height_ - 1); ++row)
        for (int column = std::max(0, x - distance); column <= std::min(x + distance, width_ - 1); ++column)
            count += at(column, row) == &object;
    return count;
}

bool Sight::showsNear(const BaseMapObject& object, Point point, int distance) const {
    return countAround(object, point, distance) > 0;
}

bool Sight::showsOnly(const BaseMapObject& object, Point point, int distance) const {
    const int side = 2 * distance + 1;
    // Since a square that is cut off can't reach the full count, this is false near the edges.
    // With a distance of 2, all 25 points must be on the screen and show the object.
    return countAround(object, point, distance) == side * side;
}

// Each point is one deeper than the shallowest of its neighbours: those before it are known on the way down,
// the others on the way up.
std::optional<Point> Sight::middleOf(const BaseMapObject& object) const {
    const int stride = width_ + 2; // with a rim around the screen
    // The rim stays 0, so neighbours can be read at the edges without a test, and an object that
    // runs off the screen ends there for this purpose.
    std::vector<int> depths(static_cast<std::size_t>(stride) * (height_ + 2));
    // With -1 it looks at the left neighbour and the three above, with 1 at the right one and the
    // three below: in each pass, those that the loop has been to already.
    const auto depthFrom = [&](int* place, int back) {
        return 1 + std::min({place[back], place[back * stride - 1], place[back * stride],
                             place[back * stride + 1]});
    };
    for (int y = 0; y < height_; ++y) {
        for (int x = 0; x < width_; ++x) {
            int* const place = &depths[static_cast<std::size_t>(y + 1) * stride + x + 1];
            if (at(x, y) == &object) *place = depthFrom(place, -1);
        }
    }
    int deepest = 0;
    std::optional<Point> middle;
    // Only this second pass gives final depths, so the deepest point is sought here. A block of 5
    // by 5 gets 1 along its border, 2 inside that and 3 at its centre, which is returned.
    for (int y = height_ - 1; y >= 0; --y) {
        for (int x = width_ - 1; x >= 0; --x) {
            int* const place = &depths[static_cast<std::size_t>(y + 1) * stride + x + 1];
            // Depth 0 marks a point that doesn't show the object; it must stay 0 for its
            // neighbours' sake.
            if (*place == 0) continue;
            *place = std::min(*place, depthFrom(place, 1));
            // Only a deeper point replaces the one found, so among equals the lowest wins, and in
            // its row the one furthest right. If the object shows nowhere, the result stays empty.
            if (*place <= deepest) continue;
            deepest = *place;
            middle = {static_cast<float>(x), static_cast<float>(y)};
        }
    }
    return middle;
}

}
