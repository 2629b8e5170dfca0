/*
 * Gathers quads in memory until the program, texture or blend changes or somebody flushes, then
 * uploads them all and draws them.
 */
#include "engine/graphics/Renderer.h"

#include "engine/graphics/QuadDrawing.h"
#include "engine/graphics/Texture.h"

namespace engine {

Renderer& Renderer::instance() {
    // Lives as long as the process: others draw and give up textures until its very end.
    static Renderer* const renderer = new Renderer;
    return *renderer;
}

void Renderer::addQuad(const Quad& quad, ShaderProgram* program, const Texture* texture, gl::Blend blend) {
    const GLuint textureName = texture ? texture->name() : 0;
    // A lost texture has no name, so its quad is left out; a null texture goes on with 0.
    if (texture && !textureName) return;
    if (!(program_ == program) || texture_ != textureName || blend_ != blend) {
        // Must come before the new state is stored: the waiting quads belong to the old one.
        flush();
        program_ = program;
        texture_ = textureName;
        blend_ = blend;
    }
    quads_.push_back(quad);
}

void Renderer::draw() {
    if (!vertexBuffer_) {
        GLuint name = 0;
        glGenBuffers(1, &name);
        vertexBuffer_ = name;
    }
    // Not use(): that would flush, find quads_ still filled and come back here without end.
    program_->makeCurrent();
    program_->setTransform({});
    gl::bindTexture(texture_);
    gl::setBlend(blend_);
    glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer_);
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(quads_.size() * sizeof(Quad)), quads_.data(),
                 GL_STREAM_DRAW);
    gl::drawQuads(vertexBuffer_, gl::quadIndices(), static_cast<int>(quads_.size()), 0);
    quads_.clear();
}

void Renderer::restore() { quads_.clear(); }

}
