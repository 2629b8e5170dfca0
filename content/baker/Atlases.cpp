/*
 * Turns each folder of drawings into texture files and their property lists. atlasTasks() only
 * sorts the files into groups and makes a task for each; the work is done when a task calls
 * makeAtlas(). That reads the settings and pictures, renders every picture for each size class, by
 * day and if asked by night, and passes each edition to addAtlas(), which trims, packs and encodes
 * it. Pictures, images, frames and places are matched by index all the way, so their order must
 * not change after readPictures().
 */
#include "content/baker/Artwork.h"
#include "content/baker/AtlasList.h"
#include "content/baker/Drawing.h"
#include "content/baker/Packing.h"
#include "content/baker/Parallel.h"
#include "content/baker/PvrFile.h"
#include "content/baker/SeparateAlpha.h"
#include "content/baker/Task.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

using nlohmann::json;

namespace {

// What a group's atlas.json can ask for.
struct AtlasSettings {
    std::string texture = "pvr";                // "pvr", "pvr.ccz" or "png"
    bool separateAlpha = false;                 // colours and opacity in two textures
    int format = 3;                             // of the property list
    std::vector<std::string> untrimmed;         // pictures that keep their transparent border
    std::map<std::string, std::string> aliases; // further name to picture
    bool oneSize = false;                       // one atlas for all classes of devices
    double iconSize = 64;
    std::map<std::string, json> icons;     // picture to the icon's name, or to its "icon" and "size"
    std::string night;                     // the name of its twin, if it has one
    std::array<double, 2> nightShift = {}; // of the twin's pictures, y down
};

// A key that is absent from the JSON keeps the default given above, so an atlas.json need name
// only what differs.
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(AtlasSettings, texture, separateAlpha, format, untrimmed,
                                                aliases, oneSize, iconSize, icons, night, nightShift)

struct Picture {
    std::string name;
    Artwork artwork;
};

// The group for one class of devices and one time of day.
struct Edition {
    // The path of the files to write, without size suffix or ending. For the night it is empty if
    // no twin is wanted.
    std::string group;
    SizeClass size;
    std::array<double, 2> shift = {};
    std::vector<Image> images; // one for each picture
};

}

static std::vector<Picture> readPictures(Sources& sources, const std::vector<std::string>& drawings,
                                         const AtlasSettings& settings) {
    std::vector<Picture> pictures;
    for (auto& path : drawings) {
        pictures.push_back({std::filesystem::path(path).stem(), Artwork::read(sources, path)});
    }
    for (auto& [name, icon] : settings.icons) {
        // An entry may be a plain name, which takes the common iconSize, or an object, which must
        // have "icon" and may have its own "size".
        std::string iconName = icon.is_string() ? icon : icon.at("icon");
        double size = icon.is_string() ? settings.iconSize : icon.value("size", settings.iconSize);
        // Icons have no night drawing or lights, so a twin shows them merely tinted.
        pictures.push_back({name, {sources.icons().drawing(iconName, size), "", ""}});
    }
    // Sorting brings equal names together, as adjacent_find compares neighbours only. It also
    // settles the order of the frames in the list. An icon named like a drawing is refused here.
    std::ranges::sort(pictures, {}, &Picture::name);
    auto twice = std::ranges::adjacent_find(pictures, {}, &Picture::name);
    if (twice != pictures.end()) throw std::runtime_error("two pictures are named " + twice->name);
    return pictures;
}

// addAtlas() merely compares names, so without this check a misspelt one in the settings would
// have no effect and go unnoticed.
static void requirePicture(const std::vector<Picture>& pictures, const std::string& name) {
    if (std::ranges::find(pictures, name, &Picture::name) == pictures.end()) {
        throw std::runtime_error("atlas.json names a picture that is not there: " + name);
    }
}

// The ending must be one of the three that makeAtlas() lets through: whatever isn't "png" or
// "pvr.ccz" comes out as a bare PVR. For PNG the colours argument plays no part.
static std::string encodeTexture(const Image& image, const std::string& ending, Colours colours) {
    if (ending == "png") return encodePng(image);
    std::string pvr = encodePvr(image, colours);
    return ending == "pvr.ccz" ? packPvr(pvr) : pvr;
}

