#pragma once

#include "engine/base/Ref.h"
#include "engine/graphics/Texture.h"

#include <map>
#include <string>

namespace engine {

// Textures by the path of their file.
class TextureCache {
public:
    static TextureCache& instance();

    // Loads it on first use; null when it does not load. Names go through files::resolveName.
    Texture* addImage(const std::string& name);
    Texture* get(const std::string& name) const;
    // The path that the texture was loaded from; empty for one that is not in here.
    std::string pathOf(const Texture* texture) const;

    void remove(const std::string& name);
    void remove(const Texture* texture);
    // Lets go of the textures that only the cache holds.
    void removeUnused();
    // Loads every texture again into the same objects.
    void reloadAll();

private:
    Texture* find(const std::string& path) const;

    std::map<std::string, Ref<Texture>> textures_;
};

}
