#include "content/baker/Drawing.h"
#include "content/baker/Task.h"

// content/pictures: one SVG becomes one PNG for each class of devices.
std::vector<Task> pictureTasks(Sources& sources) {
    std::vector<Task> tasks;
    for (const std::string& path : sources.filesBelow("pictures")) {
        if (!path.ends_with(".svg")) continue;
        tasks.push_back({path, {path, Sources::iconSetPath}, [&sources, path] {
                             Drawing drawing(sources.readDrawing(path));
                             std::vector<PackagedFile> files;
                             for (auto& [suffix, scale] : sizeClasses) {
                                 files.push_back({nameBelowFirstFolder(path) + suffix + ".png",
                                                  encodePng(drawing.render(scale))});
                             }
                             return files;
                         }});
    }
    return tasks;
}
