/*
 * Encodes a skeleton for the game: the sizes of two sections, then the graphics, then the
 * animations with a placement for each shown layer in each frame. placementOf joins a layer's own
 * movement with those of its parents and of the whole. addLayer samples this at a fixed rate, and
 * addFrame takes the result apart into place, scales, angles and opacity. Frames name a graphic by
 * its position in the sorted map, so both sections must be made from the same map.
 */
#include "content/baker/SkeletonFile.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <numbers>
#include <stdexcept>

using Animation = Skeleton::Animation;
using Graphics = std::map<std::string, Graphic>;
using Layer = Skeleton::Layer;

constexpr int framesPerSecond = 24;
// The game draws the layers this much above the place of the skeleton's node.
constexpr double raisedBy = 15;
constexpr double cellWidth = 60, cellHeight = 30;
constexpr double degrees = std::numbers::pi / 180;

namespace {

struct Point {
    double x = 0, y = 0;
};

// How a picture is shown: its two axes, the place of its anchor point, and its opacity.
struct Placement {
    // The picture's x axis is (ax, ay) and its y axis (bx, by). The defaults leave a point where
    // it is.
    double ax = 1, ay = 0, bx = 0, by = 1;
    Point at;
    double opacity = 1;

    Point of(Point inner) const {
        return {ax * inner.x + bx * inner.y + at.x, ay * inner.x + by * inner.y + at.y};
    }
    // The inner placement applies first, then this one, so the order of the factors matters: a
    // parent stands on the left of its child.
    Placement operator*(const Placement& inner) const {
        return {ax * inner.ax + bx * inner.ay,
                ay * inner.ax + by * inner.ay,
                ax * inner.bx + bx * inner.by,
                ay * inner.bx + by * inner.by,
                of(inner.at),
                opacity * inner.opacity};
    }
};

// The bytes of the packaged file, little-endian like this machine.
class Bytes {
public:
    // The type of the argument decides how many bytes are written, which is why callers cast: a
    // float takes four, a std::uint8_t one.
    void add(auto value) { data_.append(reinterpret_cast<const char*>(&value), sizeof(value)); }
    void addShort(double value) { add(static_cast<std::int16_t>(std::lround(value))); }
    // A short ends at 32767, so values must stay within about 327; angles of up to 180 degrees
    // fit.
    void addHundredths(double value) { addShort(value * 100); }
    // Zero-terminated in a field of that width.
    void addText(const std::string& text, std::size_t width) {
        // The width must be greater than the text's length: with an equal one there would be no
        // zero at the end, and with a smaller one the subtraction would wrap round.
        data_ += text;
        data_.append(width - text.size(), '\0');
    }
    void append(const Bytes& bytes) { data_ += bytes.data_; }
    std::int32_t size() const { return std::int32_t(data_.size()); }
    const std::string& data() const { return data_; }

private:
    std::string data_;
};

}

// Key frames tell how a layer differs from its rest.
static Placement ownPlacement(const Animation& animation, const Layer& layer, double time) {
    auto keys = animation.moves.find(layer.name);
    auto value = [&](const char* property, double standard) {
        return keys == animation.moves.end() ? standard : keys->second.value(property, standard, time);
    };
    // Rotation and place are added to the rest, scale and opacity multiplied with it. So a
    // property without key frames stands at 0 or at 1.
    double angle = (layer.rotation + value("rotation", 0)) * degrees;
    double scale = layer.scale * value("scale", 1);
    double scaleX = scale * layer.scaleX * value("scaleX", 1),
           scaleY = scale * layer.scaleY * value("scaleY", 1);
    // Positive angles turn clockwise, as y points up: at 90 degrees the x axis becomes (0, -1)
    // times the scale.
    return {scaleX * std::cos(angle),
            -scaleX * std::sin(angle),
            scaleY * std::sin(angle),
            scaleY * std::cos(angle),
            {layer.x + value("x", 0), layer.y + value("y", 0)},
            layer.opacity * value("opacity", 1)};
}

// The movements of its parents, and that of the whole, come on top.
static Placement placementOf(const Animation& animation, const Layer& layer, double time) {
    Placement place = ownPlacement(animation, layer, time);
    std::size_t depth = 0;
    for (const Layer* child = &layer; !child->parent.empty(); ++depth) {
        // A chain of parents can't have more steps than there are layers, unless it goes round in
        // a circle.
        if (depth > animation.layers.size())
            throw std::runtime_error("the layer \"" + child->name + "\" is its own parent");
        child = &animation.layer(child->parent);
        place = ownPlacement(animation, *child, time) * place;
    }
    // A layer at rest changes nothing by itself; its name makes ownPlacement find the moves that
    // are meant for all layers.
    Layer whole;
    whole.name = Skeleton::allLayers;
    return ownPlacement(animation, whole, time) * place;
}

// From the anchor point to a point of the picture that is given from its lower left corner.
static Point fromAnchor(const Graphic& graphic, double x, double y) {
    // With the anchor at 0.5, 0.5 of a picture of 40 by 20, its lower left corner gives -20, -10.
    return {x - graphic.anchor[0] * graphic.width, y - graphic.anchor[1] * graphic.height};
}

