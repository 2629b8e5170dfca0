#pragma once

#include "engine/base/Object.h"
#include "engine/geometry/Affine.h"

#include <GLES2/gl2.h>

#include <map>
#include <string>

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

// Usual life: init, bindAttribute for each, link, updateUniforms.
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

    void use();
    void setUniform(const char* name, int value);
    void setUniform(const char* name, float value);
    // Projection and the given transform, for vertices in that node's coordinates.
    void setTransform(const Affine& transform);

    GLuint name() const { return program_; }

private:
    int uniformLocation(const char* name);

    GLuint program_ = 0;
    GLuint vertexShader_ = 0;
    GLuint fragmentShader_ = 0;
    int transformLocation_ = -1;
    std::map<std::string, int> locations_;
};

}
