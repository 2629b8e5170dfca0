#pragma once

#include "content/baker/Sources.h"

#include <functional>
#include <string>
#include <vector>

struct PackagedFile {
    std::string path;
    std::string data;
};

// Makes the packaged files of a few sources that belong together.
struct Task {
    std::string name;
    // The task runs again when one of them changes.
    std::vector<std::string> sources;
    std::function<std::vector<PackagedFile>()> make;
};

// One for each kind of content, named after its folder.
std::vector<Task> pictureTasks(Sources& sources);
std::vector<Task> skinTasks(Sources& sources);
std::vector<Task> atlasTasks(Sources& sources);
std::vector<Task> fontTasks(Sources& sources);
std::vector<Task> tableTasks(Sources& sources);
std::vector<Task> soundTasks(Sources& sources);
// In that folder it keeps what spares it work at the next run.
std::vector<Task> skeletonTasks(Sources& sources, const std::filesystem::path& cache);

// Pictures, atlases and fonts are made once for each class of devices.
struct SizeClass {
    std::string suffix;
    double scale;
};
inline const std::vector<SizeClass> sizeClasses = {{"-med", 1}, {"", 0.5}};
// What lies on the map has the same size everywhere: there the map is zoomed.
inline const std::vector<SizeClass> oneSizeForAll = {{"", 1}};
