/*
 * Binds the alpha texture to unit 1 before the base class draws the quads.
 */
#include "EngineExtensions/Batch/TextureAtlasSeparateAlpha.h"

void TextureAtlasSeparateAlpha::drawQuads(int count, int start) {
    if (count == 0 || !hasBuffers()) return;
    if (alphaTexture_) engine::gl::bindTexture(alphaTexture_->name(), 1);
    TextureAtlas::drawQuads(count, start);
}
