/*
 * Makes a group's batch node when it is first asked for, drops it on request and makes it again
 * later. The node tree keeps the node alive, and the holder only watches it. Having an owner marks
 * a holder that can make nodes; one that was given a ready node has none, and so neither replaces
 * nor drops it.
 */
#include "EngineExtensions/Batch/LazySpriteBatchNode.h"

#include "EngineExtensions/Batch/Batch.h"
#include "engine/graphics/TextureCache.h"

using engine::SpriteBatch;

// Past the group's own handling of children, which puts them into this very node.
static void addToGroup(Batch* group, SpriteBatch* node) { group->engine::Node::addChild(node, 0, 0); }

std::unique_ptr<LazySpriteBatchNode> LazySpriteBatchNode::create(Batch* owner, const std::string& imageName,
                                                                 int capacity) {
    auto holder = std::make_unique<LazySpriteBatchNode>();
    holder->init(owner, imageName, capacity);
    return holder;
}

std::unique_ptr<LazySpriteBatchNode> LazySpriteBatchNode::create(Batch* owner, SpriteBatch* batchNode) {
    auto holder = std::make_unique<LazySpriteBatchNode>();
    holder->init(owner, batchNode);
    return holder;
}

void LazySpriteBatchNode::init(Batch* owner, const std::string& imageName, int capacity) {
    owner_ = owner;
    imageName_ = imageName;
    capacity_ = capacity;
}

// The node enters the tree first, as the weak reference set next does not keep it alive.
void LazySpriteBatchNode::init(Batch* owner, SpriteBatch* batchNode) {
    addToGroup(owner, batchNode);
    batchNode_ = batchNode;
    owner_ = nullptr;
}

// The name is kept even if the texture does not load: a node that is there then keeps its old
// picture, and the next one is made from the new name.
void LazySpriteBatchNode::changeImage(const std::string& imageName) {
    imageName_ = imageName;
    engine::Texture* const texture = engine::TextureCache::instance().addImage(imageName);
    if (SpriteBatch* const made = texture ? batchNode_.get() : nullptr) made->setTexture(texture);
}

SpriteBatch* LazySpriteBatchNode::getBatchNode() {
    if (SpriteBatch* const made = batchNode_.get()) return made;
    SpriteBatch* const node = owner_ ? SpriteBatch::create(imageName_, capacity_) : nullptr;
    if (!node) return nullptr;
    // The program is taken over at the making, so a node that is made again gets the one that the
    // group has by then.
    node->setShaderProgram(owner_->getShaderProgram());
    node->setDrawnWithNeighbours(drawnWithNeighbours_);
    addToGroup(owner_, node);
    batchNode_ = node;
    return node;
}

void LazySpriteBatchNode::destroyBatchNode() {
    SpriteBatch* const node = batchNode_.get();
    if (!node || !owner_) return;
    // Cleared before the removal, so that getMadeNode already gives null while the node leaves the
    // tree.
    batchNode_ = {};
    node->removeFromParent();
}
