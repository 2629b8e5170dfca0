// The mouse wheel over the game's windows. They know only fingers, and would take made-up ones for a tap.
#include "Classes/FarmWindow/FarmWindow.h"
#include "Classes/Minigames/MinigameBase.h"
#include "EngineExtensions/ScrollView2/ScrollView2.h"
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
#include "engine/input/Touch.h"

#include <jni.h>

#include <algorithm>
#include <cmath>

using engine::Point;

// In parts of what the list shows.
static constexpr float kStep = 0.2f;

// The innermost one that a finger could drag there, or null.
static ScrollView2* listAt(engine::Node& node, Point point) {
    if (!node.isVisible()) return nullptr;
    auto* const list = dynamic_cast<ScrollView2*>(&node);
    if (list && !list->showsButtonsAt(point)) return nullptr;
    for (const auto& child : node.getChildren())
        if (ScrollView2* const inner = listAt(*child, point)) return inner;
    return list && list->getIsEnabled() && list->getIsScrollEnabled() ? list : nullptr;
}

// By whole points, which keep texts sharp. Steps count towards the list's beginning.
static void scroll(ScrollView2& list, float steps) {
    const engine::Size view = list.getViewSize();
    Point offset = list.getContentOffset();
    if (list.getScrollDirection() == ScrollVertical) {
        offset.y = std::min(offset.y - std::round(steps * kStep * view.height), -list.getLowerScrollBound());
        offset.y = std::max(offset.y, -list.getUpperScrollBound());
    } else {
        offset.x = std::max(offset.x + std::round(steps * kStep * view.width), -list.getRightScrollBound());
        offset.x = std::min(offset.x, -list.getLeftScrollBound());
    }
    list.cancelMoving();
    list.getContainer()->setPosition(offset);
}

extern "C" {

JNIEXPORT jboolean JNICALL Java_ru_quorvo_games_android_tillbrook_Mouse_nativeScrollList(JNIEnv*, jclass,
                                                                                         jfloat x, jfloat y,
                                                                                         jfloat steps) {
    Window* const window = WindowManager::instance()->lastActiveWindow();
    const Point point = engine::Touch::create(0, {x, y})->getLocation();
    ScrollView2* const list = window ? listAt(*window, point) : nullptr;
    if (list) scroll(*list, steps);
    return list != nullptr;
}

JNIEXPORT jboolean JNICALL Java_ru_quorvo_games_android_tillbrook_Mouse_nativeIsFarmCovered(JNIEnv*, jclass) {
    const Window* const window = WindowManager::instance()->lastStackWindow();
    return dynamic_cast<const FarmWindow*>(window) || dynamic_cast<const MinigameBase*>(window);
}
}
