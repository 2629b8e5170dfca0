/*
 * Gathers the SVG texts that belong to one picture and makes its night image from them. The two
 * companions are found by name alone, next to the day drawing.
 */
#include "content/baker/Artwork.h"

#include "content/baker/Drawing.h"
#include "content/baker/Sources.h"

#include <stdexcept>

constexpr Pixel moonlight{120, 135, 190, 255};
constexpr const char* lightsEnding = ".lights.svg";
constexpr const char* nightEnding = ".night.svg";

// Swaps the last extension: "barn.svg" becomes "barn.lights.svg".
static std::string beside(const std::string& path, const char* ending) {
    return std::filesystem::path(path).replace_extension(ending);
}

Artwork Artwork::read(Sources& sources, const std::string& path) {
    auto readIfThere = [&](const std::string& file) {
        return sources.exists(file) ? sources.readDrawing(file) : "";
    };
    return {sources.readDrawing(path), readIfThere(beside(path, lightsEnding)),
            readIfThere(beside(path, nightEnding))};
}

std::vector<std::string> Artwork::sourcesOf(const std::string& path) {
    // Lists the companions even if they don't exist, whereas read() leaves the text of a missing
    // one empty.
    return {path, beside(path, lightsEnding), beside(path, nightEnding)};
}

bool Artwork::isDayDrawing(const std::string& path) {
    // The companions end in ".svg" too, so they have to be ruled out by their longer endings.
    return path.ends_with(".svg") && !path.ends_with(lightsEnding) && !path.ends_with(nightEnding);
}

Image Artwork::atNight(const Image& byDay, double scale) const {
    Image image = night.empty() ? byDay.tinted(moonlight) : Drawing(night).render(scale);
    if (lights.empty()) return image;
    const Image lit = Drawing(lights).render(scale);
    // The lights are laid on pixel by pixel, over a night drawing as well as over a tinted day, so
    // both must come out equally large at this scale.
    if (lit.area() != image.area()) throw std::runtime_error("its lights have another size");
    image.layOver(lit);
    return image;
}
