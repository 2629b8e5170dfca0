#include "content/baker/Drawing.h"
#include "content/baker/Task.h"

#include <bit>
#include <stdexcept>

using Lines = std::vector<double>;

// One dimension of a part: where it lies in the drawing, and how the game lays it out.
struct Span {
    int start;
    int length;
    bool repeated;
};

// The border before the first line, the part between the lines, the border after the second.
static std::vector<Span> cutSpans(const Lines& lines, double length, double scale) {
    if (lines.empty()) return {{0, static_cast<int>(length * scale), false}};
    Lines edges = {0, lines.at(0), lines.at(1), length};
    std::vector<Span> spans;
    for (int i = 0; i < 3; ++i) {
        double start = edges[i] * scale, end = edges[i + 1] * scale;
        if (start != int(start) || end != int(end) || start >= end) {
            throw std::runtime_error("the size and the lines must be even numbers, in order");
        }
        spans.push_back({int(start), int(end - start), i == 1});
    }
    if (!std::has_single_bit(unsigned(spans[1].length))) {
        throw std::runtime_error("the part between the lines is " + std::to_string(lines[1] - lines[0]) +
                                 " long, but it is repeated and needs a power of two");
    }
    return spans;
}

// GL repeats a texture only when both its sides are powers of two, so a part that is repeated along one
// side gets transparent room along the other: on both sides of a strip, which is centred, else after it.
// The left and the upper border meet the centre there: their last pixels go on below it, or a scaled
// window would show a gap.
static Image cutPart(const Image& drawing, const Span& x, const Span& y, bool strip) {
    Area area{x.start, y.start, x.length, y.length};
    Image part = drawing.cut(area);
    if (!x.repeated && !y.repeated) return part;
    Image texture(std::bit_ceil(unsigned(x.length)), std::bit_ceil(unsigned(y.length)));
    if (strip) {
        texture.place(part, 0, (texture.height() - y.length) / 2);
        return texture;
    }
    if (!x.repeated && x.start == 0) texture.place(part, 1, 0);
    if (!y.repeated && y.start == 0) texture.place(part, 0, 1);
    texture.place(part, 0, 0);
    return texture;
}

// content/skins: a drawing cut at two upright lines ("x") into a strip of three parts, or at two level
// lines ("y") besides into nine, numbered column by column from the top left.
std::vector<Task> skinTasks(Sources& sources) {
    std::vector<Task> tasks;
    for (const std::string& path : sources.filesBelow("skins")) {
        if (!path.ends_with(".svg")) continue;
        std::string settings = path.substr(0, path.size() - 4) + ".json";
        std::vector<std::string> needed = sources.sharedByDrawings();
        needed.insert(needed.end(), {path, settings});
        tasks.push_back({path, needed, [&sources, path, settings] {
                             auto lines = sources.readJson(settings);
                             bool strip = !lines.contains("y");
                             Drawing drawing(sources.readDrawing(path));
                             std::vector<PackagedFile> files;
                             for (auto& [suffix, scale] : sizeClasses) {
                                 Image image = drawing.render(scale);
                                 int number = 0;
                                 for (auto& x : cutSpans(lines.at("x"), drawing.width(), scale)) {
                                     for (auto& y : cutSpans(strip ? Lines{} : lines["y"].get<Lines>(),
                                                             drawing.height(), scale)) {
                                         files.push_back({nameBelowFirstFolder(path) +
                                                              std::to_string(number++) + suffix + ".png",
                                                          encodePng(cutPart(image, x, y, strip))});
                                     }
                                 }
                             }
                             return files;
                         }});
    }
    return tasks;
}
