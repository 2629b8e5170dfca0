#pragma once

#include <memory>
#include <mutex>
#include <nlohmann/json_fwd.hpp>
#include <string>

// The drawings of the icon set, by name. The set is read when the first icon is asked for.
class IconSet {
public:
    explicit IconSet(std::string path);
    ~IconSet();

    const std::string& path() const { return path_; }
    // The icon as a whole SVG file of the given size.
    std::string drawing(const std::string& name, double size);
    // Puts icons in the place of every <image href="icon:NAME" .../>. Its position and size are the icon's,
    // and its other attributes (transform, opacity, ...) apply to the whole icon.
    std::string insertInto(std::string svg);

private:
    std::string nested(const std::string& name, const std::string& attributes);

    std::string path_;
    std::once_flag read_;
    std::unique_ptr<nlohmann::json> icons_;
};
