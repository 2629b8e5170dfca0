/*
 * Shows how full the silo and the barn are, holding back goods that are still flying on the
 * screen. A delayed update adds them to the gauge's flying count and books two calls, one that
 * shows the gauge and one that counts the goods as arrived. Both lead to sync, which takes the
 * flying goods off the stored count and redraws the gauge. addBars comes first, as a gauge that
 * was not added is passed over.
 */
#include "Classes/ResourceBar/ResourceBarController.h"

#include "Classes/FarmWindow/Vocabulary.h"
#include "Classes/ResourceBar/ResourceBar.h"
#include "Classes/UserController/UserController.h"
#include "NQ/ErrorReport.h"
#include "engine/action/Composition.h"
#include "engine/action/Instant.h"
#include "engine/action/Tint.h"

#include <algorithm>

using engine::Node;
using engine::Point;

static constexpr float kFadeTime = 0.5f;
static constexpr float kShownTime = 2;
// So long before the goods arrive, the gauge begins to appear.
static constexpr float kLeadTime = 1.5f;

// A part that can't be seen is not drawn either.
template <class Part>
static Part* faded(Part* part) {
    part->setOpacity(0);
    part->setVisible(false);
    return part;
}

static HtmlLabel* addSmallLabel(Node* parent, const std::string& text, const Placement& place) {
    HtmlLabel* const label = addLabel(parent, text, Font::Default, place);
    label->setScale(label->getScale() * 0.75f);
    return faded(label);
}

void ResourceBarController::addBars(Batch* group, Point point) {
    basePosition_ = point;
    addBar(group, SiloBar, phrase("silo_caption"), point);
    addBar(group, BarnBar, phrase("barn_caption"), point);
}

void ResourceBarController::addBar(Batch* group, BarType type, const std::string& caption, Point point) {
    ResourceBar* const bar = ResourceBar::createWithBatch(group);
    // Without a bar no gauge is entered in the map, and later calls for this type do nothing.
    if (!bar) return;
    Gauge& gauge = gauges_[type];
    gauge.bar = faded(placed(bar, at(point)));
    // The caption ends a little beyond the bar's left edge: for a bar 200 wide, 110 to the left of
    // the point.
    const Point left = point - Point{0.55f * gauge.bar->getContentSize().width, 0};
    gauge.caption = addSmallLabel(group->getParent(), caption, at(left).anchor(1, 0.5f));
    gauge.value = addSmallLabel(group->getParent(), "50/100", at(point));
}

void ResourceBarController::update(BarType type, int count, float delay) {
    if (!gauges_.contains(type)) return;
    // Raised at once, so that a sync before the arrival does not show these goods yet.
    gauges_.at(type).flying += count;
    callLater(delay - kLeadTime, this, &ResourceBarController::show, type);
    // The typed pointer picks the overload with two parameters; the bare name would be ambiguous.
    void (ResourceBarController::* const arrive)(BarType, int) = &ResourceBarController::update;
    callLater(delay, this, arrive, type, count);
}

void ResourceBarController::update(BarType type, int count) {
    if (!gauges_.contains(type)) return;
    gauges_.at(type).flying -= count;
    sync(type);
}

void ResourceBarController::forgetFlyingGoods() {
    // An arrival left booked would later take its count from the zeroed one, and the gauge would
    // show too much.
    cancelCalls(this);
    for (auto& [type, gauge] : gauges_) gauge.flying = 0;
}

void ResourceBarController::sync() {
    sync(SiloBar);
    sync(BarnBar);
}

void ResourceBarController::sync(BarType type) {
    if (!gauges_.contains(type)) return;
    const UserController& user = *UserController::instance();
    Gauge& gauge = gauges_.at(type);
    // With 40 stored and 5 of them in flight the gauge shows 35, and 40 once they arrive.
    gauge.count = user.getStorageItemsCount(type == SiloBar ? "silo" : "barn") - gauge.flying;
    gauge.capacity = type == SiloBar ? user.getSiloCapacity() : user.getBarnCapacity();
    updateLabels(type);
}

void ResourceBarController::updateLabels(BarType type) {
    const Gauge& gauge = gauges_.at(type);
    // A storage that is overfull shows as just full, 120 of 100 as 100/100, and a count below zero
    // as 0.
    const int shown = std::max(0, std::min(gauge.count, gauge.capacity));
    // A capacity of 0 gives an empty bar instead of a division by zero.
    gauge.bar->setPercent(gauge.capacity > 0 ? static_cast<float>(shown) / static_cast<float>(gauge.capacity)
                                             : 0);
    gauge.value->setString(std::to_string(shown) + "/" + std::to_string(gauge.capacity));
}

void ResourceBarController::show(BarType type) {
    if (!gauges_.contains(type)) return;
    // Goods that were bought have come without a flight.
    sync(type);
    const Gauge& gauge = gauges_.at(type);
    const ResourceBar* const other = getAnotherBar(type);
    // The comparison can be exact, because show copies this same y into the bar. The Hide at the
    // end of the sequence frees the place again.
    const bool isPlaceTaken = other && other->isVisible() && other->getPosition().y == basePosition_.y;
    const float y = basePosition_.y - (isPlaceTaken ? 2 * gauge.bar->getContentSize().height : 0);
    // Only the missing part of the opacity takes time: from 0 it is 0.5 seconds, from 51 it is
    // 0.4, and a gauge in full view starts its two seconds at once.
    const float fadeIn = static_cast<float>(255 - gauge.bar->getOpacity()) * kFadeTime / 255;

    for (Node* const part : std::initializer_list<Node*>{gauge.bar, gauge.caption, gauge.value}) {
        // The former sequence would otherwise go on and hide the part in the middle of the new
        // showing.
        part->stopAllActions();
        part->setPosition({part->getPosition().x, y});
        part->setVisible(true);
        part->runAction(
            engine::Sequence::create({engine::FadeTo::create(fadeIn, 255), engine::Delay::create(kShownTime),
                                      engine::FadeTo::create(kFadeTime, 0), engine::Hide::create()}));
    }
}

const ResourceBar* ResourceBarController::getAnotherBar(BarType type) const {
    for (const auto& [otherType, gauge] : gauges_) {
        if (otherType != type) return gauge.bar;
    }
    // With a single gauge there is nothing to avoid, and show takes the null as a free place.
    reportError("Only one resource bar in the map!");
    return nullptr;
}
