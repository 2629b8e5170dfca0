#include "engine/java/JavaBridge.h"
#include "tests/java/JavaLayer.h"

#include <gtest/gtest.h>

#include <cmath>

// Frames that the game shows in ten seconds on a screen that makes it wait for its next refresh. A rate
// of 0 stands for a window whose screen does not wait.
static int framesInTenSeconds(double refreshRate) {
    JNIEnv* env = engine::java::environment();
    const jclass type = env->FindClass("ru/quorvo/games/desktop/Pace");
    const jobject pace = env->NewObject(type, env->GetMethodID(type, "<init>", "(I)V"), 60);
    const jmethodID pause = env->GetMethodID(type, "pause", "(J)J");

    const double drawing = 0.002;
    double now = 1;
    int frames = 0;
    while (now < 11) {
        now += drawing;
        if (refreshRate > 0) now = std::ceil(now * refreshRate) / refreshRate;
        ++frames;
        now += static_cast<double>(env->CallLongMethod(pace, pause, static_cast<jlong>(now * 1e9))) / 1e9;
    }
    return frames;
}

TEST(Pace, ShowsSixtyFramesASecondOnEveryScreen) {
    const JavaLayer layer;
    for (const double refreshRate : {0.0, 59.94, 60.0, 60.05, 75.0, 120.0, 144.0, 165.0})
        EXPECT_NEAR(framesInTenSeconds(refreshRate), 600, 6) << "at a refresh rate of " << refreshRate;
    EXPECT_NEAR(framesInTenSeconds(50), 500, 5) << "no more than the screen can show";
}
