/*
 * Opens and closes windows through the shared manager and checks which of them are enabled, how
 * they are stacked and what their delegates and observers are told. A new window normally disables
 * those below it and closing it enables them again; top windows, windows that share the screen and
 * windows already closing are the exceptions tried here. The manager is one object for all tests,
 * so each test has to leave it without windows. Closing may destroy a window, which is why a test
 * that looks at one afterwards holds a reference or a weak one.
 */
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"

#include "EngineExtensions/GameButtons/ScaleButton.h"
#include "EngineExtensions/ScrollView2/ScrollView2.h"
#include "EngineExtensions/Windows/WindowManager/SharesScreen.h"
#include "NQ/NQDefine.h"
#include "NQ/NQSingleton.h"
#include "engine/input/KeyDispatcher.h"
#include "tests/support/ErrorLog.h"
#include "tests/support/Finger.h"
#include "tests/support/RunningScene.h"

#include <gmock/gmock.h>

#include <functional>

using namespace engine;
using testing::ElementsAre;
using testing::IsEmpty;

// Windows are known by their class names.
struct ProbeWindow : Window {
    bool isEnabled() const { return buttonsController->getIsActive(); }
    int zOrder() const { return proxyNode->getZOrder(); }
};
// Tells a match by the exact class from one by a base class.
struct ProbeWindowHeir : ProbeWindow {};

namespace {

// Joins the manager as soon as it is constructed. One flag answers both questions, but only those
// about new windows are counted.
struct Delegate : WindowManagerProtocol {
    Delegate() { WindowManager::instance()->addDelegate(this); }
    bool addingNewWindow(Window*) override {
        ++asked;
        // The function is taken out before it is called, so it runs once, even if it leads to
        // another question to the same delegate.
        if (const auto call = std::exchange(whenAsked, nullptr)) call();
        return agrees;
    }
    bool removingWindow(Window*) override { return agrees; }
    int asked = 0;
    bool agrees = true;
    std::function<void()> whenAsked;
};

struct WindowsTest : testing::Test {
    WindowsTest() {
        NQDefine::getDeviceType();
        NQDefine::setDeviceType(MediumDevice);
        scene->addChild(manager);
    }
    // Closes from the top until the stack is empty. The loop ends only if each closing succeeds,
    // so a delegate that refuses must be gone by now; those local to a test are destroyed before
    // this runs.
    ~WindowsTest() override {
        while (Window* const top = manager->lastStackWindow()) top->clcClose(nullptr);
    }

    // The returned pointer does not own the window and is good only until the window is closed.
    // The mode is set before the window is added, because the manager places it by that mode.
    template <class T = ProbeWindow>
    T* open(int topMode = 0) {
        auto* const window = new T;
        window->topMode = topMode;
        manager->addWindow(window);
        return window;
    }

    RunningScene scene;
    WindowManager* manager = WindowManager::instance();
    ErrorLog errors;
};

}

TEST_F(WindowsTest, OnlyTheTopWindowIsEnabled) {
    ProbeWindow* const first = open();
    ProbeWindow* const second = open();
    // The state lists the windows from the bottom up, one line each.
    EXPECT_EQ(manager->getWindowManagerState(), "ProbeWindow; isEnabled: 0\nProbeWindow; isEnabled: 1\n");
    EXPECT_EQ(second->zOrder(), first->zOrder() + 1);
    EXPECT_TRUE(manager->addWindow(first)) << "it is open already";
    EXPECT_EQ(manager->lastStackWindow(), second);

    // One that closes by an animation of its own is passed over.
    second->closeStarted = true;
    first->enableButtons();
    ProbeWindow* const third = open();
    EXPECT_FALSE(first->isEnabled());
    EXPECT_TRUE(second->isEnabled());
    EXPECT_EQ(third->zOrder(), second->zOrder() + 1);

    // Without this reference the window could be gone after the first closing, and the calls below
    // would use a dead pointer. The second closing must change nothing, and in the end this
    // reference is the only one left.
    const Ref<Window> hold(third);
    third->clcClose(nullptr);
    third->clcClose(nullptr);
    EXPECT_FALSE(third->isVisible());
    EXPECT_EQ(third->retainCount(), 1);
    second->clcClose(nullptr);
    EXPECT_EQ(manager->lastActiveWindow(), first);
}

