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
    BaseMapObject* at(engine::Point point) const { return things_[numbers_[indexOf(point)]]; }
    // The distance to the nearest point that shows something else.
    int depthAt(engine::Point point) const { return depths_[indexOf(point)]; }
    // The point that lies deepest inside what is seen of it; nothing for what is hidden.
    std::optional<engine::Point> middleOf(const BaseMapObject& object) const;

    int width() const { return width_; }
    int height() const { return height_; }

private:
    std::size_t indexOf(engine::Point point) const {
        return static_cast<std::size_t>(point.y) * width_ + static_cast<std::size_t>(point.x);
    }
    void measureDepths();

    int width_ = 0;
    int height_ = 0;
    std::vector<BaseMapObject*> things_; // by number
    std::vector<std::uint16_t> numbers_;
    std::vector<int> depths_;
};

// The parts of a yard stand for it, and what grows on locked land for the land.
BaseMapObject& whatIsMeantBy(BaseMapObject& object);

}
