#include "content/baker/Typeface.h"

#include <cmath>
#include <ft2build.h>
#include <stdexcept>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H

static void check(FT_Error error) {
    if (error) throw std::runtime_error("the typeface can't be used (error " + std::to_string(error) + ")");
}

Pixel readColour(const std::string& text) {
    std::size_t end = 0;
    unsigned long value = text.starts_with('#') ? std::stoul(text.substr(1), &end, 16) : 0;
    if (end != 6 || text.size() != 7)
        throw std::runtime_error("\"" + text + "\" is no colour like \"#ff8000\"");
    auto channel = [&](int shift) { return static_cast<std::uint8_t>(value >> shift); };
    return {channel(16), channel(8), channel(0), 255};
}

Typeface::Typeface(std::string file, double size) : file_(std::move(file)) {
    FT_Library library;
    check(FT_Init_FreeType(&library));
    library_ = {library, FT_Done_FreeType};
    FT_Face face;
    check(FT_New_Memory_Face(library, reinterpret_cast<const FT_Byte*>(file_.data()), FT_Long(file_.size()),
                             0, &face));
    face_ = {face, FT_Done_Face};
    check(FT_Set_Char_Size(face, 0, std::lround(size * 64), 72, 72));
}

std::vector<char32_t> Typeface::characters() const {
    std::vector<char32_t> characters;
    FT_UInt glyph;
    for (FT_ULong c = FT_Get_First_Char(face_.get(), &glyph); glyph;
         c = FT_Get_Next_Char(face_.get(), c, &glyph)) {
        if (c >= ' ') characters.push_back(char32_t(c));
    }
    return characters;
}

// Lays a colour over the image wherever the bitmap covers it.
static void paint(Image& image, int x, int y, const FT_Bitmap& bitmap, Pixel colour) {
    for (int row = 0; row < int(bitmap.rows); ++row) {
        for (int column = 0; column < int(bitmap.width); ++column) {
            int cover = bitmap.buffer[row * bitmap.pitch + column];
            Pixel& pixel = image.at(x + column, y + row);
            auto mix = [&](int below, int above) {
                return static_cast<std::uint8_t>((below * (255 - cover) + above * cover + 127) / 255);
            };
            pixel = {mix(pixel.red, colour.red), mix(pixel.green, colour.green), mix(pixel.blue, colour.blue),
                     mix(pixel.opacity, 255)};
        }
    }
}

namespace {

// A letter's shape as pixels.
class Shape {
public:
    explicit Shape(FT_GlyphSlot slot) { check(FT_Get_Glyph(slot, &glyph_)); }
    Shape(const Shape&) = delete;
    ~Shape() { FT_Done_Glyph(glyph_); }

    void grow(FT_Library library, double width) {
        FT_Stroker stroker;
        check(FT_Stroker_New(library, &stroker));
        FT_Stroker_Set(stroker, std::lround(width * 64), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND,
                       0);
        FT_Error error = FT_Glyph_StrokeBorder(&glyph_, stroker, false, true);
        FT_Stroker_Done(stroker);
        check(error);
    }
    void lower(double by) {
        FT_Vector shift{0, -std::lround(by * 64)};
        check(FT_Glyph_Transform(glyph_, nullptr, &shift));
    }
    void render() { check(FT_Glyph_To_Bitmap(&glyph_, FT_RENDER_MODE_NORMAL, nullptr, true)); }

    const FT_Bitmap& bitmap() const { return reinterpret_cast<FT_BitmapGlyph>(glyph_)->bitmap; }
    int left() const { return reinterpret_cast<FT_BitmapGlyph>(glyph_)->left; }
    int top() const { return reinterpret_cast<FT_BitmapGlyph>(glyph_)->top; }

private:
    FT_Glyph glyph_ = nullptr;
};

}

Glyph Typeface::draw(char32_t character, const Lettering& lettering) const {
    static constexpr Pixel white{255, 255, 255, 255};
    check(FT_Load_Char(face_.get(), character, FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP));
    FT_GlyphSlot slot = face_.get()->glyph;
    check(FT_Outline_Embolden(&slot->outline, std::lround(lettering.weight * 64)));
    Shape letter(slot), around(slot), lip(slot);
    letter.render();
    lip.lower(lettering.lip);
    for (Shape* shape : {&around, &lip}) {
        if (lettering.outline > 0) shape->grow(library_.get(), lettering.outline);
        shape->render();
    }

    const int height = around.top() - lip.top() + int(lip.bitmap().rows);
    const double advance = slot->linearHoriAdvance / 65536.0 + lettering.weight + lettering.outline / 2;
    Glyph glyph{character, Image(int(around.bitmap().width), height), around.left(), around.top(),
                int(std::lround(advance))};
    auto add = [&](const Shape& shape, Pixel colour) {
        paint(glyph.image, shape.left() - glyph.left, glyph.top - shape.top(), shape.bitmap(), colour);
    };
    if (lettering.outline > 0) {
        add(lip, lettering.outlineColour);
        add(around, lettering.outlineColour);
    }
    add(letter, white);
    return glyph;
}
