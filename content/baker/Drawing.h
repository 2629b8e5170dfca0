#pragma once

#include "content/baker/Image.h"

#include <memory>
#include <string>

struct _RsvgHandle; // of librsvg

// An SVG drawing. Its unit is one point of the medium device class.
class Drawing {
public:
    explicit Drawing(const std::string& svg);

    double width() const { return width_; }
    double height() const { return height_; }
    Image render(double scale) const;

private:
    std::shared_ptr<_RsvgHandle> handle_;
    double width_ = 0;
    double height_ = 0;
};
