#include "engine/graphics/TextureCache.h"

#include "engine/file/Files.h"
#include "engine/file/Missing.h"

namespace engine {

// False, with the texture as it was, when the file is no picture.
static bool load(Texture& texture, const std::string& path) {
    const bool downloaded =
        !files::writableDirectory().empty() && path.starts_with(files::writableDirectory());
    if (!downloaded) {
        // An atlas has many megabytes: copying them takes longer than a frame.
        const files::MappedFile file(path);
        if (const std::optional<ImageView> image = viewPvr(file.bytes())) return texture.init(*image);
    }
    const auto file = files::read(path);
    const std::optional<Image> image =
        file ? decodeImage(*file, downloaded ? kMaxDownloadedImageSide : kMaxImageSide) : std::nullopt;
    return image && texture.init(*image);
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
    const Ref<Texture> texture = loaded ? Ref<Texture>(loaded) : makeRef<Texture>();
    if (path.empty() || !load(*texture, path)) {
        reportMissing("picture", name);
        return nullptr;
    }
    textures_[path] = texture;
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
    for (const auto& [path, texture] : textures_) load(*texture, path);
}

}
