#pragma once

#include "engine/base/Ref.h"
#include "engine/graphics/Texture.h"

namespace engine {

// A picture inside a texture. Trimmed pictures know where they lie in their untrimmed size.
class SpriteFrame : public Object {
public:
    static SpriteFrame* create(Texture* texture, const Rect& rect);
    static SpriteFrame* create(Texture* texture, const Rect& rect, bool rotated, Point offset,
                               Size untrimmedSize);

    Texture* getTexture() const { return texture_.get(); }
    // As the picture stands upright; a rotated one lies turned by 90 degrees clockwise in the texture.
    const Rect& getRect() const { return rect_; }
    bool isRotated() const { return rotated_; }
    // From the centre of the untrimmed picture to that of the trimmed one.
    Point getOffset() const { return offset_; }
    Size getOriginalSize() const { return untrimmedSize_; }

private:
    SpriteFrame() = default;

    Ref<Texture> texture_;
    Rect rect_;
    bool rotated_ = false;
    Point offset_;
    Size untrimmedSize_;
};

}
