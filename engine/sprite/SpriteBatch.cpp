/*
 * Flattens the sprites below it into one run of atlas quads and draws them in as few parts as
 * their programs and foreign nodes allow. A change of structure sets layoutDirty_, and the next
 * draw() rebuilds sprites_, parts_ and all quads; a change of a single sprite only queues it in
 * changed_. The quads are kept in the batch's own coordinates, so moving the batch rewrites none
 * of them. Its world transform is applied at drawing time, by the program in drawAlone() or per
 * corner in collect().
 */
#include "engine/sprite/SpriteBatch.h"

#include "engine/graphics/Renderer.h"
#include "engine/graphics/ShaderCache.h"
#include "engine/graphics/TextureCache.h"
#include "engine/sprite/Sprite.h"

namespace engine {

SpriteBatch* SpriteBatch::create(const std::string& file, int capacity) {
    return createWithTexture(TextureCache::instance().addImage(file), capacity);
}

SpriteBatch* SpriteBatch::createWithTexture(Texture* texture, int capacity) {
    auto* batch = autoreleased(new SpriteBatch);
    return batch->initWithTexture(texture, capacity) ? batch : nullptr;
}

SpriteBatch::~SpriteBatch() = default;

bool SpriteBatch::initWithTexture(Texture* texture, int capacity) {
    auto atlas = makeRef<TextureAtlas>();
    return atlas->initWithTexture(texture, capacity) && initWithAtlas(atlas);
}

bool SpriteBatch::initWithAtlas(Ref<TextureAtlas> atlas) {
    atlas_ = std::move(atlas);
    // Reads the texture through atlas_, which therefore has to be set first.
    adjustBlendToTexture();
    return true;
}

void SpriteBatch::setTexture(Texture* texture) {
    atlas_->setTexture(texture);
    adjustBlendToTexture();
    // Which children fit the batch depends on its texture.
    layoutChanged();
}

void SpriteBatch::adjustBlendToTexture() {
    const bool premultiplied = getTexture()->hasPremultipliedAlpha();
    blend_ = premultiplied ? gl::Blend{} : gl::Blend{GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA};
}

ShaderProgram* SpriteBatch::getShaderProgram() const {
    ShaderProgram* own = Node::getShaderProgram();
    return own ? own : ShaderCache::instance().spriteProgram();
}

void SpriteBatch::layoutChanged() {
    layoutDirty_ = true;
    // The coming layout writes all quads anew, and these plain pointers must not outlive a change
    // of the tree. Marks left in waitsInBatch_ are reset by appendQuad().
    changed_.clear();
}

void SpriteBatch::spriteChanged(Sprite* sprite) {
    // Nothing to queue when a full layout is due, when the sprite already waits, or when it has no
    // quad here, as with a hidden one.
    if (layoutDirty_ || sprite->waitsInBatch_ || !shows(sprite)) return;
    sprite->waitsInBatch_ = true;
    changed_.push_back(sprite);
}

bool SpriteBatch::shows(const Sprite* sprite) const {
    // The index may stem from an earlier layout or another batch, so the entry itself is compared
    // too.
    return sprite->batchIndex_ < sprites_.size() && sprites_[sprite->batchIndex_] == sprite;
}

void SpriteBatch::layOut() {
    layoutDirty_ = false;
    sprites_.clear();
    parts_.clear();
    for (const Ref<Node>& child : getChildren()) append(child.get());
    // The atlas needs room for all quads before the first is written, so placing them waits until
    // the count is known.
    atlas_->resize(static_cast<int>(sprites_.size()));
    for (const Sprite* sprite : sprites_) placeQuad(sprite);
}

void SpriteBatch::append(Node* node) {
    auto* sprite = dynamic_cast<Sprite*>(node);
    // A foreign node becomes a part with no quads and draws its whole branch itself. A sprite
    // without a texture stays in: its quad has no area, but its children may have pictures.
    if (!sprite || (sprite->getTexture() && sprite->getTexture() != getTexture())) {
        parts_.push_back({0, 0, nullptr, node});
        return;
    }
    if (!sprite->isVisible()) return;
    const Array<Node>& children = sprite->getChildren();
    auto child = children.begin();
    // Relies on children sorted by z order: those below zero come before their parent's quad, the
    // others after it. With children at -1, 0 and 2 the parent is second.
    for (; child != children.end() && (*child)->getZOrder() < 0; ++child) append(child->get());
    appendQuad(sprite);
    for (; child != children.end(); ++child) append(child->get());
}

void SpriteBatch::appendQuad(Sprite* sprite) {
    ShaderProgram* program = sprite->getShaderProgram();
    // Null stands for the batch's program, so a program set on the batch also reaches sprites that
    // have none of their own.
    if (program == ShaderCache::instance().spriteProgram()) program = nullptr;
    const int index = static_cast<int>(sprites_.size());
    // Starts a new part at the beginning, after a foreign node, or when the program changes.
    // Programs p, p, q, p in a row give three parts, with counts 2, 1 and 1.
    if (parts_.empty() || parts_.back().count == 0 || !(parts_.back().program == program)) {
        parts_.push_back({index, 0, program, {}});
    }
    ++parts_.back().count;
    sprite->batchIndex_ = sprites_.size();
    sprite->waitsInBatch_ = false;
    sprites_.push_back(sprite);
}

Affine SpriteBatch::transformInBatch(const Node* node) const {
    Affine transform = node->getLocalTransform();
    // Stops short of the batch, whose own transform is left for drawing. The node must lie below
    // this batch, or the walk would run past the root.
    for (node = node->getParent(); node != this; node = node->getParent()) {
        transform = node->getLocalTransform() * transform;
    }
    return transform;
}

void SpriteBatch::placeQuad(const Sprite* sprite) {
    sprite->writeQuad(transformInBatch(sprite), atlas_->quads()[sprite->batchIndex_]);
}

void SpriteBatch::placeBranch(Sprite* sprite) {
    // Cleared so that the next change can queue the sprite again.
    sprite->waitsInBatch_ = false;
    placeQuad(sprite);
    // The quads of the children contain this sprite's transform, so they are written again with
    // it.
    for (const Ref<Node>& child : sprite->getChildren()) {
        auto* childSprite = dynamic_cast<Sprite*>(child.get());
        if (childSprite && shows(childSprite)) placeBranch(childSprite);
    }
}

// The children are drawn with it.
void SpriteBatch::drawBranch() { draw(); }

void SpriteBatch::draw() {
    if (layoutDirty_) {
        layOut();
    } else if (!changed_.empty()) {
        for (Sprite* sprite : changed_) placeBranch(sprite);
        changed_.clear();
        atlas_->markDirty();
    }
    // Read once before the loop, so that each part drawn on its own gets the same answer.
    const bool upload = atlas_->isDirty();
    for (const Part& part : parts_) {
        // A node that is gone yields null here, and its part, with a count of 0, is then skipped.
        if (const Ref<Node> node = part.node.get()) {
            // Only sprites tell the batch when they are shown or hidden.
            if (node->getParent() && node->isVisible()) node->drawBranch();
        } else if (part.count > 0) {
            ShaderProgram* const program = part.program ? part.program.get() : getShaderProgram();
            drawnWithNeighbours_ ? collect(part, program) : drawAlone(part, program, upload);
        }
    }
}

void SpriteBatch::drawAlone(const Part& part, ShaderProgram* program, bool upload) {
    if (!atlas_->hasBuffers()) atlas_->restore();
    program->use();
    program->setTransform(getWorldTransform());
    gl::setBlend(blend_);
    // Each part uploads its own quads.
    if (upload) atlas_->markDirty();
    atlas_->drawQuads(part.count, part.start);
}

void SpriteBatch::collect(const Part& part, ShaderProgram* program) {
    const Affine& transform = getWorldTransform();
    for (int i = part.start; i < part.start + part.count; ++i) {
        // Works on a copy; the atlas must keep batch coordinates, or the world transform would be
        // applied again in the next frame.
        Quad quad = atlas_->quads()[static_cast<std::size_t>(i)];
        for (Vertex* corner : {&quad.topLeft, &quad.bottomLeft, &quad.topRight, &quad.bottomRight}) {
            const Point place = transform.apply(Point{corner->x, corner->y});
            corner->x = place.x;
            corner->y = place.y;
        }
        Renderer::instance().addQuad(quad, program, getTexture(), blend_);
    }
}

}
