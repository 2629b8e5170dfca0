#pragma once

#include "engine/sprite/TextureAtlas.h"

// Its quads take their opacity from a second texture, for the program "SpriteSeparateAlpha".
class TextureAtlasSeparateAlpha : public engine::TextureAtlas {
public:
    void setAlphaTexture(engine::Texture* texture) { alphaTexture_ = texture; }
    using TextureAtlas::drawQuads;
    void drawQuads(int count, int start) override;

private:
    engine::Ref<engine::Texture> alphaTexture_;
};
