#pragma once

#include "engine/geometry/Geometry.h"

namespace engine {
class Node;
}

// How large the device is: it decides on the size of pictures and layouts.
enum _DeviceType : int {
    SmallDevice = 0,
    MediumDevice = 1,
    BigDevice = 2,
    UnknownDevice = 3,
};

// The device's class and measures. Lengths are in points where nothing else is said.
class NQDefine {
public:
    // Found out on first use.
    static _DeviceType getDeviceType();
    // Replaces what getDeviceType has found.
    static void setDeviceType(_DeviceType type) { deviceType = type; }
    static bool isSmallDevice() { return getDeviceType() == SmallDevice; }
    static bool isMediumDevice() { return getDeviceType() == MediumDevice; }
    static bool isBigDevice() { return getDeviceType() == BigDevice; }
    static _DeviceType deviceTypeFor(int pixelArea, int maxTextureSize);
    // The value that is meant for the device's class.
    template <class T>
    static T choose(T big, T medium, T small) {
        return isBigDevice() ? big : isMediumDevice() ? medium : small;
    }

    // The class by the screen alone, measured anew by each call of getResolutionDeviceType.
    static _DeviceType getResolutionDeviceType();
    static bool isSmallResolution() { return resolutionDeviceType == SmallDevice; }
    static bool isMedResolution() { return resolutionDeviceType == MediumDevice; }
    static bool isBigResolution() { return resolutionDeviceType == BigDevice; }

    static float getScreenWidth();
    static float getScreenHeight();
    static float width() { return getScreenWidth(); }
    static float height() { return getScreenHeight(); }
    static engine::Point getScreenCenter() { return {width() / 2, height() / 2}; }
    static engine::Point center() { return getScreenCenter(); }
    static float getContentScale();
    // The width in pixels in parts of 1024.
    static float getResScale();

    // With all ancestors but the scene; 0 without a node.
    static float getWorldScale(const engine::Node* node);
    // (0, 0) without a node, (-1, -1) for one that has no parent.
    static engine::Point getWorldCoord(const engine::Node* node);

private:
    static inline _DeviceType deviceType = UnknownDevice;
    static inline _DeviceType resolutionDeviceType = UnknownDevice;
};
