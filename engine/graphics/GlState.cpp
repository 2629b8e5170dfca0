/*
 * Remembers what the GL context is set to and passes on only what differs. An empty value in the
 * shared State means unknown, so the next call goes through. Scissor and projection changes and
 * texture deletion first flush the Renderer, because what it has collected belongs to the old
 * setting. After a context loss, invalidate empties the state and raises contextNumber, which
 * turns each Name made earlier into 0.
 */
#include "engine/graphics/GlState.h"

#include "engine/graphics/Renderer.h"
#include "engine/graphics/Viewport.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <optional>
#include <utility>
#include <vector>

namespace engine::gl {

unsigned contextNumber = 1;

namespace {

struct Box {
    int left, bottom, right, top;
};

// An empty value is not known.
struct State {
    std::optional<GLuint> program;
    std::array<std::optional<GLuint>, 2> textures;
    std::optional<int> textureUnit;
    std::optional<Blend> blend;
    bool attributesOn = false;
    std::vector<Box> scissors;
};

}

static State state;
static std::array<float, 16> projectionMatrix;
static int draws = 0;

void useProgram(GLuint program) {
    if (state.program == program) return;
    state.program = program;
    glUseProgram(program);
}

void bindTexture(GLuint texture, int unit) {
    // Also for a texture that is bound already: the next upload goes to the unit that is active.
    if (state.textureUnit != unit) {
        state.textureUnit = unit;
        glActiveTexture(GL_TEXTURE0 + static_cast<GLenum>(unit));
    }
    // There are two slots, so unit has to be 0 or 1.
    auto& bound = state.textures[static_cast<std::size_t>(unit)];
    if (bound == texture) return;
    bound = texture;
    glBindTexture(GL_TEXTURE_2D, texture);
}

void deleteTexture(GLuint texture) {
    if (!texture) return;
    Renderer::instance().flush();
    // GL binds nothing where a deleted texture was.
    for (auto& bound : state.textures) {
        // GL may give a freed name to a new texture. Were the old one still remembered here,
        // bindTexture would take the new texture for bound and skip it.
        if (bound == texture) bound = 0;
    }
    glDeleteTextures(1, &texture);
}

void setBlend(Blend blend) {
    if (state.blend == blend) return;
    // An unknown blend means a context where blending may still be off; later changes need only
    // the function.
    if (!state.blend) glEnable(GL_BLEND);
    state.blend = blend;
    glBlendFunc(blend.source, blend.destination);
}

void enableVertexAttributes() {
    if (state.attributesOn) return;
    state.attributesOn = true;
    for (const GLuint attribute : {Position, VertexColor, TextureCoordinate}) {
        glEnableVertexAttribArray(attribute);
    }
}

static std::pair<int, int> pixelAt(int x, int y) {
    const Point place = viewport::toSurface({static_cast<float>(x), static_cast<float>(y)});
    // Edges are rounded rather than sizes, so boxes that share an edge in points share it in
    // pixels too.
    return {static_cast<int>(std::lround(place.x)), static_cast<int>(std::lround(place.y))};
}

static void applyScissor() {
    if (state.scissors.empty()) {
        glDisable(GL_SCISSOR_TEST);
        return;
    }
    const Box& box = state.scissors.back();
    const auto [left, bottom] = pixelAt(box.left, box.bottom);
    const auto [right, top] = pixelAt(box.right, box.top);
    glEnable(GL_SCISSOR_TEST);
    glScissor(left, bottom, right - left, top - bottom);
}

void enableScissor(int x, int y, int width, int height) {
    Renderer::instance().flush();
    // A negative size becomes an empty box, since glScissor refuses negative sizes.
    Box box{x, y, x + std::max(width, 0), y + std::max(height, 0)};
    if (!state.scissors.empty()) {
        const Box& outer = state.scissors.back();
        // Clamping each edge gives the overlap with the outer box. One that lies wholly outside
        // becomes empty: 120 to 150 within 0 to 100 turns into 100 to 100.
        box.left = std::clamp(box.left, outer.left, outer.right);
        box.right = std::clamp(box.right, outer.left, outer.right);
        box.bottom = std::clamp(box.bottom, outer.bottom, outer.top);
        box.top = std::clamp(box.top, outer.bottom, outer.top);
    }
    state.scissors.push_back(box);
    applyScissor();
}

void disableScissor() {
    Renderer::instance().flush();
    if (!state.scissors.empty()) state.scissors.pop_back();
    applyScissor();
}

void invalidate() {
    // This drops the scissors too, without a GL call, as a new context starts with the scissor
    // test off.
    state = {};
    ++contextNumber;
}

void setProjection(Size windowPoints) {
    Renderer::instance().flush();
    // Column by column, as GL reads it. Each axis is scaled by 2 / size and moved by -1: at a
    // width of 800, x 0 becomes -1 and x 800 becomes 1.
    projectionMatrix = {
        2 / windowPoints.width, 0, 0, 0, 0, 2 / windowPoints.height, 0, 0, 0, 0, 1, 0, -1, -1, 0, 1};
}

const float* projection() { return projectionMatrix.data(); }

void countDraw() { ++draws; }

int drawCount() { return draws; }

void resetDrawCount() { draws = 0; }

}
