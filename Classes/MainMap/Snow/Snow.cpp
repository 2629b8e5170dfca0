/*
 * Makes snow fall in fixed steps, fifty a second. Each step moves and turns the flakes, removes
 * those below the lower edge, and at every tenth step adds one at the top. start runs many steps
 * at once before it sets the timer, so the first picture already shows flakes at different
 * heights.
 */
#include "Classes/MainMap/Snow/Snow.h"

#include "EngineExtensions/CallerManager/DeferredCalls.h"
#include "EngineExtensions/Layout/Widgets.h"
#include "NQ/NQDefine.h"
#include "NQ/Random.h"

#include <cmath>

static constexpr float kStepSeconds = 0.02f;
// These add 20 flakes, of which some may already have fallen out.
static constexpr int kStepsAtStart = 200;
static constexpr int kStepsAFlake = 10;

Snow::Snow() : areaSize_{NQDefine::width(), NQDefine::height()}, batch_(addBatch(this, "Interface")) {}

void Snow::start() {
    // Without this a second start would leave two timers running and the old flakes in the air.
    stop();
    for (int i = 0; i < kStepsAtStart; ++i) step();
    callEvery(kStepSeconds, this, &Snow::step);
}

void Snow::stop() {
    cancelCalls(this);
    for (const SnowFlake& flake : flakes_) flake.sprite->removeFromParent();
    flakes_.clear();
}

void Snow::step() {
    for (SnowFlake& flake : flakes_) {
        Node& sprite = *flake.sprite;
        sprite.setPosition(sprite.getPosition() + flake.velocity);
        sprite.setRotation(sprite.getRotation() + flake.spinSpeed);
        if (sprite.getPosition().y >= -areaSize_.height / 2) continue;
        sprite.removeFromParent();
        // Only marks the flake. Erasing it here would upset the loop over the vector.
        flake.sprite = nullptr;
    }
    std::erase_if(flakes_, [](const SnowFlake& flake) { return !flake.sprite; });
    if (++stepCount_ % kStepsAFlake == 0 && batch_) addFlake();
}

void Snow::addFlake() {
    const float x = areaSize_.width * (randomFraction() - 0.5f);
    Node* const sprite = addPicture(batch_, "snowflake.png", at(x, areaSize_.height / 2));
    sprite->setScale(0.6f + 0.5f * randomFraction());
    const float driftAmplitude = 1 + randomFraction();
    const float drift = driftAmplitude * std::sin(10 * randomFraction());
    // Larger flakes fall faster. Where byDevice gives 10, scales of 0.6 to 1.1 make 6 to 11 points
    // a step.
    const float fall = byDevice(10, 5, 2) * sprite->getScale();
    flakes_.push_back({sprite, {drift, -fall}, 10 * randomFraction() - 5});
}
