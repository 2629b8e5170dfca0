#pragma once

#include <nlohmann/json.hpp>
#include <string>

// How a layer of a skeleton differs from its rest, at some points of time.
class KeyFrames {
public:
    // Only the key frames that name the property count for it; without any it has its standard value.
    double value(const std::string& property, double standard, double time) const;
    // The time of the last one.
    double end() const;

    friend void from_json(const nlohmann::json& list, KeyFrames& keys);

private:
    nlohmann::json keys_ = nlohmann::json::array();
};
