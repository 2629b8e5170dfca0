/*
 * Draws a single texel through each custom shader program and compares the pixel read back with an
 * expected colour. The fixture gives the shader cache its loader first, since the programs are
 * then fetched from the cache by key. A draw runs from texel to texture, sprite and program, then
 * from the screen back to a colour.
 */
#include "EngineExtensions/Batch/CustomShaders.h"

#include "engine/graphics/ShaderCache.h"
#include "engine/sprite/Sprite.h"
#include "tests/support/GlScreen.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

struct Case {
    const char* key;
    ColorAlpha texel;
    Color color;
    ColorAlpha result;
};

class CustomShadersTest : public testing::Test {
protected:
    CustomShadersTest() { ShaderCache::setCustomLoader(loadCustomShaders); }

    // What the program makes of a texel, as it stands in the frame buffer.
    ColorAlpha drawn(const char* key, ColorAlpha texel, Color color = {}) {
        const auto texture = makeRef<Texture>();
        texture->init(engine::Image{1, 1, true, {texel.r, texel.g, texel.b, texel.a}});
        Sprite* const sprite = Sprite::createWithTexture(texture.get());
        sprite->setAnchorPoint({0, 0});
        sprite->setColor(color);
        // The source replaces what is in the frame buffer, so the pixel read back holds the
        // program's own colour and alpha, not a mix with the background.
        sprite->setBlend({GL_ONE, GL_ZERO});
        sprite->setShaderProgram(ShaderCache::instance().get(key));
        screen.draw(sprite);
        return screen.pixel(0, 0);
    }

    GlScreen screen{1, 1};
};

}

// One step of 255 either way is allowed for rounding, in alpha too.
static void expectNear(ColorAlpha actual, ColorAlpha expected, const std::string& what) {
    EXPECT_NEAR(actual.r, expected.r, 1) << what;
    EXPECT_NEAR(actual.g, expected.g, 1) << what;
    EXPECT_NEAR(actual.b, expected.b, 1) << what;
    EXPECT_NEAR(actual.a, expected.a, 1) << what;
}

TEST_F(CustomShadersTest, ColourPicturesAsTheirNamesSay) {
    const ColorAlpha grey{127, 127, 127, 200};
    const ColorAlpha white{255, 255, 255, 255};
    // Where a sprite colour is given, it multiplies the outcome: in the last case it turns a blue
    // of 200 into 0. The exception is shopUnactiveImageShader, whose white stays white under a
    // black sprite colour.
    const Case cases[] = {
        {"GoldyShader", grey, {}, {253, 185, 0, 200}},
        {"GoldyShader", white, {}, white},
        {"GoldyShader", white, {255, 0, 255}, {255, 0, 255, 255}},
        {"GoldyShader", {255, 0, 0, 255}, {}, {152, 111, 0, 255}},
        {"GoldyShader", {0, 255, 0, 255}, {}, {254, 198, 46, 255}},
        {"shopUnactiveImageShader", grey, {}, {140, 115, 73, 200}},
        {"shopUnactiveImageShader", white, {0, 0, 0}, white},
        {"redFontShader", {20, 20, 20, 200}, {}, {200, 20, 20, 200}},
        {"redFontShader", {20, 20, 20, 200}, {0, 255, 0}, {0, 20, 0, 200}},
        {"MapDarkerColorShader", {10, 100, 200, 210}, {255, 255, 0}, {10, 100, 0, 210}},
    };
    for (const auto& [key, texel, color, result] : cases) expectNear(drawn(key, texel, color), result, key);
}

TEST_F(CustomShadersTest, TheMapIsDarkenedAsFarAsItIsToldAlsoInANewContext) {
    const char* const key = "MapDarkerColorShader";
    ShaderProgram* const program = ShaderCache::instance().get(key);
    // The value stays with the program, which drawn() fetches again by the same key. At 0.5 a
    // channel of 200 comes out as 100, at 1 as 0, while alpha keeps its 210.
    program->setUniform("u_mixPower", 0.5f);
    expectNear(drawn(key, {100, 200, 50, 210}), {50, 100, 25, 210}, "half dark");
    program->setUniform("u_mixPower", 1.0f);
    expectNear(drawn(key, {100, 200, 50, 210}), {0, 0, 0, 210}, "dark");

    screen.loseContext();
    gl::invalidate();
    ShaderCache::instance().reloadDefaultShaders();
    // The reload keeps the program object at its address but not the value set above, so the texel
    // then comes out undarkened.
    EXPECT_EQ(ShaderCache::instance().get(key), program) << "whoever holds it can go on";
    expectNear(drawn(key, {100, 200, 50, 210}), {100, 200, 50, 210}, "as new");
}
