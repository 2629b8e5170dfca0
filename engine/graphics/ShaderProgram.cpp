/*
 * Builds GL programs from two texts and keeps those texts, the attribute places and the uniform
 * values, so that makeCurrent can build the same program again once its name reads 0. Callers from
 * outside go through use, which first draws what the Renderer has collected; the Renderer itself
 * calls makeCurrent. Values given to setUniform are stored and sent at once, while the transform
 * is only sent, so it has to be set again after a rebuild.
 */
#include "engine/graphics/ShaderProgram.h"

#include "engine/graphics/Renderer.h"

#include <array>
#include <iostream>

namespace engine {

namespace shader_text {

const char* const kPositionTextureColorVertex = R"(
attribute vec4 a_position;
attribute vec4 a_color;
attribute vec2 a_texCoord;
uniform mat4 u_transform;
varying lowp vec4 v_fragmentColor;
varying mediump vec2 v_texCoord;
void main() {
    gl_Position = u_transform * a_position;
    v_fragmentColor = a_color;
    v_texCoord = a_texCoord;
}
)";

const char* const kPositionTextureColorFragment = R"(
varying vec4 v_fragmentColor;
varying mediump vec2 v_texCoord;
uniform sampler2D u_texture;
void main() { gl_FragColor = v_fragmentColor * texture2D(u_texture, v_texCoord); }
)";

const char* const kTextureSampler = "u_texture";

}

static GLuint compileShader(GLenum kind, const std::string& text) {
    const GLuint shader = glCreateShader(kind);
    // Without a context there is nothing to draw on either.
    if (!shader) return 0;
    const char* const source = text.c_str();
    glShaderSource(shader, 1, &source, nullptr);
    glCompileShader(shader);
    GLint compiled = GL_FALSE;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &compiled);
    if (compiled) return shader;
    std::array<char, 1000> log{};
    glGetShaderInfoLog(shader, log.size(), nullptr, log.data());
    std::cerr << "A shader does not compile: " << log.data() << '\n';
    glDeleteShader(shader);
    return 0;
}

ShaderProgram::~ShaderProgram() { reset(); }

bool ShaderProgram::init(const std::string& vertexText, const std::string& fragmentText) {
    // Clears the attributes and uniforms too, so they are to be set after init.
    reset();
    vertexText_ = vertexText;
    fragmentText_ = "#ifdef GL_ES\nprecision lowp float;\n#endif\n" + fragmentText;
    return compile();
}

bool ShaderProgram::compile() {
    // If either shader fails, program_ stays 0 and the other one is freed below; glDeleteShader
    // ignores 0.
    const GLuint vertexShader = compileShader(GL_VERTEX_SHADER, vertexText_);
    const GLuint fragmentShader = compileShader(GL_FRAGMENT_SHADER, fragmentText_);
    if (vertexShader && fragmentShader) {
        program_ = glCreateProgram();
        glAttachShader(program_, vertexShader);
        glAttachShader(program_, fragmentShader);
    }
    // They live on as parts of the program.
    glDeleteShader(vertexShader);
    glDeleteShader(fragmentShader);
    return program_ != 0;
}

void ShaderProgram::bindStandardAttributes() {
    bindAttribute("a_position", gl::Position);
    bindAttribute("a_color", gl::VertexColor);
    bindAttribute("a_texCoord", gl::TextureCoordinate);
}

void ShaderProgram::bindAttribute(const char* name, GLuint location) { attributes_[name] = location; }

bool ShaderProgram::link() {
    if (!program_) return false;
    // GL applies these places when it links, so an attribute bound later has no effect until the
    // next link.
    for (const auto& [name, location] : attributes_) glBindAttribLocation(program_, location, name.c_str());
    glLinkProgram(program_);
    GLint linked = GL_FALSE;
    glGetProgramiv(program_, GL_LINK_STATUS, &linked);
    if (linked) return true;
    std::array<char, 1000> log{};
    glGetProgramInfoLog(program_, log.size(), nullptr, log.data());
    std::cerr << "A shader program does not link: " << log.data() << '\n';
    return false;
}

void ShaderProgram::updateUniforms() {
    // The glUniform calls write to the current program, and each link may move the locations.
    gl::useProgram(program_);
    transformLocation_ = glGetUniformLocation(program_, "u_transform");
    sendUniform(shader_text::kTextureSampler, 0);
}

void ShaderProgram::reset() {
    if (program_) {
        // Collected quads may still need this program. It must not stay current either, or GL
        // would put off deleting it.
        Renderer::instance().flush();
        gl::useProgram(0);
        glDeleteProgram(program_);
    }
    program_ = {};
    vertexText_.clear();
    fragmentText_.clear();
    attributes_.clear();
    uniforms_.clear();
}

void ShaderProgram::use() {
    Renderer::instance().flush();
    makeCurrent();
}

void ShaderProgram::makeCurrent() {
    // After reset the texts are empty, so nothing is built and program 0 is set.
    if (!program_ && !vertexText_.empty() && compile() && link()) {
        updateUniforms();
        // Comes after updateUniforms, so that a stored value for u_texture replaces the 0 sent
        // there.
        for (const auto& [name, value] : uniforms_) sendUniform(name, value);
    }
    gl::useProgram(program_);
}

void ShaderProgram::setUniform(const char* name, int value) { storeUniform(name, value); }

void ShaderProgram::setUniform(const char* name, float value) { storeUniform(name, value); }

void ShaderProgram::storeUniform(const char* name, Value value) {
    // Draws the collected quads with the old value and makes the program current for sendUniform.
    use();
    uniforms_[name] = value;
    sendUniform(name, value);
}

void ShaderProgram::sendUniform(const std::string& name, Value value) {
    // A name that the program lacks gives -1, which glUniform ignores.
    const GLint location = glGetUniformLocation(program_, name.c_str());
    if (const int* integer = std::get_if<int>(&value))
        glUniform1i(location, *integer);
    else
        glUniform1f(location, std::get<float>(value));
}

// Multiplies projection by transform, column by column as GL stores it; the program must be
// current. With p[0] = 0.002, p[12] = -1 and t.tx = 250, the node's origin lands at x = 0.002 *
// 250 - 1 = -0.5. z passes unchanged.
void ShaderProgram::setTransform(const Affine& t) {
    const float* p = gl::projection();
    // The projection only scales and moves.
    const std::array<float, 16> matrix = {
        p[0] * t.a, p[5] * t.b, 0, 0, p[0] * t.c,          p[5] * t.d,          0, 0,
        0,          0,          1, 0, p[0] * t.tx + p[12], p[5] * t.ty + p[13], 0, 1};
    glUniformMatrix4fv(transformLocation_, 1, GL_FALSE, matrix.data());
}

}
