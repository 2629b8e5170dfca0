/*
 * Bakes small drawings and compares single pixels of the packaged pictures with what was drawn at
 * that spot. A name ending in "-med" holds one pixel per unit of the drawing and the plain name
 * half as many, unless the settings ask for one size, so most checks read the "-med" picture,
 * where coordinates match the drawing. Pixels are numbers with red in the highest byte and alpha
 * in the lowest. Some tests bake a faulty source next to a good one and expect the good one to
 * come out all the same.
 */
#include "tests/content/Workshop.h"

#include <gtest/gtest.h>

TEST(Pictures, ComeInTwoSizesUnlessTheyLieOnTheMap) {
    const Workshop workshop;
    const std::string dot = svg(1, 1, "<rect width='1' height='1' fill='#f00'/>");
    workshop.write("pictures/dot.svg", dot);
    workshop.write("pictures/ground.svg", svg(64, 32, ""));
    workshop.write("pictures/ground.json", R"({"oneSize": true})");
    workshop.bake();
    // Half a unit is still a whole opaque pixel.
    EXPECT_EQ(pixel(workshop.picture("dot.png"), 0, 0), red);
    // With one size the plain name holds the full 64 pixels instead of 32.
    EXPECT_EQ(workshop.picture("ground.png").width, 64);
    EXPECT_FALSE(workshop.has("ground-med.png"));
}

TEST(Pictures, IconsTakeTheirPlaceWithAllAttributes) {
    const Workshop workshop;
    // The two icons are written differently on purpose: quotes, the name and place of the link
    // attribute, and the closing of the tag all vary.
    workshop.write("pictures/a.svg", svg(40, 20,
                                         "<image href='icon:square' x='2' y='4' width='8' height='8'/>"
                                         "<image width='8' height='8' xlink:href=\"icon:square\" "
                                         "transform='translate(20 0)' opacity='0.5'></image>"));
    workshop.write("pictures/a2.svg", svg(8, 8, "<image href='icon:circle' width='8' height='8'/>"));
    EXPECT_NE(workshop.bake().output.find("the icon set has no \"circle\""), std::string::npos);
    const engine::Image image = workshop.picture("a-med.png");
    // The icon covers x from 2 to 2 + 8 - 1 = 9 and y from 4 to 11, so these are its outermost
    // corners and the next two pixels lie just outside.
    EXPECT_EQ(pixel(image, 2, 4), red);
    EXPECT_EQ(pixel(image, 9, 11), red);
    EXPECT_EQ(pixel(image, 1, 4), clear);
    EXPECT_EQ(pixel(image, 10, 11), clear);
    // Half of 255 is 127.5, rounded up to 0x80.
    EXPECT_EQ(pixel(image, 20, 0) & 0xff, 0x80u);
}

// Puts the parts together as the game does and compares them with the drawing.
TEST(Skins, PartsFitTogetherAndCanBeRepeated) {
    const Workshop workshop;
    // A green frame around blue with a red corner: 6 and 10 wide borders, 32 x 16 between the lines.
    const std::string drawing = svg(48, 28,
                                    "<rect width='48' height='28' fill='#0f0'/>"
                                    "<rect x='6' y='2' width='32' height='16' fill='#00f'/>"
                                    "<rect width='6' height='2' fill='#f00'/>");
    workshop.write("skins/frame.svg", drawing);
    workshop.write("skins/frame.json", R"({"x": [6, 38], "y": [2, 18]})");
    ASSERT_EQ(workshop.bake().output, "Baking 1 of 1 pieces of content\n");

    for (const std::string suffix : {"-med", ""}) {
        const int scale = suffix.empty() ? 2 : 1;
        // The edges of the columns and rows: 6, 32 and 10 wide at full size, 3, 16 and 5 at half.
        const int xs[] = {0, 6 / scale, 38 / scale, 48 / scale},
                  ys[] = {0, 2 / scale, 18 / scale, 28 / scale};
        for (int part = 0; part < 9; ++part) {
            // Parts are numbered down each column first: part 5 is the middle column's last row,
            // part 7 the last column's middle row.
            const int column = part / 3, row = part % 3;
            const engine::Image image = workshop.picture("frame" + std::to_string(part) + suffix + ".png");
            const std::uint32_t colour = part == 0 ? red : part == 4 ? blue : green;
            const int width = xs[column + 1] - xs[column], height = ys[row + 1] - ys[row];
            EXPECT_EQ(pixel(image, 0, 0), colour) << part;
            EXPECT_EQ(pixel(image, width - 1, height - 1), colour) << part;
            if (column != 1 && row != 1) {
                EXPECT_EQ(image.width, width);
                EXPECT_EQ(image.height, height);
            } else {
                // A part that is repeated may be larger than its drawing: part 7 is 10 x 16 in
                // "-med", so its picture has to be at least 16 wide. The corners checked above are
                // those of the drawing, not of the picture.
                EXPECT_TRUE(std::has_single_bit(unsigned(image.width)) &&
                            std::has_single_bit(unsigned(image.height)));
            }
        }
    }
}

