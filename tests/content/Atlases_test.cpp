/*
 * Bakes small drawings into texture atlases in a Workshop and checks the result as the game would
 * load it: frame lists through the engine's Dictionary, pixels in the decoded texture. readFrame()
 * turns the list formats into one Frame, and pixelOf() uses it to find a pixel by its place in the
 * drawing, whether or not the border was cut off. Each test bakes a workshop of its own, so no
 * settings pass from one to the next.
 */
#include "tests/content/Workshop.h"

#include "engine/file/Dictionary.h"
#include "engine/geometry/Geometry.h"

#include <gtest/gtest.h>

using engine::Dictionary;
using engine::Image;

namespace {

// place is the area in the texture, whole the size before trimming, and offset the way from the
// middle of the whole picture to the middle of the trimmed one, with y pointing up.
struct Frame {
    engine::Rect place;
    engine::Point offset;
    engine::Size whole;
};

}

static Frame readFrame(const Dictionary& frame, int format) {
    // Format 0 has a number for each side, format 3 has texts under names of its own, and formats
    // 1 and 2 share the names of the default branch.
    switch (format) {
    case 0:
        return {
            engine::Rect(frame.number("x"), frame.number("y"), frame.number("width"), frame.number("height")),
            {frame.number("offsetX"), frame.number("offsetY")},
            {frame.number("originalWidth"), frame.number("originalHeight")}};
    case 3:
        return {engine::rectFromText(frame.text("textureRect")),
                engine::pointFromText(frame.text("spriteOffset")),
                engine::sizeFromText(frame.text("spriteSourceSize"))};
    default:
        return {engine::rectFromText(frame.text("frame")), engine::pointFromText(frame.text("offset")),
                engine::sizeFromText(frame.text("sourceSize"))};
    }
}

// The pixel of the whole picture, as it was before its border was cut off.
static std::uint32_t pixelOf(const Image& texture, const Frame& frame, int x, int y) {
    // The marks fill x from 4 to 18 and y from 6 to 18, which is 14 x 12 of 40 x 30. An offset of
    // (-9, 3) then gives left = 13 - 9 = 4 and top = 9 - 3 = 6. The y is subtracted because
    // offsets count upwards and pixels downwards.
    const float left = (frame.whole.width - frame.place.size.width) / 2 + frame.offset.x;
    const float top = (frame.whole.height - frame.place.size.height) / 2 - frame.offset.y;
    const int inX = x - int(left), inY = y - int(top);
    // Outside the kept area lies the border that was cut off, which was transparent.
    if (inX < 0 || inY < 0 || inX >= frame.place.size.width || inY >= frame.place.size.height) return clear;
    return pixel(texture, int(frame.place.origin.x) + inX, int(frame.place.origin.y) + inY);
}

// A red and a blue mark off the middle: a wrong offset or a mirrored picture shows.
static const std::string marks = svg(40, 30,
                                     "<rect x='4' y='6' width='8' height='10' fill='#f00'/>"
                                     "<rect x='12' y='14' width='6' height='4' fill='#00f'/>");

