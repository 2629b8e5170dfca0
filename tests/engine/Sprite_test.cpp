/*
 * Draws sprites onto a screen of 6 by 4 pixels and compares the result, as letters from the top
 * row down, with what frame, flips, opacity, texture and clipping should give. Blending is checked
 * on single pixel values, and `gl::drawCount` tells how many calls the last drawing took. Most
 * sprites are anchored at their lower left corner, so that their coordinates and those of the
 * screen agree.
 */
#include "engine/sprite/Sprite.h"

#include "engine/graphics/ShaderCache.h"
#include "engine/graphics/Viewport.h"
#include "tests/support/GlScreen.h"
#include "tests/support/LetterPicture.h"

#include <gmock/gmock.h>

using namespace engine;

namespace {

class SpriteTest : public ::testing::Test {
protected:
    Letters drawn(Node* node) {
        screen.draw(node);
        return lettersOf(screen.picture());
    }

    GlScreen screen{6, 4};
};

}

static Sprite* placedAtOrigin(Sprite* sprite) {
    sprite->setAnchorPoint({0, 0});
    return sprite;
}

TEST_F(SpriteTest, ShowsFramesUprightHoweverTheyLieInTheTexture) {
    // The same picture upright at (0, 0), and turned clockwise at (3, 0).
    const auto texture = textureOf({"RGBYR", //
                                    "YWWWG", //
                                    "...WB"});
    // Both rectangles give the size of the upright picture. The turned one covers 2 columns and 3
    // rows in the texture: YR, WG, WB.
    const Rect upright(0, 0, 3, 2), turned(3, 0, 3, 2);
    struct Case {
        const char* name;
        SpriteFrame* frame;
        bool flipX, flipY;
        Letters expected;
    };
    // Centred in 5 by 4, the 3 by 2 picture would start at (1, 1); the offset moves it to (2, 2).
    // A flip mirrors the offset too: flipX makes it start at column 0, flipY at the lowest row.
    const Size untrimmed{5, 4};
    const Point offset{1, 1};
    const Case cases[] = {
        {"upright",
         SpriteFrame::create(texture.get(), upright),
         false,
         false,
         {"......", "......", "RGB...", "YWW..."}},
        {"turned",
         SpriteFrame::create(texture.get(), turned, true, {}, {3, 2}),
         false,
         false,
         {"......", "......", "RGB...", "YWW..."}},
        {"turned and mirrored",
         SpriteFrame::create(texture.get(), turned, true, {}, {3, 2}),
         true,
         false,
         {"......", "......", "BGR...", "WWY..."}},
        {"trimmed",
         SpriteFrame::create(texture.get(), upright, false, offset, untrimmed),
         false,
         false,
         {"..RGB.", "..YWW.", "......", "......"}},
        {"trimmed and mirrored",
         SpriteFrame::create(texture.get(), upright, false, offset, untrimmed),
         true,
         false,
         {"BGR...", "WWY...", "......", "......"}},
        {"trimmed, turned and upside down",
         SpriteFrame::create(texture.get(), turned, true, offset, untrimmed),
         false,
         true,
         {"......", "......", "..YWW.", "..RGB."}},
    };
    for (const Case& test : cases) {
        SCOPED_TRACE(test.name);
        Sprite* sprite = placedAtOrigin(Sprite::createWithFrame(test.frame));
        sprite->setFlipX(test.flipX);
        sprite->setFlipY(test.flipY);
        // The trimmed margins count: the size is 5 by 4 though 3 by 2 are drawn.
        EXPECT_EQ(sprite->getContentSize(), test.frame->getOriginalSize());
        EXPECT_EQ(drawn(sprite), test.expected);
    }
}

