#pragma once

#include "engine/node/Node.h"

// Shows only that part of its branch that lies in a rectangle of the screen.
class NodeWithCutting : public engine::Node {
public:
    static NodeWithCutting* node();

    // In points; the zero rectangle cuts nothing.
    void setCuttingRect(const engine::Rect& rect) { cuttingRect_ = rect; }

    void drawBranch() override;
    virtual void beforeDraw();
    virtual void afterDraw();

private:
    engine::Rect cuttingRect_;
};
