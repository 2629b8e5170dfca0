#pragma once

#include "content/baker/Image.h"

#include <string>
#include <vector>

class Sources;

// The SVG texts of one picture: its drawing, and what lies beside that for the night.
struct Artwork {
    std::string day;
    std::string lights; // laid over the darkened day; may be empty
    std::string night;  // in place of the darkened day; may be empty

    static Artwork read(Sources& sources, const std::string& path);
    // The files that may be read for that drawing.
    static std::vector<std::string> sourcesOf(const std::string& path);
    // An SVG file that is a picture of its own.
    static bool isDayDrawing(const std::string& path);

    Image atNight(const Image& byDay, double scale) const;
};
