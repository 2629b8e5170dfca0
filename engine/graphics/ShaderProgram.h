#pragma once

#include "engine/base/Object.h"
#include "engine/geometry/Affine.h"
#include "engine/graphics/GlState.h"

#include <GLES2/gl2.h>

#include <map>
#include <string>
#include <variant>

namespace engine {

// Texts that programs are built of. Fragment texts get low precision floats by themselves; they read
// the varyings v_fragmentColor and v_texCoord.
namespace shader_text {
// Reads a_position, a_color and a_texCoord.
extern const char* const kPositionTextureColorVertex;
extern const char* const kPositionTextureColorFragment;
// The sampler of the node's own texture.
extern const char* const kTextureSampler;
}

// Usual life: init, bindAttribute for each, link, updateUniforms. After the context was lost it builds
// itself again from what it was given, at the next use.
class ShaderProgram : public Object {
public:
    ~ShaderProgram() override;

    bool init(const std::string& vertexText, const std::string& fragmentText);
    // The three attributes of every sprite, at the places of gl::Attribute.
    void bindStandardAttributes();
    void bindAttribute(const char* name, GLuint location);
    bool link();
    // Finds the built-in uniforms; the texture sampler reads unit 0.
    void updateUniforms();
    // Forgets the GL program, so that it can be initialised again; holders keep this object.
    void reset();

    // For those who draw by themselves: what the Renderer has collected is drawn before.
    void use();
    void setUniform(const char* name, int value);
    void setUniform(const char* name, float value);
    // Projection and the given transform, for vertices in that node's coordinates.
    void setTransform(const Affine& transform);

    GLuint name() const { return program_; }

private:
    friend class Renderer;
    using Value = std::variant<int, float>;

    bool compile();
    void makeCurrent();
    void storeUniform(const char* name, Value value);
    void sendUniform(const std::string& name, Value value);

    gl::Name program_;
    int transformLocation_ = -1;
    // What it is built of.
    std::string vertexText_;
    std::string fragmentText_;
    std::map<std::string, GLuint> attributes_;
    std::map<std::string, Value> uniforms_;
};

}
