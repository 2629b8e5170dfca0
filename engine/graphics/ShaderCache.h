#pragma once

#include "engine/base/Ref.h"
#include "engine/graphics/ShaderProgram.h"

#include <map>
#include <string>

namespace engine {

// Programs by key. "ShaderPositionTextureColor" and "ShaderPositionColor" are always there.
class ShaderCache {
public:
    static ShaderCache& instance();

    ShaderProgram* get(const std::string& key) const;
    void add(ShaderProgram* program, const std::string& key);
    // Makes a program for sprites of that fragment text. One that is there already is built again in place.
    ShaderProgram* build(const std::string& key, const std::string& fragmentText);
    // What draws sprites that were given no program.
    ShaderProgram* spriteProgram() const { return spriteProgram_; }

    // Builds the default programs again in place, after the context was lost.
    void reloadDefaultShaders();

    // A step of the game's own, run after the default programs were made and each time after they
    // were reloaded. Set later, it runs at once when they are there already.
    using CustomLoader = void (*)();
    static void setCustomLoader(CustomLoader loader);

private:
    std::map<std::string, Ref<ShaderProgram>> programs_;
    ShaderProgram* spriteProgram_ = nullptr;
};

}
