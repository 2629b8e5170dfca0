/*
 * Makes frames in two ways; the short form passes on to the long one as an upright, untrimmed
 * picture, whose original size is the rect's own.
 */
#include "engine/sprite/SpriteFrame.h"

namespace engine {

SpriteFrame* SpriteFrame::create(Texture* texture, const Rect& rect) {
    return create(texture, rect, false, {}, rect.size);
}

SpriteFrame* SpriteFrame::create(Texture* texture, const Rect& rect, bool rotated, Point offset,
                                 Size untrimmedSize) {
    auto* frame = new SpriteFrame;
    frame->texture_ = texture;
    frame->rect_ = rect;
    frame->rotated_ = rotated;
    frame->offset_ = offset;
    frame->untrimmedSize_ = untrimmedSize;
    return autoreleased(frame);
}

}
