/*
 * Bakes small skeleton sources in a temporary workshop and checks what comes out in two ways.
 * Description loads the baked lib.bin, so that a test can look at boxes, layers and frames as
 * numbers. SkeletonsOnScreen hands the baked package to the game, puts skeletons on a node and
 * reads single pixels of the drawn picture. In both cases the sources must be written and baked
 * before anything is loaded or shown.
 */
#include "tests/content/Workshop.h"

#include "Classes/SkeletAnimation/SkeletAnimation.h"
#include "engine/graphics/GlState.h"
#include "tests/support/FakeJava.h"
#include "tests/support/GameFiles.h"
#include "tests/support/GlScreen.h"
#include "tests/support/TestFolders.h"

#include <gmock/gmock.h>

using Animation = SkeletAnimationData::Animation;
using engine::Point;
using engine::Rect;
using testing::ElementsAre;

static std::string plain(int width, int height, const std::string& colour) {
    return svg(width, height, "<rect width='100%' height='100%' fill='" + colour + "'/>");
}

namespace {

// What the game reads of a baked skeleton.
struct Description : SkeletAnimationData {
    // The skeleton must have been baked already; a file that can't be opened fails the test in
    // Workshop::read.
    Description(const Workshop& workshop, const std::string& name) {
        const std::string file = workshop.read("GraphicDump/" + name + "/lib.bin");
        read({file.begin(), file.end()});
    }

    const Animation& operator[](const std::string& name) const {
        const Animation* const animation = getAnimationByName(name);
        if (!animation) throw std::runtime_error("no animation " + name);
        return *animation;
    }
    // A layer is named by the graphic of its first frame, in the order in which the layers are
    // stored. A layer without frames makes at(0) throw.
    std::vector<std::string> layersOf(const std::string& animation) const {
        std::vector<std::string> names;
        for (const Layer& layer : (*this)[animation].layers)
            names.push_back(getSpriteNameForId(layer.frames.at(0).graphicId));
        return names;
    }
};

// Baked skeletons as the game shows them.
class SkeletonsOnScreen : public testing::Test {
protected:
    void bake() {
        const Workshop::Run run = workshop.bake();
        ASSERT_EQ(run.status, 0) << run.output;
        useGameFiles(workshop.packaged(""));
    }
    SkeletAnimation* show(const std::string& name, Point at) {
        SkeletAnimation* const skeleton = SkeletAnimation::create(name);
        if (!skeleton) throw std::runtime_error("no skeleton " + name);
        skeleton->setPosition(at);
        skeleton->playAnimation("default", false);
        farm->addChild(skeleton);
        return skeleton;
    }
    // From the lower left corner.
    std::uint32_t colourAt(int x, int y) {
        // The farm is drawn anew for each call, so a flip or move since the last one is seen. The
        // picture's rows count from the top: y = 0 reads row 199 of 200.
        screen.draw(farm.get());
        return pixel(screen.picture(), x, kSide - 1 - y);
    }

    static constexpr int kSide = 200;
    const FakeJava java{{{"ru/quorvo/games/mobile/unique/Unique.getTotalRamSize()I", 2000}}};
    const TestFolders folders;
    const Workshop workshop;
    GlScreen screen{kSide, kSide};
    // Declared after the screen, and so released before it.
    const engine::Ref<engine::Node> farm{engine::Node::create()};
};

}