static void addAtlas(std::vector<PackagedFile>& files, const AtlasSettings& settings,
                     const std::vector<Picture>& pictures, const Edition& edition) {
    const auto& [group, size, shift, images] = edition;
    AtlasList list{settings.format, {}, {}};
    std::vector<Area> sizes;
    for (std::size_t i = 0; i < images.size(); ++i) {
        const Image& image = images[i];
        bool trim = std::ranges::find(settings.untrimmed, pictures[i].name) == settings.untrimmed.end();
        Area visible = trim ? image.visibleArea() : image.area();
        // A wholly clear picture keeps one pixel, so that it still gets a frame and a place.
        if (visible.width == 0) visible = {0, 0, 1, 1};
        AtlasFrame frame{pictures[i].name + ".png", {}, visible, image.width(), image.height(), {}};
        // An alias takes no room on the texture; it is one more name for the same frame.
        for (auto& [alias, name] : settings.aliases) {
            if (name == pictures[i].name) frame.aliases.push_back(alias + ".png");
        }
        list.frames.push_back(frame);
        sizes.push_back(visible);
    }

    Sheet sheet = pack(sizes, gapBetweenFrames);
    Image texture(sheet.width, sheet.height);
    for (std::size_t i = 0; i < images.size(); ++i) {
        AtlasFrame& frame = list.frames[i];
        frame.place = sheet.places[i];
        putOnTexture(texture, frame.place, images[i], frame.trimmed);
        // The shift must come after the copying, which still needs the true position of the
        // visible part. It changes only the offset in the list: a shift of 3 down at scale 2 adds
        // 6 pixels to y, and the picture is shown that much lower.
        frame.trimmed.x += int(std::lround(shift[0] * size.scale));
        frame.trimmed.y += int(std::lround(shift[1] * size.scale));
    }

    std::string name = std::filesystem::path(group).filename();
    // The list names the texture without the size suffix that the file itself carries.
    list.metadata["realTextureFileName"] = name + "." + settings.texture;
    std::string ending = size.suffix + "." + settings.texture;
    if (settings.separateAlpha) {
        list.metadata["custom_batch_format"] = "separate_alpha";
        list.metadata["alpha_atlas_name"] = group + "_alpha." + settings.texture;
        files.push_back(
            {group + ending, encodeTexture(coloursOnly(texture), settings.texture, Colours::Plain)});
        files.push_back({group + "_alpha" + ending,
                         encodeTexture(opacityOnly(texture), settings.texture, Colours::Premultiplied)});
    } else {
        files.push_back({group + ending, encodeTexture(texture, settings.texture, Colours::Premultiplied)});
    }
    // Even with colours and opacity in two textures there is one list, as both use the same
    // places.
    files.push_back({group + size.suffix + ".plist", list.text()});
}

static std::vector<PackagedFile> makeAtlas(Sources& sources, const std::string& group,
                                           const std::vector<std::string>& drawings,
                                           const std::string& settingsPath) {
    AtlasSettings settings;
    if (!settingsPath.empty()) settings = sources.readSettings<AtlasSettings>(settingsPath);
    if (settings.texture != "pvr" && settings.texture != "pvr.ccz" && settings.texture != "png") {
        throw std::runtime_error("there are no \"" + settings.texture + "\" textures");
    }
    std::vector<Picture> pictures = readPictures(sources, drawings, settings);
    // Checked before anything is rendered, so that wrong settings fail early.
    for (auto& name : settings.untrimmed) requirePicture(pictures, name);
    for (auto& [alias, name] : settings.aliases) requirePicture(pictures, name);

    std::vector<PackagedFile> files;
    for (const SizeClass& size : settings.oneSize ? oneSizeForAll : sizeClasses) {
        Edition day{group, size, {}, std::vector<Image>(pictures.size())};
        // The images copied here are still empty; the copy only gives the night as many slots as
        // the day.
        Edition night{settings.night, size, settings.nightShift, day.images};
        // Each call writes only to slot i of vectors that already have their full length, so calls
        // can run side by side without a lock. Within a call the day comes first, because the
        // night may be a tinted copy of it.
        inParallel(pictures.size(), [&](std::size_t i) {
            const Artwork& artwork = pictures[i].artwork;
            day.images[i] = Drawing(artwork.day).render(size.scale);
            if (!night.group.empty()) night.images[i] = artwork.atNight(day.images[i], size.scale);
        });
        addAtlas(files, settings, pictures, day);
        // The twin is built with the same settings, so its texture format, aliases and untrimmed
        // pictures match the day's.
        if (!night.group.empty()) addAtlas(files, settings, pictures, night);
    }
    return files;
}

// content/atlases: each folder with drawings or an atlas.json in it is one group.
std::vector<Task> atlasTasks(Sources& sources) {
    std::map<std::string, std::vector<std::string>> groups;
    for (const std::string& path : sources.filesBelow("atlases")) {
        if (path.ends_with(".svg") || path.ends_with("/atlas.json")) {
            // The direct parent is the key, so a folder inside a group's folder forms a group of
            // its own.
            groups[std::filesystem::path(path).parent_path()].push_back(path);
        }
    }
    std::vector<Task> tasks;
    for (auto& [folder, files] : groups) {
        std::vector<std::string> drawings = files;
        std::string settings;
        // erase() returns how many entries it removed, so the path is set only if the folder has
        // an atlas.json. Otherwise it stays empty and makeAtlas() uses the defaults.
        if (std::erase(drawings, folder + "/atlas.json")) settings = folder + "/atlas.json";
        std::erase_if(drawings, std::not_fn(Artwork::isDayDrawing));
        std::vector<std::string> all = sources.sharedByDrawings();
        // Takes the unfiltered files, so the settings and the drawings for the night are among the
        // task's sources too.
        all.insert(all.end(), files.begin(), files.end());
        tasks.push_back(
            {folder, all, [&sources, group = folder.substr(folder.find('/') + 1), drawings, settings] {
                 return makeAtlas(sources, group, drawings, settings);
             }});
    }
    return tasks;
}
