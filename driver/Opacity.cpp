/*
 * Tells whether a sprite covers a point by looking up the one pixel of its texture that lands
 * there. The point goes from the scene into the sprite's own space, then to shares of the quad's
 * width and height, then to texture coordinates and at last to a column and row of the decoded
 * image. Decoded images are kept by path for the whole run.
 */
#include "driver/Opacity.h"

#include "engine/file/Files.h"
#include "engine/graphics/TextureCache.h"
#include "engine/sprite/Sprite.h"

#include <map>

using engine::Image;
using engine::Point;

namespace driver {

// As read from its file; without a size for a texture that has none.
static const Image& imageOf(const engine::Texture* texture) {
    static std::map<std::string, Image> images;
    const std::string path = engine::TextureCache::instance().pathOf(texture);
    // A path is tried only once: a file that can't be read or decoded leaves its empty image here.
    // Entries of a map stay where they are, so the returned reference outlasts later additions.
    const auto [image, isNew] = images.try_emplace(path);
    if (const auto file = isNew ? engine::files::read(path) : std::nullopt)
        image->second = engine::decodeImage(*file).value_or(Image());
    return image->second;
}

bool isOpaqueAt(const engine::Sprite& sprite, Point point) {
    const engine::Quad& quad = sprite.getQuad();
    const Point place = sprite.toLocal(point);
    const float right = (place.x - quad.bottomLeft.x) / (quad.bottomRight.x - quad.bottomLeft.x);
    const float up = (place.y - quad.bottomLeft.y) / (quad.topLeft.y - quad.bottomLeft.y);
    // Put as a negation so that a quad without width or height, whose division gives NaN or
    // infinity, also ends here.
    if (!(right >= 0 && right < 1 && up >= 0 && up < 1)) return false;

    const auto inTexture = [&](float engine::Vertex::* axis) {
        // The two edges from the bottom left corner serve as axes, so a region that is mirrored or
        // turned in its texture is still read rightly.
        const float corner = quad.bottomLeft.*axis;
        return corner + right * (quad.bottomRight.*axis - corner) + up * (quad.topLeft.*axis - corner);
    };
    const Image& image = imageOf(sprite.getTexture());
    const int column = static_cast<int>(inTexture(&engine::Vertex::u) * static_cast<float>(image.width));
    const int row = static_cast<int>(inTexture(&engine::Vertex::v) * static_cast<float>(image.height));
    if (column < 0 || column >= image.width || row < 0 || row >= image.height) return false;
    const int alpha = image.pixels[4 * (static_cast<std::size_t>(row) * image.width + column) + 3];
    // Texture and vertex alpha multiply: at a vertex alpha of 255, a pixel needs at least 129.
    return alpha * quad.bottomLeft.color.a > 255 * 128;
}

}