TEST(Skeletons, LayersMoveWithTheirParentFromKeyToKey) {
    const Workshop workshop;
    workshop.write("skeletons/bird/body.svg", plain(4, 4, "red"));
    workshop.write("skeletons/bird/arm.svg", plain(4, 4, "red"));
    workshop.write("skeletons/bird.json", R"({
        "box": [-10, 30, 20, 32],
        "anchors": {"arm": [1, 0.25]},
        "layers": [{"graphic": "body", "y": 20}, {"graphic": "arm", "parent": "body", "x": 10, "rotation": 5}],
        "animations": {"wave": {"seconds": 0.5, "moves": {
            "body": [{"at": 0, "rotation": 0}, {"at": 0.25, "rotation": 90, "ease": "linear"}],
            "arm": [{"at": 0, "opacity": 1}, {"at": 0.25, "opacity": 0, "ease": "jump"}]}}}})");
    ASSERT_EQ(workshop.bake().status, 0);

    const Description bird(workshop, "bird");
    ASSERT_THAT(bird.layersOf("wave"), ElementsAre("body", "arm"));
    // The game raises everything by 15.
    EXPECT_EQ(bird["wave"].box, Rect(-10, 15, 20, 32));
    const auto &body = bird["wave"].layers[0].frames, &arm = bird["wave"].layers[1].frames;
    // Half a second gives 12 frames, which is 24 a second.
    ASSERT_EQ(body.size(), 12u);
    ASSERT_EQ(arm.size(), 12u);
    // The body is not among the anchors and gets its middle; the arm has the anchor given for it.
    EXPECT_EQ(bird.getGraphics()[body[0].graphicId].anchor, Point(0.5f, 0.5f));
    EXPECT_EQ(bird.getGraphics()[arm[0].graphicId].anchor, Point(1, 0.25f));

    // Frame 3 is at 3/24 = 0.125 seconds, halfway to the key at 0.25, so a linear turn to 90
    // degrees has come to 45. After the last key the value stays, as frame 11 shows.
    EXPECT_FLOAT_EQ(body[3].rotationX, 45);
    EXPECT_FLOAT_EQ(body[3].rotationY, 45);
    EXPECT_FLOAT_EQ(body[11].rotationY, 90);
    // The arm's place includes that of its parent: 0 + 10 across, and 20 - 15 = 5 up.
    EXPECT_EQ(arm[0].position, Point(10, 5));
    EXPECT_FLOAT_EQ(arm[0].rotationX, 5);
    // A quarter turn clockwise brings the arm from the right of the body below it.
    EXPECT_NEAR(arm[6].position.distance({0, -5}), 0, 1e-4);
    // Rotations add up along the parents: 90 of the body and 5 of the arm. Frame 6 is at 0.25
    // seconds, where the body stands at (0, 5) and the arm's offset (10, 0) has become (0, -10).
    EXPECT_FLOAT_EQ(arm[6].rotationX, 95);
    EXPECT_FLOAT_EQ(arm[6].scaleX, 1);
    // With "jump" the old value holds until the key itself: frame 5 is still opaque, and frame 6,
    // at opacity 0, counts as not visible.
    EXPECT_EQ(arm[5].opacity, 255);
    EXPECT_FALSE(arm[6].visible);
}

TEST(Skeletons, AnimationsAndSkeletonsSayOnlyWhereTheyDiffer) {
    const Workshop workshop;
    for (const std::string graphic : {"trunk", "crown", "sapling", "fruit"})
        workshop.write("skeletons/common/tree/" + graphic + ".svg", plain(10, 20, "red"));
    workshop.write("skeletons/common/moves.json", R"({"hop": [{"at": 0, "y": 7}, {"at": 1, "y": 0}]})");
    // Each animation starts from the layers of the skeleton or from those of the one it is "like".
    // Here "young" lists its own layers, "grown" drops slot_1 with null, "ripe" adds the fruit to
    // "grown", and "click" moves all layers of "ripe" by the shared "hop".
    workshop.write("skeletons/common/tree.json", R"({
        "layers": [{"graphic": "trunk"}, {"graphic": "crown", "y": 20}, {"name": "slot_1"}],
        "animations": {
            "young": {"layers": [{"graphic": "sapling"}, "slot_1"]},
            "grown": {"change": {"slot_1": null}},
            "ripe": {"like": "grown", "add": [{"graphic": "fruit"}], "box": [1, 2, 3, 4]},
            "click": {"like": "ripe", "moves": {"all": "hop"}},
            "remove": {"seconds": 2}}})");
    // The pear brings its own crown and takes the other drawings from the common tree.
    workshop.write("skeletons/pear/crown.svg", plain(30, 20, "red"));
    workshop.write("skeletons/pear.json",
                   R"({"like": "common/tree", "night": false, "change": {"crown": {"y": 25}},
        "animations": {"remove": null, "young": {"seconds": 0.5}}})");
    // What lies in "common" serves as a pattern and is no piece of its own, so the pear is the one
    // piece. With "night" false it gets no dark twin.
    ASSERT_EQ(workshop.bake().output, "Baking 1 of 1 pieces of content\n");
    EXPECT_FALSE(workshop.has("GraphicDump/common"));
    EXPECT_FALSE(workshop.has("GraphicDump/pear_night"));

    const Description pear(workshop, "pear");
    EXPECT_THAT(pear.layersOf("young"), ElementsAre("sapling", "slot_1"));
    EXPECT_THAT(pear.layersOf("grown"), ElementsAre("trunk", "crown"));
    EXPECT_THAT(pear.layersOf("click"), ElementsAre("trunk", "crown", "fruit"));
    EXPECT_FALSE(pear.getAnimationByName("remove"));
    // The second number of a box is its upper edge. The sapling, 20 high and centred on 0, reaches
    // up to 10, and 10 - 15 = -5. For "grown" the crown reaches from 15 to 35 and the trunk down
    // to -10: the top is 35 - 15 = 20 and the height 45.
    EXPECT_EQ(pear["young"].box, Rect(-5, -5, 10, 20));
    EXPECT_EQ(pear["grown"].box, Rect(-15, 20, 30, 45)) << "its own crown, at its own height";
    // The box set for "ripe" is handed on to "click", lowered from 2 to -13.
    EXPECT_EQ(pear["click"].box, Rect(1, -13, 3, 4));
    // The length comes from "seconds" if given, even when nothing moves: 0.5 makes 12 frames.
    // Without moves or seconds one frame is enough, and for "click" the last key of the hop, at 1
    // second, makes 24.
    EXPECT_EQ(pear["young"].layers[0].frames.size(), 12u);
    EXPECT_EQ(pear["ripe"].layers[0].frames.size(), 1u);
    EXPECT_EQ(pear["click"].layers[1].frames.size(), 24u);
    // The hop's 7 is added to the crown's own height of 25 and does not replace it.
    EXPECT_EQ(pear["click"].layers[1].frames[0].position, Point(0, 25 + 7 - 15));
}

