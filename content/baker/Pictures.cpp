#include "content/baker/Drawing.h"
#include "content/baker/Task.h"

namespace {

struct PictureSettings {
    bool oneSize = false; // one file for all classes of devices
};

NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(PictureSettings, oneSize)

}

static std::vector<PackagedFile> makePicture(Sources& sources, const std::string& path,
                                             const std::string& settings) {
    bool oneSize = sources.exists(settings) && sources.readSettings<PictureSettings>(settings).oneSize;
    Drawing drawing(sources.readDrawing(path));
    std::vector<PackagedFile> files;
    for (auto& [suffix, scale] : oneSize ? oneSizeForAll : sizeClasses) {
        files.push_back({nameBelowFirstFolder(path) + suffix + ".png", encodePng(drawing.render(scale))});
    }
    return files;
}

// content/pictures: one SVG becomes one PNG for each class of devices.
std::vector<Task> pictureTasks(Sources& sources) {
    std::vector<Task> tasks;
    for (const std::string& path : sources.filesBelow("pictures")) {
        if (!path.ends_with(".svg")) continue;
        std::string settings = path.substr(0, path.size() - 4) + ".json";
        tasks.push_back({path, {path, settings, Sources::iconSetPath}, [&sources, path, settings] {
                             return makePicture(sources, path, settings);
                         }});
    }
    return tasks;
}
