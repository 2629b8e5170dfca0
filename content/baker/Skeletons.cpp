/*
 * Makes the one task that turns all skeletons into packaged files. makeSkeletons draws them in
 * parallel, with one Renderings shared by all threads, and then puts together the files of the day
 * and those of the night. For each skeleton, draw collects the pictures under the names the game
 * knows and encodes the description from them; filesOf makes atlas groups of the same pictures.
 * The pictures are pointers into the Renderings, which must therefore live until the last sheet is
 * made.
 */
#include "content/baker/Parallel.h"
#include "content/baker/Renderings.h"
#include "content/baker/SharedSheets.h"
#include "content/baker/SkeletonFile.h"
#include "content/baker/Task.h"

#include <algorithm>
#include <iterator>
#include <set>

namespace fs = std::filesystem;

// What a layer without a graphic shows.
static const Rendering spot{Image(1, 1), Image(1, 1), {0, 0}};

namespace {

struct DrawnSkeleton {
    Skeleton skeleton;
    std::map<std::string, const Rendering*> pictures; // by the names that the game knows
    std::string description;
};

}

// The first existing file wins, and the skeleton's own places come before those of its ancestors,
// so a drawing of its own replaces an inherited one. For the body of "cow", cow/body.svg comes
// before cow.svg. A graphic with a slash is last tried as a path below skeletons, which reaches
// the drawings of any other skeleton.
static std::string drawingOf(const Sources& sources, const Skeleton& skeleton, const std::string& graphic) {
    std::vector<std::string> places;
    for (const std::string& name : skeleton.lineage) {
        places.push_back(name + "/" + graphic);
        if (graphic == "body") places.push_back(name);
    }
    if (graphic.find('/') != std::string::npos) places.push_back(graphic);
    for (const std::string& place : places) {
        if (std::string path = "skeletons/" + place + ".svg"; sources.exists(path)) return path;
    }
    throw std::runtime_error("there is no drawing of the graphic \"" + graphic + "\"");
}

// In one pass, so that two colours can change places.
static void replaceColours(std::string& svg, const std::map<std::string, std::string>& colours) {
    constexpr std::size_t length = sizeof("#rrggbb") - 1;
    // The search goes on behind the '#' of the colour just put in, so that one isn't looked up
    // again. Colours must match to the letter: #FF0000 and #ff0000 are different.
    for (std::size_t at = svg.find('#'); at != std::string::npos; at = svg.find('#', at + 1)) {
        auto colour = colours.find(svg.substr(at, length));
        if (colour != colours.end()) svg.replace(at, length, colour->second);
    }
}

static const Rendering& render(Sources& sources, Renderings& renderings, const Skeleton& skeleton,
                               const std::string& graphic) {
    const std::string path = drawingOf(sources, skeleton, graphic);
    try {
        Artwork artwork = Artwork::read(sources, path);
        // Done before the rendering is asked for, so that the hash covers the new colours:
        // skeletons with different colours get different pictures, and those with equal ones share
        // them.
        for (std::string* svg : {&artwork.day, &artwork.lights, &artwork.night}) {
            replaceColours(*svg, skeleton.colours);
        }
        return renderings.of(artwork);
    } catch (const std::exception& error) {
        throw std::runtime_error(path + ": " + error.what());
    }
}

static std::string describe(const DrawnSkeleton& drawn) {
    std::map<std::string, Graphic> graphics;
    for (auto& [name, picture] : drawn.pictures) {
        // Only the day picture is measured. The night's files carry the same description, so size
        // and anchor of the day hold for both.
        const Image& image = picture->day;
        graphics[name] = {image.width(), image.height(), image.visibleArea(), picture->anchor};
    }
    for (auto& [name, anchor] : drawn.skeleton.anchors) {
        // Without this check, an anchor for a graphic that isn't used would add an entry to the
        // map and shift the positions of those after it.
        if (graphics.contains(name)) graphics[name].anchor = anchor;
    }
    return encodeSkeleton(drawn.skeleton, graphics);
}

