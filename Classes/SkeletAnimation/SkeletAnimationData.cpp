/*
 * Turns the binary description of a skeleton into pictures and animations. create() loads the
 * file, and read() splits it by the two lengths in its header: first the graphics, then the
 * animations. The values have no marks of their own, so the order of the read calls is the file
 * format and must not change. Frames name their pictures by number, which getSpriteNameForId turns
 * back into a name.
 */
#include "Classes/SkeletAnimation/SkeletAnimationData.h"

#include "Classes/SkeletAnimation/RawDataReeder.h"
#include "NQ/ErrorReport.h"
#include "engine/file/Files.h"

#include <algorithm>

static constexpr int kHeaderSize = 8;
// 2 bytes for the picture, 8 for the position, 8 for scales and rotations and 2 for the opacity.
static constexpr int kFrameSize = 20;

// Up to the zero that ends it, if it has one.
static std::string readName(RawDataReeder& reader, int width) {
    // The whole field is taken, however short the name: "arm" in a field of 16 gives 3 letters,
    // and the next value starts 16 bytes on.
    const RawDataReeder::Bytes field = reader.readBlock(width);
    return {field.begin(), std::find(field.begin(), field.end(), 0)};
}

// A stored 150 becomes 1.5; 16 bits reach from -327.68 to 327.67.
static float readHundredths(RawDataReeder& reader) { return static_cast<float>(reader.readInt16()) / 100.0f; }

static SkeletAnimationData::LayerFrame readFrame(RawDataReeder& section) {
    // A reader of its own, so the section moves on by a whole frame whatever is read from it
    // below.
    RawDataReeder reader(section.readBlock(kFrameSize), kFrameSize);
    SkeletAnimationData::LayerFrame frame;
    frame.graphicId = reader.readInt16();
    frame.position.x = reader.readFloat();
    frame.position.y = reader.readFloat();
    frame.scaleX = readHundredths(reader);
    frame.scaleY = readHundredths(reader);
    frame.rotationX = readHundredths(reader);
    frame.rotationY = readHundredths(reader);
    const int opacityAndVisibility = reader.readInt16();
    // The low byte is the opacity, and zero in the whole number hides the frame: 128 is half
    // opaque and visible.
    frame.opacity = static_cast<std::uint8_t>(opacityAndVisibility);
    frame.visible = opacityAndVisibility != 0;
    return frame;
}

void SkeletAnimationData::create(const std::string& path) {
    if (!path.ends_with(".bin")) {
        reportError("Wrong animation binary extension!");
        return;
    }
    const auto file = engine::files::read(path);
    if (!file) {
        reportError("Can't found dump file for path: " + path);
        return;
    }
    read(*file);
}

void SkeletAnimationData::read(const std::vector<std::uint8_t>& file) {
    const auto sectionAt = [&file](std::int64_t offset, int length) {
        // An offset outside the file gives an empty section, whose counts read as zero, so nothing
        // is added from it.
        const bool isInside = offset >= 0 && offset < static_cast<std::int64_t>(file.size());
        const auto begin = isInside ? file.begin() + offset : file.end();
        return RawDataReeder({begin, file.end()}, length);
    };
    RawDataReeder header = sectionAt(0, kHeaderSize);
    const int graphicsLength = header.readInt32();
    const int animationsLength = header.readInt32();
    RawDataReeder graphics = sectionAt(kHeaderSize, graphicsLength);
    initGraphics(graphics);
    // Added in 64 bits, since a huge length from the file could overflow an int. A length of 100
    // puts the animations at 108.
    RawDataReeder animations = sectionAt(std::int64_t{kHeaderSize} + graphicsLength, animationsLength);
    initAnimations(animations);
}

void SkeletAnimationData::initGraphics(RawDataReeder& reader) {
    // One width serves all picture names, while each animation brings the width of its own.
    const int nameWidth = reader.readInt16();
    const int count = reader.readInt16();
    for (int i = 0; i < count; ++i) {
        Graphic graphic;
        graphic.name = readName(reader, nameWidth);
        graphic.anchor.x = readHundredths(reader);
        graphic.anchor.y = readHundredths(reader);
        // The place in this list is the number by which frames refer to the picture, so the order
        // must be kept and no entry left out.
        graphics_.push_back(std::move(graphic));
    }
}

void SkeletAnimationData::initAnimations(RawDataReeder& reader) {
    const int count = reader.readInt16();
    for (int i = 0; i < count; ++i) {
        Animation animation;
        const int nameWidth = reader.readInt16();
        animation.name = readName(reader, nameWidth);
        for (float* const value : {&animation.box.origin.x, &animation.box.origin.y,
                                   &animation.box.size.width, &animation.box.size.height}) {
            *value = reader.readFloat();
        }
        const int layerCount = reader.readInt16();
        for (int j = 0; j < layerCount; ++j) {
            Layer& layer = animation.layers.emplace_back();
            const int frameCount = reader.readInt16();
            for (int k = 0; k < frameCount; ++k) layer.frames.push_back(readFrame(reader));
        }
        addAnimation(std::move(animation));
    }
}

std::string SkeletAnimationData::getSpriteNameForId(int id) const {
    // Numbers without a picture give an empty name, which SkeletAnimation takes as a layer without
    // a sprite.
    return id >= 0 && id < getGraphicsCount() && id != kNoGraphic
               ? graphics_[static_cast<std::size_t>(id)].name
               : std::string();
}

const SkeletAnimationData::Animation* SkeletAnimationData::getAnimationByName(const std::string& name) const {
    const auto found = std::ranges::find(animations_, name, &Animation::name);
    // The pointer leads into animations_ and must not be kept longer than this object.
    return found == animations_.end() ? nullptr : &*found;
}
