#pragma once

#include "content/baker/Task.h"

#include <filesystem>

// The folder of packaged files. Beside it lies a list of what each task made of which sources.
class Package {
public:
    explicit Package(const std::filesystem::path& folder);

    // Runs the tasks whose sources have changed and removes the files that no task makes any more.
    // False when a task failed; the others are done all the same.
    bool update(const Sources& sources, const std::vector<Task>& tasks);

private:
    struct Made {
        std::string fingerprint; // of the sources; empty when the task must run
        std::vector<std::string> files;
    };

    bool isComplete(const Made& made) const;
    bool run(const Task& task, const std::string& fingerprint, Made& made) const;
    void forgetAllBut(const std::vector<Task>& tasks);
    void removeLeftovers(const std::vector<std::string>& filesBefore) const;
    std::vector<std::string> allFiles() const;
    void saveList() const;
    void saveDependencies(const Sources& sources, const std::vector<Task>& tasks) const;

    std::filesystem::path folder_;
    std::filesystem::path list_;
    std::map<std::string, Made> made_;
};
