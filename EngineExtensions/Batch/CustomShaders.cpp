/*
 * Keeps the fragment shader texts and builds them into named programs in the engine's shader
 * cache. Each text gets the shared inputs put in front, and those that tint by brightness also get
 * the overlay functions. Greying a sprite fetches one of these programs by its key, so the
 * programs have to be built before that.
 */
#include "EngineExtensions/Batch/CustomShaders.h"

#include "EngineExtensions/Batch/SpriteSeparateAlpha.h"
#include "engine/graphics/ShaderCache.h"

#include <string>

static const char* const kInputs = R"(
varying vec4 v_fragmentColor;
varying mediump vec2 v_texCoord;
uniform sampler2D u_texture;
)";

// Greys of a texel, laid over with a tint.
static const char* const kOverlay = R"(
float grey(vec4 texel) { return dot(texel.rgb, vec3(0.3, 0.59, 0.11)); }
vec3 overlay(float grey, vec3 tint) {
    return grey <= 0.5 ? 2.0 * tint * grey : 1.0 - 2.0 * (1.0 - grey) * (1.0 - tint);
}
)";

// The overlay keeps black and white and gives the full tint at middle grey. A grey of 0.25 gives 2
// * 0.25 = half the tint, about (0.5, 0.36, 0).
static const char* const kGoldy = R"(
void main() {
    vec4 texel = texture2D(u_texture, v_texCoord);
    gl_FragColor = vec4(overlay(grey(texel), vec3(254.0, 185.0, 0.0) / 255.0), texel.a) * v_fragmentColor;
}
)";

static const char* const kSeparateAlpha = R"(
uniform sampler2D alphaSampler;
void main() {
    float alpha = texture2D(alphaSampler, v_texCoord).a;
    gl_FragColor = vec4(texture2D(u_texture, v_texCoord).rgb, alpha) * v_fragmentColor;
}
)";

static const char* const kRedFont = R"(
void main() {
    gl_FragColor = texture2D(u_texture, v_texCoord) * vec4(10.0, 1.0, 1.0, 1.0) * v_fragmentColor;
}
)";

// Half plain grey, half tinted grey. Of the vertex colour only the alpha counts, so a colour set
// on the sprite does not show.
static const char* const kShopUnactive = R"(
void main() {
    vec4 texel = texture2D(u_texture, v_texCoord);
    float g = grey(texel);
    vec3 tinted = overlay(g, vec3(152.0, 102.0, 20.0) / 255.0);
    gl_FragColor = vec4(mix(vec3(g), tinted, 0.5), texel.a * v_fragmentColor.a);
}
)";

// Mixing with opaque black also pulls alpha towards 1, so the texel's own alpha is put back
// afterwards. At a power of 0.5 the colours are halved, at 1 they are black.
static const char* const kMapDarker = R"(
uniform float u_mixPower;
void main() {
    vec4 texel = texture2D(u_texture, v_texCoord);
    gl_FragColor = texel * v_fragmentColor;
    if (u_mixPower != 0.0) {
        gl_FragColor = mix(texel, vec4(0.0, 0.0, 0.0, 1.0), u_mixPower) * v_fragmentColor;
        gl_FragColor.a = texel.a;
    }
}
)";

static const char* const kShopUnactiveKey = "shopUnactiveImageShader";

static engine::ShaderProgram* build(const std::string& key, const std::string& fragmentText) {
    return engine::ShaderCache::instance().build(key, kInputs + fragmentText);
}

void loadCustomShaders() {
    const std::string overlay = kOverlay;
    build("GoldyShader", overlay + kGoldy);
    // Unit 1 is where SpriteSeparateAlpha and TextureAtlasSeparateAlpha bind the alpha texture. A
    // newly linked program starts with its samplers at 0, so this belongs to every build.
    build(SpriteSeparateAlpha::kProgram, kSeparateAlpha)->setUniform("alphaSampler", 1);
    build("redFontShader", kRedFont);
    build(kShopUnactiveKey, overlay + kShopUnactive);
    build("MapDarkerColorShader", kMapDarker);
}

void desaturateSprite(engine::Sprite* sprite) {
    if (sprite) sprite->setShaderProgram(engine::ShaderCache::instance().get(kShopUnactiveKey));
}
