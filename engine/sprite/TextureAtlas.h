#pragma once

#include "engine/base/Ref.h"
#include "engine/graphics/Texture.h"
#include "engine/graphics/Vertex.h"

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

    std::vector<Quad>& quads() { return quads_; }
    void markDirty() { dirty_ = true; }

    void drawQuads() { drawQuads(static_cast<int>(quads_.size()), 0); }
    // Uploads first when something changed. Costs no GL call for none, or without buffers.
    virtual void drawQuads(int count, int start);

    // New buffers after the context was lost.
    virtual void restore();

protected:
    GLuint vertexBuffer_ = 0;
    GLuint indexBuffer_ = 0;
    bool dirty_ = true;

private:
    Ref<Texture> texture_;
    std::vector<Quad> quads_;
};

}