TEST(Atlases, FramesGiveBackTheWholePictures) {
    for (int format = 0; format <= 3; ++format) {
        const Workshop workshop;
        workshop.write("atlases/Farm/Barn/marks.svg", marks);
        workshop.write("atlases/Farm/Barn/whole.svg", marks);
        workshop.write("atlases/Farm/Barn/atlas.json",
                       R"({"untrimmed": ["whole"], "aliases": {"other": "whole"}, "texture": "pvr.ccz",
                           "icons": {"icon": {"icon": "square", "size": 20}}, "format": )" +
                           std::to_string(format) + "}");
        ASSERT_EQ(workshop.bake().status, 0);
        for (const std::string suffix : {"-med", ""}) {
            // The plain name has half the drawn size here, and "-med" the full one: a width of 40
            // becomes 20 in Barn.plist and stays 40 in Barn-med.plist.
            const int scale = suffix.empty() ? 2 : 1;
            Dictionary* const list =
                Dictionary::createFromFile(workshop.packaged("Farm/Barn" + suffix + ".plist"));
            ASSERT_TRUE(list);
            EXPECT_EQ(list->dictionary("metadata")->integer("format"), format);
            EXPECT_EQ(list->dictionary("metadata")->text("realTextureFileName"), "Barn.pvr.ccz");
            const Image texture = workshop.picture("Farm/Barn" + suffix + ".pvr.ccz");
            EXPECT_TRUE(std::has_single_bit(unsigned(texture.width)) &&
                        std::has_single_bit(unsigned(texture.height)));

            Dictionary* const frames = list->dictionary("frames");
            // These are marks, whole and the icon. The alias "other" gets no frame of its own;
            // format 3 lists it in the frame of whole.
            EXPECT_EQ(frames->count(), 3);
            for (const char* const name : {"marks.png", "whole.png"}) {
                const Frame frame = readFrame(*frames->dictionary(name), format);
                EXPECT_EQ(frame.whole.width, 40 / scale);
                // The untrimmed picture keeps its 40 pixels, the other is cut to the 14 that its
                // marks cover.
                EXPECT_EQ(frame.place.size.width, (name[0] == 'w' ? 40 : 14) / scale);
                EXPECT_EQ(pixelOf(texture, frame, 4 / scale, 6 / scale), red) << format << suffix << name;
                // One pixel to the left and one above have to be empty, so a shift by a single
                // pixel is noticed. The blue pixel at the far corner of the marks shows a mirrored
                // or wrongly scaled picture.
                EXPECT_EQ(pixelOf(texture, frame, 4 / scale - 1, 6 / scale), clear);
                EXPECT_EQ(pixelOf(texture, frame, 4 / scale, 6 / scale - 1), clear);
                EXPECT_EQ(pixelOf(texture, frame, 18 / scale - 1, 18 / scale - 1), blue);
            }
            EXPECT_EQ(readFrame(*frames->dictionary("icon.png"), format).whole.height, 20 / scale);
            if (format == 3) {
                engine::Array<>* const aliases = frames->dictionary("whole.png")->array("aliases");
                ASSERT_EQ(aliases->count(), 1);
            }
        }
    }
}

TEST(Atlases, PicturesKeepTheirDistance) {
    const Workshop workshop;
    for (int i = 0; i < 60; ++i) {
        // Gives widths from 3 to 31 and heights from 2 to 38 in a mixed but fixed order: picture 5
        // is 3 + 35 % 29 = 9 wide and 2 + 55 % 37 = 20 high.
        const int width = 3 + i * 7 % 29, height = 2 + i * 11 % 37;
        workshop.write("atlases/Many/p" + std::to_string(i) + ".svg",
                       svg(width, height, "<rect width='100%' height='100%' fill='#00f'/>"));
    }
    ASSERT_EQ(workshop.bake().status, 0);
    Dictionary* const frames =
        Dictionary::createFromFile(workshop.packaged("Many-med.plist"))->dictionary("frames");
    const Image texture = workshop.picture("Many-med.pvr");
    std::vector<engine::Rect> places;
    float area = 0;
    for (const auto& [name, frame] : *frames) {
        // Without an atlas.json the list comes in format 3.
        const engine::Rect place = readFrame(*frames->dictionary(name), 3).place;
        EXPECT_LE(place.origin.x + place.size.width, texture.width);
        EXPECT_LE(place.origin.y + place.size.height, texture.height);
        area += place.size.width * place.size.height;
        for (const engine::Rect& other : places) {
            // Two free pixels between the areas on one axis are enough: beside a picture that ends
            // at x = 10 the next may start at 12. As each area is compared with those before it,
            // no pair is left out.
            const bool apart = place.origin.x >= other.origin.x + other.size.width + 2 ||
                               other.origin.x >= place.origin.x + place.size.width + 2 ||
                               place.origin.y >= other.origin.y + other.size.height + 2 ||
                               other.origin.y >= place.origin.y + place.size.height + 2;
            EXPECT_TRUE(apart) << name;
        }
        places.push_back(place);
    }
    // No more than the next power of two with some room for the gaps.
    EXPECT_LT(texture.width * texture.height, 3 * area);
}

