#pragma once

#include <GLES2/gl2.h>

namespace engine::gl {

// Corner numbers for quads in a row, the same for every vertex buffer.
GLuint quadIndices();

// Draws quads of a vertex buffer with the program, texture and blend that are set.
void drawQuads(GLuint vertexBuffer, GLuint indexBuffer, int count, int start);

}
