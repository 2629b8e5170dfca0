/*
 * Tests touches against a node's frame on the screen, and refuses them while the nearest window
 * around the node is inactive or the node's world scale is 0.
 */
#include "EngineExtensions/TouchDispatcherExtension/FrameOnScreen.h"

#include "EngineExtensions/Windows/WindowManager/Window.h"
#include "NQ/NQDefine.h"

engine::Rect frameOnScreen(const engine::Node& node, const engine::Rect& frame) {
    const float scale = Window::getWindowScale() * node.getScale();
    const engine::Point anchor = node.anchoredToWorld({});
    if (frame == engine::Rect()) {
        const engine::Size size = node.getContentSize() * scale;
        // Centred on the anchor point: content of 100 by 40 at scale 2 around (300, 200) gives 200
        // by 80 from (200, 160).
        return {anchor - engine::Point{size.width, size.height} / 2, size};
    }
    return {anchor + frame.origin * scale, frame.size * scale};
}

bool isInInactiveWindow(const engine::Node& node) {
    for (const engine::Node* ancestor = &node; ancestor; ancestor = ancestor->getParent()) {
        // The innermost window decides, even if one further out is inactive.
        if (const auto* const window = dynamic_cast<const Window*>(ancestor))
            return !window->buttonsController->getIsActive();
    }
    return false;
}

bool isInFrameOnScreen(const engine::Node& node, const engine::Rect& frame, engine::Point point) {
    return NQDefine::getWorldScale(&node) != 0 && !isInInactiveWindow(node) &&
           frameOnScreen(node, frame).contains(point);
}
