/*
 * Does the pixel work of the baker: measuring, cutting, tinting, laying over and copying pictures,
 * and writing them as PNG. Within an Image no colour is expected to be greater than its opacity,
 * and the arithmetic here builds on that. place() does the clipping for cut() and placeWithRim()
 * too. Only on the way into a file does withoutOpacity() turn the colours back.
 */
#include "content/baker/Image.h"

#include <algorithm>
#include <png.h>
#include <stdexcept>

Area Image::visibleArea() const {
    // The limits start the wrong way round, so that the first visible pixel sets them all. If
    // right is still 0 at the end, no pixel was visible.
    int left = width_, right = 0, top = height_, bottom = 0;
    for (int y = 0; y < height_; ++y) {
        for (int x = 0; x < width_; ++x) {
            if (at(x, y).opacity == 0) continue;
            left = std::min(left, x);
            right = std::max(right, x + 1);
            top = std::min(top, y);
            bottom = y + 1;
        }
    }
    if (right == 0) return {};
    return {left, top, right - left, bottom - top};
}

// The area may reach beyond the picture; what lies outside stays transparent.
Image Image::cut(const Area& area) const {
    Image part(area.width, area.height);
    part.place(*this, -area.x, -area.y);
    return part;
}

static std::uint8_t times(int value, int part) {
    // Adding 127 rounds to the nearest value: 200 times 128 gives 25727 / 255 = 100. A part of 255
    // leaves the value as it is.
    return static_cast<std::uint8_t>((value * part + 127) / 255);
}

Image Image::tinted(Pixel colour) const {
    Image image = *this;
    for (Pixel& pixel : image.pixels_) {
        pixel = {times(pixel.red, colour.red), times(pixel.green, colour.green),
                 times(pixel.blue, colour.blue), pixel.opacity};
    }
    return image;
}

void Image::layOver(const Image& picture) {
    std::ranges::transform(pixels_, picture.pixels_, pixels_.begin(), [](Pixel below, Pixel above) {
        auto mix = [&](std::uint8_t Pixel::* channel) {
            // The sum stays within 255 as long as no colour exceeds its opacity. Red 128 at
            // opacity 128 over an opaque red of 200 gives 128 + 100 = 228.
            return static_cast<std::uint8_t>(above.*channel + times(below.*channel, 255 - above.opacity));
        };
        return Pixel{mix(&Pixel::red), mix(&Pixel::green), mix(&Pixel::blue), mix(&Pixel::opacity)};
    });
}

void Image::place(const Image& picture, int x, int y) {
    // The limits count in the picture's own pixels: with x = -3 its column 3 is the first one
    // copied and lands in column 0.
    int left = std::max(0, -x), right = std::min(picture.width_, width_ - x);
    int top = std::max(0, -y), bottom = std::min(picture.height_, height_ - y);
    if (left >= right) return;
    for (int row = top; row < bottom; ++row) {
        std::copy_n(&picture.at(left, row), right - left, &at(x + left, y + row));
    }
}

void Image::placeWithRim(const Image& picture, int x, int y) {
    // The picture itself comes last and covers all of the four shifted copies but their rim. The
    // four corner pixels outside it aren't written.
    for (auto [dx, dy] : {std::pair{-1, 0}, {1, 0}, {0, -1}, {0, 1}}) place(picture, x + dx, y + dy);
    place(picture, x, y);
}

Pixel withoutOpacity(Pixel pixel) {
    if (pixel.opacity == 0 || pixel.opacity == 255) return pixel;
    auto undo = [&](int colour) {
        // Red 64 at opacity 128 becomes (16320 + 64) / 128 = 128. The limit of 255 catches colours
        // greater than their opacity, which would overflow the byte.
        return static_cast<std::uint8_t>(std::min(255, (colour * 255 + pixel.opacity / 2) / pixel.opacity));
    };
    return {undo(pixel.red), undo(pixel.green), undo(pixel.blue), pixel.opacity};
}

std::string encodePng(const Image& image) {
    std::vector<Pixel> pixels = image.pixels();
    std::ranges::transform(pixels, pixels.begin(), withoutOpacity);
    png_image header{};
    header.version = PNG_IMAGE_VERSION;
    header.width = image.width();
    header.height = image.height();
    header.format = PNG_FORMAT_RGBA;
    // An upper bound for the space; writing sets size to the real length, and the string is cut to
    // it afterwards.
    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(header);
    std::string data(size, '\0');
    if (!png_image_write_to_memory(&header, data.data(), &size, 0, pixels.data(), 0, nullptr)) {
        throw std::runtime_error(std::string("the PNG can't be written: ") + header.message);
    }
    data.resize(size);
    return data;
}
