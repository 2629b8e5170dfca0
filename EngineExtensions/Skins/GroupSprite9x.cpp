/*
 * Builds a resizable frame from nine pictures laid out around the node's origin. Creation loads
 * the pieces and then calls setContentSize(), which puts the corners in place and fills the space
 * between them by enlarging the texture rectangles of the other five. Those wrap, so their
 * pictures repeat and keep their scale.
 */
#include "EngineExtensions/Skins/GroupSprite9x.h"

#include "EngineExtensions/Skins/SkinPicture.h"

#include <algorithm>

using engine::Point;
using engine::Size;

// The order is a contract: a value is the digit in the picture's file name and the index into both
// kShapes and pieces_.
enum Piece { TopLeft, Left, BottomLeft, Top, Centre, Bottom, TopRight, Right, BottomRight };

struct PieceShape {
    Point anchor;
    Tiling tiling;
};
// A corner is anchored at its own outer corner, so it can sit right on the frame's. The other
// pieces hang from their upper left corner and grow right and down.
static constexpr std::array<PieceShape, 9> kShapes = {{
    {{0, 1}, Tiling::None},
    {{0, 1}, Tiling::Vertical},
    {{0, 0}, Tiling::None},
    {{0, 1}, Tiling::Horizontal},
    {{0, 1}, Tiling::Both},
    {{0, 1}, Tiling::Horizontal},
    {{1, 1}, Tiling::None},
    {{0, 1}, Tiling::Vertical},
    {{1, 0}, Tiling::None},
}};

GroupSprite9x* GroupSprite9x::createWithGroupName(const std::string& name, Size size) {
    auto* const frame = engine::autoreleased(new GroupSprite9x);
    frame->initWithGroupName(name, size);
    return frame;
}

void GroupSprite9x::initWithGroupName(const std::string& name, Size size) {
    setCascadeOpacityEnabled(true);
    for (std::size_t i = 0; i < pieces_.size(); ++i) {
        pieces_[i] = skinPicture(name + std::to_string(i) + ".png", kShapes[i].tiling);
        pieces_[i]->setAnchorPoint(kShapes[i].anchor);
        addChild(pieces_[i].get());
    }
    // Needs all nine pieces, as it reads their sizes.
    setContentSize(size);
}

void GroupSprite9x::setContentSize(Size size) {
    const auto sizeOf = [this](Piece piece) { return pieces_[piece]->getContentSize(); };
    const Size corners{sizeOf(TopLeft).width + sizeOf(TopRight).width,
                       sizeOf(TopLeft).height + sizeOf(BottomLeft).height};
    // With corners of 20 by 20, a size of 30 by 10 becomes 40 by 40, which leaves an inner area of
    // 0 and never a negative one.
    size = {std::max(size.width, corners.width), std::max(size.height, corners.height)};
    if (size == getContentSize()) return;
    ColorGroup::setContentSize(size);

    const float right = size.width / 2;
    const float left = -right;
    const float top = size.height / 2;
    const float bottom = -top;
    // For a frame of 100 by 60 with such corners, the inner area is 60 by 20 and its upper left
    // corner lies at (-30, 10).
    const float innerLeft = left + sizeOf(TopLeft).width;
    const float innerTop = top - sizeOf(TopLeft).height;
    const Size inner{size.width - corners.width, size.height - corners.height};

    const auto place = [this](Piece piece, Point position) { pieces_[piece]->setPosition(position); };
    place(TopLeft, {left, top});
    place(BottomLeft, {left, bottom});
    place(TopRight, {right, top});
    place(BottomRight, {right, bottom});

    // Sets the length of an edge but hands back its own thickness, so that survives any number of
    // resizes.
    const auto stretch = [&](Piece piece, Point position, Size shown) {
        place(piece, position);
        pieces_[piece]->setTextureRect({{}, shown});
    };
    stretch(Left, {left, innerTop}, {sizeOf(Left).width, inner.height});
    stretch(Top, {innerLeft, top}, {inner.width, sizeOf(Top).height});
    stretch(Centre, {innerLeft, innerTop}, inner);
    // Hangs from its top, so it starts one corner height above the frame's lower border.
    stretch(Bottom, {innerLeft, bottom + sizeOf(BottomLeft).height}, {inner.width, sizeOf(Bottom).height});
    stretch(Right, {right - sizeOf(BottomRight).width, top - sizeOf(TopRight).height},
            {sizeOf(Right).width, inner.height});
}

// The pieces already lie around the origin, so the centre has to be (0, 0) for the base class. An
// anchor of (0, 0) becomes (-0.5, -0.5), which moves the frame right and up by half its size.
void GroupSprite9x::setAnchorPoint(Point anchor) { ColorGroup::setAnchorPoint(anchor - Point{0.5f, 0.5f}); }

// In pixels.
static Size pictureSize(const engine::Sprite* sprite) {
    // Asks the texture, since the content size of a repeated piece changes with the frame. A
    // missing picture counts as 0.
    const engine::Texture* const texture = sprite->getTexture();
    if (!texture) return {};
    return {static_cast<float>(texture->getPixelsWide()), static_cast<float>(texture->getPixelsHigh())};
}

Size GroupSprite9x::getRealContentSize() const {
    const Size corner = pictureSize(pieces_[TopLeft].get());
    const Size size = getContentSize();
    return {corner.width + size.width, corner.height + size.height};
}

int GroupSprite9x::getSkinWidth() const {
    int width = 0;
    for (const Piece piece : {TopLeft, Top, TopRight})
        width += static_cast<int>(pictureSize(pieces_[piece].get()).width);
    return width;
}

int GroupSprite9x::getSkinHeight() const {
    int height = 0;
    for (const Piece piece : {TopLeft, Left, BottomLeft})
        height += static_cast<int>(pictureSize(pieces_[piece].get()).height);
    return height;
}
