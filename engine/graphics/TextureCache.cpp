#include "engine/graphics/TextureCache.h"

#include "engine/file/Files.h"

namespace engine {

static std::optional<Image> readImage(const std::string& path) {
    const auto file = files::read(path);
    return file ? decodeImage(*file) : std::nullopt;
}

TextureCache& TextureCache::instance() {
    // Lives as long as the process: the GL context may be gone before static objects are destroyed.
    static TextureCache* const cache = new TextureCache;
    return *cache;
}

Texture* TextureCache::find(const std::string& path) const {
    const auto found = textures_.find(path);
    return found == textures_.end() ? nullptr : found->second.get();
}

Texture* TextureCache::addImage(const std::string& name) {
    // Many callers know the path already.
    const std::string path = find(name) ? name : files::resolveName(name);
    Texture* loaded = find(path);
    if (loaded && !loaded->isLost()) return loaded;
    const std::optional<Image> image = path.empty() ? std::nullopt : readImage(path);
    if (!image) return nullptr;
    Ref<Texture>& texture = textures_[path];
    if (!texture) texture = makeRef<Texture>();
    texture->restore(*image);
    return texture.get();
}

Texture* TextureCache::get(const std::string& name) const {
    Texture* loaded = find(name);
    return loaded ? loaded : find(files::resolveName(name));
}

std::string TextureCache::pathOf(const Texture* texture) const {
    for (const auto& [path, cached] : textures_) {
        if (cached == texture) return path;
    }
    return {};
}

void TextureCache::remove(const std::string& name) { remove(get(name)); }

void TextureCache::remove(const Texture* texture) {
    std::erase_if(textures_, [texture](const auto& entry) { return entry.second == texture; });
}

void TextureCache::removeUnused() {
    std::erase_if(textures_, [](const auto& entry) { return entry.second->retainCount() == 1; });
}

void TextureCache::reloadAll() {
    for (const auto& [path, texture] : textures_) {
        if (const auto image = readImage(path)) texture->restore(*image);
    }
}

}
