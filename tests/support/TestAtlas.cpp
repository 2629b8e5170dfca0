/*
 * Writes textures and atlases as files that the engine can load, from pictures given as letters.
 * writeAtlas puts a property list and a texture of the same name side by side in the package
 * directory, using propertyList and writeTexture for the two.
 */
#include "tests/support/TestAtlas.h"

#include "NQ/FormatString.h"
#include "engine/file/Files.h"
#include "engine/graphics/PvrFormat.h"
#include "tests/support/TestFolders.h"

void writeTexture(const std::string& path, const engine::Image& image) {
    engine::pvr::Header header;
    header.flags = image.premultiplied ? engine::pvr::kPremultiplied : 0;
    header.width = static_cast<std::uint32_t>(image.width);
    header.height = static_cast<std::uint32_t>(image.height);
    // The file is the header's bytes as they lie in memory, then the pixels. Header fields not set
    // above keep their defaults.
    std::string file(reinterpret_cast<const char*>(&header), sizeof header);
    file.append(image.pixels.begin(), image.pixels.end());
    TestFolders::write(path, file);
}

std::string propertyList(const std::string& members) {
    return R"(<?xml version="1.0" encoding="UTF-8"?><plist version="1.0"><dict>)" + members +
           "</dict></plist>";
}

void writeAtlas(const std::string& group, const Letters& texture,
                const std::map<std::string, engine::Rect>& frames) {
    std::string descriptions;
    for (const auto& [name, rect] : frames) {
        const auto [width, height] = rect.size;
        // The size is written twice, as frame and as sourceSize, so no frame counts as trimmed. %g
        // drops needless zeros: {{0,0},{32,16}}.
        descriptions +=
            formatString("<key>%s</key><dict><key>frame</key><string>{{%g,%g},{%g,%g}}</string>"
                         "<key>sourceSize</key><string>{%g,%g}</string></dict>",
                         name.c_str(), rect.origin.x, rect.origin.y, width, height, width, height);
    }
    // "ui/farm" gives "farm"; without a slash, npos + 1 is 0 and the whole name stays.
    const std::string fileName = group.substr(group.rfind('/') + 1);
    TestFolders::write(engine::files::packageDirectory() + group + ".plist",
                       propertyList("<key>metadata</key><dict><key>format</key><integer>1</integer>"
                                    "<key>realTextureFileName</key><string>" +
                                    fileName + ".pvr</string></dict><key>frames</key><dict>" + descriptions +
                                    "</dict>"));
    writeTexture(engine::files::packageDirectory() + group + ".pvr", imageOf(texture));
}