static DrawnSkeleton draw(Sources& sources, Renderings& renderings, const std::string& name,
                          const std::vector<std::string>& files) {
    DrawnSkeleton drawn{Skeleton::read(sources, name), {}, {}};
    auto add = [&](const std::string& graphic) {
        const Rendering*& picture = drawn.pictures[graphic];
        // Each graphic is looked up only once. A spot gives way to a drawing when a graphic has
        // the same name as an invisible layer.
        if (!picture || picture == &spot) picture = &render(sources, renderings, drawn.skeleton, graphic);
    };
    const std::string folder = "skeletons/" + name + "/";
    // Drawings in the skeleton's own folder are included even if no layer shows them. For "cow",
    // skeletons/cow/head.svg becomes "head".
    for (const std::string& path : files) {
        if (path.starts_with(folder) && Artwork::isDayDrawing(path))
            add(fs::path(path.substr(folder.size())).replace_extension());
    }
    for (auto& [animationName, animation] : drawn.skeleton.animations) {
        for (const Skeleton::Layer& layer : animation.layers) {
            if (layer.takenOut) continue;
            if (layer.graphic.empty())
                drawn.pictures.emplace(layer.name, &spot);
            else
                add(layer.graphic);
        }
    }
    // Comes last, because a picture added later could change the positions by which the frames
    // name their graphics.
    drawn.description = describe(drawn);
    return drawn;
}

// The descriptions, groups and sheets of one time of day.
static std::vector<PackagedFile> filesOf(const std::vector<DrawnSkeleton>& skeletons, bool night) {
    std::vector<PackagedFile> files;
    std::vector<SharingGroup> groups;
    for (const auto& [skeleton, pictures, description] : skeletons) {
        if (night && !skeleton.night) continue;
        SharingGroup& group = groups.emplace_back();
        group.name = "GraphicDump/" + skeleton.lineage.front() + (night ? "_night" : "") + "/lib";
        for (auto& [name, picture] : pictures) {
            // The pointers lead to the kept renderings, so skeletons that share a drawing point to
            // one image, and it goes on a sheet once if it is trimmed alike.
            group.pictures.push_back({name, night ? &picture->night : &picture->day,
                                      std::ranges::count(skeleton.untrimmed, name) == 0});
        }
        files.push_back({group.name + ".bin", description});
    }
    std::ranges::move(makeSharedSheets(night ? "GraphicDump/night" : "GraphicDump/day", groups),
                      back_inserter(files));
    return files;
}

static std::vector<std::string> skeletonNames(const std::vector<std::string>& files) {
    // A skeleton with both settings and a drawing counts once, and the names come out sorted,
    // whatever the order of the files.
    std::set<std::string> names;
    for (const std::string& path : files) {
        // Only files directly in the folder make a skeleton; those further down belong to one or
        // are shared.
        if (fs::path(path).parent_path() != "skeletons") continue;
        if (path.ends_with(".json") || Artwork::isDayDrawing(path)) names.insert(fs::path(path).stem());
    }
    return {names.begin(), names.end()};
}

static std::vector<PackagedFile> makeSkeletons(Sources& sources, const std::vector<std::string>& files,
                                               const fs::path& cache) {
    const std::vector<std::string> names = skeletonNames(files);
    Renderings renderings(cache);
    // Has its full size from the start, so each thread writes to an element of its own and nothing
    // moves meanwhile.
    std::vector<DrawnSkeleton> skeletons(names.size());
    inParallel(names.size(), [&](std::size_t i) {
        try {
            skeletons[i] = draw(sources, renderings, names[i], files);
        } catch (const std::exception& error) {
            throw std::runtime_error(names[i] + ": " + error.what());
        }
    });
    // Must wait until all skeletons are drawn: before that, files that are still to be asked for
    // would be removed.
    renderings.dropUnused();
    std::vector<PackagedFile> made = filesOf(skeletons, false);
    std::ranges::move(filesOf(skeletons, true), back_inserter(made));
    return made;
}

// content/skeletons: all of them are one task, as they share their sheets.
std::vector<Task> skeletonTasks(Sources& sources, const fs::path& cache) {
    const std::vector<std::string> files = sources.filesBelow("skeletons");
    if (files.empty()) return {};
    std::vector<std::string> needed = sources.sharedByDrawings();
    needed.insert(needed.end(), files.begin(), files.end());
    // The sources are held by reference and must outlive the task; the file list and the path are
    // copied, since they end with this call.
    return {{"skeletons", needed, [&sources, files, cache] { return makeSkeletons(sources, files, cache); }}};
}
