/*
 * Draws a column of progress bars from empty to full, with values close to both ends, where errors
 * of drawing show first, and beside it a half full bar with a glass.
 */
#include "EngineExtensions/ProgressBar/ProgressBar.h"

#include "NQ/NQDefine.h"
#include "tests/pictures/Picture.h"

static const Picture progressBars("progress_bars", [](Stage& stage) {
    Batch* const batch = Batch::create(&stage.root(), "Interface");
    float y = 0.3f;
    for (const float value : {0.0f, 0.05f, 0.5f, 0.95f, 1.0f}) {
        ProgressBar* const bar = ProgressBar::create(batch, "xp_bar_back.png", "xp_bar_bar.png", 0.055f, 0);
        bar->setValue(value);
        // Both coordinates are scaled by the height, so the layout keeps its proportions on a
        // screen of another shape.
        bar->setPosition(engine::Point{-0.35f, y} * NQDefine::height());
        stage.root().addChild(bar);
        y -= 0.1f;
    }

    ProgressBar* const withGlass = ProgressBar::create(batch, "xp_bar_back.png", "xp_bar_bar.png", 0.055f, 0);
    withGlass->setValue(0.5f);
    withGlass->setGlass(batch->getSprite("tick.png"));
    // Level with the third bar of the column (0.3 - 2 * 0.1), which also stands at 0.5, so the two
    // can be compared.
    withGlass->setPosition(engine::Point{0.35f, 0.1f} * NQDefine::height());
    stage.root().addChild(withGlass);
});
