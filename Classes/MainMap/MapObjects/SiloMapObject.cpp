/*
 * Shows the silo's fill as a column picture cut to height, with a limiter picture on its top.
 * create hangs one such pair in the click animation and, where there is a place for it, another in
 * the default one. setSiloFillPercent then resizes them together, so the level stays the same when
 * the animation changes.
 */
#include "Classes/MainMap/MapObjects/SiloMapObject.h"

#include "Classes/Barn/BarnSilo.h"
#include "Classes/SkeletAnimation/SkeletAnimation.h"
#include "NQ/ErrorReport.h"
#include "NQ/FormatString.h"

#include <algorithm>

// How much of the column's picture a full silo does not show.
static constexpr float kHeadroom = 15;

// Stages out of range take the nearest entry: 0 gives the first, 9 the last.
static engine::Point limiterOffset(int stage) {
    static constexpr engine::Point byStage[] = {{4, -15}, {4, -15}, {6, -25}, {6, -35}};
    return byStage[std::clamp(stage, 1, 4) - 1];
}

static std::string columnOf(int stage) { return formatString("granary_%d_progress_full.png", stage); }

SiloMapObject* SiloMapObject::create(const std::string& animationName, int stage) {
    auto* const silo = createSingletonMapObject<SiloMapObject>(animationName);
    if (silo) silo->initialization(stage);
    return silo;
}

void SiloMapObject::initialization(int stage) {
    stage_ = stage;
    gauges_.clear();
    // The gauges hang on sprites of the animation and are kept as plain pointers, so those sprites
    // must stay.
    getAnimation()->setAllowToDestroyLazySpites(false);
    if (!getAnimation()->getLayer("click", "progress_bar")) return;
    Node* const whileClicked = getGaugeParent("click");
    if (!whileClicked) return reportError("FATAL ERROR: layerLazySprite == NULL");
    addGauge(*whileClicked);
    if (Node* const atRest = getGaugeParent("default")) addGauge(*atRest);
    updateFilledSilo();
}

void SiloMapObject::addGauge(Node& parent) {
    Batch& pictures = *getAnimation()->getBatch();
    const Gauge gauge{pictures.getSprite(columnOf(stage_)),
                      pictures.getSprite(formatString("granary_%d_progress_limiter.png", stage_))};
    // Half a pair is not kept, so setSiloFillPercent needs no null checks.
    if (!gauge.full || !gauge.limiter) return;
    for (engine::Sprite* const sprite : {gauge.full, gauge.limiter}) {
        sprite->setAnchorPoint({0, 0});
        parent.addChild(sprite);
    }
    gauges_.push_back(gauge);
}

void SiloMapObject::setSiloFillPercent(float fill) {
    // The full height comes from the frame, because the sprite's own rectangle may already be cut.
    const engine::SpriteFrame* const column =
        getAnimation()->getBatch()->batchSpriteFrameByName(columnOf(stage_));
    if (gauges_.empty() || !column) return;
    const engine::Rect& fullRect = column->getRect();
    // With a picture 115 high and a fill of 0.5 the column is 50 high, and at stage 3 the limiter
    // stands at {6, 25}.
    const float height = std::min(fill, 1.0f) * (fullRect.size.height - kHeadroom);
    for (const Gauge& gauge : gauges_) {
        gauge.full->setTextureRect({fullRect.origin, {fullRect.size.width, height}});
        gauge.limiter->setPosition(limiterOffset(stage_) + engine::Point{0, height});
    }
}

void SiloMapObject::presentTo(BarnSilo& window) { window.setCurrentSilo(this); }
