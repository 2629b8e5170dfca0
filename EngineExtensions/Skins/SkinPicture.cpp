#include "EngineExtensions/Skins/SkinPicture.h"

engine::Sprite* skinPicture(const std::string& file, Tiling tiling) {
    engine::Sprite* const sprite = orEmptySprite(engine::Sprite::create(file));
    if (tiling != Tiling::None && sprite->getTexture()) {
        engine::Texture::Parameters parameters;
        if (tiling != Tiling::Vertical) parameters.wrapS = GL_REPEAT;
        if (tiling != Tiling::Horizontal) parameters.wrapT = GL_REPEAT;
        sprite->getTexture()->setParameters(parameters);
    }
    // Borders stay sharp in skins of odd sizes, and parts meet without a gap in scaled ones.
    sprite->setSubpixelRender(false);
    return sprite;
}

engine::Sprite* orEmptySprite(engine::Sprite* sprite) { return sprite ? sprite : engine::Sprite::create(); }
