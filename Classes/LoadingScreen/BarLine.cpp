/*
 * Cuts a stripe to the visible part of its bar by narrowing the sprite's texture rectangle. Each
 * update starts from the uncut rectangle that setImage() keeps, so cuts do not add up.
 */
#include "Classes/LoadingScreen/BarLine.h"

#include "NQ/ErrorReport.h"

#include <algorithm>
#include <cmath>

BarLine* BarLine::create(engine::Sprite* sprite) {
    BarLine* const line = engine::autoreleased(new BarLine);
    line->setImage(sprite);
    return line;
}

void BarLine::setImage(engine::Sprite* sprite) {
    if (!sprite) return reportError("sprite can't be NULL");
    sprite_ = sprite;
    sprite->setAnchorPoint({0, 0.5f});
    textureRect_ = sprite->getTextureRect();
    addChild(sprite);
}

void BarLine::updateTextureRect() {
    const float x = getPosition().x;
    // A stripe 100 wide at -30 with the edge at 50 loses 30 and 20, which leaves 50.
    const float left = std::max(-x, 0.0f);
    const float right = std::max(x + getWidth() - rightEdge_, 0.0f);
    setVisible(left + right < getWidth());
    if (!isVisible()) return;

    engine::Rect shown = textureRect_;
    shown.origin.x = std::floor(shown.origin.x + left);
    shown.size.width = std::floor(getWidth() - left - right);
    sprite_->setPosition({left, 0});
    sprite_->setTextureRect(shown);
}
