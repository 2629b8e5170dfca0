/*
 * Keeps quads in memory and copies them to a vertex buffer only when they are drawn.
 * initWithTexture just reserves memory; the buffers come with restore, and until then drawQuads
 * does nothing. Changes mark the atlas as dirty, and the next draw uploads the quads that it is
 * asked for.
 */
#include "engine/sprite/TextureAtlas.h"

#include "engine/graphics/QuadDrawing.h"

#include <algorithm>

namespace engine {

static GLsizeiptr bytesOf(int quads) { return static_cast<GLsizeiptr>(quads) * GLsizeiptr{sizeof(Quad)}; }

TextureAtlas::~TextureAtlas() {
    const GLuint buffer = vertexBuffer_;
    if (buffer) glDeleteBuffers(1, &buffer);
}

bool TextureAtlas::initWithTexture(Texture* texture, int capacity) {
    if (!texture) return false;
    texture_ = texture;
    capacity_ = capacity > 0 ? capacity : kDefaultCapacity;
    quads_.reserve(static_cast<std::size_t>(capacity_));
    return true;
}

void TextureAtlas::restore() { makeBuffers(); }

void TextureAtlas::makeBuffers() {
    GLuint buffer = vertexBuffer_;
    if (!buffer) glGenBuffers(1, &buffer);
    vertexBuffer_ = buffer;
    indexBuffer_ = gl::quadIndices();
    glBindBuffer(GL_ARRAY_BUFFER, buffer);
    glBufferData(GL_ARRAY_BUFFER, bytesOf(capacity_), nullptr, GL_DYNAMIC_DRAW);
    glBindBuffer(GL_ARRAY_BUFFER, 0);
    // The storage is new and holds nothing of the quads yet.
    dirty_ = true;
}

void TextureAtlas::resize(int count) {
    quads_.resize(static_cast<std::size_t>(count));
    dirty_ = true;
    if (count <= capacity_) return;
    // At least doubles, so that adding quads singly seldom reallocates: from 29, a count of 30
    // gives 58, one of 100 gives 100.
    capacity_ = std::max(count, capacity_ * 2);
    if (hasBuffers()) makeBuffers();
}

void TextureAtlas::drawQuads(int count, int start) {
    if (count == 0 || !hasBuffers()) return;
    gl::bindTexture(texture_->name());
    if (dirty_) {
        glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer_);
        glBufferSubData(GL_ARRAY_BUFFER, bytesOf(start), bytesOf(count),
                        &quads_[static_cast<std::size_t>(start)]);
        dirty_ = false;
    }
    gl::drawQuads(vertexBuffer_, indexBuffer_, count, start);
}

}
