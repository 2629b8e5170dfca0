// The map puts the land together by the sizes of its pictures: these tests hold what the drawings count on.
#include "NQ/AMF/NQAmfCpp.h"
#include "engine/file/Dictionary.h"
#include "engine/geometry/Geometry.h"

#include <gtest/gtest.h>

#include <stdexcept>

using engine::Point;
using engine::Rect;
using engine::Size;

// What can be scrolled into view.
static const Rect field{150, -1425, 6240, 3165};

namespace {

struct Frame {
    Size size;
    // Where its visible part lies, from the middle of the whole.
    Point offset;
    Size visibleSize;

    // Takes the middle of the whole picture, not of its visible part. With offset {10, -5} and a
    // visible size of 40 x 20, the middle {100, 50} gives {90, 35, 40, 20}.
    Rect visibleAround(Point middle) const {
        return {middle.x + offset.x - visibleSize.width / 2, middle.y + offset.y - visibleSize.height / 2,
                visibleSize.width, visibleSize.height};
    }
};

class Atlas {
public:
    explicit Atlas(const std::string& group)
        : group_(group), list_(engine::Dictionary::createFromFile(PACKAGE "/" + group + ".plist")) {}

    // A list that is null and a name that isn't in it end in the same exception, which
    // LandForSaleHasAllItsPictures counts on. The Frame holds values of its own, so it may outlive
    // the Atlas, as it does in hills().
    Frame operator[](const std::string& name) const {
        const engine::Dictionary* const frame =
            list_ ? list_->dictionary("frames")->dictionary(name) : nullptr;
        if (!frame) throw std::runtime_error(group_ + " has no picture " + name);
        return {engine::sizeFromText(frame->text("spriteSourceSize")),
                engine::pointFromText(frame->text("spriteOffset")),
                engine::sizeFromText(frame->text("spriteSize"))};
    }

private:
    std::string group_;
    engine::Ref<engine::Dictionary> list_;
};

struct Hills {
    Rect left, right;
    // While this height is out of view, all that stands behind the right hill is hidden.
    float horizon = 0;
};

}

static NQ::NQAmfCpp table(const std::string& name) {
    NQ::NQAmfCpp value;
    // An ASSERT can't be used in a function that returns a value, so a failed load is noted and
    // the test goes on.
    EXPECT_TRUE(value.load(PACKAGE "/AMF_en_" + name + ".amf")) << name;
    return value;
}

static Hills hills(bool night) {
    const Frame left = Atlas(night ? "TrainHillLeft_night" : "TrainHillLeft")["TrainHillLeft.png"];
    const Frame right = Atlas(night ? "TrainHillRight_night" : "TrainHillRight")["TrainHillRight.png"];
    // Whole widths count here, not visible ones: 400 and 600 give 2260 + 200 + 300 = 2760, so
    // resizing either picture moves the right hill.
    const float besideLeft = 2260 + left.size.width / 2 + right.size.width / 2;
    const Point rightMiddle = night ? Point{besideLeft - 287, 1294} : Point{besideLeft - 322, 1295};
    // The left middles differ by {7, -3} between day and night, so the night picture's offset has
    // to make up for it by {-7, 3} to keep the hill in place.
    return {left.visibleAround(night ? Point{2234, 1263} : Point{2227, 1266}),
            right.visibleAround(rightMiddle), rightMiddle.y - right.size.height / 2};
}

TEST(Landscape, EveryTileCanBeSeenByDayAndByNight) {
    const NQ::NQAmfCpp tiles = table("tiles");
    const NQ::NQAmfCpp layout = table("settings").at("tilesMap");
    // With an empty layout the loops below would pass without looking at a single tile.
    ASSERT_GT(layout.size(), 0);
    for (const char* const group : {"MapTiles", "MapTilesNight"}) {
        const Atlas atlas(group);
        for (int i = 0; i < layout.size(); ++i) {
            const std::string name = tiles.at(layout[i].at("artikulId").toStr()).at("fileName").toStr();
            const Frame frame = atlas[name];
            const int x = layout[i].at("x").intValue(), y = layout[i].at("y").intValue();
            // The cell gives the tile's smallest x and greatest y. An untrimmed 128 x 64 tile at
            // 3, 10 reaches up to 640 - 2071 = -1431, just short of the field's -1425, and would
            // fail; at 3, 11 it would pass.
            const Point middle{64 * x + frame.size.width / 2, 64 * y - 2071 - frame.size.height / 2};
            EXPECT_TRUE(frame.visibleAround(middle).intersects(field)) << name << " at " << x << ", " << y;
        }
    }
}

TEST(Landscape, TheHillsStayInPlaceAtNight) {
    const Hills day = hills(false), night = hills(true);
    EXPECT_EQ(night.left, day.left);
    EXPECT_EQ(night.right, day.right);
}

TEST(Landscape, TheLeftHillIsNotHiddenWhileInView) {
    // If the horizon were 1195 and the hill began at 1190, a view ending at 1193 would miss a
    // strip of the hill.
    for (const bool night : {false, true}) EXPECT_GE(hills(night).left.minY(), hills(night).horizon);
}

TEST(Landscape, TheHorizonSpansTheField) {
    const Atlas background("Background");
    const float left = background["MainBgLeft.png"].size.width;
    // Neighbours overlap by one unit, so each further tile adds one less than its width.
    const float step = background["MainBgTile.png"].size.width - 1;
    EXPECT_LE(3503 - left / 2 - 6 * step, field.minX());
    EXPECT_GE(3503 + left / 2 + background["MainBgRight.png"].size.width - 1 + 4 * step, field.maxX());
}

TEST(Landscape, LandForSaleHasAllItsPictures) {
    for (const std::string time : {"", "_night"}) {
        // Only the first pair has to name its type; the second list is converted to it.
        for (const auto& [group, count] : {std::pair{"expansion_1x1", 2}, {"border_1x1", 20}}) {
            const Atlas atlas("GraphicDump/" + (group + time) + "/lib");
            for (int i = 1; i <= count; ++i) EXPECT_NO_THROW(atlas["img_" + std::to_string(i) + ".png"]);
        }
    }
}
