/*
 * Hands out the day and night pictures of an artwork: from memory, else from a file in the folder,
 * else by drawing them and writing that file. The file's name is a hash over the artwork's texts
 * and the program, so a changed input finds no file and is drawn anew. One lock guards the map and
 * another each entry, so different artworks render side by side. dropUnused reads the map without
 * its lock and goes by the names asked for so far, so it has to come after the last call of of().
 */
#include "content/baker/Renderings.h"

#include "content/baker/Hash.h"

#include <fstream>
#include <optional>

namespace fs = std::filesystem;

namespace {

// The pixels of day and night follow it.
struct FileHeader {
    Area day, night;
    Anchor anchor;
};

}

static std::streamsize bytesOf(const Image& image) {
    return std::streamsize(image.pixels().size() * sizeof(Pixel));
}

// Empty when the file is missing or ends before the pixels that its header announces; loadOrRender
// then draws the artwork again.
static std::optional<Rendering> load(const fs::path& path) {
    std::ifstream file(path, std::ios::binary);
    FileHeader header;
    if (!file.read(reinterpret_cast<char*>(&header), sizeof(header))) return {};
    Rendering rendering{Image(header.day.width, header.day.height),
                        Image(header.night.width, header.night.height), header.anchor};
    for (Image* image : {&rendering.day, &rendering.night}) {
        if (!file.read(reinterpret_cast<char*>(&image->at(0, 0)), bytesOf(*image))) return {};
    }
    return rendering;
}

// A file that couldn't be written in full is found too short, and made again.
static void save(const Rendering& rendering, const fs::path& path) {
    fs::create_directories(path.parent_path());
    std::ofstream file(path, std::ios::binary);
    const FileHeader header{rendering.day.area(), rendering.night.area(), rendering.anchor};
    file.write(reinterpret_cast<const char*>(&header), sizeof(header));
    for (const Image* image : {&rendering.day, &rendering.night}) {
        file.write(reinterpret_cast<const char*>(image->pixels().data()), bytesOf(*image));
    }
}

static Rendering loadOrRender(const Artwork& artwork, const fs::path& path) {
    if (std::optional<Rendering> kept = load(path)) return std::move(*kept);
    const Drawing drawing(artwork.day);
    const Image day = drawing.render(1);
    Rendering rendering{day, artwork.atNight(day, 1), drawing.anchor()};
    save(rendering, path);
    return rendering;
}

const Rendering& Renderings::of(const Artwork& artwork) {
    const std::string name =
        std::to_string(hashOf(artwork.day, hashOf(artwork.lights, hashOf(artwork.night, programHash()))));
    Entry& entry = entryOf(name);
    // Held during the slow work: a second thread with an equal artwork waits here and then finds
    // the finished rendering.
    const std::scoped_lock lock(entry.mutex);
    if (!entry.rendering) entry.rendering = loadOrRender(artwork, folder_ / name);
    return *entry.rendering;
}

Renderings::Entry& Renderings::entryOf(const std::string& name) {
    const std::scoped_lock lock(mutex_);
    // A map's entries stay where they are when others are added, so the reference outlives this
    // lock.
    return entries_[name];
}

void Renderings::dropUnused() const {
    // With an error code, a folder that doesn't exist yet counts as empty instead of throwing.
    std::error_code noFolder;
    for (const auto& file : fs::directory_iterator(folder_, noFolder)) {
        if (!entries_.contains(file.path().filename())) fs::remove(file);
    }
}