TEST_F(SkeletonsOnScreen, ADrawingStandsWithItsOwnOriginOnTheMiddleOfItsFootprint) {
    // Its origin lies at no whole hundredth of its sides.
    workshop.write("skeletons/hut.svg", "<svg xmlns='http://www.w3.org/2000/svg' viewBox='-101 -101 300 300'>"
                                        "<rect y='-4' width='4' height='4' fill='#f00'/></svg>");
    workshop.write("skeletons/hut.json", R"({"footprint": [5, 3]})");
    bake();
    SkeletAnimation* const hut = show("hut", {100, 100});
    // This frame is given by its middle. The square reaches from 30 to 34 across and from -45 to
    // -41 up, seen from the hut, so on the screen it fills the pixels 130 to 133 and 55 to 58. The
    // two checks after the red ones look just outside its lower left corner.
    EXPECT_EQ(hut->frame(), Rect(32, -43, 4, 4));
    EXPECT_EQ(colourAt(130, 55), red);
    EXPECT_EQ(colourAt(133, 58), red);
    EXPECT_NE(colourAt(129, 55), red);
    EXPECT_NE(colourAt(130, 54), red);
    hut->setFlipX(true);
    // Mirrored about x = 100, the left edge at 130 becomes a right edge at 70, and the last pixel
    // before it is 69.
    EXPECT_EQ(colourAt(69, 55), red);
}

