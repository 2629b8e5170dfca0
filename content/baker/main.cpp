#include "content/baker/Package.h"

#include <iostream>
#include <iterator>

int main(int argc, char** argv) {
    if (argc != 3) {
        std::cerr << "usage: bake CONTENT PACKAGE\n"
                     "Makes the packaged files of the sources in the folder CONTENT, as far as they have "
                     "changed.\n";
        return 2;
    }
    try {
        Sources sources(argv[1]);
        std::vector<Task> tasks;
        for (auto kind : {soundTasks, atlasTasks, pictureTasks, skinTasks, fontTasks, tableTasks})
            std::ranges::move(kind(sources), back_inserter(tasks));
        std::ranges::move(skeletonTasks(sources, argv[2] + std::string(".cache")), back_inserter(tasks));
        return Package(argv[2]).update(sources, tasks) ? 0 : 1;
    } catch (const std::exception& error) {
        std::cerr << error.what() << '\n';
        return 1;
    }
}
