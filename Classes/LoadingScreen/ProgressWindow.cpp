/*
 * Fills a loading bar from two sources: the progress that is reported, and the time for which the
 * window has been active. Both end in showProgress, which sets the bar and cuts the stripes at its
 * filled edge. The stripes move by an endless action of their own, whatever the progress. Without
 * the atlas there is neither bar nor stripe, yet progress is still counted.
 */
#include "Classes/LoadingScreen/ProgressWindow.h"

#include "Classes/LoadingScreen/BarLine.h"
#include "Classes/LoadingScreen/ProgressAction.h"
#include "EngineExtensions/Layout/Widgets.h"
#include "EngineExtensions/ProgressBar/ProgressBar.h"
#include "engine/action/Composition.h"

#include <algorithm>
#include <cmath>

static constexpr int kCapacity = 50;
static constexpr int kStripes = 7;
// Then each stripe is back where it began.
static constexpr float kCycleSeconds = 10;
// The bar creeps over this share of what is left at most, and over half of that in so many seconds.
static constexpr float kCreepShare = 0.85f;
static constexpr float kHalfCreepSeconds = 2.5f;

ProgressWindow::ProgressWindow() : batch(Batch::create(this, "LoadingScreen", kCapacity)) {
    scheduleUpdate();
    if (!batch) return;
    bar = ProgressBar::create(batch, "progressbar_empty.png", "progressbar_full.png", 0, 0);
    bar->setGlass(batch->getSprite("progressbar_base.png"));
    bar->setValue(0);
    addChild(bar, 100);
    addStripes();
    runAction(engine::RepeatForever::create(
        ProgressAction::create(kCycleSeconds, [this](float fraction) { onLineMoveProgress(fraction); })));
}

void ProgressWindow::addStripes() {
    for (int i = 0; i < kStripes; ++i) {
        BarLine* const stripe = BarLine::create(batch->getSprite("progressbar_line.png"));
        stripes_.push_back(addTo(bar->getBarSprite(), stripe, at(0, bar->getContentSize().height / 2)));
    }
    stripeStart_ = byDevice(-48);
    // Each stripe takes its width and a gap, so the way holds all seven at equal distances, also
    // across the wrap.
    stripeEnd_ = stripeStart_ + kStripes * (byDevice(16) + stripes_.front()->getWidth());
    onLineMoveProgress(0);
}

void ProgressWindow::onLineMoveProgress(float fraction) {
    const float way = stripeEnd_ - stripeStart_;
    float x = -way * fraction;
    for (BarLine* const stripe : stripes_) {
        // With a way of 700 and a start of -48, at fraction 0.5 the first stripe would be at -350,
        // so it is shown at 350.
        stripe->setPosition({x < stripeStart_ ? x + way : x, stripe->getPosition().y});
        stripe->updateTextureRect();
        x += way / kStripes;
    }
}

void ProgressWindow::setLoadingProgress(float value) {
    // addLoadingProgress ends here too, so its sums are capped as well.
    loadingProgress = std::min(value, 1.0f);
    showProgress();
}

float ProgressWindow::getShownProgress() const {
    // After 2.5 seconds the creep is 0.85 * 2.5 / 5 = 0.425, so a progress of 0.2 is shown as 0.2
    // + 0.8 * 0.425 = 0.54.
    const float creep = kCreepShare * waitedSeconds_ / (waitedSeconds_ + kHalfCreepSeconds);
    return std::lerp(loadingProgress, 1.0f, creep);
}

void ProgressWindow::update(float seconds) {
    if (!buttonsController->getIsActive()) return;
    waitedSeconds_ += seconds;
    showProgress();
}

void ProgressWindow::showProgress() {
    if (!bar) return;
    bar->setValue(getShownProgress());
    for (BarLine* const stripe : stripes_) {
        stripe->setRightEdge(bar->getBarSprite()->getTextureRect().size.width);
        stripe->updateTextureRect();
    }
}
