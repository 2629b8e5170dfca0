/*
 * Finds and reads the files that the bakers work on, by paths relative to one root folder. Listing
 * files also records the folders it went through, while reading leaves the object as it is.
 * Drawings get the props they refer to built in, and JSON is parsed with errors that name the
 * file. Settings can be checked for members that nobody would read.
 */
#include "content/baker/Sources.h"

#include <algorithm>
#include <fstream>
#include <stdexcept>

namespace fs = std::filesystem;

const std::string Sources::iconSetPath = "node_modules/@iconify-json/fluent-emoji-flat/icons.json";

// icons_ is built from root_, so root_ has to stay declared before it.
Sources::Sources(const fs::path& root) : root_(fs::absolute(root)), icons_(root_ / iconSetPath) {
    if (!fs::is_directory(root_)) throw std::runtime_error("There is no folder " + root_.string());
    if (!exists(iconSetPath)) {
        throw std::runtime_error(
            "The icon set and the typeface are not installed yet: run \"npm install\" in " + root_.string());
    }
}

std::vector<std::string> Sources::filesBelow(const std::string& folder) {
    std::vector<std::string> files;
    if (!exists(folder)) return files;
    folders_.insert(folder);
    for (auto& entry : fs::recursive_directory_iterator(root_ / folder)) {
        std::string path = entry.path().lexically_relative(root_).generic_string();
        if (entry.is_directory()) {
            folders_.insert(path);
        } else if (!entry.path().filename().string().starts_with('.')) {
            files.push_back(path);
        }
    }
    // The order in which a directory is walked is unspecified; sorting keeps the result the same
    // everywhere.
    std::ranges::sort(files);
    return files;
}

std::string Sources::read(const std::string& path) const {
    // readFile gives an empty string for a missing file, so the error has to come from here.
    if (!exists(path)) throw std::runtime_error(path + " is missing");
    return readFile(root_ / path);
}

std::vector<std::string> Sources::sharedByDrawings() {
    std::vector<std::string> files = filesBelow("props");
    files.push_back(iconSetPath);
    return files;
}

// A reference "props:FILE#ID" becomes "#ID", and that file one of the drawing's definitions.
std::string Sources::withProps(std::string svg) const {
    constexpr std::string_view prefix = "props:";
    std::set<std::string> inserted;
    for (std::size_t at = svg.find(prefix); at != std::string::npos; at = svg.find(prefix, at + 1)) {
        // A comment may say "props:" too.
        if (at == 0 || (svg[at - 1] != '"' && svg[at - 1] != '\'')) continue;
        const std::size_t length = svg.find('#', at) - at;
        const std::string name = svg.substr(at, length).substr(prefix.size());
        // "props:tools#axe" becomes "#axe", and `at` is now the place of the "#".
        svg.erase(at, length);
        if (!inserted.insert(name).second) continue;
        const std::string props = read("props/" + name + ".svg");
        // Goes in before the last closing tag, so the search still comes to references within the
        // props themselves. What precedes "<svg" is dropped, as an XML declaration may only open a
        // document.
        svg.insert(svg.rfind("</svg>"), "<defs>" + props.substr(props.find("<svg")) + "</defs>");
    }
    return svg;
}

nlohmann::json Sources::readJson(const std::string& path) const {
    try {
        return nlohmann::json::parse(read(path));
    } catch (const nlohmann::json::exception& error) {
        throw std::runtime_error(path + ": " + error.what());
    }
}

// `understood` is the parsed settings written back as JSON: it has all fields of a struct, and of
// a map the very keys that were given. Hence names of instruments pass, but a misspelt field
// doesn't.
void requireKnown(const nlohmann::json& given, const nlohmann::json& understood, const std::string& where) {
    if (given.is_object()) {
        for (auto& [key, value] : given.items()) {
            if (!understood.contains(key))
                throw std::runtime_error(where + ": there is no setting \"" + key + "\"");
            requireKnown(value, understood[key], where);
        }
    } else if (given.is_array()) {
        for (std::size_t i = 0; i < given.size(); ++i) requireKnown(given[i], understood.at(i), where);
    }
}

std::string readFile(const fs::path& path) {
    std::ifstream file(path, std::ios::binary);
    std::error_code missing;
    std::string data(file ? fs::file_size(path, missing) : 0, '\0');
    file.read(data.data(), std::streamsize(data.size()));
    return data;
}

std::string nameBelowFirstFolder(const std::string& path) {
    fs::path name = fs::path(path).replace_extension();
    // "sounds/music/day.json" gives "music/day".
    return name.lexically_relative(*name.begin()).generic_string();
}
