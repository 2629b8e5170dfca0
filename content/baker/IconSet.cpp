/*
 * Turns named icons of a JSON icon set into SVG, either as drawings of their own or in the place
 * of image elements inside another SVG. Both ways end in nested(), which looks up the name and
 * wraps the icon's body in an svg element with its own viewBox. The parsed set is shared by all
 * calls and isn't changed after it has been read. The other SVG is handled as text, not as a tree.
 */
#include "content/baker/IconSet.h"

#include <fstream>
#include <map>
#include <nlohmann/json.hpp>
#include <stdexcept>

using nlohmann::json;

IconSet::IconSet(std::string path) : path_(std::move(path)) {}

// Defined here, where json is a complete type: the header only declares it, and unique_ptr
// couldn't delete it there.
IconSet::~IconSet() = default;

static std::map<std::string, std::string> readAttributes(const std::string& element) {
    std::map<std::string, std::string> attributes;
    std::size_t at = 0;
    for (std::size_t equals; (equals = element.find('=', at)) != std::string::npos;) {
        // Spaces around the equals sign are allowed. The name starts after the last space or quote
        // before it; if there is none, npos + 1 gives 0, the start of the text.
        std::size_t nameEnd = element.find_last_not_of(" \t\r\n", equals - 1) + 1;
        std::size_t nameStart = element.find_last_of(" \t\r\n\"'", nameEnd - 1) + 1;
        std::size_t open = element.find_first_of("\"'", equals);
        std::size_t close = open == std::string::npos ? open : element.find(element[open], open + 1);
        if (close == std::string::npos)
            throw std::runtime_error("an attribute without its quotes in " + element);
        attributes[element.substr(nameStart, nameEnd - nameStart)] =
            element.substr(open + 1, close - open - 1);
        // Going on behind the closing quote keeps an equals sign inside a value from being taken
        // for another attribute.
        at = close + 1;
    }
    return attributes;
}

std::string IconSet::nested(const std::string& name, const std::string& attributes) {
    // Calls from several threads wait here until the set is read. If parsing throws, the flag
    // stays unset and the next call tries again.
    std::call_once(read_, [this] {
        std::ifstream file(path_);
        icons_ = std::make_unique<json>(json::parse(file));
    });
    const json& set = *icons_;
    double width = set.value("width", 32.0), height = set.value("height", 32.0);
    bool mirrored = false;
    std::string drawn = name;
    if (set.contains("aliases") && set["aliases"].contains(name)) {
        const json& alias = set["aliases"][name];
        // The parent is looked up among the icons only, so an alias of an alias ends in the
        // exception below.
        drawn = alias["parent"];
        mirrored = alias.value("hFlip", false);
    }
    auto icon = set.at("icons").find(drawn);
    if (icon == set["icons"].end()) throw std::runtime_error("the icon set has no \"" + name + "\"");
    std::string body = icon->at("body");
    width = icon->value("width", width);
    height = icon->value("height", height);
    if (mirrored) {
        // Mirrors within the icon's own width: with a width of 32, x = 5 lands on 32 - 5 = 27.
        body = "<g transform=\"translate(" + std::to_string(width) + " 0) scale(-1 1)\">" + body + "</g>";
    }
    return "<svg xmlns=\"http://www.w3.org/2000/svg\" xmlns:xlink=\"http://www.w3.org/1999/xlink\"" +
           attributes + " viewBox=\"0 0 " + std::to_string(width) + " " + std::to_string(height) + "\">" +
           body + "</svg>";
}

std::string IconSet::drawing(const std::string& name, double size) {
    std::string side = "=\"" + std::to_string(size) + "\"";
    return nested(name, " width" + side + " height" + side);
}

std::string IconSet::insertInto(std::string svg) {
    for (std::size_t at = 0; (at = svg.find("<image", at)) != std::string::npos; ++at) {
        std::size_t end = svg.find('>', at);
        if (end == std::string::npos) break;
        bool closed = svg[end - 1] == '/';
        // Skips the six characters of "<image" and, if the element closes itself, leaves out the
        // slash at its end.
        auto attributes = readAttributes(svg.substr(at + 6, end - at - 6 - closed));
        auto href = attributes.extract("href");
        if (!href) href = attributes.extract("xlink:href");
        if (!href || !href.mapped().starts_with("icon:")) continue;

        std::string place, rest;
        for (auto& [name, value] : attributes) {
            bool placing = name == "x" || name == "y" || name == "width" || name == "height";
            (placing ? place : rest) += " " + name + "=\"" + value + "\"";
        }
        if (!closed) end = svg.find('>', svg.find("</image", end));
        std::string icon = "<g" + rest + ">" + nested(href.mapped().substr(5), place) + "</g>";
        svg.replace(at, end + 1 - at, icon);
        // With the loop's ++at the search goes on right behind the inserted icon, so its content
        // isn't searched again.
        at += icon.size() - 1;
    }
    return svg;
}
