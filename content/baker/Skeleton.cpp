/*
 * Reads the settings of a skeleton and fills in what it takes over from others, on two levels: a
 * skeleton can be "like" another, and an animation "like" another of the same skeleton.
 * Skeleton::read starts from a single layer, "body". readLineage merges the settings from the
 * furthest ancestor down to the skeleton itself and changes the layers along the way;
 * readAnimation then works out each animation from the result. Both use changedLayers, so
 * "layers", "add" and "change" work alike on both levels.
 */
#include "content/baker/Skeleton.h"

#include "content/baker/Sources.h"

#include <algorithm>

using nlohmann::json;
using Layers = std::vector<Skeleton::Layer>;

// Holds for skeletons and for animations: ten in a row are accepted, and an eleventh is taken for
// a circle.
constexpr std::size_t longestLineage = 10;

NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Skeleton::Layer, graphic, name, parent, x, y, rotation, scale,
                                                scaleX, scaleY, opacity, takenOut)

namespace {

struct AnimationSettings {
    std::string like;
    // Kept as JSON so that a value left out differs from an empty or zero one: "seconds": 0
    // overrides, a missing "seconds" doesn't.
    json layers, add, change, moves, seconds, box; // null where they are left out
};

NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(AnimationSettings, like, layers, add, change, moves, seconds,
                                                box)

// All but the layers.
struct SkeletonSettings {
    std::array<int, 2> footprint = {1, 1};
    json box;
    std::map<std::string, Anchor> anchors;
    std::map<std::string, std::string> colours;
    std::vector<std::string> untrimmed;
    bool night = true;
    // Settings without "animations" still give one animation, which shows the layers at rest.
    std::map<std::string, AnimationSettings> animations = {{"default", {}}};
};

NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(SkeletonSettings, footprint, box, anchors, colours, untrimmed,
                                                night, animations)

}

// The result refers into the list, so it is valid only until the list grows or goes away.
static auto& findLayer(auto& layers, const std::string& name) {
    auto layer = std::ranges::find(layers, name, &Skeleton::Layer::name);
    if (layer == layers.end()) throw std::runtime_error("there is no layer \"" + name + "\"");
    return *layer;
}

const Skeleton::Layer& Skeleton::Animation::layer(const std::string& name) const {
    return findLayer(layers, name);
}

// A name in the list stands for that one of the known layers.
static void appendLayers(Layers& layers, const json& list, const Layers& known) {
    for (const json& entry : list) {
        Skeleton::Layer layer = entry.is_string() ? findLayer(known, entry.get<std::string>())
                                                  : settingsFrom<Skeleton::Layer>(entry, "a layer");
        if (layer.name.empty()) layer.name = layer.graphic;
        if (layer.name.empty()) throw std::runtime_error("a layer has neither graphic nor name");
        layers.push_back(layer);
    }
}

static Layers changedLayers(Layers layers, const Layers& known, const json& own, const json& add,
                            const json& change) {
    // The order counts: "layers" replaces the list, "add" extends it, and "change" comes last so
    // that it can reach layers that were just added. A null list adds nothing.
    if (!own.is_null()) layers.clear();
    appendLayers(layers, own, known);
    appendLayers(layers, add, known);
    for (auto& [name, difference] : change.items()) {
        Skeleton::Layer& layer = findLayer(layers, name);
        // The layer goes through JSON so that a difference touches only the members it names:
        // {"x": 5} keeps y and the rest. With null the layer stays in the list, marked as taken
        // out, and can still be the parent of others.
        json changed = layer;
        changed.update(difference.is_null() ? json{{"takenOut", true}} : difference);
        layer = settingsFrom<Skeleton::Layer>(changed, "the layer \"" + name + "\"");
    }
    return layers;
}

static json takeMember(json& object, const char* key) {
    // The index operator creates a missing member as null, so a key left out comes back as null.
    json member = std::move(object[key]);
    object.erase(key);
    return member;
}

// Null takes a member out; in "change" it does so with a layer, later.
static void dropNulls(json& value) {
    if (!value.is_object()) return;
    std::erase_if(value.get_ref<json::object_t&>(), [](auto& member) { return member.second.is_null(); });
    for (auto& [key, member] : value.items()) {
        if (key != "change") dropNulls(member);
    }
}