TEST(Atlases, ColoursAndOpacityCanHaveTexturesOfTheirOwn) {
    const Workshop workshop;
    workshop.write("atlases/Map/Tiles/a.svg",
                   svg(16, 16, "<rect x='4' y='4' width='8' height='8' fill='#f00' opacity='0.5'/>"));
    workshop.write("atlases/Map/Tiles/atlas.json",
                   R"({"separateAlpha": true, "untrimmed": ["a"], "oneSize": true})");
    ASSERT_EQ(workshop.bake().status, 0);
    Dictionary* const metadata =
        Dictionary::createFromFile(workshop.packaged("Map/Tiles.plist"))->dictionary("metadata");
    EXPECT_EQ(metadata->text("custom_batch_format"), "separate_alpha");
    ASSERT_EQ(metadata->text("alpha_atlas_name"), "Map/Tiles_alpha.pvr");

    const Image colours = workshop.picture("Map/Tiles.pvr"),
                opacity = workshop.picture("Map/Tiles_alpha.pvr");
    // The colours keep their full strength, although the square is half transparent; the opacity
    // stands in the other texture alone.
    EXPECT_FALSE(colours.premultiplied);
    // Places in the texture equal places in the drawing here, as the atlas holds one untrimmed
    // picture.
    EXPECT_EQ(pixel(colours, 4, 4), red);
    // Smoothing mixes in the neighbours: they have the colour too.
    EXPECT_EQ(pixel(colours, 3, 4), red);
    // Half of 0xff, rounded up.
    EXPECT_EQ(pixel(opacity, 4, 4) & 0xff, 0x80u);
    EXPECT_EQ(pixel(opacity, 3, 4), clear);
    // With "oneSize" there is no second list for the other size.
    EXPECT_FALSE(workshop.has("Map/Tiles-med.plist"));
}

TEST(Atlases, ANightTwinHasTheSameFramesDarkenedOrDrawnApart) {
    const Workshop workshop;
    workshop.write("atlases/Hill/marks.svg", marks);
    workshop.write("atlases/Hill/sky.svg", marks);
    workshop.write("atlases/Hill/sky.night.svg", svg(40, 30, "<rect width='40' height='30' fill='#0f0'/>"));
    workshop.write("atlases/Hill/atlas.json", R"({"oneSize": true, "night": "Dark", "nightShift": [-7, 3]})");
    ASSERT_EQ(workshop.bake().status, 0);
    Dictionary* const frames =
        Dictionary::createFromFile(workshop.packaged("Dark.plist"))->dictionary("frames");
    // The night drawing of the sky takes the place of the sky's frame and adds none.
    ASSERT_EQ(frames->count(), 2);
    const Image texture = workshop.picture("Dark.pvr");
    const Frame frame = readFrame(*frames->dictionary("marks.png"), 3);
    EXPECT_EQ(frame.whole, engine::Size(40, 30));
    // The shift moves the red corner from (4, 6) to (-3, 9), outside the whole picture, which the
    // frame's offset has to express. Its red is darkened from 0xff to 0x78, while the opacity in
    // the last byte stays full.
    EXPECT_EQ(pixelOf(texture, frame, 4 - 7, 6 + 3), 0x780000ffu);
    EXPECT_EQ(pixelOf(texture, frame, 4 - 7, 6 + 2), clear);
    EXPECT_EQ(pixelOf(texture, readFrame(*frames->dictionary("sky.png"), 3), 10, 10), green);
}

TEST(Atlases, OnesThatAreTooLargeAreRefused) {
    const Workshop workshop;
    // One pixel wider than a texture may be.
    workshop.write("atlases/Large/a.svg", svg(2049, 1, "<rect width='2049' height='1'/>"));
    EXPECT_NE(workshop.bake().output.find("don't fit on one texture of 2048 x 2048"), std::string::npos);
}
