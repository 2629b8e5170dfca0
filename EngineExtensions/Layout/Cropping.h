#pragma once

#include "engine/sprite/Sprite.h"

// Shows so much of a picture from its left end: plates that fit a text, bars that fill. The picture must be
// untrimmed, and at least that wide.
inline void cropToWidth(engine::Sprite* picture, float width) {
    engine::Rect shown = picture->getTextureRect();
    shown.size.width = width;
    picture->setTextureRect(shown);
}