// The settings of that skeleton on top of those that it repeats. Its layers come out apart.
static json readLineage(const Sources& sources, const std::string& name, std::vector<std::string>& lineage,
                        Layers& layers) {
    if (lineage.size() == longestLineage) throw std::runtime_error("\"like\" goes round in circles");
    // Added before the recursion, so the lineage starts with the skeleton itself and ends with its
    // furthest ancestor.
    lineage.push_back(name);
    const std::string path = "skeletons/" + name;
    // A skeleton can consist of a drawing alone; its settings are then empty.
    const bool onlyDrawn = !sources.exists(path + ".json") && sources.exists(path + ".svg");
    json own = onlyDrawn ? json::object() : sources.readJson(path + ".json");
    const json like = takeMember(own, "like");
    // Fills `layers` with the ancestors' result, which the changes below build on.
    json settings = like.is_null() ? json::object() : readLineage(sources, like, lineage, layers);
    layers = changedLayers(layers, layers, takeMember(own, "layers"), takeMember(own, "add"),
                           takeMember(own, "change"));
    // Merges nested objects as well: a skeleton that gives only the "seconds" of an animation
    // keeps the moves it inherits. A null overwrites the inherited value first and is dropped
    // afterwards, which brings back the default.
    settings.update(own, true);
    dropNulls(settings);
    return settings;
}

static KeyFrames readKeyFrames(const Sources& sources, const json& given) {
    if (!given.is_string()) return given;
    const json common = sources.readJson("skeletons/common/moves.json");
    const std::string name = given;
    if (!common.contains(name)) throw std::runtime_error("there is no move \"" + name + "\"");
    return common[name];
}

static Skeleton::Animation readAnimation(const Sources& sources, const SkeletonSettings& skeleton,
                                         const Layers& layers, const std::string& name,
                                         std::size_t depth = 0) {
    if (depth == longestLineage) throw std::runtime_error("\"like\" goes round in circles");
    if (!skeleton.animations.contains(name))
        throw std::runtime_error("there is no animation \"" + name + "\"");
    const AnimationSettings& settings = skeleton.animations.at(name);
    Skeleton::Animation animation;
    if (settings.like.empty()) {
        animation.layers = layers;
        if (!skeleton.box.is_null()) animation.box = skeleton.box.get<Skeleton::Box>();
    } else {
        // The copied animation brings its layers, moves, length and box, and the settings below
        // override them one by one.
        animation = readAnimation(sources, skeleton, layers, settings.like, depth + 1);
    }
    // Names in the lists refer to the skeleton's own layers, so an animation can use one that the
    // animation it is like has left out.
    animation.layers =
        changedLayers(animation.layers, layers, settings.layers, settings.add, settings.change);
    // Moves that are given replace all inherited ones; an empty object makes the animation stand
    // still.
    if (!settings.moves.is_null()) {
        animation.moves.clear();
        animation.seconds = 0;
    }
    for (auto& [layer, keys] : settings.moves.items()) {
        // Called only for its exception, when the moves name a layer that doesn't exist.
        if (layer != Skeleton::allLayers) animation.layer(layer);
        animation.moves[layer] = readKeyFrames(sources, keys);
        animation.seconds = std::max(animation.seconds, animation.moves[layer].end());
    }
    // Comes after the moves, so that a given length wins over the latest end among them.
    if (!settings.seconds.is_null()) animation.seconds = settings.seconds;
    if (!settings.box.is_null()) animation.box = settings.box.get<Skeleton::Box>();
    return animation;
}

Skeleton Skeleton::read(const Sources& sources, const std::string& name) {
    std::vector<std::string> names;
    Layers layers(1);
    layers[0].graphic = layers[0].name = "body";
    // Also fills `names` and `layers`, so it must run before both are used below.
    const auto settings =
        settingsFrom<SkeletonSettings>(readLineage(sources, name, names, layers), "its settings");
    Skeleton skeleton{
        names, settings.footprint, settings.anchors, settings.colours, settings.untrimmed, settings.night,
        {}};
    for (auto& [animation, unused] : settings.animations) {
        skeleton.animations[animation] = readAnimation(sources, settings, layers, animation);
    }
    return skeleton;
}