TEST_F(WindowsTest, AWindowCoversAllThatShareTheScreenBelowIt) {
    // Windows of this class leave those below them enabled.
    struct Speaker : ProbeWindow, SharesScreen {};
    ProbeWindow* const farm = open();
    ProbeWindow* const speaker = open<Speaker>();
    EXPECT_TRUE(farm->isEnabled());
    // An ordinary window covers everything below it, whether that shares the screen or not.
    ProbeWindow* const question = open();
    EXPECT_FALSE(farm->isEnabled() || speaker->isEnabled());
    ProbeWindow* const lateSpeaker = open<Speaker>();
    // This one closes from the middle of the stack. The question above it still covers the farm,
    // so nothing below may be enabled.
    speaker->clcClose(nullptr);
    EXPECT_TRUE(question->isEnabled());
    EXPECT_FALSE(farm->isEnabled());
    // Only a window that shares the screen is left above the farm, so both are enabled.
    question->clcClose(nullptr);
    EXPECT_TRUE(farm->isEnabled() && lateSpeaker->isEnabled());
}

TEST_F(WindowsTest, TopWindowsStayAboveOthers) {
    ProbeWindow* const bottom = open();
    ProbeWindow* const alert = open(1);
    // Opened last, but placed below the alert, which keeps the top of the stack and stays the one
    // enabled window.
    ProbeWindow* const late = open();
    EXPECT_EQ(manager->getWindowManagerState(),
              "ProbeWindow; isEnabled: 0\nProbeWindow; isEnabled: 0\nProbeWindow; isEnabled: 1\n");
    EXPECT_EQ(manager->lastStackWindow(), alert);
    // The alert was the second to open, which gives the 1; its top mode adds the 5000.
    EXPECT_EQ(alert->zOrder(), bottom->zOrder() + 1 + 5000);
    EXPECT_TRUE(late->isVisible());
    alert->clcClose(nullptr);
    EXPECT_TRUE(late->isEnabled());

    late->clcClose(nullptr);
    bottom->clcClose(nullptr);
    // Now the stack holds nothing but a top window, and an ordinary one has no place to go.
    open(1);
    auto* const refused = new ProbeWindow;
    EXPECT_FALSE(manager->addWindow(refused));
    EXPECT_THAT(errors.messages(), ElementsAre("Window manager error- can't add non TOP window because only "
                                               "TOP windows wass added before"));
    // The manager did not take this window, so the test has to close it itself.
    refused->clcClose(nullptr);
}

TEST_F(WindowsTest, DelegatesMayRefuseAndMayGoMeanwhile) {
    // Asked in the order of their addresses.
    std::vector<std::unique_ptr<Delegate>> delegates;
    for (int i = 0; i < 3; ++i) delegates.push_back(std::make_unique<Delegate>());
    std::sort(delegates.begin(), delegates.end());
    delegates[0]->agrees = false;
    // The delegate that refuses also destroys its neighbour while the manager is still asking. The
    // manager must not touch the destroyed one, and a refusal does not end the round: the third is
    // still asked.
    delegates[0]->whenAsked = [&] { delegates[1].reset(); };
    auto* const window = new ProbeWindow;
    EXPECT_FALSE(manager->addWindow(window));
    EXPECT_EQ(delegates[2]->asked, 1);
    EXPECT_FALSE(manager->containsWindow(window));

    delegates[0]->agrees = true;
    EXPECT_TRUE(manager->addWindow(window));
    delegates[0]->agrees = false;
    // Keeps the window alive for the check below even if the removal were to go through.
    const Ref<Window> hold(window);
    manager->removeWindow(window);
    EXPECT_TRUE(window->isVisible()) << "closing was refused";
    window->clcClose(nullptr);
}

TEST_F(WindowsTest, DelegatesAreAskedInTheOrderOfJoining) {
    Delegate delegates[2];
    // Leaving and joining again puts the first delegate behind the second, so the order becomes 1,
    // 0.
    manager->removeDelegate(&delegates[0]);
    manager->addDelegate(&delegates[0]);
    std::vector<int> order;
    for (const int i : {0, 1}) delegates[i].whenAsked = [&order, i] { order.push_back(i); };
    open();
    EXPECT_THAT(order, ElementsAre(1, 0));
}

