/*
 * Hangs an arrow on a map cell or a button and lets it swing there until it is taken off. The node
 * becomes a child of its target, while the swing and the pulse run on the sprite inside it.
 * Showing it stops no earlier action, so hide belongs between two showings.
 */
#include "Classes/Tutorial/TutorialArrow.h"

#include "Classes/MainMap/MainMap.h"
#include "Classes/MainMap/MainMapModel.h"
#include "EngineExtensions/GameButtons/AButton.h"
#include "EngineExtensions/Layout/Widgets.h"
#include "EngineExtensions/Skins/SkinPicture.h"
#include "engine/action/Composition.h"
#include "engine/action/Ease.h"
#include "engine/action/Motion.h"

#include <cmath>

using namespace engine;

static constexpr float kSwing = 30;
static constexpr float kSwingTime = 0.5f;
static constexpr float kEaseRate = 0.5f;

TutorialArrow::TutorialArrow()
    : sprite_(addTo(this, orEmptySprite(Sprite::create("tutorial_arrow.png")), at(0, 0).anchor(0.5f, 0))) {
    // The map has one size on all devices.
    sprite_->setScale(byDevice(0.5f, 1, 2));
}

void TutorialArrow::showAtCell(Point cell) {
    CellPlaceholder* const placeholder =
        MainMapModel::instance()->getPlaceholderAtPos(static_cast<int>(cell.x), static_cast<int>(cell.y));
    if (!placeholder) return;
    placeholder->addChild(this, 1000);
    // At a map scale of 0.5 the arrow starts 15 above the cell, drops to 0 and rises again.
    const float height = std::trunc(MainMap::instance()->getMapScale() * kSwing);
    sprite_->setRotation(0);
    sprite_->setPosition({0, height});
    bounce({0, -height});
}

void TutorialArrow::showAtButton(AButton* button, bool fromTheRight) {
    sprite_->setRotation(fromTheRight ? 90 : -90);
    sprite_->setScale(1);
    // From the right, a button 100 wide gives 30 + 50 = 80, and the swing of -30 ends at 50, half
    // the width.
    const float x = fromTheRight ? kSwing + static_cast<float>(button->getWidth()) / 2
                                 : -kSwing - sprite_->getContentSize().width / 2;
    sprite_->setPosition({x, 0});
    button->addChild(this, 10);
    // A button may hand its children to its picture, whose origin is a corner.
    if (const auto* const picture = dynamic_cast<Sprite*>(getParent())) setPosition(middleOf(picture));
    bounce({fromTheRight ? -kSwing : kSwing, 0});
}

void TutorialArrow::bounce(Point swing) {
    // Both moves are relative and cancel out, as do the scales below: 0.8 * 1.25 = 1. So nothing
    // drifts, however often they repeat.
    sprite_->runAction(RepeatForever::create(
        Sequence::create({EaseIn::create(MoveBy::create(kSwingTime, swing), kEaseRate),
                          EaseOut::create(MoveBy::create(kSwingTime, -swing), kEaseRate)})));
    sprite_->runAction(RepeatForever::create(
        Sequence::create({ScaleBy::create(kSwingTime, 0.8f), ScaleBy::create(kSwingTime, 1.25f)})));
}

void TutorialArrow::hide() {
    sprite_->stopAllActions();
    // The parent may hold the last reference, so this comes last.
    removeFromParent();
}
