/*
 * Turns a rectangle of a texture into a coloured quad, which either goes to the Renderer or is
 * written into a batch. Setters store their values and mark the quad as out of date; getQuad()
 * rebuilds it on demand, and writeQuad() applies a transform to a copy. A batch hears of two kinds
 * of change: quadMoved() when one quad must be written again, and layoutChanged() when the choice,
 * order or grouping of quads may differ. parentChanged() finds the batch and passes it down to
 * child sprites.
 */
#include "engine/sprite/Sprite.h"

#include "engine/graphics/Renderer.h"
#include "engine/graphics/ShaderCache.h"
#include "engine/graphics/TextureCache.h"
#include "engine/sprite/SpriteBatch.h"

#include <cmath>
#include <utility>

namespace engine {

Sprite::Sprite() { setAnchorPoint({0.5f, 0.5f}); }

Sprite::~Sprite() = default;

Sprite* Sprite::create() {
    auto* sprite = autoreleased(new Sprite);
    return sprite->init() ? sprite : nullptr;
}

Sprite* Sprite::create(const std::string& file) {
    return createWithTexture(TextureCache::instance().addImage(file));
}

Sprite* Sprite::create(const std::string& file, const Rect& rect) {
    return createWithTexture(TextureCache::instance().addImage(file), rect);
}

Sprite* Sprite::createWithFrame(SpriteFrame* frame) {
    if (!frame) return nullptr;
    Sprite* sprite = createWithTexture(frame->getTexture(), frame->getRect());
    // The first step knows only texture and rectangle; this adds the frame's rotation, offset and
    // untrimmed size.
    if (sprite) sprite->setDisplayFrame(frame);
    return sprite;
}

Sprite* Sprite::createWithTexture(Texture* texture) {
    return texture ? createWithTexture(texture, {{}, texture->getContentSize()}) : nullptr;
}

Sprite* Sprite::createWithTexture(Texture* texture, const Rect& rect) {
    if (!texture) return nullptr;
    auto* sprite = autoreleased(new Sprite);
    return sprite->initWithTexture(texture, rect, false) ? sprite : nullptr;
}

bool Sprite::init() { return initWithTexture(nullptr, {}, false); }

bool Sprite::initWithTexture(Texture* texture, const Rect& rect, bool rotated) {
    // Needed for a null texture on a new sprite: setTexture() then sees no change and returns
    // before it sets this.
    setOpacityModifyRGB(true);
    setTexture(texture);
    offset_ = {};
    setTextureRect(rect, rotated, rect.size);
    return true;
}

void Sprite::setTexture(Texture* texture) {
    if (texture_ == texture) return;
    texture_ = texture;
    const bool premultiplied = !texture || texture->hasPremultipliedAlpha();
    // Colours that are not yet multiplied by alpha need the source alpha as factor. A new texture
    // thus replaces a blend set earlier with setBlend().
    blend_ = premultiplied ? gl::Blend{} : gl::Blend{GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA};
    setOpacityModifyRGB(premultiplied);
    // The rectangle stays as it is, but is read as unrotated from here on.
    rotated_ = false;
    pictureChanged();
    // A batch takes in only sprites with its own texture or none, so it has to sort them again.
    layoutChanged();
}

void Sprite::setDisplayFrame(SpriteFrame* frame) {
    // Has to come first, since a change of texture clears rotated_, which setTextureRect() then
    // sets from the frame.
    setTexture(frame->getTexture());
    offset_ = frame->getOffset();
    setTextureRect(frame->getRect(), frame->isRotated(), frame->getOriginalSize());
}

SpriteFrame* Sprite::getDisplayFrame() const {
    return SpriteFrame::create(texture_.get(), rect_, rotated_, offset_, untrimmedSize_);
}

void Sprite::setTextureRect(const Rect& rect) {
    // The rectangle counts as a whole, untrimmed picture, so an offset left by a frame must go.
    offset_ = {};
    setTextureRect(rect, rotated_, rect.size);
}

void Sprite::setTextureRect(const Rect& rect, bool rotated, Size untrimmedSize) {
    rect_ = rect;
    rotated_ = rotated;
    untrimmedSize_ = untrimmedSize;
    setContentSize(untrimmedSize);
    pictureChanged();
}

void Sprite::setFlipX(bool flip) {
    flipX_ = flip;
    pictureChanged();
}

void Sprite::setFlipY(bool flip) {
    flipY_ = flip;
    pictureChanged();
}

void Sprite::setSubpixelRender(bool on) {
    subpixel_ = on;
    // Snapping happens in writeQuad(), so the kept quad stays valid and only its copy in a batch
    // is out of date.
    quadMoved();
}

void Sprite::setVisible(bool visible) {
    if (visible == isVisible()) return;
    ColorNode::setVisible(visible);
    // A batch leaves out hidden sprites along with everything below them.
    layoutChanged();
}

ShaderProgram* Sprite::getShaderProgram() const {
    ShaderProgram* own = ColorNode::getShaderProgram();
    return own ? own : ShaderCache::instance().spriteProgram();
}

void Sprite::setShaderProgram(ShaderProgram* program) {
    ColorNode::setShaderProgram(program);
    layoutChanged();
}

void Sprite::draw() {
    if (!texture_ || rect_.size.width == 0 || rect_.size.height == 0) return;
    Quad quad;
    writeQuad(getWorldTransform(), quad);
    Renderer::instance().addQuad(quad, getShaderProgram(), texture_.get(), blend_);
}

bool Sprite::hidesAt(Point point) const {
    // Below about half opacity it hides too little, whatever the texture holds.
    if (!texture_ || getDisplayedOpacity() < 128) return false;
    const Affine& shape = getWorldTransform();
    // A zero determinant means the transform squashes the picture to a line or point and has no
    // inverse to lead back to local coordinates.
    const bool isFlat = shape.a * shape.d == shape.b * shape.c;
    if (isFlat) return false;
    const auto& [topLeft, bottomLeft, topRight, bottomRight] = getQuad();
    const Point place = toLocal(point);
    const float x = (place.x - topLeft.x) / (topRight.x - topLeft.x);
    // Counts from the top down, like the texture; both differences are negative inside the
    // picture, so the result runs from 0 to 1.
    const float y = (place.y - topLeft.y) / (bottomLeft.y - topLeft.y);
    // Written as a negation so that NaN, which an empty quad yields through 0 / 0, is turned away
    // too.
    if (!(x >= 0 && x < 1 && y >= 0 && y < 1)) return false;
    const Point across{topRight.u - topLeft.u, topRight.v - topLeft.v};
    const Point down{bottomLeft.u - topLeft.u, bottomLeft.v - topLeft.v};
    // Starts from the quad's texture corners, so flips and rotation are already accounted for.
    const Point inTexture = Point{topLeft.u, topLeft.v} + across * x + down * y;
    return texture_->getAlphaMask().hidesAt(inTexture.x, inTexture.y);
}

const Quad& Sprite::getQuad() const {
    if (quadDirty_) updateQuad();
    return quad_;
}

void Sprite::updateQuad() const {
    // Cleared even without a texture: the quad of zeros is then the valid result.
    quadDirty_ = false;
    quad_ = {};
    if (!texture_) return;

    const Size size = rect_.size;
    // The offset runs from the middle of the untrimmed picture to that of the trimmed one, and a
    // flip mirrors it. With a size of 100 by 80 and an offset of (10, -5) the centre is (60, 35),
    // or (40, 35) when flipped in x.
    const Point centre = {untrimmedSize_.width / 2 + (flipX_ ? -offset_.x : offset_.x),
                          untrimmedSize_.height / 2 + (flipY_ ? -offset_.y : offset_.y)};
    quad_.topLeft.x = quad_.bottomLeft.x = centre.x - size.width / 2;
    quad_.topRight.x = quad_.bottomRight.x = centre.x + size.width / 2;
    quad_.bottomLeft.y = quad_.bottomRight.y = centre.y - size.height / 2;
    quad_.topLeft.y = quad_.topRight.y = centre.y + size.height / 2;

    // Texture coordinates run from the top down.
    const Size whole = texture_->getContentSize();
    // rect_ holds the upright size. A rotated picture of 30 by 50 covers 50 by 30 in the texture.
    const float width = rotated_ ? size.height : size.width;
    const float height = rotated_ ? size.width : size.height;
    const float left = rect_.minX() / whole.width;
    const float right = (rect_.minX() + width) / whole.width;
    const float top = rect_.minY() / whole.height;
    const float bottom = (rect_.minY() + height) / whole.height;
    Point topLeft{left, top}, topRight{right, top}, bottomLeft{left, bottom}, bottomRight{right, bottom};
    // The upper edge of the picture runs down the right side of its area in the texture. This has
    // to precede the flips, as it sets all four corners anew.
    if (rotated_) {
        // It lies there turned clockwise.
        topLeft = {right, top};
        topRight = {right, bottom};
        bottomLeft = {left, top};
        bottomRight = {left, bottom};
    }
    // Flips swap only texture corners; the positions stay, so topLeft remains the upper left
    // corner of the quad.
    if (flipX_) {
        std::swap(topLeft, topRight);
        std::swap(bottomLeft, bottomRight);
    }
    if (flipY_) {
        std::swap(topLeft, bottomLeft);
        std::swap(topRight, bottomRight);
    }

    const Color color = getDisplayedColor();
    const std::uint8_t opacity = getDisplayedOpacity();
    const auto shade = [&](std::uint8_t channel) {
        // Multiplies the opacity in for premultiplied blending: a channel of 200 at opacity 128
        // becomes 100.
        return isOpacityModifyRGB() ? static_cast<std::uint8_t>(channel * opacity / 255) : channel;
    };
    const ColorAlpha shaded{shade(color.r), shade(color.g), shade(color.b), opacity};
    const auto finish = [&](Vertex& vertex, Point texturePoint) {
        vertex.u = texturePoint.x;
        vertex.v = texturePoint.y;
        vertex.color = shaded;
    };
    finish(quad_.topLeft, topLeft);
    finish(quad_.topRight, topRight);
    finish(quad_.bottomLeft, bottomLeft);
    finish(quad_.bottomRight, bottomRight);
}

void Sprite::writeQuad(const Affine& transform, Quad& quad) const {
    quad = getQuad();
    for (Vertex* corner : {&quad.topLeft, &quad.bottomLeft, &quad.topRight, &quad.bottomRight}) {
        const Point place = transform.apply(Point{corner->x, corner->y});
        // Snapped after the transform, on the copy only, so rounding does not build up in the kept
        // quad.
        corner->x = subpixel_ ? place.x : std::round(place.x);
        corner->y = subpixel_ ? place.y : std::round(place.y);
    }
}

void Sprite::pictureChanged() {
    quadDirty_ = true;
    quadMoved();
}

void Sprite::quadMoved() {
    if (batch_) batch_->spriteChanged(this);
}

void Sprite::layoutChanged() {
    if (batch_) batch_->layoutChanged();
}

void Sprite::transformChanged() {
    ColorNode::transformChanged();
    // The place of a batched quad includes this transform. Sprites below need no notice of their
    // own, since the batch rewrites the branch.
    quadMoved();
}

void Sprite::displayedColorChanged() { pictureChanged(); }

void Sprite::parentChanged() {
    Node* parent = getParent();
    const auto* parentSprite = dynamic_cast<Sprite*>(parent);
    // Batches reach down through an unbroken chain of sprites; below a plain node there is none.
    SpriteBatch* batch = parentSprite ? parentSprite->batch_ : dynamic_cast<SpriteBatch*>(parent);
    if (batch == batch_) return;
    batch_ = batch;
    // The mark belonged to the former batch, and while set it would keep the new one from queueing
    // this sprite.
    waitsInBatch_ = false;
    // batch_ is already set here, because the children read it from their parent.
    for (const Ref<Node>& child : getChildren()) {
        if (auto* sprite = dynamic_cast<Sprite*>(child.get())) sprite->parentChanged();
    }
}

void Sprite::childrenChanged() { layoutChanged(); }

}
