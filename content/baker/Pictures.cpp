/*
 * Makes a task for each day drawing below the pictures folder, which renders it for the classes of
 * devices and, if its settings name a night twin, also packages that. pictureTasks() only lists
 * the sources and prepares the calls; makePicture() does the work later, when the package finds
 * the task due.
 */
#include "content/baker/Artwork.h"
#include "content/baker/Drawing.h"
#include "content/baker/Task.h"

#include <algorithm>
#include <iterator>

namespace {

struct PictureSettings {
    bool oneSize = false;      // one file for all classes of devices
    std::string night;         // the name of its twin, if it has one
    bool namedByClass = false; // the game asks for NAME_med or NAME_low
    bool jpeg = false;
};

// Fields missing from the settings file keep the defaults above.
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(PictureSettings, oneSize, night, namedByClass, jpeg)

}

static std::vector<PackagedFile> makePicture(Sources& sources, const std::string& path,
                                             const std::string& settingsPath) {
    PictureSettings settings;
    if (sources.exists(settingsPath)) settings = sources.readSettings<PictureSettings>(settingsPath);
    const Artwork artwork = Artwork::read(sources, path);
    const Drawing drawing(artwork.day);
    std::vector<PackagedFile> files;
    for (auto& [suffix, scale] : settings.oneSize ? oneSizeForAll : sizeClasses) {
        const Image day = drawing.render(scale);
        // When named by class, scale 1 gives "_med" and any other scale "_low". The night twin
        // keeps the usual suffix either way.
        const std::string name = nameBelowFirstFolder(path) + (!settings.namedByClass ? suffix
                                                               : scale == 1           ? "_med"
                                                                                      : "_low");
        files.push_back(
            {name + (settings.jpeg ? ".jpg" : ".png"), settings.jpeg ? encodeJpeg(day) : encodePng(day)});
        // The twin is made from the rendered day picture, and it is a PNG even when the day
        // picture is a JPEG.
        if (!settings.night.empty())
            files.push_back({settings.night + suffix + ".png", encodePng(artwork.atNight(day, scale))});
    }
    return files;
}

// content/pictures: one SVG becomes one PNG for each class of devices.
std::vector<Task> pictureTasks(Sources& sources) {
    std::vector<Task> tasks;
    for (const std::string& path : sources.filesBelow("pictures")) {
        if (!Artwork::isDayDrawing(path)) continue;
        const std::string settings = std::filesystem::path(path).replace_extension(".json");
        std::vector<std::string> needed = sources.sharedByDrawings();
        std::ranges::move(Artwork::sourcesOf(path), back_inserter(needed));
        // Listed whether or not the file exists; without it makePicture() goes by the defaults.
        needed.push_back(settings);
        // The path and settings are copied because the task runs after this loop has ended. The
        // sources are only referred to, so they must outlive the tasks, and tasks running at the
        // same time share them.
        tasks.push_back(
            {path, needed, [&sources, path, settings] { return makePicture(sources, path, settings); }});
    }
    return tasks;
}
