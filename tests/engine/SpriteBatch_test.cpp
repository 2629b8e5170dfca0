/*
 * Compares what a sprite batch draws with the expected pixels, and counts the draw calls and
 * uploads it takes to get there. CountingBatch puts a CountingAtlas under the ordinary batch code,
 * which notes the number of quads whenever a draw finds changed data. Most checks read the bottom
 * row of the screen, where squares of one colour show their position and order.
 */
#include "engine/sprite/SpriteBatch.h"

#include "engine/graphics/ShaderCache.h"
#include "engine/node/ColorLayer.h"
#include "engine/sprite/Sprite.h"
#include "tests/support/GlScreen.h"
#include "tests/support/LetterPicture.h"

#include <gmock/gmock.h>

using namespace engine;

namespace {

// Counts what goes to the GPU.
struct CountingAtlas : TextureAtlas {
    void drawQuads(int count, int start) override {
        // Asked before the base call, after which the atlas no longer counts as changed: a second
        // draw without a change records nothing.
        if (isDirty()) uploads.push_back(count);
        TextureAtlas::drawQuads(count, start);
    }
    std::vector<int> uploads;
};

struct CountingBatch : SpriteBatch {
    bool initWithTexture(Texture* texture, int capacity) override {
        const auto atlas = makeRef<CountingAtlas>();
        // The batch gets the atlas only once that has taken the texture. The cast in `uploads`
        // relies on this type.
        return atlas->initWithTexture(texture, capacity) && initWithAtlas(atlas);
    }
    // Since the last call.
    std::vector<int> uploads() {
        // Takes the list and leaves it empty, so the next check sees new draws alone.
        return std::exchange(static_cast<CountingAtlas*>(getTextureAtlas())->uploads, {});
    }
};

class SpriteBatchTest : public ::testing::Test {
protected:
    // Room for one quad, so batches with more make the atlas grow.
    SpriteBatchTest() { batch->initWithTexture(texture.get(), 1); }

    // A square of one of the texture's colours.
    Sprite* square(char letter, Point position, float side = 1) {
        // The texture has four columns a letter, so 'B', third in `colors`, starts at 8. The
        // letter must occur in `colors`, and a side above 4 would reach into the next colour.
        const float column = static_cast<float>(colors.find(letter)) * 4;
        Sprite* sprite = Sprite::createWithTexture(texture.get(), {column, 0, side, side});
        sprite->setAnchorPoint({0, 0});
        sprite->setPosition(position);
        return sprite;
    }
    std::string bottomRow(Node* node) {
        screen.draw(node);
        return lettersOf(screen.picture()).back();
    }

    // Declared first, so that it exists before the texture is made and outlives texture and batch.
    GlScreen screen{6, 3};
    const std::string colors = "RGBYW";
    Ref<Texture> texture = textureOf(Letters(4, "RRRRGGGGBBBBYYYYWWWW"));
    Ref<CountingBatch> batch = makeRef<CountingBatch>();
};

}

TEST_F(SpriteBatchTest, DrawsTheWholeTreeInOneCallAsPlainNodesWould) {
    const auto fill = [this](Node* parent) {
        // Negative orders go below the parent: the glow, the ray with its child, the sun, then its
        // green square. In the bottom row the sun shows at 2, green covers it at 3, and the white
        // square, drawn later with order 2, covers 0 and 1.
        Sprite* sun = square('Y', {1, 0}, 3);
        sun->addChild(square('R', {-1, 0}, 4), -20); // glow behind the sun
        Sprite* ray = square('B', {0, 1}, 4);
        ray->addChild(square('W', {3, 0}));
        sun->addChild(ray, -10);
        sun->addChild(square('G', {2, 0}), 1);
        parent->addChild(square('W', {0, 0}, 2), 2);
        parent->addChild(sun, 1);
        // Its child is visible itself and would cover the right half, but goes with the hidden
        // parent.
        Sprite* hidden = square('W', {0, 0}, 4);
        hidden->addChild(square('W', {3, 0}, 3), 5);
        hidden->setVisible(false);
        parent->addChild(hidden, 7);
        parent->addChild(square('G', {5, 0}, 4), 1);
    };
    const Ref<Node> plain(Node::create());
    fill(plain.get());
    fill(batch.get());
    screen.draw(plain.get());
    const Letters expected = lettersOf(screen.picture());
    EXPECT_EQ(expected, (Letters{"RYYYBG", "WWYYWG", "WWYG.G"}));
    screen.draw(batch.get());
    EXPECT_EQ(lettersOf(screen.picture()), expected);
    EXPECT_EQ(gl::drawCount(), 1);
}