TEST(Skins, AStripIsCentredInItsRepeatedPart) {
    const Workshop workshop;
    workshop.write("skins/bar.svg", svg(24, 12, "<rect width='24' height='12' fill='#00f'/>"));
    // Without "y" the drawing is cut into three parts, 0 to 2, instead of nine.
    workshop.write("skins/bar.json", R"({"x": [4, 20]})");
    workshop.write("skins/odd.svg", svg(24, 12, ""));
    // The repeated part would be 18 - 4 = 14 wide, which is refused.
    workshop.write("skins/odd.json", R"({"x": [4, 18]})");
    EXPECT_NE(workshop.bake().output.find("needs a power of two"), std::string::npos);
    const engine::Image middle = workshop.picture("bar1-med.png");
    // The 12 rows are padded to 16, two on either side, so the drawing fills rows 2 to 13.
    EXPECT_EQ(middle.height, 16);
    EXPECT_EQ(pixel(middle, 0, 1), clear);
    EXPECT_EQ(pixel(middle, 0, 2), blue);
    EXPECT_EQ(pixel(middle, 15, 13), blue);
    EXPECT_EQ(pixel(middle, 15, 14), clear);
    EXPECT_FALSE(workshop.has("bar3.png"));
}

TEST(Pictures, TakePropsFromOtherFilesAndCanHaveANightTwin) {
    const Workshop workshop;
    const auto writeProps = [&](const std::string& colour) {
        workshop.write("props/wall.svg",
                       svg(9, 9, "<rect id='brick' width='2' height='2' fill='" + colour + "'/>"));
    };
    writeProps("#f00");
    // The comment holds "props:" without naming a file, and must not be taken for a reference.
    workshop.write(
        "pictures/a.svg",
        svg(8, 2, "<!-- props: --><use href='props:wall#brick' x='2'/><use href='props:wall#brick' x='6'/>"));
    workshop.write("pictures/a.lights.svg", svg(8, 2, "<rect x='6' width='2' height='2' fill='#0f0'/>"));
    workshop.write("pictures/a.json", R"({"night": "a_night"})");
    ASSERT_EQ(workshop.bake().status, 0);
    EXPECT_EQ(pixel(workshop.picture("a-med.png"), 0, 0), clear);
    EXPECT_EQ(pixel(workshop.picture("a-med.png"), 6, 0), red);
    EXPECT_FALSE(workshop.has("a.lights.png"));

    // Only the props file changes, so the picture that uses it has to be made again. The day
    // checks come before this, as they expect the red brick.
    writeProps("#00f");
    ASSERT_EQ(workshop.bake().status, 0);
    // The night twin darkens the blue brick from 0x0000ffff, while the lights are laid over it at
    // full strength: at x = 6 their green hides the second brick.
    EXPECT_EQ(pixel(workshop.picture("a_night-med.png"), 2, 0), 0x0000beffu);
    EXPECT_EQ(pixel(workshop.picture("a_night-med.png"), 6, 0), green);
}
