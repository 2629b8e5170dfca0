/*
 * Loads an SVG text with librsvg, works out its size and renders it through cairo into an Image.
 * The constructor settles the size once, and render() relies on it for any scale. Failures of the
 * library end in check(), which turns them into exceptions.
 */
#include "content/baker/Drawing.h"

#include <cmath>
#include <librsvg/rsvg.h>
#include <optional>
#include <stdexcept>

static void check(bool done, GError* error) {
    if (done) return;
    // The message is copied before the error is freed. A null error stands for a drawing without a
    // usable size.
    std::string message = error ? error->message : "it has no size";
    g_clear_error(&error);
    throw std::runtime_error("the drawing can't be used: " + message);
}

static std::optional<RsvgRectangle> viewBoxOf(RsvgHandle* handle) {
    gboolean hasViewBox;
    RsvgRectangle viewBox;
    rsvg_handle_get_intrinsic_dimensions(handle, nullptr, nullptr, nullptr, nullptr, &hasViewBox, &viewBox);
    if (!hasViewBox) return {};
    return viewBox;
}

Drawing::Drawing(const std::string& svg) {
    GError* error = nullptr;
    auto* bytes = reinterpret_cast<const guint8*>(svg.data());
    handle_ = {rsvg_handle_new_from_data(bytes, svg.size(), &error), [](RsvgHandle* handle) {
                   // A shared_ptr calls its own deleter even for a null pointer, which is what it
                   // holds when loading fails.
                   if (handle) g_object_unref(handle);
               }};
    check(handle_ != nullptr, error);
    // Without a size in pixels, for instance with a width in per cent, the view box has to supply
    // it.
    if (rsvg_handle_get_intrinsic_size_in_pixels(handle_.get(), &width_, &height_)) return;
    const std::optional<RsvgRectangle> viewBox = viewBoxOf(handle_.get());
    check(viewBox.has_value(), nullptr);
    width_ = viewBox->width;
    height_ = viewBox->height;
}

Anchor Drawing::anchor() const {
    const std::optional<RsvgRectangle> viewBox = viewBoxOf(handle_.get());
    if (!viewBox || (viewBox->x == 0 && viewBox->y == 0)) return {0.5, 0.5};
    // SVG counts y downwards and an anchor upwards. A view box from -30, -80 of 100 by 100 gives
    // 0.3 and 1 - 0.8 = 0.2.
    return {-viewBox->x / viewBox->width, 1 + viewBox->y / viewBox->height};
}

Image Drawing::render(double scale) const {
    // Stretched to whole pixels, so that opaque edges stay opaque.
    Image image(static_cast<int>(std::ceil(width_ * scale)), static_cast<int>(std::ceil(height_ * scale)));
    RsvgRectangle viewport{0, 0, double(image.width()), double(image.height())};
    std::unique_ptr<cairo_surface_t, decltype(&cairo_surface_destroy)> surface(
        cairo_image_surface_create(CAIRO_FORMAT_ARGB32, image.width(), image.height()),
        cairo_surface_destroy);
    std::unique_ptr<cairo_t, decltype(&cairo_destroy)> context(cairo_create(surface.get()), cairo_destroy);
    GError* error = nullptr;
    check(rsvg_handle_render_document(handle_.get(), context.get(), &viewport, &error), error);

    // Cairo may hold back drawing, so it must be flushed before the pixels are read directly.
    cairo_surface_flush(surface.get());
    const unsigned char* row = cairo_image_surface_get_data(surface.get());
    // Rows are a stride apart, which may be more than the width in pixels.
    for (int y = 0; y < image.height(); ++y, row += cairo_image_surface_get_stride(surface.get())) {
        auto* argb = reinterpret_cast<const std::uint32_t*>(row);
        for (int x = 0; x < image.width(); ++x) {
            // Cairo keeps a pixel as one 32-bit number with alpha in the top byte, so shifting
            // works in either byte order. 0x80402010 gives red 64, green 32, blue 16 and alpha
            // 128, the colours already multiplied by alpha.
            auto channel = [&](int shift) { return static_cast<std::uint8_t>(argb[x] >> shift); };
            image.at(x, y) = {channel(16), channel(8), channel(0), channel(24)};
        }
    }
    return image;
}
