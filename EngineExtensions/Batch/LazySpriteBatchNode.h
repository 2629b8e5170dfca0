#pragma once

#include "engine/sprite/SpriteBatch.h"

#include <memory>
#include <string>

class Batch;

// The batch node of a group. It is made on first use, and again after it was given up.
class LazySpriteBatchNode {
public:
    static std::unique_ptr<LazySpriteBatchNode> create(Batch* owner, const std::string& imageName,
                                                       int capacity);
    // Adds a ready node to the owner. It is never given up.
    static std::unique_ptr<LazySpriteBatchNode> create(Batch* owner, engine::SpriteBatch* batchNode);
    virtual ~LazySpriteBatchNode() = default;

    void init(Batch* owner, const std::string& imageName, int capacity);
    void init(Batch* owner, engine::SpriteBatch* batchNode);
    void changeImage(const std::string& imageName);
    // For the nodes that it makes from now on.
    void setDrawnWithNeighbours(bool on) { drawnWithNeighbours_ = on; }

    // Null when the picture does not load.
    engine::SpriteBatch* getBatchNode();
    // The same, but null while there is none.
    engine::SpriteBatch* getMadeNode() const { return batchNode_.get(); }
    void destroyBatchNode();

private:
    // In the node tree.
    engine::WeakRef<engine::SpriteBatch> batchNode_;
    std::string imageName_;
    int capacity_ = 0;
    bool drawnWithNeighbours_ = false;
    // None for a node that was given.
    Batch* owner_ = nullptr;
};
