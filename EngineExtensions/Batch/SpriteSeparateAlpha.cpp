/*
 * Makes sprites with a second texture for alpha and draws each with a call of its own. Drawing
 * binds the colours to unit 0 and the alpha to unit 1, where the program expects them.
 */
#include "EngineExtensions/Batch/SpriteSeparateAlpha.h"

#include "engine/graphics/QuadDrawing.h"
#include "engine/graphics/ShaderCache.h"
#include "engine/graphics/TextureCache.h"

namespace gl = engine::gl;

SpriteSeparateAlpha* SpriteSeparateAlpha::create(engine::SpriteFrame* frame,
                                                 const std::string& alphaTexturePath) {
    SpriteSeparateAlpha* const sprite = createWithSpriteFrame(frame);
    if (sprite) sprite->setAlphaTexture(engine::TextureCache::instance().addImage(alphaTexturePath));
    return sprite;
}

SpriteSeparateAlpha* SpriteSeparateAlpha::createWithSpriteFrame(engine::SpriteFrame* frame) {
    if (!frame) return nullptr;
    auto* const sprite = engine::autoreleased(new SpriteSeparateAlpha);
    if (!sprite->initWithTexture(frame->getTexture(), frame->getRect(), false)) return nullptr;
    sprite->setDisplayFrame(frame);
    return sprite;
}

void SpriteSeparateAlpha::draw() {
    // Name 0 binds no texture, so a sprite without an alpha texture does not use the one left by
    // the sprite before.
    const auto nameOf = [](const engine::Texture* texture) { return texture ? texture->name() : 0; };
    const engine::ShaderCache& programs = engine::ShaderCache::instance();
    engine::ShaderProgram* program = getShaderProgram();
    // Only the engine's standard program is replaced; one that was set on the sprite stays.
    if (program == programs.spriteProgram()) program = programs.get(kProgram);
    program->use();
    // The quad's corners are written in world coordinates below, so the program gets no further
    // transform.
    program->setTransform({});
    gl::setBlend(getBlend());
    gl::bindTexture(nameOf(getTexture()));
    gl::bindTexture(nameOf(alphaTexture_.get()), 1);
    engine::Quad quad;
    writeQuad(getWorldTransform(), quad);
    gl::drawQuad(quad);
}
