#include "NQ/NQDefine.h"

#include "engine/director/Director.h"
#include "engine/node/Node.h"

#include <utility>

// Screens of so many pixels, and more, are medium and big.
static constexpr int kMediumArea = 384000;
static constexpr int kBigArea = 1836000;
static constexpr int kMediumTextureSize = 2048;
static constexpr int kBigTextureSize = 4096;

static int pixelArea() {
    const engine::Size points = engine::Director::instance().getWindowSize();
    const double scale = engine::Director::instance().getContentScaleFactor();
    return static_cast<int>(double(points.height * points.width) * (scale * scale));
}

_DeviceType NQDefine::deviceTypeFor(int area, int maxTextureSize) {
    if (area < kMediumArea || maxTextureSize < kMediumTextureSize) return SmallDevice;
    if (area < kBigArea || maxTextureSize < kBigTextureSize) return MediumDevice;
    return BigDevice;
}

_DeviceType NQDefine::getDeviceType() {
    static bool computed = false;
    if (!std::exchange(computed, true)) {
        deviceType = deviceTypeFor(pixelArea(), engine::Director::instance().getMaxTextureSize());
    }
    return deviceType;
}

_DeviceType NQDefine::getResolutionDeviceType() {
    return resolutionDeviceType = deviceTypeFor(pixelArea(), kBigTextureSize);
}

float NQDefine::getScreenWidth() { return engine::Director::instance().getWindowSize().width; }

float NQDefine::getScreenHeight() { return engine::Director::instance().getWindowSize().height; }

float NQDefine::getContentScale() { return engine::Director::instance().getContentScaleFactor(); }

float NQDefine::getResScale() { return engine::Director::instance().getWindowSizeInPixels().width / 1024; }

// The parent, unless it is the top-most node.
static const engine::Node* ancestorBelowScene(const engine::Node* node) {
    const engine::Node* const parent = node->getParent();
    return parent && parent->getParent() ? parent : nullptr;
}

float NQDefine::getWorldScale(const engine::Node* node) {
    if (!node) return 0;
    float scale = node->getScale();
    while ((node = ancestorBelowScene(node))) scale *= node->getScale();
    return scale;
}

engine::Point NQDefine::getWorldCoord(const engine::Node* node) {
    if (!node) return {};
    if (!node->getParent()) return {-1, -1};
    engine::Point coord = node->getPosition() * getWorldScale(node);
    while ((node = ancestorBelowScene(node))) coord += node->getPosition();
    return coord;
}
