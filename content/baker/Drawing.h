#pragma once

#include "content/baker/Image.h"

#include <array>
#include <memory>
#include <string>

struct _RsvgHandle; // of librsvg

// A point of a picture in parts of its width and height, from its lower left corner.
using Anchor = std::array<double, 2>;

// An SVG drawing. Its unit is one point of the medium device class.
class Drawing {
public:
    explicit Drawing(const std::string& svg);

    double width() const { return width_; }
    double height() const { return height_; }
    // Its own point 0, 0 if its view box begins elsewhere, else its middle.
    Anchor anchor() const;
    Image render(double scale) const;

private:
    std::shared_ptr<_RsvgHandle> handle_;
    double width_ = 0;
    double height_ = 0;
};