TEST_F(WindowsTest, OneShadeIsVisibleThatOfTheTopmostWindowWithOne) {
    const auto addShade = [](Window* window) {
        window->setBackgroundWithFunc([](Window* owner) {
            Node* const shade = Node::create();
            // The low order puts the shade behind the rest of the window's content.
            owner->getWindowNode()->addChild(shade, -1000);
            return shade;
        });
    };
    Window* const first = open();
    Window* const second = open();
    addShade(first);
    addShade(second);
    // The third window has no shade, so that of the second stays visible and the first one's stays
    // hidden; two at once would darken the screen twice. Closing the second hands over to the
    // first.
    Window* const third = open();
    EXPECT_FALSE(first->getBackgroundNode()->isVisible());
    EXPECT_TRUE(second->getBackgroundNode()->isVisible());
    EXPECT_TRUE(manager->getIsAnyBgAlreadyShowen());
    third->clcClose(nullptr);
    second->clcClose(nullptr);
    EXPECT_TRUE(first->getBackgroundNode()->isVisible());
}

TEST_F(WindowsTest, ClosesEverythingAboveAWindow) {
    // A listener itself, whose closing asks for the same again.
    struct Nested : ProbeWindow, Delegate {
        void safeRemove() override {
            // Starts a second removal while the manager is still busy with the first. The window
            // called "kept" must survive this inner call as well, although it names no window to
            // stop at.
            WindowManager::instance()->safeRemoveAllWindowsAfter(nullptr);
            ProbeWindow::safeRemove();
        }
    };
    ProbeWindow* const bottom = open();
    ProbeWindow* const kept = open();
    open<Nested>();
    open();
    manager->safeRemoveAllWindowsAfter(kept);
    EXPECT_EQ(manager->lastStackWindow(), kept);
    EXPECT_TRUE(kept->isEnabled());
    open();
    manager->achtungDeleteAllWindowsAfterFirst();
    EXPECT_EQ(manager->lastStackWindow(), bottom);
    bottom->clcClose(nullptr);
    EXPECT_THAT(errors.messages(), IsEmpty());
    // With no window left there is no first one to keep, and the call only reports an error.
    manager->achtungDeleteAllWindowsAfterFirst();
    EXPECT_THAT(errors.messages(), ElementsAre("Window manager is destroyed. FATAL ERROR."));
}

TEST_F(WindowsTest, KnowsWindowsByTheirExactClass) {
    EXPECT_FALSE(manager->haveWindow("ProbeWindow"));
    Window* const heir = open<ProbeWindowHeir>();
    EXPECT_FALSE(manager->haveWindow("ProbeWindow"));
    EXPECT_TRUE(manager->haveWindow("ProbeWindowHeir"));
    heir->clcClose(nullptr);
    EXPECT_FALSE(manager->haveWindow("ProbeWindowHeir"));
}

TEST_F(WindowsTest, SavesAndRestoresWhichWindowsAreEnabled) {
    ProbeWindow* const below = open();
    ProbeWindow* const top = open();
    // Saved states form a stack: enabled is saved first and disabled second, so they come back in
    // the opposite order, whatever was set in between.
    manager->pushState();
    top->disableButtons();
    manager->pushState();
    top->enableButtons();
    manager->popState();
    EXPECT_FALSE(top->isEnabled());
    manager->popState();
    EXPECT_TRUE(top->isEnabled());
    EXPECT_FALSE(below->isEnabled());
    // With no state left to restore, the window becomes enabled.
    below->popState();
    EXPECT_TRUE(below->isEnabled()) << "nothing was saved";
}

// --- The window itself ---

TEST_F(WindowsTest, SwitchesItsObservers) {
    struct Layer : ButtonsProtocol {
        void enableButtons() override { enabled = true; }
        void disableButtons() override { enabled = false; }
        bool enabled = false;
    };
    Window* const window = open();
    const auto layer = makeRef<Layer>();
    const Ref<ButtonsController> controller(ButtonsController::create(layer.get(), true, 0));
    // Objects of any class can be switched with the window once they are observers. The list below
    // is merely added as a child and is switched all the same.
    window->addButtonStateObserver(layer.get());
    window->addButtonStateObserver(controller.get());
    ScrollView2* const list = ScrollView2::create({10, 10}, ScrollVertical);
    window->addChild(list);
    window->enableButtons();
    EXPECT_TRUE(layer->enabled);
    EXPECT_TRUE(list->getIsEnabled());
    open();
    EXPECT_FALSE(layer->enabled);
    EXPECT_FALSE(list->getIsEnabled());
    EXPECT_FALSE(controller->getIsActive());

    ScrollView2* const renewedList = ScrollView2::create({10, 10}, ScrollVertical);
    // A child added to a covered window takes over the window's present state and is enabled
    // together with it later.
    window->addChild(renewedList);
    EXPECT_FALSE(renewedList->getIsEnabled()) << "another window covers it";
    manager->lastStackWindow()->clcClose(nullptr);
    EXPECT_TRUE(renewedList->getIsEnabled());
}

