#pragma once

#include "content/baker/Image.h"

#include <memory>
#include <string>
#include <vector>

// A colour written as "#rrggbb".
Pixel readColour(const std::string& text);

struct FT_LibraryRec_; // of FreeType
struct FT_FaceRec_;

struct Glyph {
    char32_t character = 0;
    Image image;
    int left = 0;    // from the pen to the image
    int top = 0;     // from the base line up to the image's upper edge
    int advance = 0; // from this pen position to the next
};

// What is added to the bare letters.
struct Lettering {
    double weight = 0; // strokes are that much wider
    double outline = 0;
    double lip = 0; // below the letters the outline is that much thicker
    Pixel outlineColour;
};

// Draws the characters of a font file at one size. All sizes are in pixels.
class Typeface {
public:
    Typeface(std::string file, double size);
    Typeface(const Typeface&) = delete; // the face reads from the file's bytes

    std::vector<char32_t> characters() const;
    // In white, with some more room to the next letter for its outline.
    Glyph draw(char32_t character, const Lettering& lettering) const;

private:
    std::string file_;
    std::shared_ptr<FT_LibraryRec_> library_;
    std::shared_ptr<FT_FaceRec_> face_;
};
