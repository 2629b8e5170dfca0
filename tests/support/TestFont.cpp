/*
 * Writes a text font description and its two-pixel texture into the engine's current package
 * directory, which TestFolders must have set up before.
 */
#include "tests/support/TestFont.h"

#include "NQ/FormatString.h"
#include "NQ/NQFile/NQFile.h"
#include "engine/file/Files.h"
#include "tests/support/TestAtlas.h"
#include "tests/support/TestFolders.h"

void writeFont(const std::string& fileName) {
    const std::string& package = engine::files::packageDirectory();
    std::string text = "info padding=0,0,0,0\ncommon lineHeight=1\npage id=0 file=\"pixels.pvr\"\n";
    // The comparison gives x=1 for the blank, the "." pixel, and x=0 for the others, the "W". The
    // loop stops before "~", code 126, which gets its own line without area.
    for (char c = ' '; c < '~'; ++c)
        text += formatString("char id=%d x=%d y=0 width=1 height=1 xadvance=1\n", c, c == ' ');
    text += "char id=126 x=0 y=0 width=0 height=0 xadvance=1\n";
    TestFolders::write(package + NQFile::fileNameForDevice(fileName), text);
    writeTexture(package + "pixels.pvr", imageOf({"W."}));
}
