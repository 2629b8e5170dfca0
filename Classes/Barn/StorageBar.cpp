/*
 * Builds a horizontal gauge from plain colour blocks, a dashed scale and arrows, with a frame skin
 * above them. initInterface lays everything out from the skin's own size and keeps the length that
 * a full bar has; setValue later turns a ratio into a part of that length and moves the arrows to
 * its end. setValue needs the nodes that initInterface makes, so a bar comes from create.
 */
#include "Classes/Barn/StorageBar.h"

#include "EngineExtensions/HtmlLabel/Markup.h"
#include "EngineExtensions/Layout/Widgets.h"
#include "EngineExtensions/Skins/GroupSprite3x.h"
#include "engine/node/ColorLayer.h"

#include <algorithm>

using engine::Node;

static constexpr engine::ColorAlpha kFillColor{155, 213, 53, 255};
static constexpr engine::ColorAlpha kRedZoneColor{213, 88, 58, 255};
static constexpr engine::ColorAlpha kGainColor{188, 252, 255, 255};
static constexpr int kDashesPerBigOne = 4;

// The track, inside the frame.
static float trackInset() { return byDevice(28); }
static float trackBottom() { return std::trunc(byDevice(50)); }
static float trackHeight() { return byDevice(148); }

static Node* addBlock(Node* bar, engine::ColorAlpha color, float left, float width) {
    Node* const block = engine::ColorLayer::create(color, {1, 1});
    block->setContentSize({width, trackHeight()});
    return addTo(bar, block, at(left, trackBottom()));
}

static void addDashes(Batch* batch, float end) {
    const float y = trackBottom() + byDevice(88);
    int number = 0;
    // x counts from the bar's left edge, not from the track's. Dashes 0, 4, 8 and so on are big;
    // the small ones sit byDevice(10) lower.
    for (float x = std::trunc(trackInset() + byDevice(22)); x < end; x += byDevice(44)) {
        if (number++ % kDashesPerBigOne == 0)
            addPicture(batch, "StorageProgressBigDash.png", at(x, y));
        else
            addPicture(batch, "StorageProgressSmallDash.png", at(x, y - byDevice(10)).whole());
    }
}

StorageBar* StorageBar::create(StorageProgressType kind, int width) {
    auto* const bar = engine::autoreleased(new StorageBar);
    bar->initInterface(kind, width);
    return bar;
}

void StorageBar::initInterface(StorageProgressType kind, int width) {
    skin_ = GroupSprite3x::create("StorageBar", width);
    const engine::Size size = skin_->getContentSize();
    addTo(this, skin_, at(0, size.height / 2).anchor(0, 0).z(100));
    setContentSize(size);

    const bool isExpansion = kind == StorageProgressExpansion;
    const float gainWidth = isExpansion ? std::trunc(byDevice(122)) : 0;
    const float redWidth = byDevice(isExpansion ? 112 : 124);
    // If byDevice changed nothing and an expansion skin were 1000 wide, fillEnd would be 1000 - 28
    // - 122 = 850, fillMaxWidth_ 822, and the red zone would run from 738 to 850, within the reach
    // of the fill.
    const float fillEnd = size.width - trackInset() - gainWidth;
    fillMaxWidth_ = static_cast<int>(fillEnd - trackInset());
    fill_ = addBlock(this, kFillColor, trackInset(), 0);
    if (isExpansion) addBlock(this, kGainColor, fillEnd, gainWidth);
    addBlock(this, kRedZoneColor, fillEnd - redWidth, redWidth);

    Batch* const batch = addBatch(this, "Interface");
    // fillMaxWidth_ leaves out the track's inset, so the scale ends at least one inset before the
    // red zone.
    addDashes(batch, fillMaxWidth_ - redWidth);
    shrinkToFit(
        addLabel(this, "max", Font::Default, at(fillEnd - redWidth / 2, trackBottom() + trackHeight() / 2)),
        0.8f * redWidth);
    arrows_ = addPicture(batch, "barn_bar_arrows.png",
                         at(byDevice(4), trackBottom() + byDevice(6)).anchor(0.5f, 0).z(6));
}

void StorageBar::setValue(float value) {
    // The comparison sends NaN to 0 as well. With fillMaxWidth_ at 822, a value of 0.5 gives 411
    // and 1.7 gives 822.
    const float width = value > 0 ? std::trunc(std::min(value, 1.0f) * fillMaxWidth_) : 0;
    fill_->setContentSize({width, trackHeight()});
    arrows_->setPosition({fill_->getPosition().x + width, arrows_->getPosition().y});
}
