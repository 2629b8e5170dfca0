/*
 * Draws skins put together from small pictures and compares the screen with rows of letters. A
 * test writes its pictures as textures first, then creates the sprite that looks them up by name,
 * and draws it last. The rows of letters run from top to bottom while y grows upwards, so y = 0
 * belongs to the last row.
 */
#include "EngineExtensions/Skins/FarmHeaderBase.h"
#include "EngineExtensions/Skins/GroupSprite1x.h"
#include "EngineExtensions/Skins/GroupSprite3x.h"
#include "EngineExtensions/Skins/GroupSpriteBalloon.h"
#include "tests/support/GlScreen.h"
#include "tests/support/TestAtlas.h"
#include "tests/support/TestFolders.h"

#include <gmock/gmock.h>

using namespace engine;

namespace {

struct SkinsTest : testing::Test {
    // The tests keep no reference to their sprites, so emptying the pool frees them here, while
    // the screen and the folders, destroyed after this body, still exist.
    ~SkinsTest() override { drainAutoreleasePool(); }

    void write(const std::string& name, const Letters& rows) {
        writeTexture(folders.package + name + ".png", imageOf(rows));
    }
    // "skin0.png" and so on.
    void write(const std::vector<Letters>& pictures) {
        for (std::size_t i = 0; i < pictures.size(); ++i) write("skin" + std::to_string(i), pictures[i]);
    }
    Letters picture(Node* node) {
        screen.draw(node);
        return lettersOf(screen.picture());
    }

    TestFolders folders;
    GlScreen screen{8, 6};
};

}

TEST_F(SkinsTest, AFrameRepeatsItsEdgesBetweenItsCorners) {
    // The pictures go column by column from the top: 0 to 2 are the left side, 3 to 5 the top
    // edge, middle and bottom edge, 6 to 8 the right side. A width of 5 leaves three columns
    // between the corners, so "YW" becomes "YWY".
    write({{"R"}, {"G", "Y"}, {"B"}, {"YW"}, {"WB", "BW"}, {"BR"}, {"G"}, {"B"}, {"Y"}});
    GroupSprite9x* const frame = GroupSprite9x::createWithGroupName("skin", {5, 4});
    frame->setPosition({4, 3});
    EXPECT_EQ(picture(frame), (Letters{"........", // An odd width lies on whole points.
                                       "..RYWYG.", //
                                       "..GWBWB.", //
                                       "..YBWBB.", //
                                       "..BBRBY.", //
                                       "........"}));

    frame->setAnchorPoint({0, 0});
    frame->setPosition({1, 0});
    // Two corners of one point each make 2 the least width, which leaves no room for the middle
    // column of pictures.
    frame->setContentSize({1, 4});
    EXPECT_EQ(frame->getContentSize(), (Size{2, 4})) << "the corners need it";
    EXPECT_EQ(picture(frame),
              (Letters{"........", "........", ".RG.....", ".GB.....", ".YB.....", ".BY....."}));
}

TEST_F(SkinsTest, AStripIsNeverLongerThanItWasMade) {
    write({{"R"}, {"YW"}, {"B"}});
    GroupSprite3x* const strip = GroupSprite3x::create("skin", 6);
    strip->setAnchorPoint({0, 0});
    // It stands on the edge of its size, as callers expect.
    strip->setPosition({1, 0.5f});
    // Each end takes one point and the middle fills the rest: 5 leaves three for "YWY", 10 is cut
    // to 6, and 0 leaves the two ends side by side.
    const std::pair<float, std::string> cases[] = {{10, ".RYWYWB."}, {5, ".RYWYB.."}, {0, ".RB....."}};
    for (const auto& [length, row] : cases) {
        strip->setLenght(length);
        EXPECT_EQ(picture(strip).back(), row) << length;
        EXPECT_EQ(strip->getContentSize(), (Size{6, 1}));
    }
}

