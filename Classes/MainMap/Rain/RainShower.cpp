/*
 * Lets drops fall in bursts and shows splashes where some of them land. A drop goes from letFall
 * through its action sequence to onRainDropComplete, which hides it and may start a splash that is
 * hidden again when its animation ends. Being hidden is the only mark of a free drop or splash, so
 * visibility must not be changed for other reasons. The pool of drops grows on demand, while the
 * splashes are made once in the constructor.
 */
#include "Classes/MainMap/Rain/RainShower.h"

#include "Classes/MainMap/MainMap.h"
#include "Classes/SkeletAnimation/SkeletAnimation.h"
#include "EngineExtensions/Layout/Widgets.h"
#include "NQ/Random.h"
#include "engine/action/Composition.h"
#include "engine/action/Instant.h"
#include "engine/action/Motion.h"
#include "engine/action/Tint.h"

#include <algorithm>
#include <cmath>

using engine::Node;
using engine::Point;
using engine::Sprite;

static constexpr int kSplashes = 10;
static constexpr int kSplashPercent = 30;

template <class T>
static T* firstHidden(const std::vector<T*>& pool) {
    const auto found = std::ranges::find(pool, false, &Node::isVisible);
    return found == pool.end() ? nullptr : *found;
}

// The draw that allowed the splash also picks it. Of the draws below 30, 1 to 5 give the first, 6
// to 17 the second, and 0 and 18 to 29 the third.
static const char* splashFor(int drawn) {
    if (drawn >= 1 && drawn <= 5) return "rain_drop_1";
    return drawn >= 6 && drawn <= 17 ? "rain_drop_2" : "rain_drop_3";
}

RainShower::RainShower() : dropBatch_(addBatch(this, "GraphicDump/rain/lib")) {
    for (int i = 0; i < kSplashes; ++i) {
        SkeletAnimation* const splash = SkeletAnimation::create("rain");
        // The pool may thus stay short or empty, and then drops land without a splash.
        if (!splash) return;
        splash->setVisible(false);
        addChild(splash);
        splashAnimations_.push_back(splash);
    }
}

void RainShower::createRain(int dropsACell, float tilt) {
    if (!dropBatch_) return;
    // With 3 drops a cell the gap is a third of a cell, and a burst has 6 x 6 = 36 drops.
    const float gap = 1 / static_cast<float>(dropsACell);
    for (int i = 0; i < 2 * dropsACell; ++i) {
        for (int j = 0; j < 2 * dropsACell; ++j) {
            const Point ground =
                MainMap::getPosOfCell(static_cast<float>(i) * gap, static_cast<float>(-j) * gap);
            // Shifts each drop sideways by a few whole points, so that the grid does not show.
            letFall(ground + Point{std::trunc(randomFraction() * 10 - 5), kHeight}, tilt);
        }
    }
}

void RainShower::letFall(Point from, float tilt) {
    Sprite* const drop = getFreeRainDrop();
    drop->setPosition(from);
    drop->setRotation(tilt);
    // The drop counts as taken from now on, but stays unseen through the random delay that spreads
    // the burst.
    drop->setOpacity(0);
    drop->setVisible(true);
    drop->setScale(0.1f + 0.4f * randomFraction());
    // The path is turned by the same tilt as the picture, so a drop falls along its own length. At
    // a tilt of 8 it lands about 33 points to the side.
    drop->runAction(engine::Sequence::create({
        engine::Delay::create(0.3f * randomFraction()),
        engine::FadeTo::create(0.1f, randomFraction() > 0.5f ? 255 : 130),
        engine::MoveBy::create(1, Point{0, -kHeight}.rotated(tilt)),
        engine::Call::create([this](Node* fallen) { onRainDropComplete(fallen); }),
    }));
}

Sprite* RainShower::getFreeRainDrop() {
    Sprite* const drop = firstHidden(dropSprites_);
    return drop ? drop : dropSprites_.emplace_back(addPicture(dropBatch_, "img_1.png", at(0, 0)));
}

void RainShower::onRainDropComplete(Node* drop) {
    drop->setVisible(false);
    const int drawn = randomPercent();
    // When all splashes are busy, the drop simply vanishes.
    SkeletAnimation* const splash = drawn < kSplashPercent ? firstHidden(splashAnimations_) : nullptr;
    if (!splash) return;
    splash->setPosition(drop->getPosition() - Point{0, 20});
    splash->restartCache();
    splash->setVisible(true);
    splash->playAnimation(splashFor(drawn), true,
                          BoundCallCreator::create(this, &RainShower::onDropAnimationComplete, splash));
}

void RainShower::onDropAnimationComplete(SkeletAnimation* splash) { splash->setVisible(false); }

void RainShower::stopDrops() {
    // This also drops the last step of each sequence, so none of these drops lands or splashes.
    for (Sprite* const drop : dropSprites_) drop->stopAllActions();
}
