#pragma once

#include "engine/base/Ref.h"
#include "engine/graphics/GlState.h"
#include "engine/graphics/ShaderProgram.h"
#include "engine/graphics/Vertex.h"

#include <vector>

namespace engine {

class Texture;

// Collects single quads and draws neighbours with the same program, texture and blend in one call.
class Renderer {
public:
    static Renderer& instance();

    // Corners in scene coordinates.
    void addQuad(const Quad& quad, ShaderProgram* program, const Texture* texture, gl::Blend blend);
    // Draws what is collected. The state functions of gl and ShaderProgram::use do this by themselves.
    void flush() {
        if (!quads_.empty()) draw();
    }

    // Drops what is collected, after the context was lost.
    void restore();

private:
    void draw();

    std::vector<Quad> quads_;
    Ref<ShaderProgram> program_;
    GLuint texture_ = 0;
    gl::Blend blend_;
    gl::Name vertexBuffer_;
};

}