TEST_F(WindowsTest, TheBackKeyClosesTheEnabledWindow) {
    Window* const below = open();
    const WeakRef<Window> top(open());
    EXPECT_TRUE(KeyDispatcher::instance().dispatchBack());
    EXPECT_FALSE(top);
    EXPECT_EQ(manager->lastStackWindow(), below);
    // No enabled window is left to take the key, so the dispatcher reports it as not handled.
    below->disableButtons();
    EXPECT_FALSE(KeyDispatcher::instance().dispatchBack());
}

TEST_F(WindowsTest, AClickMayCloseTheWindowThatItsButtonStandsIn) {
    Window* const window = open();
    // With the window at the origin, the button's position is also its place on the screen, where
    // the tap goes.
    window->setPosition({0, 0});
    Sprite* const picture = Sprite::create();
    picture->setTextureRect({0, 0, 100, 40});
    // The click closes the window from inside the button's own handler. Both must last until that
    // call returns and be gone once the pool is drained.
    ScaleButton* const button = ScaleButton::create(picture, window, &Window::clcClose);
    button->setPosition({200, 100});
    window->buttonsController->addButton(button);
    const WeakRef<Window> watched(window);
    const WeakRef<AButton> watchedButton(button);
    scene.frames(1);
    Finger::tap({200, 100});
    drainAutoreleasePool();
    EXPECT_FALSE(watched);
    EXPECT_FALSE(watchedButton);
    EXPECT_EQ(manager->lastStackWindow(), nullptr);
}

TEST_F(WindowsTest, ASingletonIsTiedToItsWindow) {
    struct Single : ProbeWindow, NQSingleton<Single> {
        NQSingletonProtocol* tie() const { return singltonProtocol; }
    };
    Single* const single = Single::instance();
    EXPECT_EQ(single->tie(), single);
    manager->addWindow(single);
    const WeakRef<Window> watched(single);
    single->clcClose(nullptr);
    EXPECT_FALSE(watched);
    Single* const next = Single::instance();
    // Comparing the new pointer with the old one would prove nothing, since a new object may get
    // the same address. That the manager does not know it shows that it is a fresh, unopened
    // window.
    EXPECT_FALSE(manager->containsWindow(next));
    next->clcClose(nullptr);
}

TEST_F(WindowsTest, ElementsAreNumberedFromTheTopWithoutThoseOfNestedWindows) {
    Window* const window = open();
    Node* const first = Node::create();
    window->addChild(first, -1);
    Node* const below = Node::create();
    first->addChild(below);
    auto* const nested = new ProbeWindow;
    window->addChild(nested, 2);
    // The controllers of both windows are children too.
    Node* const expected[] = {first, below, window->buttonsController.get(), nested, nullptr};
    for (int i = 0; i < 5; ++i) EXPECT_EQ(window->elementByNumber(i), expected[i]) << i;
    nested->clcClose(nullptr);
}

TEST(WindowScale, IsTheSmallerRatioToTheDesignSize) {
    // In the second case the ratios are 2560 / 2048 = 1.25 and 1600 / 1536, about 1.04, and the
    // smaller wins, so the content fits both ways. An unknown device gets 1 at an odd size too.
    const struct {
        Size window;
        _DeviceType type;
        float scale;
    } cases[] = {
        {{2048, 1536}, BigDevice, 1},       {{2560, 1600}, BigDevice, 1600.0f / 1536},
        {{1280, 720}, MediumDevice, 1.125}, {{480, 320}, SmallDevice, 1},
        {{700, 100}, UnknownDevice, 1},
    };
    NQDefine::getDeviceType();
    for (const auto& [window, type, scale] : cases) {
        Director::instance().setView(window);
        NQDefine::setDeviceType(type);
        EXPECT_FLOAT_EQ(calcWindowScale(), scale);
    }
    Window::windowScale = -1;
    const float first = Window::getWindowScale();
    Director::instance().setView({480, 320});
    EXPECT_EQ(Window::getWindowScale(), first);
    // Back to the value this check started from, so that the scale kept here does not reach later
    // tests.
    Window::windowScale = -1;
}