TEST_F(SpriteBatchTest, UploadsOnlyAfterAChangeAndFollowsEachKind) {
    Sprite* first = square('R', {0, 0});
    Sprite* second = square('G', {1, 0});
    Sprite* child = square('B', {1, 0});
    batch->addChild(first);
    batch->addChild(second);
    second->addChild(child);
    const auto expect = [this](const std::string& row) {
        // The first draw must send the quads once, the second must find nothing to send.
        EXPECT_EQ(bottomRow(batch.get()), row);
        EXPECT_EQ(batch->uploads().size(), 1u);
        EXPECT_EQ(bottomRow(batch.get()), row);
        EXPECT_EQ(batch->uploads().size(), 0u);
    };
    expect("RGB...");
    second->setPosition({2, 0});
    expect("R.GB..");
    child->setColor({0, 0, 0});
    expect("R.G...");
    child->setColor({255, 255, 255});
    // The spare square just lends the rectangle of white. Its colour is back to full before, since
    // black reads as an empty pixel.
    child->setTextureRect(square('W', {})->getTextureRect());
    expect("R.GW..");
    first->setPosition({2, 0});
    expect("..GW..");
    // Both stand at column 2; the higher order puts red on top. Hiding `second` afterwards takes
    // its child along.
    batch->reorderChild(first, 1);
    expect("..RW..");
    second->setVisible(false);
    expect("..R...");
    second->setVisible(true);
    first->removeFromParent();
    expect("..GW..");
    child->removeFromParent();
    expect("..G...");

    batch->setPosition({1, 0});
    EXPECT_EQ(bottomRow(batch.get()), "...G..");
    EXPECT_EQ(batch->uploads().size(), 0u) << "a batch that moves as a whole needs no new quads";
}

TEST_F(SpriteBatchTest, ASpriteMovesBetweenBatchAndPlainParentWhileItLives) {
    const Ref<Node> scene(Node::create()), plain(Node::create());
    scene->addChild(batch.get());
    scene->addChild(plain.get());
    const Ref<Sprite> sprite(square('R', {1, 0}));
    Sprite* child = square('G', {1, 0});
    sprite->addChild(child);
    // Two rounds, so that the way back into the batch is tried as well. `sprite` keeps its own
    // reference, which carries it over the moments without a parent.
    for (int round = 0; round < 2; ++round) {
        batch->addChild(sprite.get());
        EXPECT_EQ(sprite->getBatch(), batch.get());
        EXPECT_EQ(child->getBatch(), batch.get());
        EXPECT_EQ(bottomRow(scene.get()), ".RG...");

        sprite->removeFromParent(false);
        plain->addChild(sprite.get());
        EXPECT_EQ(sprite->getBatch(), nullptr);
        EXPECT_EQ(child->getBatch(), nullptr);
        EXPECT_EQ(bottomRow(scene.get()), ".RG...");
        sprite->removeFromParent(false);
    }

    // A batch is given up while others still hold its sprites.
    batch->addChild(sprite.get());
    // After this the fixture's reference is the last one, so clearing it ends the batch; sprite
    // and child must drop their pointer to it.
    batch->removeFromParent();
    batch = nullptr;
    EXPECT_EQ(sprite->getBatch(), nullptr);
    EXPECT_EQ(child->getBatch(), nullptr);
    sprite->setPosition({2, 0});
    plain->addChild(sprite.get());
    EXPECT_EQ(bottomRow(scene.get()), "..RG..");
}

