/*
 * Shows the veil while the level is not reached, and fades it together with the card.
 */
#include "Classes/Upgrade/UpgradeCard.h"

#include "EngineExtensions/ColoredChildren.h"
#include "EngineExtensions/Layout/Widgets.h"
#include "engine/node/ColorLayer.h"

#include <algorithm>

static constexpr std::uint8_t kVeilOpacity = 178;

void UpgradeCard::addVeil(engine::Size size) {
    veil_ = addTo(this, engine::ColorLayer::create({255, 226, 126, kVeilOpacity}, size),
                  at(size.width / -2, size.height / -2));
}

void UpgradeCard::setIsActive(bool reached) {
    isActive_ = reached;
    if (veil_) veil_->setVisible(!reached);
}

void UpgradeCard::setOpacity(std::uint8_t opacity) {
    storeOpacity(opacity);
    setChildrenOpacity(this, opacity);
    // Comes after the children's opacity, so that the cap has the last word: 100 stays 100, but
    // 255 becomes 178.
    if (veil_) veil_->setOpacity(std::min(opacity, kVeilOpacity));
}
