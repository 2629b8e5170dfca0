/*
 * Each start asks by dynamic_cast whether the node has what the action changes, and keeps the
 * typed pointer for progress, which does nothing when it is null. Fades and tints also read their
 * starting value there; the radial timer's action has both ends from its creation.
 */
#include "engine/action/Tint.h"

#include "engine/node/Colored.h"
#include "engine/sprite/RadialTimer.h"

#include <algorithm>
#include <cmath>

namespace engine {

// Eases may swing beyond what a byte holds.
static std::uint8_t between(int from, int to, float fraction) {
    // Worked out in signed numbers, so a falling value is fine: from 100 to 0, a fraction of 1.1
    // gives -10, which ends as 0.
    const float value = static_cast<float>(from) + static_cast<float>(to - from) * fraction;
    // Limited before the cast, which would wrap 261 round to 5. The limits are long because lround
    // gives a long and clamp wants one type.
    return static_cast<std::uint8_t>(std::clamp(std::lround(value), 0l, 255l));
}

FadeTo* FadeTo::create(float duration, int opacity) { return autoreleased(new FadeTo(duration, opacity)); }

void FadeTo::start(Node* target) {
    TimedAction::start(target);
    colored_ = dynamic_cast<Colored*>(target);
    if (colored_) from_ = colored_->getOpacity();
}

void FadeTo::progress(float fraction) {
    if (colored_) colored_->setOpacity(between(from_, to_, fraction));
}

FadeIn* FadeIn::create(float duration) { return autoreleased(new FadeIn(duration)); }

// Lives here because FadeOut is declared after FadeIn.
TimedAction* FadeIn::reverse() const { return FadeOut::create(getDuration()); }

FadeOut* FadeOut::create(float duration) { return autoreleased(new FadeOut(duration)); }

TintTo* TintTo::create(float duration, Color color) { return autoreleased(new TintTo(duration, color)); }

void TintTo::start(Node* target) {
    TimedAction::start(target);
    colored_ = dynamic_cast<Colored*>(target);
    if (colored_) from_ = colored_->getColor();
}

void TintTo::progress(float fraction) {
    if (!colored_) return;
    // Each channel is rounded and limited by itself.
    colored_->setColor({between(from_.r, to_.r, fraction), between(from_.g, to_.g, fraction),
                        between(from_.b, to_.b, fraction)});
}

ProgressFromTo* ProgressFromTo::create(float duration, float from, float to) {
    return autoreleased(new ProgressFromTo(duration, from, to));
}

void ProgressFromTo::start(Node* target) {
    TimedAction::start(target);
    timer_ = dynamic_cast<RadialTimer*>(target);
}

void ProgressFromTo::progress(float fraction) {
    // Not limited here, so an ease that swings may pass values beyond from_ and to_.
    if (timer_) timer_->setPercentage(from_ + (to_ - from_) * fraction);
}

}
