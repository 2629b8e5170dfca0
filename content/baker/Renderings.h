#pragma once

#include "content/baker/Artwork.h"
#include "content/baker/Drawing.h"

#include <filesystem>
#include <map>
#include <mutex>
#include <optional>

// A picture at full size.
struct Rendering {
    Image day;
    Image night;
    Anchor anchor;
};

// Renders each artwork once, and keeps the result in a folder for the baker's next run.
class Renderings {
public:
    explicit Renderings(std::filesystem::path folder) : folder_(std::move(folder)) {}

    // Equal artworks give the same object. Any thread may ask.
    const Rendering& of(const Artwork& artwork);
    // Removes from the folder what nobody has asked for.
    void dropUnused() const;

private:
    struct Entry {
        std::mutex mutex;
        std::optional<Rendering> rendering;
    };

    Entry& entryOf(const std::string& name);

    const std::filesystem::path folder_;
    std::mutex mutex_;
    std::map<std::string, Entry> entries_; // by the name of their file
};