TEST_F(SpriteTest, HidesWhatIsBehindItWhereItIsDrawn) {
    const auto texture = textureOf({"RRRR", //
                                    "RRRR", //
                                    "RR..", //
                                    "RR.."});
    Sprite* sprite = Sprite::createWithTexture(texture.get());
    const auto expectHidingAsDrawn = [&](const char* how) {
        const Letters picture = drawn(sprite);
        for (int x = 0; x < 6; ++x) {
            for (int y = 0; y < 4; ++y) {
                // Rows are listed from the top while y counts from below, hence 3 - y.
                const bool isDrawn =
                    picture[static_cast<std::size_t>(3 - y)][static_cast<std::size_t>(x)] == 'R';
                EXPECT_EQ(sprite->hidesAt(Point(x, y) + Point{0.5f, 0.5f}), isDrawn)
                    << how << " " << x << " " << y;
            }
        }
    };
    sprite->setPosition({3, 2});
    expectHidingAsDrawn("upright");
    sprite->setFlipX(true);
    expectHidingAsDrawn("mirrored");
    sprite->setRotation(90);
    expectHidingAsDrawn("turned");
    // Turned in the texture, trimmed, mirrored and rotated at once: a point must be taken back
    // through all four to find its texel.
    sprite->setDisplayFrame(SpriteFrame::create(texture.get(), {0, 0, 4, 4}, true, {1, 0}, {6, 4}));
    expectHidingAsDrawn("turned in the texture");

    // What can be seen through must not hide what lies behind it.
    sprite->setOpacity(127);
    EXPECT_FALSE(sprite->hidesAt({3.5f, 2.5f}));
    sprite->setOpacity(255);
    // With no width there is no way back from the screen to the texture, so the answer must be no.
    sprite->setScaleX(0);
    EXPECT_FALSE(sprite->hidesAt({3, 2}));
}

TEST_F(SpriteTest, ItsRectangleCutsRepeatsAndEmptiesThePicture) {
    const auto texture = textureOf({"RG", "BY"});
    // Repeating lets a rectangle of 5 by 3 run past the 2 by 2 texture and start over.
    texture->setParameters({GL_LINEAR, GL_LINEAR, GL_REPEAT, GL_REPEAT});
    Sprite* sprite = placedAtOrigin(Sprite::createWithTexture(texture.get()));

    sprite->setTextureRect({0, 0, 5, 3});
    EXPECT_EQ(drawn(sprite), (Letters{"......", "RGRGR.", "BYBYB.", "RGRGR."}));
    sprite->setTextureRect({1, 0, 1, 2});
    EXPECT_EQ(sprite->getContentSize(), (Size{1, 2}));
    EXPECT_EQ(drawn(sprite), (Letters{"......", "......", "G.....", "Y....."}));
    // An empty rectangle draws nothing, also with one side left; it does not mean the whole
    // texture.
    for (const Rect& empty : {Rect(0, 0, 2, 0), Rect(0, 0, 0, 0)}) {
        sprite->setTextureRect(empty);
        EXPECT_EQ(drawn(sprite), Letters(4, "......"));
    }
}

// A gauge reads its rectangle once and narrows it later.
TEST_F(SpriteTest, ARectangleOfATurnedFrameCanBeNarrowed) {
    const auto texture = textureOf({"YR", "WG", "WB"});
    Sprite* sprite = placedAtOrigin(
        Sprite::createWithFrame(SpriteFrame::create(texture.get(), {0, 0, 3, 2}, true, {}, {3, 2})));
    // The rectangle comes back with the upright size, 3 by 2, so a smaller width cuts the
    // picture's right column, which is the lowest row in the texture.
    Rect rect = sprite->getTextureRect();
    rect.size.width = 2;
    sprite->setTextureRect(rect);
    EXPECT_EQ(drawn(sprite), (Letters{"......", "......", "RG....", "YW...."}));
}

TEST_F(SpriteTest, BlendsByOpacityWhetherTheAlphaIsMultipliedInOrNot) {
    // Both images are red at half alpha; this one has it multiplied in, so 255 became 128.
    Image image{1, 1, true, {128, 0, 0, 128}};
    const auto premultiplied = makeRef<Texture>();
    premultiplied->init(image);
    image = {1, 1, false, {255, 0, 0, 128}};
    const auto plain = makeRef<Texture>();
    plain->init(image);

    for (const Ref<Texture>& texture : {premultiplied, plain}) {
        const Ref<Node> scene(Node::create());
        const auto white = textureOf({"WW"});
        scene->addChild(placedAtOrigin(Sprite::createWithTexture(white.get())));
        Sprite* sprite = placedAtOrigin(Sprite::createWithTexture(texture.get()));
        scene->addChild(sprite);
        const auto green = [&] {
            screen.draw(scene.get());
            // Red must stay full over white: 128 from the sprite and 127 from behind. Multiplying
            // the alpha in twice would give 64 + 127 = 191.
            EXPECT_NEAR(screen.pixel(0, 0).r, 255, 2);
            return screen.pixel(0, 0).g;
        };
        EXPECT_NEAR(green(), 127, 2);
        // Half of half: the alpha is about 64, and 255 - 64 = 191 of the green behind remains.
        sprite->setOpacity(128);
        EXPECT_NEAR(green(), 191, 2);
        sprite->setOpacity(255);
        sprite->setColor({0, 255, 255});
        screen.draw(scene.get());
        EXPECT_NEAR(screen.pixel(0, 0).r, 127, 2);
    }
}