TEST_F(SkinsTest, OnePictureCoversAnArea) {
    write("tile", {"RG", "BY"});
    GroupSprite1x* const tiles = GroupSprite1x::createWithGroupName("tile.png", {4, 2});
    tiles->setPosition({4, 3});
    EXPECT_EQ(picture(tiles),
              (Letters{"........", "........", "..RGRG..", "..BYBY..", "........", "........"}));
}

TEST_F(SkinsTest, HasOneOpacityAndColour) {
    write(std::vector<Letters>(9, {"W"}));
    GroupSprite9x* const frame = GroupSprite9x::createWithGroupName("skin", {8, 6});
    frame->setPosition({4, 3});
    frame->setOpacity(128);
    frame->setColor({255, 0, 0});
    screen.draw(frame);
    // Red at 128 of 255 over black gives 128; opacity applied to the frame and again to its parts
    // would give about 64.
    EXPECT_EQ(screen.pixel(4, 3), (ColorAlpha{128, 0, 0, 255})) << "neither once less nor twice";

    // What was changed below it since then stays, until there is a new value.
    auto* const corner = dynamic_cast<Sprite*>(frame->getChildren().at(0));
    corner->setOpacity(255);
    // The frame has this value already, so nothing is passed on to the corner.
    frame->setOpacity(128);
    EXPECT_EQ(corner->getOpacity(), 255);
}

TEST_F(SkinsTest, ABalloonHasItsTailOverTheBorder) {
    for (int i = 0; i < 9; ++i) write("bubble" + std::to_string(i), {"W"});
    // The tail is 9 high and its foot, G, lies one row below the border, so a screen of 6 rows
    // cuts off the upper three.
    write("bubble_tail1", {"R", "R", "R", "R", "R", "R", "R", "R", "G"});
    GroupSpriteBalloon* const balloon = GroupSpriteBalloon::create({4, 2}, BubbleTailDown);
    balloon->setPosition({4, 2});
    EXPECT_EQ(picture(balloon),
              (Letters{"..R.....", "..R.....", "..R.....", "..RWWW..", "..RWWW..", "..G....."}));
}

TEST_F(SkinsTest, APlankEndsInAPointAtEveryLength) {
    writeAtlas("Interface", {"RGGGGGGGGG..WWWB."},
               {{"header_base.png", {0, 0, 10, 1}}, {"header_ending.png", {10, 0, 7, 1}}});
    GlScreen wide(20, 1);
    const auto parent = makeRef<Node>();
    // The ending is 7 wide with two clear columns in front and one behind. At length 12 around x =
    // 10 it covers columns 9 to 15, and the base shows through 9 and 10.
    const auto plank = FarmHeaderBase::createAtBatch(Batch::create(parent.get(), "Interface"), 12);
    const auto row = [&] {
        wide.draw(parent.get());
        return lettersOf(wide.picture()).front();
    };
    plank->setPosition({10, 0.5f});
    EXPECT_EQ(row(), "....RGGGGGGWWWB.....");
    plank->setAnchorPoint({0, 0.5f});
    plank->setPosition({1, 0.5f});
    EXPECT_EQ(row(), ".RGGGGGGWWWB........");
    plank->setLength(14);
    plank->setAnchorPoint({0, 0.5f});
    EXPECT_EQ(row(), ".RGGGGGGGGWWWB......") << "longer than the picture of its base";
    plank->setLength(-5);
    EXPECT_EQ(plank->getLength(), 0);
}

TEST_F(SkinsTest, WithoutPicturesNothingBreaks) {
    // No picture was written, yet each create must return an object, because its result is used at
    // once.
    EXPECT_EQ(GroupSprite9x::createWithGroupName("none", {40, 30})->getContentSize(), (Size{40, 30}));
    GroupSprite3x::create("none", 40)->setLenght(20);
    GroupSprite1x::createWithGroupName("none.png", {40, 30})->setMSize({10, 10});
    EXPECT_EQ(GroupSpriteBalloon::create({40, 30}, static_cast<BubbleTailDirection>(2))->getTail(), nullptr);
}
