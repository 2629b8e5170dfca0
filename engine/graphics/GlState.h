#pragma once

#include "engine/geometry/Geometry.h"

#include <GLES2/gl2.h>

// What the GL context is set to, kept here so that equal settings cost no call. Whoever draws by
// itself uses these and ShaderProgram::use, which first draws what the Renderer has collected.
namespace engine::gl {

struct Blend {
    GLenum source = GL_ONE;
    GLenum destination = GL_ONE_MINUS_SRC_ALPHA;
    bool operator==(const Blend&) const = default;
};

// Places of the three attributes that every program binds.
enum Attribute : GLuint { Position = 0, VertexColor = 1, TextureCoordinate = 2 };

// Counts the contexts that this process has drawn with.
extern unsigned contextNumber;

// The name of a GL object. It is 0 again as soon as the context with the object was lost.
class Name {
public:
    Name() = default;
    Name(GLuint name) : name_(name), context_(contextNumber) {}
    operator GLuint() const { return isLost() ? 0 : name_; }
    bool isLost() const { return name_ && context_ != contextNumber; }

private:
    GLuint name_ = 0;
    unsigned context_ = 0;
};

void useProgram(GLuint program);
// 0 binds nothing.
void bindTexture(GLuint texture, int unit = 0);
void deleteTexture(GLuint texture);
void setBlend(Blend blend);
// Position, colour and texture coordinate on.
void enableVertexAttributes();

// Only what lies inside is drawn, until the call is taken back. Whole points of the scene. Inside
// another scissor both hold.
void enableScissor(int x, int y, int width, int height);
void disableScissor();

// Forgets everything, after the context was lost.
void invalidate();

// From scene points to the screen.
void setProjection(Size windowPoints);
const float* projection();

void countDraw();
int drawCount();
void resetDrawCount();

}
