#include "EngineExtensions/Skins/SkinPicture.h"

engine::Sprite* skinPicture(const std::string& file, Repeat repeat) {
    engine::Sprite* const sprite = orEmptySprite(engine::Sprite::create(file));
    if (repeat != Repeat::None && sprite->getTexture()) {
        engine::Texture::Parameters parameters;
        if (repeat != Repeat::Vertical) parameters.wrapS = GL_REPEAT;
        if (repeat != Repeat::Horizontal) parameters.wrapT = GL_REPEAT;
        sprite->getTexture()->setParameters(parameters);
    }
    // Borders stay sharp in skins of odd sizes, and parts meet without a gap in scaled ones.
    sprite->setSubpixelRender(false);
    return sprite;
}

engine::Sprite* orEmptySprite(engine::Sprite* sprite) { return sprite ? sprite : engine::Sprite::create(); }
