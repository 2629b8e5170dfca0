#pragma once

#include "engine/graphics/GlState.h"
#include "engine/graphics/Vertex.h"

namespace engine {

class ShaderProgram;
class Texture;

// Collects single quads and draws neighbours with the same program, texture and blend in one call.
class Renderer {
public:
    static Renderer& instance();

    // Corners in scene coordinates.
    void addQuad(const Quad& quad, ShaderProgram* program, const Texture* texture, gl::Blend blend);
    // Draws what is collected. Whoever calls GL by itself does this first.
    void flush();

    // Buffers are gone after the context was lost.
    void restore();
};

}