TEST_F(SpriteBatchTest, AProgramOfItsOwnOrAForeignChildSplitsTheCall) {
    for (const float x : {0, 1, 2, 3}) batch->addChild(square('R', {x, 0}));
    auto* special = static_cast<Sprite*>(batch->getChildren().at(1));
    // This program leaves the texture out, so the square is white. It needs a call of its own: one
    // quad before, one itself, two after.
    special->setShaderProgram(ShaderCache::instance().get("ShaderPositionColor"));
    EXPECT_EQ(bottomRow(batch.get()), "RWRR..");
    EXPECT_EQ(gl::drawCount(), 3);
    EXPECT_EQ(batch->uploads(), (std::vector<int>{1, 1, 2}));

    // The usual program means none of its own: the batch's program holds.
    special->setShaderProgram(ShaderCache::instance().get("ShaderPositionTextureColor"));
    EXPECT_EQ(bottomRow(batch.get()), "RRRR..");
    EXPECT_EQ(gl::drawCount(), 1);
    batch->setShaderProgram(ShaderCache::instance().get("ShaderPositionColor"));
    EXPECT_EQ(bottomRow(batch.get()), "WWWW..");
    batch->setShaderProgram(nullptr);

    const auto other = textureOf({"GG"});
    Sprite* foreign = Sprite::createWithTexture(other.get());
    foreign->setAnchorPoint({0, 0});
    foreign->setPosition({1, 0});
    // The two green pixels start at 2 + 1 = 3. The fourth red square is drawn later and covers the
    // first of them.
    batch->getChildren().at(2)->addChild(foreign);
    EXPECT_EQ(bottomRow(batch.get()), "RRRRG.") << "placed by its parent, below the sprites after it";
}

TEST_F(SpriteBatchTest, ForeignChildrenAreShownAndHidden) {
    const Ref<ColorLayer> layer = ColorLayer::create({0, 255, 0, 255}, {1, 1});
    batch->addChild(square('R', {1, 0}));
    for (const bool visible : {true, false, true}) {
        layer->setVisible(visible);
        if (!layer->getParent()) batch->addChild(layer.get());
        EXPECT_EQ(bottomRow(batch.get()), visible ? "GR...." : ".R....");
    }
}

TEST_F(SpriteBatchTest, SmallBatchesShareACall) {
    const Ref<Node> scene(Node::create());
    for (const float x : {0, 2, 4}) {
        SpriteBatch* const small = SpriteBatch::createWithTexture(texture.get());
        // Lets the quads of neighbouring batches be gathered: here six squares from three batches
        // at different positions.
        small->setDrawnWithNeighbours(true);
        small->setPosition({x, 0});
        small->addChild(square('R', {0, 0}));
        small->addChild(square('G', {1, 0}));
        scene->addChild(small);
    }
    EXPECT_EQ(bottomRow(scene.get()), "RGRGRG");
    EXPECT_EQ(gl::drawCount(), 1);
}

TEST_F(SpriteBatchTest, GrowsBeyondWhatOneCallCanNumber) {
    // 17001 quads have 68004 corners, more than the 65536 that 16-bit indices can tell apart. The
    // green one, added last, shows that the tail is drawn too.
    constexpr int kMany = 17000;
    for (int i = 0; i < kMany; ++i) batch->addChild(square('R', {0, 0}));
    batch->addChild(square('G', {1, 0}));
    EXPECT_EQ(bottomRow(batch.get()), "RG....");
    EXPECT_EQ(batch->uploads(), (std::vector<int>{kMany + 1}));
    batch->removeAllChildren();
    EXPECT_EQ(bottomRow(batch.get()), "......");
}

TEST_F(SpriteBatchTest, NeedsATexture) {
    EXPECT_EQ(SpriteBatch::createWithTexture(nullptr), nullptr);
    EXPECT_EQ(SpriteBatch::create("no such picture.png"), nullptr);
    EXPECT_EQ(Sprite::create("no such picture.png"), nullptr);
    EXPECT_EQ(Sprite::createWithFrame(nullptr), nullptr);
}
