#pragma once

#include <cstdint>
#include <string>
#include <vector>

struct Pixel {
    std::uint8_t red = 0, green = 0, blue = 0, opacity = 0;

    bool operator==(const Pixel&) const = default;
};

struct Area {
    int x = 0, y = 0, width = 0, height = 0;

    bool operator==(const Area&) const = default;
};

// A picture in memory, rows from the top. Its colours are multiplied by their opacity.
class Image {
public:
    Image() = default;
    Image(int width, int height) : width_(width), height_(height), pixels_(std::size_t(width) * height) {}

    int width() const { return width_; }
    int height() const { return height_; }
    Area area() const { return {0, 0, width_, height_}; }
    const std::vector<Pixel>& pixels() const { return pixels_; }
    Pixel& at(int x, int y) { return pixels_[std::size_t(y) * width_ + x]; }
    const Pixel& at(int x, int y) const { return pixels_[std::size_t(y) * width_ + x]; }

    // The smallest area that holds everything visible; empty for an invisible picture.
    Area visibleArea() const;
    Image cut(const Area& area) const;
    // Multiplied by that colour.
    Image tinted(Pixel colour) const;
    // Lays a picture of the same size over it.
    void layOver(const Image& picture);
    // Copies the picture, opacity included; what lies outside is left out.
    void place(const Image& picture, int x, int y);
    // The same with its outermost pixels repeated once around it, so that neighbours meet without a seam.
    void placeWithRim(const Image& picture, int x, int y);

private:
    int width_ = 0;
    int height_ = 0;
    std::vector<Pixel> pixels_;
};

// The colour as it was before it was multiplied by its opacity.
Pixel withoutOpacity(Pixel pixel);

std::string encodePng(const Image& image);
// Transparent pixels become black.
std::string encodeJpeg(const Image& image);
