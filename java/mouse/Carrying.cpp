// What the mouse carries over the farm.
#include "Classes/GameData/MapObjectData.h"
#include "Classes/MainMap/MainMap.h"
#include "Classes/MainMap/MainMapModel.h"
#include "Classes/MainMap/MapObjects/BaseMapObject.h"
#include "Classes/MainMap/MapObjects/Field/SowingFan/SowingButton.h"
#include "Classes/MainMap/MapObjects/Field/SowingFan/SowingFan.h"
#include "engine/director/Director.h"

#include <jni.h>

#include <algorithm>

using engine::Point;

// From the cell by which a finger holds a new thing to the middle of its footprint. One that stood on the
// farm is held where it was grabbed.
static Point toMiddle(const MainMap& map) {
    const BaseMapObject* const object = map.getCurSessionMovingObject();
    const auto record = object ? object->getObjectData() : nullptr;
    if (!record || record->getIsPlaced()) return {};
    const Point cells = Point(record->getWidth() - 1, 1 - record->getHeight()) / 2;
    return MainMapModel::positionOf(cells) * map.getMapScale();
}

extern "C" {

// A finger holds it beside itself, to be seen; a mouse hides nothing. Moves that place, x and y in pixels, to
// where a finger holds under it what it carries.
JNIEXPORT void JNICALL Java_ru_quorvo_games_android_tillbrook_Mouse_nativeReachUnder(JNIEnv* env, jclass,
                                                                                     jfloatArray place) {
    const MainMap* const map = MainMap::existing();
    const Point lift = map ? map->getLift() : Point();
    if (lift == Point()) return;
    const Point shift = (lift + toMiddle(*map)) * engine::Director::instance().getContentScaleFactor();
    float values[2];
    env->GetFloatArrayRegion(place, 0, 2, values);
    values[0] -= shift.x;
    values[1] += shift.y;
    env->SetFloatArrayRegion(place, 0, 2, values);
}

JNIEXPORT jboolean JNICALL Java_ru_quorvo_games_android_tillbrook_Mouse_nativeHoldsTool(JNIEnv*, jclass) {
    const SowingFan* const fan = SowingFan::existing();
    return fan && std::ranges::any_of(fan->getItems(), &SowingButton::isPressed);
}
}
