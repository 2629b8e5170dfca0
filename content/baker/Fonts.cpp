#include "content/baker/Packing.h"
#include "content/baker/Task.h"
#include "content/baker/Typeface.h"

#include <cmath>
#include <map>
#include <sstream>

namespace {

struct FontSettings {
    std::vector<std::string> typefaces;      // files, each for the characters that the ones before it lack
    double size = 20;                        // of the medium class, as of all drawings
    std::string colour = "#ffffff";          // of texts that name none
    double weight = 0, outline = 0, lip = 0; // see Lettering
    std::string outlineColour = "#000000";
};

NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(FontSettings, typefaces, size, colour, weight, outline, lip,
                                                outlineColour)

}

static std::map<char32_t, Glyph> drawGlyphs(const Sources& sources, const FontSettings& settings,
                                            double scale) {
    const Lettering lettering{settings.weight * scale, settings.outline * scale, settings.lip * scale,
                              readColour(settings.outlineColour)};
    std::map<char32_t, Glyph> glyphs;
    for (auto& file : settings.typefaces) {
        Typeface typeface(sources.read(file), settings.size * scale);
        for (char32_t character : typeface.characters()) {
            if (glyphs.contains(character)) continue;
            glyphs[character] = typeface.draw(character, lettering);
        }
    }
    return glyphs;
}

// The area of a letter with a border that keeps its edges smooth when a label is scaled. The game puts the
// area's middle on the middle of the letter's advance: both must be odd or both even to meet whole pixels.
static Area areaOf(const Glyph& glyph) {
    int width = glyph.image.width() + 2;
    return {0, 0, width + (width + glyph.advance) % 2, glyph.image.height() + 2};
}

static void addFont(std::vector<PackagedFile>& files, const std::string& name, const FontSettings& settings,
                    const std::map<char32_t, Glyph>& glyphs, double scale) {
    std::vector<Area> areas;
    for (auto& [character, glyph] : glyphs) areas.push_back(areaOf(glyph));
    Sheet sheet = pack(areas, 1);
    Image texture(sheet.width, sheet.height);

    // Capital letters and digits stand in the middle of the line, and the outlines of others stay in it.
    int lineHeight =
        int(std::lround(settings.size * scale * 1.2) + 2 * std::lround(settings.outline * scale));
    const Glyph& capital = glyphs.at('H');
    int baseLine = (lineHeight + 2 * capital.top - capital.image.height() + 1) / 2;
    Pixel ink = readColour(settings.colour);
    std::ostringstream text;
    text << "info face=\"" << name << "\" size=" << std::lround(settings.size * scale)
         << " unicode=1 smooth=1 padding=0,0,0,0 spacing=1,1 outline=" << std::ceil(settings.outline * scale)
         << " ink=" << int(ink.red) << "," << int(ink.green) << "," << int(ink.blue) << "\n"
         << "common lineHeight=" << lineHeight << " base=" << baseLine << " scaleW=" << sheet.width
         << " scaleH=" << sheet.height << " pages=1 packed=0\n"
         << "page id=0 file=\"" << name << ".png\"\n"
         << "chars count=" << glyphs.size() << "\n";
    auto place = sheet.places.begin();
    for (auto& [character, glyph] : glyphs) {
        texture.place(glyph.image, place->x + 1, place->y + 1);
        text << "char id=" << std::uint32_t(character) << " x=" << place->x << " y=" << place->y
             << " width=" << place->width << " height=" << place->height
             << " xoffset=" << glyph.left - 1 + (place->width - glyph.advance) / 2
             << " yoffset=" << baseLine - glyph.top - 1 << " xadvance=" << glyph.advance
             << " page=0 chnl=15\n";
        ++place;
    }
    text << "kernings count=0\n";
    files.push_back({name + ".fnt", text.str()});
    files.push_back({name + ".png", encodePng(texture)});
}

// content/fonts: settings become a bitmap font, a list of letters with their picture.
std::vector<Task> fontTasks(Sources& sources) {
    std::vector<Task> tasks;
    for (const std::string& path : sources.filesBelow("fonts")) {
        if (!path.ends_with(".json")) continue;
        std::vector<std::string> needed = sources.readSettings<FontSettings>(path).typefaces;
        needed.push_back(path);
        tasks.push_back({path, needed, [&sources, path] {
                             auto settings = sources.readSettings<FontSettings>(path);
                             std::vector<PackagedFile> files;
                             for (auto& [suffix, scale] : sizeClasses) {
                                 addFont(files, nameBelowFirstFolder(path) + suffix, settings,
                                         drawGlyphs(sources, settings, scale), scale);
                             }
                             return files;
                         }});
    }
    return tasks;
}
