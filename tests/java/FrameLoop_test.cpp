/*
 * Drives the static methods of the Java frame loop by hand, with functions of this file in place
 * of its native entries. Those functions count frames or note what they were told in static
 * variables, which the tests then compare. Times are not waited for: the tests shift the loop's
 * own clock fields by an hour.
 */
#include "engine/java/JavaBridge.h"
#include "tests/java/JavaLayer.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <string>
#include <vector>

static constexpr const char* kFrameLoop = "ru/quorvo/games/android/tillbrook/FrameLoop";

static int frames = 0;
static int framesUntilConfirmed = 0;

static void frame(JNIEnv*, jclass) { ++frames; }
// Stays true until enough frames have run. With 3 needed it answers true at 0, 1 and 2 frames and
// false at 3.
static jboolean hasUnconfirmedCommands(JNIEnv*, jclass) { return frames < framesUntilConfirmed; }
static void toBackground(JNIEnv*, jclass) {}

// The frames that run before the window is closed or minimised.
static int framesWhileLeaving(int neededFrames) {
    // The count has to start at zero before the call, as both the result and
    // hasUnconfirmedCommands() depend on it.
    frames = 0;
    framesUntilConfirmed = neededFrames;
    EXPECT_TRUE(engine::java::callVoid(kFrameLoop, "finishSending", "()V"));
    return frames;
}

TEST(FrameLoop, LeavingWaitsAWhileForTheLastCommands) {
    const JavaLayer layer;
    // The cast hides the function's type from the compiler, so its parameters must be matched to
    // the signature by hand: "(F)V" needs a jfloat after the class.
    layer.setEntry(kFrameLoop, "nativeFrame", "()V", reinterpret_cast<void*>(frame));
    layer.setEntry(kFrameLoop, "nativeHasUnconfirmedCommands", "()Z",
                   reinterpret_cast<void*>(hasUnconfirmedCommands));
    layer.setEntry(kFrameLoop, "nativeToBackground", "()V", reinterpret_cast<void*>(toBackground));

    EXPECT_EQ(framesWhileLeaving(0), 0);
    // 600 frames are asked for, but the loop has to give up long before.
    EXPECT_LE(framesWhileLeaving(600), 130) << "a server that is gone must not keep the window open";
    EXPECT_EQ(framesWhileLeaving(3), 3);
    engine::java::callVoid(kFrameLoop, "toBackground", "()V");
    EXPECT_EQ(framesWhileLeaving(3), 0) << "in the background there is no link to wait for";
}

static int unseenFrames = 0;

static void unseenFrame(JNIEnv*, jclass, jfloat) { ++unseenFrames; }

// The game counts the server's seconds frame by frame.
TEST(FrameLoop, AWindowWithoutTheFocusGoesOnBetweenItsPictures) {
    const JavaLayer layer;
    layer.setEntry(kFrameLoop, "nativeFrame", "()V", reinterpret_cast<void*>(frame));
    layer.setEntry(kFrameLoop, "nativeUnseenFrame", "(F)V", reinterpret_cast<void*>(unseenFrame));
    JNIEnv* const env = engine::java::environment();
    const jclass loop = env->FindClass(kFrameLoop);
    const jfieldID nextPicture = env->GetStaticFieldID(loop, "nextUnwatchedPictureNanos", "J");
    constexpr jlong anHour = 3'600'000'000'000;
    // Puts the next picture an hour ahead, so that the frames below all fall between two pictures
    // and have to go to the unseen entry.
    env->SetStaticLongField(loop, nextPicture, env->GetStaticLongField(loop, nextPicture) + anHour);

    for (int i = 0; i < 3; ++i) engine::java::callVoid(kFrameLoop, "runUnwatchedFrame", "()V");
    EXPECT_EQ(unseenFrames, 3);
    EXPECT_EQ(frames, 0);
}

static std::vector<std::string> told;

static void toldOfBackground(JNIEnv*, jclass) { told.emplace_back("background"); }
static void toldOfForeground(JNIEnv*, jclass) { told.emplace_back("foreground"); }
static void setHidden(JNIEnv*, jclass, jboolean isHidden) { told.emplace_back(isHidden ? "hidden" : "seen"); }

TEST(FrameLoop, AWindowOutOfSightIsABackgroundOnlyAfterAWhile) {
    const JavaLayer layer;
    layer.setEntry(kFrameLoop, "nativeUnseenFrame", "(F)V", reinterpret_cast<void*>(unseenFrame));
    layer.setEntry(kFrameLoop, "nativeToBackground", "()V", reinterpret_cast<void*>(toldOfBackground));
    layer.setEntry(kFrameLoop, "nativeToForeground", "()V", reinterpret_cast<void*>(toldOfForeground));
    layer.setEntry(kFrameLoop, "nativeSetHidden", "(Z)V", reinterpret_cast<void*>(setHidden));
    const auto call = [](const char* method) { engine::java::callVoid(kFrameLoop, method, "()V"); };

    // A short absence: the game hears that it is hidden and seen again, while its frame goes on
    // unseen, but it is not sent to the background.
    call("hide");
    call("runHiddenFrame");
    call("show");
    EXPECT_THAT(told, testing::ElementsAre("hidden", "seen"));
    EXPECT_EQ(unseenFrames, 1);

    told.clear();
    call("hide");
    JNIEnv* const env = engine::java::environment();
    const jclass loop = env->FindClass(kFrameLoop);
    const jfieldID since = env->GetStaticFieldID(loop, "hiddenSinceMillis", "J");
    constexpr jlong anHour = 3'600'000;
    // Makes the window look hidden for an hour already. The next hidden frame must then report the
    // background, and showing the window must take back both: first "seen", then "foreground".
    env->SetStaticLongField(loop, since, env->GetStaticLongField(loop, since) - anHour);
    call("runHiddenFrame");
    call("show");
    EXPECT_THAT(told, testing::ElementsAre("hidden", "background", "seen", "foreground"));
}
