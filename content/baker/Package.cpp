/*
 * Keeps a folder of packaged files up to date by running only the tasks that need it. update()
 * compares a fingerprint of each task's sources with the one in the saved list, runs what differs
 * in parallel, removes files that have lost their task and writes the list and a dependency file
 * for make. The map made_ holds the state of all this. It gets its entries before the threads
 * start, and each thread then changes only the entry of its own task.
 */
#include "content/baker/Package.h"

#include "content/baker/Hash.h"
#include "content/baker/Parallel.h"

#include <fstream>
#include <iostream>
#include <set>

namespace fs = std::filesystem;
using nlohmann::json;

// The file is closed before the check, because an error may show only when the last buffered data
// is written.
static void writeFile(const fs::path& path, const std::string& data) {
    fs::create_directories(path.parent_path());
    std::ofstream file(path, std::ios::binary);
    file << data;
    file.close();
    if (!file) throw std::runtime_error(path.string() + " can't be written");
}

// The state of a task's sources and of this program itself.
static std::string fingerprintOf(const Sources& sources, const Task& task) {
    // Sources shared by many tasks are read and hashed once per run. The map has no lock, so this
    // may only be called from one thread, as the loop in update() does.
    static std::map<std::string, std::uint64_t> known;
    std::uint64_t hash = programHash();
    for (auto& path : task.sources) {
        auto [entry, isNew] = known.try_emplace(path);
        if (isNew) entry->second = hashOf(readFile(sources.absolute(path)));
        // The path is part of the hash, so renaming a source counts as a change, and so does
        // another order of the sources.
        hash = hashOf(path + ' ' + std::to_string(entry->second) + '\n', hash);
    }
    return std::to_string(hash);
}

Package::Package(const fs::path& folder) : folder_(fs::absolute(folder)), list_(folder_.string() + ".json") {
    // Text that isn't valid JSON gives a discarded value instead of an exception. Then made_ stays
    // empty and every task is due.
    json list = json::parse(readFile(list_), nullptr, false);
    if (!list.is_object()) return;
    for (auto& [name, made] : list.items()) made_[name] = {made["fingerprint"], made["files"]};
}

bool Package::isComplete(const Made& made) const {
    return std::ranges::all_of(made.files, [&](auto& file) { return fs::exists(folder_ / file); });
}

bool Package::update(const Sources& sources, const std::vector<Task>& tasks) {
    // Must come before forgetAllBut(), or the files of tasks that are gone would be unknown to
    // removeLeftovers().
    std::vector<std::string> filesBefore = allFiles();
    forgetAllBut(tasks);

    struct Due {
        const Task& task;
        std::string fingerprint;
        Made& made;
    };
    std::vector<Due> due;
    for (auto& task : tasks) {
        std::string fingerprint = fingerprintOf(sources, task);
        // Creates an empty entry for a new task. References into a std::map stay valid while
        // others are added, so Due can keep them. Tasks need different names, or they would share
        // one entry.
        Made& made = made_[task.name];
        if (made.fingerprint == fingerprint && isComplete(made)) continue;
        // Saved like that, so that the next run makes it again if this one is cut off.
        made.fingerprint.clear();
        due.push_back({task, fingerprint, made});
    }
    if (!due.empty()) {
        std::cout << "Baking " << due.size() << " of " << tasks.size() << " pieces of content" << std::endl;
        saveList();
    }
    std::atomic<bool> allDone = true;
    inParallel(due.size(), [&](std::size_t i) {
        if (!run(due[i].task, due[i].fingerprint, due[i].made)) allDone = false;
    });
    removeLeftovers(filesBefore);
    saveDependencies(sources, tasks);
    saveList();
    return allDone;
}

bool Package::run(const Task& task, const std::string& fingerprint, Made& made) const {
    try {
        std::vector<PackagedFile> files = task.make();
        // Reached only when make() has succeeded. A task that fails there keeps its old list, so
        // its old files aren't removed as leftovers.
        made.files.clear();
        for (auto& file : files) {
            writeFile(folder_ / file.path, file.data);
            made.files.push_back(file.path);
        }
        // Set only after all files are written: a failure before that leaves the fingerprint
        // empty, and the next run tries again.
        made.fingerprint = fingerprint;
        return true;
    } catch (const std::exception& error) {
        // Put together first and written in one go, since other tasks may be reporting at the same
        // time.
        std::cerr << "content/" + task.name + ": " + error.what() + "\n";
        return false;
    }
}

void Package::forgetAllBut(const std::vector<Task>& tasks) {
    std::set<std::string> names;
    for (auto& task : tasks) names.insert(task.name);
    std::erase_if(made_, [&](auto& entry) { return !names.contains(entry.first); });
}

// Compares with the lists as they are after the run, so a file that has moved from one task to
// another stays.
void Package::removeLeftovers(const std::vector<std::string>& filesBefore) const {
    std::vector<std::string> files = allFiles();
    std::set<std::string> needed(files.begin(), files.end());
    for (auto& file : filesBefore) {
        if (needed.contains(file)) continue;
        std::error_code ignored;
        fs::remove(folder_ / file, ignored);
        // Folders that are empty now go too; removing a full one does nothing.
        for (fs::path folder = fs::path(file).parent_path(); !folder.empty(); folder = folder.parent_path()) {
            fs::remove(folder_ / folder, ignored);
        }
    }
}

std::vector<std::string> Package::allFiles() const {
    std::vector<std::string> files;
    for (auto& [name, made] : made_) files.insert(files.end(), made.files.begin(), made.files.end());
    return files;
}

void Package::saveList() const {
    json list = json::object();
    for (auto& [name, made] : made_) list[name] = {{"fingerprint", made.fingerprint}, {"files", made.files}};
    writeFile(list_, list.dump(1));
}

static std::string escapedForMake(const std::filesystem::path& path) {
    std::string escaped;
    for (char c : path.string()) {
        if (c == ' ' || c == '#') escaped += '\\';
        escaped += c;
    }
    return escaped;
}

// Tells the build when to run the baker again: when a source changes, and when a folder gets or loses one.
void Package::saveDependencies(const Sources& sources, const std::vector<Task>& tasks) const {
    std::set<std::string> paths = sources.folders();
    for (auto& task : tasks) paths.insert(task.sources.begin(), task.sources.end());
    std::string rule = escapedForMake(list_) + ":";
    for (auto& path : paths) {
        // A missing file would be due for ever; its folder tells when it comes.
        if (!sources.exists(path)) continue;
        rule += " \\\n " + escapedForMake(sources.absolute(path));
    }
    writeFile(folder_.string() + ".d", rule + "\n");
}
