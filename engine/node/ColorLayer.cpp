#include "engine/node/ColorLayer.h"

#include "engine/director/Director.h"
#include "engine/graphics/Renderer.h"
#include "engine/graphics/ShaderCache.h"

namespace engine {

ColorLayer* ColorLayer::create() {
    auto* const layer = autoreleased(new ColorLayer);
    return layer->init() ? layer : nullptr;
}

ColorLayer* ColorLayer::create(ColorAlpha color, Size size) {
    auto* const layer = autoreleased(new ColorLayer);
    return layer->initWithColor(color, size) ? layer : nullptr;
}

bool ColorLayer::initWithColor(ColorAlpha color, Size size) {
    if (!Layer::init()) return false;
    painted_ = true;
    ColorNode::setColor({color.r, color.g, color.b});
    storeOpacity(color.a);
    setContentSize(size == Size() ? Director::instance().getWindowSize() : size);
    return true;
}

void ColorLayer::draw() {
    const Size size = storedContentSize();
    const int alpha = getDisplayedOpacity();
    if (!painted_ || alpha == 0 || size.width == 0 || size.height == 0) return;

    const Color color = getDisplayedColor();
    const auto premultiplied = [alpha](int value) { return static_cast<std::uint8_t>(value * alpha / 255); };
    const ColorAlpha shown{premultiplied(color.r), premultiplied(color.g), premultiplied(color.b),
                           static_cast<std::uint8_t>(alpha)};
    const auto corner = [this, shown](float x, float y) {
        const Point place = toWorld({x, y});
        return Vertex{place.x, place.y, 0, shown, 0, 0};
    };
    ShaderProgram* const program =
        getShaderProgram() ? getShaderProgram() : ShaderCache::instance().get("ShaderPositionColor");
    Renderer::instance().addQuad(
        {corner(0, size.height), corner(0, 0), corner(size.width, size.height), corner(size.width, 0)},
        program, nullptr, {});
}

}
