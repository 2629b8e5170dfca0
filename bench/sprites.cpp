// Moves N small sprites in one batch, each with a speed of its own, for 200 frames. Prints the time of a
// whole frame, until the last pixel is there, and the part of it that went into moving them.

#include "engine/sprite/Sprite.h"
#include "engine/sprite/SpriteBatch.h"
#include "tests/support/GlScreen.h"

#include <GLES2/gl2.h>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <random>
#include <vector>

using namespace engine;
using Clock = std::chrono::steady_clock;

// Fills one batch with sprites of a single small texture and sends each on its way with a start
// and a speed drawn at random. A mover keeps the place itself and hands it to its sprite at each
// step. One clock runs over the whole loop and another adds up the moves alone, so the second
// figure is a share of the first.
constexpr int kFrames = 200;
constexpr float kSide = 8;
constexpr Size kScreen{960, 640};

struct Mover {
    Sprite* sprite;
    Point place;
    // In points a frame.
    Point speed;

    // The speed turns only after the edge is crossed, so a sprite is shown just outside for one
    // frame. At x 959 with speed 2 it goes to 961, then back to 959.
    void move() {
        place += speed;
        if (place.x < 0 || place.x > kScreen.width) speed.x = -speed.x;
        if (place.y < 0 || place.y > kScreen.height) speed.y = -speed.y;
        sprite->setPosition(place);
    }
};

static Ref<Texture> makeTexture() {
    Image image{static_cast<int>(kSide), static_cast<int>(kSide), true, {}};
    for (int i = 0; i < image.width * image.height; ++i) {
        for (const std::uint8_t channel : {80, 120, 40, 128}) image.pixels.push_back(channel);
    }
    auto texture = makeRef<Texture>();
    texture->init(image);
    return texture;
}

static std::vector<Mover> makeMovers(SpriteBatch* batch, int count) {
    // The fixed seed gives the same places and speeds on each run, so that two runs can be
    // compared.
    std::mt19937 random(1);
    const auto upTo = [&](float limit) { return std::uniform_real_distribution<float>(0, limit)(random); };
    std::vector<Mover> movers;
    for (int i = 0; i < count; ++i) {
        Sprite* sprite = Sprite::createWithTexture(batch->getTexture());
        batch->addChild(sprite);
        // Each part of the speed lies between -2 and 2. The mover holds a bare pointer, so its
        // sprite must live as long as the mover is used.
        movers.push_back({sprite, {upTo(kScreen.width), upTo(kScreen.height)}, {upTo(4) - 2, upTo(4) - 2}});
    }
    return movers;
}

static double millisecondsAFrame(Clock::duration total) {
    return std::chrono::duration<double, std::milli>(total).count() / kFrames;
}

int main(int argc, char** argv) {
    const int count = argc > 1 ? std::atoi(argv[1]) : 20000;
    GlScreen screen(static_cast<int>(kScreen.width), static_cast<int>(kScreen.height));
    const Ref<SpriteBatch> batch(SpriteBatch::createWithTexture(makeTexture().get(), count));
    std::vector<Mover> movers = makeMovers(batch.get(), count);
    // One frame is drawn and waited for before the clock starts, which keeps the cost of the first
    // drawing out of the result.
    screen.draw(batch.get());
    glFinish();

    Clock::duration moving{};
    const Clock::time_point start = Clock::now();
    for (int frame = 0; frame < kFrames; ++frame) {
        const Clock::time_point frameStart = Clock::now();
        for (Mover& mover : movers) mover.move();
        moving += Clock::now() - frameStart;
        screen.draw(batch.get());
        // Waits until the drawing is done. Without it the clock could stop while work is still
        // queued.
        glFinish();
    }
    std::printf("%d ms/frame %.2f update %.2f\n", count, millisecondsAFrame(Clock::now() - start),
                millisecondsAFrame(moving));
}
