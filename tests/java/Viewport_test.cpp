/*
 * Checks the sizes that the Java classes work out for the window and the view, and how a touch in
 * the window is turned into a point of the view. Objects are built and called through JNI by name
 * and signature, and results are compared as the text of their toString.
 */
#include "engine/java/JavaBridge.h"
#include "engine/java/JavaObject.h"
#include "tests/java/JavaLayer.h"

#include <gtest/gtest.h>

#include <string>

using engine::java::environment;
using engine::java::Object;

static const std::string kPackage = "ru/quorvo/games/desktop/";
static const std::string kSize = "L" + kPackage + "Size;";

template <typename... Arguments>
static jobject make(const std::string& className, const std::string& parameters, Arguments... arguments) {
    // The arguments pass through C varargs unchecked, so their types have to match the descriptors
    // in parameters.
    JNIEnv* const env = environment();
    const jclass type = env->FindClass((kPackage + className).c_str());
    return env->NewObject(type, env->GetMethodID(type, "<init>", ("(" + parameters + ")V").c_str()),
                          arguments...);
}

static jobject size(int width, int height) { return make("Size", "II", width, height); }

template <typename... Arguments>
static jobject call(jobject object, const char* name, const std::string& signature, Arguments... arguments) {
    JNIEnv* const env = environment();
    return env->CallObjectMethod(
        object, env->GetMethodID(env->GetObjectClass(object), name, signature.c_str()), arguments...);
}

static std::string text(jobject object) {
    // Object gets a reference of its own, so the caller can go on using the one it passed in, as
    // the first test does with view.
    return Object(environment(), environment()->NewLocalRef(object)).callText("toString");
}

TEST(Viewport, TheFirstWindowSuitsTheScreenAndIsNeverLarger) {
    const JavaLayer layer;
    // The view is 640 high and takes the screen's shape within 960 to 1138: 1920x1200 gives 640 *
    // 1.6 = 1024. The window takes four fifths of the height, here 960 and so 1536 wide, but is
    // not made smaller than the view unless the screen is too small, as with 800x600.
    const struct {
        int width, height;
        const char* view;
        const char* window;
    } screens[] = {
        {800, 600, "960x640", "784x523"},      {1366, 768, "1138x640", "1138x640"},
        {1920, 1200, "1024x640", "1536x960"},  {3840, 2160, "1138x640", "3072x1728"},
        {3440, 1440, "1138x640", "2048x1152"}, {1080, 1920, "960x640", "960x640"},
    };
    for (const auto& [width, height, wantedView, wantedWindow] : screens) {
        const jobject screen = size(width, height);
        const jobject view = call(screen, "suitedView", "()" + kSize);
        EXPECT_EQ(text(view), wantedView);
        EXPECT_EQ(text(call(screen, "suitedWindow", "(" + kSize + ")" + kSize, view)), wantedWindow);
    }
}

TEST(Viewport, TheViewKeepsItsShapeAndTouchesFollowIt) {
    const JavaLayer layer;
    // The view is scaled by the smaller ratio and centred. For 2400x1280 that is 2, leaving 240 on
    // either side, so x is 240 + 240 * 2 = 720. For 480x1000 it is 0.5 with 340 above, so y is 340
    // + 80 = 420.
    const struct {
        int width, height;
        const char* drawn;
        float x, y; // where the view's point 240, 160 lies in that window
    } windows[] = {
        {960, 640, "960x640", 240, 160},
        {2400, 1280, "1920x1280", 720, 320},
        {480, 1000, "480x320", 120, 420},
    };
    const std::string event = "L" + kPackage + "Event;";
    for (const auto& [width, height, drawn, x, y] : windows) {
        const jobject viewport = make("Viewport", kSize + kSize, size(960, 640), size(width, height));
        EXPECT_EQ(text(call(viewport, "size", "()" + kSize)), drawn);
        const jobject press = make("Event", "IFFFLjava/lang/String;", 0, x, y, 0.f, nullptr);
        EXPECT_EQ(text(call(viewport, "toView", "(" + event + ")" + event, press)),
                  "Event[kind=PRESS, x=240.0, y=160.0, steps=0.0, text=null]");
    }
}