TEST_F(SkeletonsOnScreen, TwinsAreDarkButForTheirLights) {
    workshop.write("skeletons/hut.svg", plain(8, 8, "#ffffff"));
    // The lights cover the left half, so below x = 18 lies in the light of the night hut and x =
    // 22 beside it. The daytime hut shows no trace of them at x = 8.
    workshop.write("skeletons/hut.lights.svg", svg(8, 8, "<rect width='4' height='8' fill='#f00'/>"));
    workshop.write("skeletons/green_hut.json", R"({"like": "hut", "colours": {"#ffffff": "#00ff00"}})");
    bake();
    show("hut", {10, 10});
    show("hut_night", {20, 10});
    show("green_hut", {30, 10});
    show("green_hut_night", {40, 10});
    EXPECT_EQ(colourAt(8, 10), 0xffffffffu);
    EXPECT_EQ(colourAt(18, 10), red);
    // White turns into the night tint itself. The tint multiplies each channel, so pure green
    // keeps just the tint's green part, 0x87, in the last check.
    EXPECT_EQ(colourAt(22, 10), 0x7887beffu);
    EXPECT_EQ(colourAt(32, 10), green);
    EXPECT_EQ(colourAt(42, 10), 0x008700ffu);
}

TEST_F(SkeletonsOnScreen, ManyDifferentOnesCostOneDrawCall) {
    constexpr int kCount = 40;
    // No two drawings have the same size: the heights go from 2 to 80. At 4 wide and 5 apart they
    // don't overlap, and the last one stands at x = 197, still on the screen.
    for (int i = 0; i < kCount; ++i)
        workshop.write("skeletons/s" + std::to_string(i) + ".svg",
                       plain(4, 2 + 2 * i, i % 2 ? "#00f" : "#f00"));
    bake();
    for (int i = 0; i < kCount; ++i) show("s" + std::to_string(i), Point(2 + 5 * i, 100));
    for (int i = 0; i < kCount; ++i) EXPECT_EQ(colourAt(2 + 5 * i, 100), i % 2 ? blue : red) << i;
    // Each colourAt above has drawn the whole farm, yet the count is that of one picture. It can
    // stay at 1 because the drawings lie together on one sheet.
    EXPECT_EQ(engine::gl::drawCount(), 1);
}

TEST_F(SkeletonsOnScreen, WhatOneSheetCannotHoldGoesOnTheNext) {
    workshop.write("skeletons/a.svg", plain(1500, 1100, "#f00"));
    workshop.write("skeletons/b.svg", plain(1500, 1100, "#00f"));
    workshop.write("skeletons/twin_of_b.json", R"({"like": "b"})");
    bake();
    // The pieces are much larger than the screen, so they are shifted until an edge of each is in
    // view: "a" reaches from -1450 to 50, and the twin from 150 to 1650.
    show("a", {-700, 0});
    show("twin_of_b", {900, 0});
    EXPECT_EQ(colourAt(10, 10), red);
    EXPECT_EQ(colourAt(190, 10), blue);
    EXPECT_TRUE(workshop.has("GraphicDump/night_2.pvr"));
    // Three skeletons have two different pictures between them. If the twin had its own copy of
    // "b", a third sheet would be needed.
    EXPECT_FALSE(workshop.has("GraphicDump/day_3.pvr")) << "a shared picture is there once";
}

TEST_F(SkeletonsOnScreen, AChangedDrawingIsNotTakenFromTheLastRun) {
    workshop.write("skeletons/kept.svg", plain(8, 8, "#00f"));
    workshop.write("skeletons/tiles.json", R"({"layers": [], "untrimmed": ["bar"]})");
    workshop.write("skeletons/tiles/bar.svg", plain(8, 8, "#f00"));
    bake();
    // The second run finds the results of the first in the same package. It has to bring the new
    // tile and still have the drawing that did not change.
    workshop.write("skeletons/tiles/bar.svg", svg(8, 8, "<rect width='4' height='4' fill='#0f0'/>"));
    bake();
    show("kept", {10, 10});
    engine::Sprite* const bar = Batch::create(farm.get(), "GraphicDump/tiles/lib")->addSprite("bar.png", 0);
    bar->setPosition({20, 10});
    EXPECT_EQ(colourAt(10, 10), blue);
    // The green square is the upper left quarter of the tile, which covers 16 to 24 across and 6
    // to 14 up.
    EXPECT_EQ(colourAt(18, 12), green);
    // The empty three quarters are kept, since the tile is listed as "untrimmed".
    EXPECT_EQ(bar->getTextureRect().size, engine::Size(8, 8));
}

TEST(Skeletons, WrongNamesAreFound) {
    // Each skeleton comes with a part of the message that the baker must print for it. The last
    // two are circles: an animation like itself, and the skeleton "a" like "a".
    const std::pair<const char*, const char*> cases[] = {
        {R"({"layers": [{"graphic": "a", "parent": "b"}], "animations": {"x": {}}})", "no layer \"b\""},
        {R"({"layers": [{"graphic": "a", "parent": "a"}], "animations": {"x": {}}})", "its own parent"},
        {R"({"layers": [{"graphic": "a"}], "animations": {"x": {"moves": {"a": [{"at": 0, "z": 1}]}}}})",
         "key frames have no \"z\""},
        {R"({"layers": [{"graphic": "b"}]})", "a: there is no drawing of the graphic \"b\""},
        {R"({"layers": [{"graphic": "a", "z": 1}]})", "no setting \"z\""},
        {R"({"animations": {"x": {"moves": {"b": []}}}})", "no layer \"b\""},
        {R"({"animations": {"x": {"like": "y"}}})", "no animation \"y\""},
        {R"({"animations": {"x": {"like": "x"}}})", "in circles"},
        {R"({"like": "a"})", "in circles"},
    };
    for (const auto& [skeleton, message] : cases) {
        // A new workshop for each case, so that no result or message of the case before plays a
        // part.
        const Workshop workshop;
        workshop.write("skeletons/a/a.svg", plain(2, 2, "red"));
        workshop.write("skeletons/a.json", skeleton);
        EXPECT_NE(workshop.bake().output.find(message), std::string::npos) << skeleton;
    }
}
