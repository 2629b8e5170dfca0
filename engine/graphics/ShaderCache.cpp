/*
 * Keeps a program object for each key and builds into the object that is there, so that a rebuild
 * changes no pointer that callers hold.
 */
#include "engine/graphics/ShaderCache.h"

namespace engine {

static const char* const kPositionColorFragment = R"(
varying vec4 v_fragmentColor;
void main() { gl_FragColor = v_fragmentColor; }
)";

static ShaderCache::CustomLoader customLoader = nullptr;
static ShaderCache* cache = nullptr;

ShaderCache& ShaderCache::instance() {
    // Lives as long as the process: the GL context may be gone before static objects are destroyed.
    if (!cache) {
        // Set before the programs are built: the custom loader runs within reloadDefaultShaders
        // and may call instance(), which must find this cache.
        cache = new ShaderCache;
        cache->reloadDefaultShaders();
    }
    return *cache;
}

ShaderProgram* ShaderCache::get(const std::string& key) const {
    const auto found = programs_.find(key);
    return found == programs_.end() ? nullptr : found->second.get();
}

void ShaderCache::add(ShaderProgram* program, const std::string& key) { programs_[key] = program; }

void ShaderCache::reloadDefaultShaders() {
    spriteProgram_ = build("ShaderPositionTextureColor", shader_text::kPositionTextureColorFragment);
    build("ShaderPositionColor", kPositionColorFragment);
    if (customLoader) customLoader();
}

ShaderProgram* ShaderCache::build(const std::string& key, const std::string& fragmentText) {
    // A new key gives an empty Ref here, which the next line fills.
    Ref<ShaderProgram>& program = programs_[key];
    if (!program) program = makeRef<ShaderProgram>();
    program->init(shader_text::kPositionTextureColorVertex, fragmentText);
    // Has its place between init, which clears the attributes, and link, which is when GL takes
    // their locations.
    program->bindStandardAttributes();
    program->link();
    program->updateUniforms();
    return program.get();
}

void ShaderCache::setCustomLoader(CustomLoader loader) {
    customLoader = loader;
    if (cache && loader) loader();
}

}