static Skeleton::Box boxOfFirstFrame(const Animation& animation, const Graphics& graphics) {
    constexpr double far = std::numeric_limits<double>::infinity();
    // The first corner replaces all four. If no layer shows anything, left stays above right and
    // the box becomes all zeros.
    double left = far, right = -far, bottom = far, top = -far;
    for (const Layer& layer : animation.layers) {
        if (layer.takenOut) continue;
        const Graphic& graphic = graphics.at(layer.nameInGame());
        const Area& visible = graphic.visible;
        if (visible.width == 0) continue;
        const Placement place = placementOf(animation, layer, 0);
        for (int x : {visible.x, visible.x + visible.width}) {
            for (int y : {visible.y, visible.y + visible.height}) {
                // Visible areas count y from the top and points from the bottom: in a picture 20
                // high, y = 5 becomes 15.
                const Point corner = place.of(fromAnchor(graphic, x, graphic.height - y));
                left = std::min(left, corner.x);
                right = std::max(right, corner.x);
                bottom = std::min(bottom, corner.y);
                top = std::max(top, corner.y);
            }
        }
    }
    if (left > right) return {};
    return {left, top, right - left, top - bottom};
}

// Where the skeleton's own point 0, 0 lies for the game.
static Point originOf(const Skeleton& skeleton) {
    const auto [width, height] = skeleton.footprint;
    // A footprint of 1 by 1 gives 0, -15, and one of 2 by 1 gives 15, -22.5.
    return {(width - height) * cellWidth / 4, (2 - width - height) * cellHeight / 4 - raisedBy};
}

static void addFrame(Bytes& out, const Placement& place, Point at) {
    out.add(float(at.x));
    out.add(float(at.y));
    // The lengths of the axes are the scales and never negative, so mirroring shows in the angles:
    // with scaleX = -1 the x axis is half a turn away. For a picture that is only turned and
    // enlarged both angles are the same; they differ once it is mirrored or skewed.
    out.addHundredths(std::hypot(place.ax, place.ay));
    out.addHundredths(std::hypot(place.bx, place.by));
    out.addHundredths(std::atan2(place.bx, place.by) / degrees);
    out.addHundredths(std::atan2(-place.ay, place.ax) / degrees);
    // Clamped first, as a product above 1 wouldn't fit into the byte. An opacity of 0.5 gives 128.
    auto opacity = static_cast<std::uint8_t>(std::lround(255 * std::clamp(place.opacity, 0.0, 1.0)));
    out.add(opacity);
    out.add(opacity);
}

static void addLayer(Bytes& out, const Animation& animation, const Layer& layer, const Graphics& graphics,
                     Point origin) {
    // The graphic must be in the map; draw in Skeletons.cpp enters one for each layer that isn't
    // taken out.
    const auto named = graphics.find(layer.nameInGame());
    const Graphic& graphic = named->second;
    // The file has anchor points in hundredths only; the places make up for that.
    const Point held = fromAnchor(graphic, std::round(graphic.anchor[0] * 100) / 100 * graphic.width,
                                  std::round(graphic.anchor[1] * 100) / 100 * graphic.height);
    // At least one frame, so that an animation of no length still shows. 1.5 seconds give 36
    // frames, the last of them at 35/24 seconds.
    const long frames = std::max(1l, std::lround(animation.seconds * framesPerSecond));
    out.addShort(double(frames));
    for (long frame = 0; frame < frames; ++frame) {
        const Placement place = placementOf(animation, layer, double(frame) / framesPerSecond);
        const Point at = place.of(held);
        out.addShort(double(std::distance(graphics.begin(), named)));
        addFrame(out, place, {origin.x + at.x, origin.y + at.y});
    }
}

static Bytes animationsSection(const Skeleton& skeleton, const Graphics& graphics) {
    const Point origin = originOf(skeleton);
    Bytes out;
    out.addShort(double(skeleton.animations.size()));
    for (auto& [name, animation] : skeleton.animations) {
        out.addShort(double(name.size() + 1));
        out.addText(name, name.size() + 1);
        const auto [left, top, width, height] =
            animation.box ? *animation.box : boxOfFirstFrame(animation, graphics);
        for (double side : {origin.x + left, origin.y + top, width, height}) out.add(float(side));
        // Must count exactly the layers that the loop below writes, as the number tells how many
        // follow.
        out.addShort(double(std::ranges::count(animation.layers, false, &Layer::takenOut)));
        for (const Layer& layer : animation.layers) {
            if (!layer.takenOut) addLayer(out, animation, layer, graphics, origin);
        }
    }
    return out;
}

static Bytes graphicsSection(const Graphics& graphics) {
    // All names get the same width, that of the longest with its zero: "body" and "leg" take five
    // bytes each.
    std::size_t width = 1;
    for (auto& [name, graphic] : graphics) width = std::max(width, name.size() + 1);
    Bytes out;
    out.addShort(double(width));
    out.addShort(double(graphics.size()));
    for (auto& [name, graphic] : graphics) {
        out.addText(name, width);
        for (double part : graphic.anchor) out.addHundredths(part);
    }
    return out;
}

std::string encodeSkeleton(const Skeleton& skeleton, const Graphics& graphics) {
    const Bytes first = graphicsSection(graphics), second = animationsSection(skeleton, graphics);
    Bytes file;
    file.add(first.size());
    file.add(second.size());
    file.append(first);
    file.append(second);
    return file.data();
}
