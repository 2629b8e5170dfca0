/*
 * Reads the project's own source files as text, so that tests can compare what code and content
 * say. projectFiles maps each path below a folder to its whole text; linesWith narrows such a text
 * to the lines worth a closer look, and matchesIn then pulls names out of them.
 */
#pragma once

#include <filesystem>
#include <fstream>
#include <iterator>
#include <map>
#include <regex>
#include <sstream>
#include <string>
#include <vector>

// What the files of that kind hold, below a folder of the project.
inline std::map<std::filesystem::path, std::string> projectFiles(const std::string& folder,
                                                                 const std::string& extension) {
    std::map<std::filesystem::path, std::string> files;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(PROJECT_FOLDER "/" + folder)) {
        if (entry.path().extension() != extension) continue;
        std::ifstream file(entry.path());
        files[entry.path()].assign(std::istreambuf_iterator<char>(file), {});
    }
    return files;
}

inline std::vector<std::string> linesWith(const std::string& text, const std::string& part) {
    std::vector<std::string> lines;
    std::istringstream stream(text);
    for (std::string line; std::getline(stream, line);)
        if (line.find(part) != line.npos) lines.push_back(line);
    return lines;
}

// The groups of all matches.
inline std::vector<std::string> matchesIn(const std::string& text, const std::regex& form) {
    std::vector<std::string> groups;
    // Group 0, the whole match, is skipped. A form with two groups adds two strings per match, in
    // the order of the text.
    for (std::sregex_iterator match(text.begin(), text.end(), form), end; match != end; ++match)
        groups.insert(groups.end(), match->begin() + 1, match->end());
    return groups;
}
