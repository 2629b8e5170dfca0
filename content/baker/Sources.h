#pragma once

#include "content/baker/IconSet.h"

#include <filesystem>
#include <nlohmann/json.hpp>
#include <set>
#include <string>
#include <vector>

// Throws when the given settings have a member that the understood ones lack.
void requireKnown(const nlohmann::json& given, const nlohmann::json& understood, const std::string& where);

// A value whose type says which settings there are; others are an error.
template <typename Settings>
Settings settingsFrom(const nlohmann::json& given, const std::string& where) {
    Settings settings = given.get<Settings>();
    requireKnown(given, settings, where);
    return settings;
}

// The folder that holds all sources. Paths are given relative to it.
class Sources {
public:
    explicit Sources(const std::filesystem::path& root);

    // All files below a folder, in the order of their names; none when there is no such folder.
    std::vector<std::string> filesBelow(const std::string& folder);
    bool exists(const std::string& path) const { return std::filesystem::exists(root_ / path); }
    std::string read(const std::string& path) const;
    nlohmann::json readJson(const std::string& path) const;
    template <typename Settings>
    Settings readSettings(const std::string& path) const {
        return settingsFrom<Settings>(readJson(path), path);
    }
    // An SVG source with its props and icons in place.
    std::string readDrawing(const std::string& path) { return icons_.insertInto(withProps(read(path))); }
    // The sources that any drawing may take something from.
    std::vector<std::string> sharedByDrawings();

    IconSet& icons() { return icons_; }
    static const std::string iconSetPath;

    std::filesystem::path absolute(const std::string& path) const { return root_ / path; }
    // Every folder that was looked into: new files appear there.
    const std::set<std::string>& folders() const { return folders_; }

private:
    std::string withProps(std::string svg) const;

    std::filesystem::path root_;
    std::set<std::string> folders_ = {""};
    IconSet icons_;
};

// The whole file; empty when there is none.
std::string readFile(const std::filesystem::path& path);

// "a/b.svg" without its ending and the first of its folders.
std::string nameBelowFirstFolder(const std::string& path);