TEST_F(SpriteTest, SnapsItsCornersOnlyWithoutSubpixels) {
    const auto texture = textureOf({"RG"});
    Sprite* sprite = placedAtOrigin(Sprite::createWithTexture(texture.get()));
    sprite->setPosition({1.3f, 0});
    // Pixel 2 has its centre at 2.5, which is 1.2 into the picture and between the texel centres
    // 0.5 and 1.5. Snapped to 1, the corners meet whole pixels again.
    EXPECT_EQ(drawn(sprite).back(), ".R?...") << "the second pixel mixes both colours";
    sprite->setSubpixelRender(false);
    EXPECT_EQ(drawn(sprite).back(), ".RG...");
}

TEST_F(SpriteTest, NeighboursThatLookTheSameToGlAreDrawnInOneCall) {
    const auto red = textureOf({"R"}), green = textureOf({"G"});
    const Ref<Node> parent(Node::create());
    const auto add = [&](const Ref<Texture>& texture, float x) {
        Sprite* sprite = placedAtOrigin(Sprite::createWithTexture(texture.get()));
        sprite->setPosition({x, 0});
        parent->addChild(sprite);
        return sprite;
    };
    for (const float x : {0, 1, 2}) add(red, x);
    // Green lies over the third red square, so the last red one cannot join the first three: three
    // reds, green and red make 3 calls.
    add(green, 2);
    Sprite* last = add(red, 3);
    EXPECT_EQ(drawn(parent.get()).back(), "RRGR..");
    EXPECT_EQ(gl::drawCount(), 3);
    last->setShaderProgram(ShaderCache::instance().get("ShaderPositionColor"));
    EXPECT_EQ(drawn(parent.get()).back(), "RRGW..");
}

TEST_F(SpriteTest, ScissorsClipWhatIsDrawnBetweenThem) {
    const auto texture = textureOf({"RRRRRR", "RRRRRR", "RRRRRR", "RRRRRR"});
    Sprite* sprite = placedAtOrigin(Sprite::createWithTexture(texture.get()));
    struct Clipped : Node {
        explicit Clipped(Rect r) : rect(r) {}
        // The scissor stays on around the whole branch and so holds for the children. Each
        // enabling needs its disabling, which brings back the outer scissor.
        void drawBranch() override {
            gl::enableScissor(int(rect.minX()), int(rect.minY()), int(rect.size.width),
                              int(rect.size.height));
            Node::drawBranch();
            gl::disableScissor();
        }
        Rect rect;
    };
    const auto outer = makeRef<Clipped>(Rect(1, 1, 3, 2));
    outer->addChild(sprite);
    EXPECT_EQ(drawn(outer.get()), (Letters{"......", ".RRR..", ".RRR..", "......"}));

    // What comes after an inner scissor is still held by the outer one.
    const auto inner = makeRef<Clipped>(Rect(0, 0, 2, 2));
    // Order -1 draws it first. The two rectangles share just the pixel (1, 1), the one place where
    // green shows.
    outer->addChild(inner.get(), -1);
    const auto green = textureOf({"GGGG", "GGGG", "GGGG"});
    inner->addChild(placedAtOrigin(Sprite::createWithTexture(green.get())));
    sprite->setPosition({2, 0});
    EXPECT_EQ(drawn(outer.get()), (Letters{"......", "..RR..", ".GRR..", "......"}));

    // They move and shrink with a view that is drawn into a part of the screen.
    viewport::set({3, 2, 3, 2});
    const auto half = makeRef<Clipped>(Rect(2, 0, 4, 2));
    half->addChild(placedAtOrigin(Sprite::createWithTexture(texture.get())));
    EXPECT_EQ(drawn(half.get()), (Letters{"......", "....RR", "......", "......"}));
}
