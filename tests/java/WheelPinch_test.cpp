/*
 * Sends wheel turns to the Java class WheelPinch over JNI and checks the two-finger touches it
 * makes of them. The test registers touch as the native side of FrameLoop.nativeTouch, so what
 * Java reports lands in the shared list events. One call of turn starts a pinch and repeated calls
 * of move carry it on. The list must be emptied before each turn, or the first and last event
 * would belong to different pinches.
 */
#include "engine/java/JavaBridge.h"
#include "tests/java/JavaLayer.h"

#include <gtest/gtest.h>

#include <cmath>
#include <vector>

namespace {

struct TouchEvent {
    int phase;
    std::vector<int> ids;
    std::vector<float> xs;
    std::vector<float> ys;
    // Signed: with the second finger left of the first it is negative. A ratio of two such
    // distances is still positive.
    float distance() const { return xs[1] - xs[0]; }
};

}

static std::vector<TouchEvent> events;

static void touch(JNIEnv* env, jclass, jint phase, jintArray ids, jfloatArray xs, jfloatArray ys) {
    TouchEvent event{phase, std::vector<int>(2), std::vector<float>(2), std::vector<float>(2)};
    // The copies below write two elements into vectors of two, so another length ends the function
    // here and no event is stored.
    ASSERT_EQ(env->GetArrayLength(ids), 2) << "one event has both fingers";
    env->GetIntArrayRegion(ids, 0, 2, event.ids.data());
    env->GetFloatArrayRegion(xs, 0, 2, event.xs.data());
    env->GetFloatArrayRegion(ys, 0, 2, event.ys.data());
    events.push_back(event);
}

// The farm zooms by the change of the distance between two fingers, around the point between them.
TEST(WheelPinch, ZoomsAroundThePointer) {
    const JavaLayer layer;
    layer.setEntry("ru/quorvo/games/android/tillbrook/FrameLoop", "nativeTouch", "(I[I[F[F)V",
                   reinterpret_cast<void*>(touch));
    JNIEnv* env = engine::java::environment();
    const jclass type = env->FindClass("ru/quorvo/games/android/tillbrook/WheelPinch");
    const jobject pinch = env->NewObject(type, env->GetMethodID(type, "<init>", "()V"));
    const jmethodID turn = env->GetMethodID(type, "turn", "(FFF)V");
    const jmethodID move = env->GetMethodID(type, "move", "()V");

    for (const float steps : {1.f, -2.f}) {
        events.clear();
        env->CallVoidMethod(pinch, turn, 300.f, 200.f, steps);
        for (int frame = 0; frame < 60; ++frame) env->CallVoidMethod(pinch, move);

        ASSERT_GT(events.size(), 4u) << "it moves over several frames";
        EXPECT_EQ(events.front().phase, 0);
        EXPECT_EQ(events.back().phase, 2) << "the fingers are lifted in the end";
        // One step must scale the distance by 1.15, and two steps back by 1 / (1.15 * 1.15), about
        // 0.756.
        EXPECT_NEAR(events.back().distance() / events.front().distance(), std::pow(1.15, steps), 0.01);
        for (const TouchEvent& event : events) {
            EXPECT_NEAR((event.xs[0] + event.xs[1]) / 2, 300, 0.5);
            EXPECT_EQ(event.ys, (std::vector<float>{200, 200}));
            // With the middle at 300, a second finger at -10 puts the first at 610.
            EXPECT_LT(event.xs[1], 0) << "a finger on the screen would press what lies there";
        }
    }
}
