#pragma once

#include "engine/base/Ref.h"
#include "engine/graphics/Texture.h"
#include "engine/graphics/Vertex.h"

#include <span>
#include <vector>

namespace engine {

// Many quads of one texture in one buffer of the GPU.
class TextureAtlas : public Object {
public:
    static constexpr int kDefaultCapacity = 29;

    ~TextureAtlas() override;
    bool initWithTexture(Texture* texture, int capacity);

    Texture* getTexture() const { return texture_.get(); }
    void setTexture(Texture* texture) { texture_ = texture; }

    // Whoever writes to them marks the atlas as dirty.
    std::span<Quad> quads() { return quads_; }
    // Sets the number of quads; the buffer grows as needed.
    void resize(int count);
    void markDirty() { dirty_ = true; }
    bool isDirty() const { return dirty_; }

    void drawQuads() { drawQuads(static_cast<int>(quads_.size()), 0); }
    // With the program and blend that are set. While dirty it uploads these quads first. Makes no GL
    // call for none, or without buffers. Overriders bind what else they need and call this form.
    virtual void drawQuads(int count, int start);

    bool hasBuffers() const { return vertexBuffer_ && indexBuffer_; }
    // New buffers, at first and after the context was lost.
    virtual void restore();

protected:
    gl::Name vertexBuffer_;
    // Shared by all atlases.
    gl::Name indexBuffer_;
    bool dirty_ = true;

private:
    void makeBuffers();

    Ref<Texture> texture_;
    std::vector<Quad> quads_;
    // In quads, of the vertex buffer.
    int capacity_ = 0;
};

}
