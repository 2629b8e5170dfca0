/*
 * Sends presses, moves and wheel turns through the Java Mouse object to a window with a scrolling
 * list. The window counts the touches it gets, and the list's offset shows how far it was
 * scrolled. Together they tell drags, clicks and wheel turns apart.
 */
#include "Classes/FarmWindow/FarmWindow.h"
#include "EngineExtensions/ScrollView2/ScrollView2.h"
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
#include "NQ/NQDefine.h"
#include "engine/java/JavaBridge.h"
#include "tests/java/JavaLayer.h"
#include "tests/support/RunningScene.h"

#include <gtest/gtest.h>

static constexpr const char* kMouse = "ru/quorvo/games/android/tillbrook/Mouse";

namespace {

// It opens at once and in silence, and counts the fingers' events.
struct PlainWindow : FarmWindow {
    void open() override { Window::open(); }
    bool addingNewWindow(Window*) override { return true; }
    void touchesBegan(const engine::TouchSet&) override { ++presses; }
    void touchesEnded(const engine::TouchSet&) override { ++releases; }
    int presses = 0;
    int releases = 0;
};

// A window with a list of 200 x 300 in the middle of a screen of 960 x 640.
struct MouseTest : testing::Test {
    MouseTest() {
        NQDefine::getDeviceType();
        NQDefine::setDeviceType(MediumDevice);
        layer.connectEntries("ru/quorvo/games/android/tillbrook/FrameLoop");
        layer.connectEntries(kMouse);
        WindowManager::instance()->setPosition({480, 320});
        scene->addChild(WindowManager::instance());
        // The list shows 300 of these 1000, so it can scroll by 700 at most.
        list->setContentSize({200, 1000});
        window->setTouchEnabled(true);
        window->addChild(list);
        WindowManager::instance()->addWindow(window);
    }

    void act(const char* what, float x, float y) {
        env->CallVoidMethod(mouse, env->GetMethodID(type, what, "(FF)V"), x, y);
    }
    void turnWheel(float x, float y, float steps) {
        env->CallVoidMethod(mouse, env->GetMethodID(type, "turnWheel", "(FFF)V"), x, y, steps);
    }
    // At the top the offset is minus the content's height, so -1000 reads as 0 and -900 as 100.
    float scrolled() const { return list->getContentOffset().y + list->getContentSize().height; }

    const JavaLayer layer;
    RunningScene scene;
    JNIEnv* const env = engine::java::environment();
    const jclass type = env->FindClass(kMouse);
    const jobject mouse = env->NewObject(type, env->GetMethodID(type, "<init>", "()V"));
    PlainWindow* const window = new PlainWindow;
    ScrollView2* const list = ScrollView2::create({200, 300}, ScrollVertical);
};

}

TEST_F(MouseTest, AListFollowsASlowDragButNoShakyClick) {
    act("press", 480, 400);
    for (const float y : {394.f, 406.f, 400.f}) act("move", 480, y);
    EXPECT_EQ(scrolled(), 0);
    // The shaking stayed within 6 of the press and moved nothing. Now the pointer goes from 400 to
    // 300 in steps of 1, and the list has to follow the full 100, with nothing lost to the
    // distance that tells a drag from a click.
    for (float y = 399; y >= 300; --y) act("move", 480, y);
    EXPECT_EQ(scrolled(), 100);
}

TEST_F(MouseTest, AReleaseThatAnotherWindowGotIsMadeUpForByTheNextPress) {
    act("press", 100, 320);
    // A second press without a release in between first sends the missing release and then the new
    // press, which makes one release and two presses.
    act("press", 100, 320);
    EXPECT_EQ(window->releases, 1);
    act("release", 100, 320);
    EXPECT_EQ(window->presses, 2);
    EXPECT_EQ(window->releases, 2);
}

TEST_F(MouseTest, TheWheelScrollsTheListUnderItAndTapsNoWindow) {
    turnWheel(480, 320, -2);
    EXPECT_EQ(scrolled(), 120);
    turnWheel(100, 320, -2);
    EXPECT_EQ(scrolled(), 120) << "beside the list";
    // Two steps gave 120, so 50 would give 3000; the end of the list stops it at 700.
    turnWheel(480, 320, -50);
    EXPECT_EQ(scrolled(), 700);
    turnWheel(480, 320, 50);
    EXPECT_EQ(scrolled(), 0);
    list->setIsScrollEnabled(false);
    turnWheel(480, 320, -2);
    EXPECT_EQ(scrolled(), 0) << "a lesson holds it still";

    EXPECT_EQ(window->presses, 0);
    // Shows that the counter works at a spot where the wheel was turned before without a touch.
    act("press", 100, 320);
    EXPECT_EQ(window->presses, 1);
}
