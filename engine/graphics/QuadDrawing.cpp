/*
 * Draws quads as pairs of triangles from a vertex buffer, with one index buffer that serves them
 * all, or a lone quad as a strip straight from memory.
 */
#include "engine/graphics/QuadDrawing.h"

#include "engine/graphics/GlState.h"

#include <algorithm>
#include <cstddef>
#include <vector>

namespace engine::gl {

// As many as 16 bits can number the corners of.
static constexpr int kQuadsPerCall = 65536 / 4;

// The static name reads 0 before the first call and again after the context was lost; then the
// buffer is filled anew.
GLuint quadIndices() {
    static Name buffer;
    if (buffer) return buffer;
    GLuint name = 0;
    glGenBuffers(1, &name);
    if (!name) return 0; // there is no context
    std::vector<GLushort> indices;
    indices.reserve(kQuadsPerCall * 6);
    for (int corner = 0; corner < kQuadsPerCall * 4; corner += 4) {
        // Both triangles share the edge between corners 1 and 2. The second quad gets 4, 5, 6, 7,
        // 6, 5; the last one reaches 65532 + 3 = 65535, the most a GLushort holds.
        for (const int i : {0, 1, 2, 3, 2, 1}) indices.push_back(static_cast<GLushort>(corner + i));
    }
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, name);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(indices.size() * sizeof(GLushort)),
                 indices.data(), GL_STATIC_DRAW);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, 0);
    buffer = name;
    return name;
}

// The first quad's place in the buffer that is bound, or in memory while none is.
static void pointAttributes(std::uintptr_t firstQuad) {
    const auto offset = [firstQuad](std::size_t member) {
        return reinterpret_cast<const void*>(firstQuad + member);
    };
    glVertexAttribPointer(Position, 3, GL_FLOAT, GL_FALSE, sizeof(Vertex), offset(offsetof(Vertex, x)));
    glVertexAttribPointer(VertexColor, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(Vertex),
                          offset(offsetof(Vertex, color)));
    glVertexAttribPointer(TextureCoordinate, 2, GL_FLOAT, GL_FALSE, sizeof(Vertex),
                          offset(offsetof(Vertex, u)));
}

void drawQuads(GLuint vertexBuffer, GLuint indexBuffer, int count, int start) {
    glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer);
    enableVertexAttributes();
    for (const int end = start + count; start < end; start += kQuadsPerCall) {
        // Every call reads the indices from 0 again, so it is the attributes that move on. 20000
        // quads from 0 take two calls: 16384, then 3616 starting at byte 16384 * 96 = 1572864.
        pointAttributes(static_cast<std::size_t>(start) * sizeof(Quad));
        const int quads = std::min(end - start, kQuadsPerCall);
        glDrawElements(GL_TRIANGLES, quads * 6, GL_UNSIGNED_SHORT, nullptr);
        countDraw();
    }
    glBindBuffer(GL_ARRAY_BUFFER, 0);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, 0);
}

void drawQuad(const Quad& quad) {
    enableVertexAttributes();
    // GL takes this as an address in memory only while no array buffer is bound, which is how
    // drawQuads leaves it.
    pointAttributes(reinterpret_cast<std::uintptr_t>(&quad));
    glDrawArrays(GL_TRIANGLE_STRIP, 0, 4);
    countDraw();
}

}
