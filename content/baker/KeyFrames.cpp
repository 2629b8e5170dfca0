/*
 * Reads a list of key frames and works out a property's value at a given time. value() finds the
 * two neighbours that name the property, and between() blends them. The list has to be in the
 * order of time, as neither the search nor end() sorts it.
 */
#include "content/baker/KeyFrames.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <stdexcept>

using nlohmann::json;

// Unknown names are refused, since a misspelt property would otherwise just have no effect.
void from_json(const json& list, KeyFrames& keys) {
    static const std::vector<std::string> known = {"at",     "ease",   "x",        "y",      "scale",
                                                   "scaleX", "scaleY", "rotation", "opacity"};
    for (auto& key : list) {
        for (auto& [name, value] : key.items()) {
            if (std::ranges::find(known, name) == known.end()) {
                throw std::runtime_error("key frames have no \"" + name + "\"");
            }
        }
    }
    keys.keys_ = list;
}

// The later key frame says how it is reached: "smooth" (the usual way), "linear" or "jump".
static double between(const json& from, const json& to, const std::string& property, double time) {
    double start = from.at("at"), end = to.at("at");
    // Between keys at 1 and 3, time 1.5 gives 0.25, which "smooth" turns into about 0.15. Keys at
    // the same time give 1, which avoids dividing by zero.
    double part = end > start ? (time - start) / (end - start) : 1;
    std::string ease = to.value("ease", "smooth");
    if (ease == "smooth")
        part = 0.5 - 0.5 * std::cos(part * std::numbers::pi);
    else if (ease == "jump")
        part = part < 1 ? 0 : 1;
    else if (ease != "linear")
        throw std::runtime_error("there is no ease \"" + ease + "\"");
    return std::lerp(from.at(property).get<double>(), to.at(property).get<double>(), part);
}

double KeyFrames::value(const std::string& property, double standard, double time) const {
    const json* before = nullptr;
    for (const json& key : keys_) {
        if (!key.contains(property)) continue;
        // Before the first key it is blended with itself, which gives its own value. A key at
        // exactly this time already counts as reached, and the last of several at the same time
        // wins.
        if (key.at("at") > time) return between(before ? *before : key, key, property, time);
        before = &key;
    }
    return before ? before->at(property).get<double>() : standard;
}

double KeyFrames::end() const { return keys_.empty() ? 0 : keys_.back().at("at").get<double>(); }
