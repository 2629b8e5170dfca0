#pragma once

#include "engine/sprite/SpriteBatch.h"

// A batch node that draws through a texture atlas of another class.
class SpriteBatchNodeWithCustomTextureAtlas : public engine::SpriteBatch {
public:
    using SpriteBatch::initWithTexture;
    // False without a texture.
    template <class Atlas>
    bool initWithTexture(engine::Texture* texture, int capacity) {
        auto atlas = engine::makeRef<Atlas>();
        return atlas->initWithTexture(texture, capacity) && initWithAtlas(atlas);
    }
};
