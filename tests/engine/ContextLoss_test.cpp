/*
 * Simulates the loss of the OpenGL context and checks that drawing works again. The first test
 * draws one row through a batch, a plain sprite, a cached custom program and a private one, then
 * loses the context twice and rebuilds shaders, renderer, GL defaults and textures in that order.
 * The second destroys objects of the lost context while their successors are in use.
 */
#include "engine/director/Director.h"
#include "engine/graphics/Renderer.h"
#include "engine/graphics/ShaderCache.h"
#include "engine/graphics/TextureCache.h"
#include "engine/sprite/Sprite.h"
#include "engine/sprite/SpriteBatch.h"
#include "tests/support/GlScreen.h"
#include "tests/support/ImageFiles.h"
#include "tests/support/LetterPicture.h"

#include <gmock/gmock.h>

using namespace engine;

static const char* const kMixFragment = R"(
varying vec4 v_fragmentColor;
varying vec2 v_texCoord;
uniform sampler2D u_texture;
uniform float u_blue;
void main() { gl_FragColor = vec4(texture2D(u_texture, v_texCoord).rg, u_blue, 1.0); }
)";

// A program that the game registers again each time.
static void loadGameProgram() {
    ShaderCache::instance().build("Mix", kMixFragment)->setUniform("u_blue", 1.0f);
}

TEST(ContextLoss, EverythingComesBackInPlace) {
    GlScreen screen(6, 1);
    ShaderCache::setCustomLoader(loadGameProgram);
    const std::string path = testing::TempDir() + "context_loss.png";
    saveFile(encodePng(imageOf({"RG"})), path);
    Texture* texture = TextureCache::instance().addImage(path);
    ASSERT_NE(texture, nullptr);
    // Nearest filtering keeps the letters pure, and repeating lets a rectangle wider than the
    // two-pixel texture wrap round.
    texture->setParameters({GL_NEAREST, GL_NEAREST, GL_REPEAT, GL_REPEAT});

    const Ref<Node> scene(Node::create());
    const auto add = [&](Node* parent, float x, Sprite* sprite) {
        sprite->setAnchorPoint({0, 0});
        sprite->setPosition({x, 0});
        parent->addChild(sprite);
        return sprite;
    };
    SpriteBatch* batch = SpriteBatch::createWithTexture(texture);
    scene->addChild(batch);
    // Three pixels from a texture of two wrap to R, G, R.
    add(batch, 0, Sprite::createWithTexture(texture, {0, 0, 3, 1}));
    add(scene.get(), 3, Sprite::createWithTexture(texture, {1, 0, 1, 1}));
    ShaderProgram* gameProgram = ShaderCache::instance().get("Mix");
    add(scene.get(), 4, Sprite::createWithTexture(texture, {1, 0, 1, 1}))->setShaderProgram(gameProgram);
    // Made for one picture, known to nobody else.
    const auto ownProgram = makeRef<ShaderProgram>();
    ownProgram->init(shader_text::kPositionTextureColorVertex, kMixFragment);
    // Attribute locations take effect at linking, so they are bound before it; uniforms can be
    // looked up only after it.
    ownProgram->bindStandardAttributes();
    ownProgram->link();
    ownProgram->updateUniforms();
    add(scene.get(), 5, Sprite::createWithTexture(texture, {0, 0, 1, 1}))->setShaderProgram(ownProgram.get());
    // Set just once, so the program object itself has to bring the value back for the M to return
    // after a loss.
    ownProgram->setUniform("u_blue", 1.0f);

    const auto row = [&] {
        screen.draw(scene.get());
        return lettersOf(screen.picture()).front();
    };
    // The batch gives RGR and the plain sprite G; full blue then turns a green pixel to cyan (C)
    // and a red one to magenta (M).
    const std::string expected = "RGRGCM";
    EXPECT_EQ(row(), expected);

    for (int round = 0; round < 2; ++round) {
        screen.loseContext();
        gl::invalidate();
        EXPECT_EQ(row(), "......") << "without its texture nothing is drawn";
        ShaderCache::instance().reloadDefaultShaders();
        Renderer::instance().restore();
        Director::instance().resetGlDefaults();
        TextureCache::instance().reloadAll();
        EXPECT_EQ(row(), expected);
        // The reload has to refill the existing objects, since pointers such as gameProgram were
        // taken before the loss.
        EXPECT_EQ(ShaderCache::instance().get("Mix"), gameProgram);
        EXPECT_EQ(TextureCache::instance().get(path), texture);
        EXPECT_EQ(glGetError(), GLenum{GL_NO_ERROR});
    }
    // The loader is static and would otherwise stay registered for later tests.
    ShaderCache::setCustomLoader(nullptr);
}

// What belonged to the lost context must not take away the new one's objects of the same name.
TEST(ContextLoss, ObjectsOfTheLostContextDieWithoutHarm) {
    GlScreen screen(1, 1);
    auto lostTexture = textureOf({"R"});
    Ref<SpriteBatch> lostBatch(SpriteBatch::createWithTexture(lostTexture.get()));
    screen.loseContext();
    gl::invalidate();
    Director::instance().resetGlDefaults();

    const auto texture = textureOf({"G"});
    const Ref<SpriteBatch> batch(SpriteBatch::createWithTexture(texture.get()));
    Sprite* sprite = Sprite::createWithTexture(texture.get());
    sprite->setAnchorPoint({0, 0});
    batch->addChild(sprite);
    lostBatch = nullptr;
    // What the pool still holds dies here, after the new context has its own texture and batch.
    drainAutoreleasePool();
    lostTexture = nullptr;
    screen.draw(batch.get());
    EXPECT_EQ(lettersOf(screen.picture()), Letters{"G"});
    EXPECT_EQ(glGetError(), GLenum{GL_NO_ERROR});
}
