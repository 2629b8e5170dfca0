#pragma once

#include "engine/geometry/Geometry.h"

#include <cstdint>
#include <optional>
#include <vector>

class BaseMapObject;

namespace driver {

class Game;

// Whose picture is foremost at each pixel of the screen, found by drawing each thing in a colour of its own.
// Points are pixels from the top left corner.
class Sight {
public:
    // What is less opaque than that hides nothing.
    explicit Sight(Game& game, float leastOpacity = 0.5f);

    // Null for the ground, and for windows and whatever else can't be meant.
    BaseMapObject* at(engine::Point point) const;
    // Whether nothing else is seen there, nor so near to it.
    bool showsOnly(const BaseMapObject& object, engine::Point point, int distance) const;
    // Whether any of it is seen so near to that point.
    bool showsNear(const BaseMapObject& object, engine::Point point, int distance) const;
    // The point that lies deepest inside what is seen of it; nothing for what is hidden.
    std::optional<engine::Point> middleOf(const BaseMapObject& object) const;

    int width() const { return width_; }
    int height() const { return height_; }

private:
    // The pixels of a square that show it.
    int countAround(const BaseMapObject& object, engine::Point point, int distance) const;
    BaseMapObject* at(int x, int y) const {
        return things_[numbers_[static_cast<std::size_t>(y) * width_ + x]];
    }

    int width_ = 0;
    int height_ = 0;
    std::vector<BaseMapObject*> things_; // by number
    std::vector<std::uint16_t> numbers_; // of each pixel, from the top left one
};

}
