#pragma once

#include "engine/graphics/Vertex.h"

#include <GLES2/gl2.h>

namespace engine::gl {

// Corner numbers for quads in a row, the same for every vertex buffer.
GLuint quadIndices();

// Draws quads of a vertex buffer with the program, texture and blend that are set.
void drawQuads(GLuint vertexBuffer, GLuint indexBuffer, int count, int start);
// One quad that lies in no buffer.
void drawQuad(const Quad& quad);

}
