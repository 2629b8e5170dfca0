#include "content/baker/KeyFrames.h"
#include "content/baker/Task.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

constexpr int framesPerSecond = 24;
// The game draws the layers this much above the place of the skeleton's node.
constexpr float raisedBy = 15;
constexpr double degrees = std::numbers::pi / 180;

namespace {

// A part of the skeleton as it stands at rest.
struct Layer {
    std::string graphic;
    std::string name;   // the graphic's name if it is left out
    std::string parent; // the layer that it moves with
    double x = 0, y = 0, rotation = 0, scale = 1;
};

NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Layer, graphic, name, parent, x, y, rotation, scale)

struct Animation {
    double seconds = 1;
    std::map<std::string, KeyFrames> moves; // by layer
};

NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Animation, seconds, moves)

struct SkeletonSettings {
    std::array<float, 4> box = {};                        // left, top, width and height of the whole
    std::map<std::string, std::array<double, 2>> anchors; // of graphics; else their middle
    std::vector<Layer> layers;                            // the lowest first
    std::map<std::string, Animation> animations;
};

NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(SkeletonSettings, box, anchors, layers, animations)

// Where the parts of a picture come to lie: its two axes and its anchor point.
struct Placement {
    double ax = 1, ay = 0, bx = 0, by = 1, x = 0, y = 0;

    Placement operator*(const Placement& inner) const {
        return {ax * inner.ax + bx * inner.ay,   ay * inner.ax + by * inner.ay,
                ax * inner.bx + bx * inner.by,   ay * inner.bx + by * inner.by,
                ax * inner.x + bx * inner.y + x, ay * inner.x + by * inner.y + y};
    }
};

// The bytes of the packaged file, little-endian like this machine.
class Bytes {
public:
    void add(auto value) { data_.append(reinterpret_cast<const char*>(&value), sizeof(value)); }
    void addShort(double value) { add(static_cast<std::int16_t>(std::lround(value))); }
    void addHundredths(double value) { addShort(value * 100); }
    // Zero-terminated in a field of that width.
    void addText(const std::string& text, std::size_t width) {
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

static const KeyFrames& keysOf(const Animation& animation, const std::string& layer) {
    static const KeyFrames none;
    auto keys = animation.moves.find(layer);
    return keys == animation.moves.end() ? none : keys->second;
}

static const Layer& findLayer(const SkeletonSettings& skeleton, const std::string& name) {
    auto layer = std::ranges::find(skeleton.layers, name, &Layer::name);
    if (layer == skeleton.layers.end()) throw std::runtime_error("there is no layer \"" + name + "\"");
    return *layer;
}

// Key frames tell how a layer differs from its rest, and its parent's movement comes on top.
static Placement placeAt(const SkeletonSettings& skeleton, const Animation& animation, const Layer& layer,
                         double time, int depth = 0) {
    if (depth > 20) throw std::runtime_error("the layer \"" + layer.name + "\" is its own parent");
    const KeyFrames& keys = keysOf(animation, layer.name);
    auto value = [&](const char* property, double standard) { return keys.value(property, standard, time); };
    double angle = (layer.rotation + value("rotation", 0)) * degrees;
    double scale = layer.scale * value("scale", 1);
    double scaleX = scale * value("scaleX", 1), scaleY = scale * value("scaleY", 1);
    Placement place{scaleX * std::cos(angle), -scaleX * std::sin(angle), scaleY * std::sin(angle),
                    scaleY * std::cos(angle), layer.x + value("x", 0),   layer.y + value("y", 0)};
    if (layer.parent.empty()) return place;
    return placeAt(skeleton, animation, findLayer(skeleton, layer.parent), time, depth + 1) * place;
}

static void addFrame(Bytes& out, int graphic, const Placement& place, double opacity) {
    out.addShort(graphic);
    out.add(float(place.x));
    out.add(float(place.y) - raisedBy);
    out.addHundredths(std::hypot(place.ax, place.ay));
    out.addHundredths(std::hypot(place.bx, place.by));
    out.addHundredths(std::atan2(place.bx, place.by) / degrees);
    out.addHundredths(std::atan2(-place.ay, place.ax) / degrees);
    auto byte = static_cast<std::uint8_t>(std::lround(255 * std::clamp(opacity, 0.0, 1.0)));
    out.add(byte);
    out.add(byte);
}

static Bytes animationsSection(const SkeletonSettings& skeleton, const std::vector<std::string>& graphics) {
    Bytes out;
    out.addShort(double(skeleton.animations.size()));
    for (auto& [name, animation] : skeleton.animations) {
        for (auto& [layer, keys] : animation.moves) findLayer(skeleton, layer);
        out.addShort(double(name.size() + 1));
        out.addText(name, name.size() + 1);
        out.add(skeleton.box[0]);
        out.add(skeleton.box[1] - raisedBy);
        out.add(skeleton.box[2]);
        out.add(skeleton.box[3]);
        out.addShort(double(skeleton.layers.size()));
        long frames = std::max(1l, std::lround(animation.seconds * framesPerSecond));
        for (const Layer& layer : skeleton.layers) {
            auto graphic = std::ranges::find(graphics, layer.graphic) - graphics.begin();
            out.addShort(double(frames));
            for (long frame = 0; frame < frames; ++frame) {
                double time = double(frame) / framesPerSecond;
                addFrame(out, int(graphic), placeAt(skeleton, animation, layer, time),
                         keysOf(animation, layer.name).value("opacity", 1, time));
            }
        }
    }
    return out;
}

static Bytes graphicsSection(const SkeletonSettings& skeleton, const std::vector<std::string>& graphics) {
    std::size_t width = 1;
    for (auto& graphic : graphics) width = std::max(width, graphic.size() + 1);
    Bytes out;
    out.addShort(double(width));
    out.addShort(double(graphics.size()));
    for (auto& graphic : graphics) {
        auto anchor = skeleton.anchors.find(graphic);
        out.addText(graphic, width);
        out.addHundredths(anchor == skeleton.anchors.end() ? 0.5 : anchor->second[0]);
        out.addHundredths(anchor == skeleton.anchors.end() ? 0.5 : anchor->second[1]);
    }
    return out;
}

static std::string encodeSkeleton(SkeletonSettings skeleton) {
    std::vector<std::string> graphics;
    for (Layer& layer : skeleton.layers) {
        if (layer.name.empty()) layer.name = layer.graphic;
        if (std::ranges::find(graphics, layer.graphic) == graphics.end()) graphics.push_back(layer.graphic);
    }
    Bytes first = graphicsSection(skeleton, graphics), second = animationsSection(skeleton, graphics);
    Bytes file;
    file.add(first.size());
    file.add(second.size());
    file.append(first);
    file.append(second);
    return file.data();
}

// content/skeletons: layers and their movements. The pictures are the atlas GraphicDump/NAME/lib.
std::vector<Task> skeletonTasks(Sources& sources) {
    std::vector<Task> tasks;
    for (const std::string& path : sources.filesBelow("skeletons")) {
        if (!path.ends_with(".json")) continue;
        tasks.push_back(
            {path, {path}, [&sources, path] {
                 auto skeleton = sources.readSettings<SkeletonSettings>(path);
                 return std::vector<PackagedFile>{
                     {"GraphicDump/" + nameBelowFirstFolder(path) + "/lib.bin", encodeSkeleton(skeleton)}};
             }});
    }
    return tasks;
}
