/*
 * Turns the descriptions in an atlas's property list into sprite frames and finds them by name or
 * alias. It also goes the other way, from a shown picture to its name, by comparing texture and
 * corner. The constructor does all the reading, and the lookups change nothing.
 */
#include "EngineExtensions/Batch/AtlasFrames.h"

#include <cstdlib>

using engine::Dictionary;
using engine::SpriteFrame;
using engine::Texture;

// Null for a format that is not known.
static SpriteFrame* readFrame(const Dictionary& frame, int format, Texture* texture) {
    const auto size = [](int width, int height) {
        return engine::Size{static_cast<float>(width), static_cast<float>(height)};
    };
    switch (format) {
    case 0:
        // Each number has its own key here, and there is no rotation. The original size is taken
        // without its sign, so -64 counts as 64.
        return SpriteFrame::create(
            texture, {frame.number("x"), frame.number("y"), frame.number("width"), frame.number("height")},
            false, {frame.number("offsetX"), frame.number("offsetY")},
            size(std::abs(frame.integer("originalWidth")), std::abs(frame.integer("originalHeight"))));
    case 1:
    case 2:
        // The two formats differ only in rotation: the key "rotated" is not looked at in format 1.
        return SpriteFrame::create(
            texture, engine::rectFromText(frame.text("frame")), format == 2 && frame.integer("rotated") != 0,
            engine::pointFromText(frame.text("offset")), engine::sizeFromText(frame.text("sourceSize")));
    case 3:
        // Only the corner comes from "textureRect"; the size is that of "spriteSize".
        return SpriteFrame::create(texture,
                                   {engine::rectFromText(frame.text("textureRect")).origin,
                                    engine::sizeFromText(frame.text("spriteSize"))},
                                   frame.integer("textureRotated") != 0,
                                   engine::pointFromText(frame.text("spriteOffset")),
                                   engine::sizeFromText(frame.text("spriteSourceSize")));
    default:
        return nullptr;
    }
}

AtlasFrames::AtlasFrames(const Dictionary& descriptions, int format, Texture* texture) {
    for (const auto& [name, member] : descriptions) {
        const auto* const description = dynamic_cast<const Dictionary*>(member.get());
        SpriteFrame* const frame = description ? readFrame(*description, format, texture) : nullptr;
        // An entry that cannot be read is left out, and the others stay usable.
        if (!frame) continue;
        frames_[name] = frame;
        const engine::Array<>* const aliases = format == 3 ? description->array("aliases") : nullptr;
        if (!aliases) continue;
        for (const auto& alias : *aliases) {
            if (const auto* text = dynamic_cast<const engine::String*>(alias.get()))
                aliases_[text->value] = name;
        }
    }
}

// A real name goes before an equal alias. An alias leads straight to a frame's name and is not
// followed to a second alias.
SpriteFrame* AtlasFrames::find(const std::string& name) const {
    auto found = frames_.find(name);
    if (found != frames_.end()) return found->second.get();
    const auto alias = aliases_.find(name);
    if (alias == aliases_.end()) return nullptr;
    found = frames_.find(alias->second);
    return found == frames_.end() ? nullptr : found->second.get();
}

const std::string* AtlasFrames::nameOf(const engine::Sprite& sprite) const {
    return nameOf(sprite.getTexture(), sprite.getTextureRect().origin);
}

const std::string* AtlasFrames::nameOf(const SpriteFrame& frame) const {
    return nameOf(frame.getTexture(), frame.getRect().origin);
}

// The size is not compared, so a sprite that shows only a part of its picture from the same corner
// is still recognised. This goes through all frames, and the name it points to belongs to the map.
const std::string* AtlasFrames::nameOf(const Texture* texture, engine::Point corner) const {
    for (const auto& [name, frame] : frames_)
        if (frame->getTexture() == texture && frame->getRect().origin == corner) return &name;
    return nullptr;
}
