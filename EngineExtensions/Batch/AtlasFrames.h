#pragma once

#include "engine/file/Dictionary.h"
#include "engine/sprite/Sprite.h"

#include <string>
#include <unordered_map>

// The pictures of one atlas by name, as its property list gives them.
class AtlasFrames {
public:
    // The format is that of the descriptions, 0 to 3.
    AtlasFrames(const engine::Dictionary& descriptions, int format, engine::Texture* texture);

    // By name or alias; null for an unknown one.
    engine::SpriteFrame* find(const std::string& name) const;
    // Null when the sprite shows none of these.
    const std::string* nameOf(const engine::Sprite& sprite) const;
    const std::string* nameOf(const engine::SpriteFrame& frame) const;

private:
    const std::string* nameOf(const engine::Texture* texture, engine::Point corner) const;

    std::unordered_map<std::string, engine::Ref<engine::SpriteFrame>> frames_;
    std::unordered_map<std::string, std::string> aliases_;
};
