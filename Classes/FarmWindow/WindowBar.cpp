/*
 * Makes the two kinds of window bar from one recipe, so that they share shape and filling and
 * differ only in the glass. Both are set to zero before they join the parent, and the caller moves
 * them afterwards.
 */
#include "Classes/FarmWindow/WindowBar.h"

static ProgressBar* makeFullBar(Batch* batch) {
    return ProgressBar::create(batch, "progress_bar_shape.png", "xp_bar_bar.png", 0.02f, 0);
}

ProgressBar* addBar(Borrowed<engine::Node> parent, Borrowed<Batch> batch, const Placement& place) {
    ProgressBar* const bar = makeFullBar(batch);
    bar->setValue(0);
    return addTo(parent, bar, place);
}

ProgressBar* addGlazedBar(Borrowed<engine::Node> parent, Borrowed<Batch> batch, const Placement& place) {
    ProgressBar* const bar = makeFullBar(batch);
    bar->setGlass(makePicture(batch, "level_bar_glass.png"));
    bar->setValue(0);
    return addTo(parent, bar, place);
}
