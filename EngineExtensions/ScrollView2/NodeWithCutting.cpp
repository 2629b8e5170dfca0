/*
 * Draws a branch between two hooks that switch the scissor test on and off, so that nothing
 * outside the rectangle is painted.
 */
#include "EngineExtensions/ScrollView2/NodeWithCutting.h"

#include "engine/graphics/GlState.h"

NodeWithCutting* NodeWithCutting::node() { return engine::autoreleased(new NodeWithCutting); }

void NodeWithCutting::drawBranch() {
    beforeDraw();
    Node::drawBranch();
    afterDraw();
}

void NodeWithCutting::beforeDraw() {
    if (cuttingRect_ == engine::Rect()) return;
    const auto [origin, size] = cuttingRect_;
    engine::gl::enableScissor(static_cast<int>(origin.x), static_cast<int>(origin.y),
                              static_cast<int>(size.width), static_cast<int>(size.height));
}

void NodeWithCutting::afterDraw() {
    // The same condition as in beforeDraw, so the two calls stay paired.
    if (cuttingRect_ != engine::Rect()) engine::gl::disableScissor();
}
