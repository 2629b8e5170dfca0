/*
 * Checks how windows open, cover one another, take taps and close, frame by frame at sixty frames
 * a second. A window is put into the manager, which darkens the screen behind it, passes control
 * to the top window and gives it back to the one below after closing. The probe windows record
 * their sounds and clicks, so a test can see what happened as well as the final state. Several
 * tests also watch the reference count, since a closed window gives back exactly one reference.
 * The last tests measure the frames and rows that windows are built from.
 */
#include "Classes/FarmWindow/FarmWindow.h"

#include "Classes/FarmWindow/BaseInfoWindow.h"
#include "Classes/FarmWindow/Subject.h"
#include "Classes/FarmWindow/WindowFrame.h"
#include "Classes/GameData/Icons.h"
#include "Classes/GameLogic/Money.h"
#include "Classes/MainMap/MapObjects/Field/SowingFan/SowingFan.h"
#include "EngineExtensions/CallerManager/CallerScheduler.h"
#include "EngineExtensions/Windows/WindowManager/WindowManager.h"
#include "NQ/NQDefine.h"
#include "NQ/NQSingleton.h"
#include "engine/input/KeyDispatcher.h"
#include "tests/support/Finger.h"
#include "tests/support/RunningScene.h"
#include "tests/support/TestAtlas.h"
#include "tests/support/TestFolders.h"
#include "tests/support/TestFont.h"

#include <gtest/gtest.h>

#include <functional>

using namespace engine;

namespace {

// The comma operator notes the call in sounds first and then yields the string to return, so the
// log shows how often and in what order the sounds were asked for.
struct ProbeWindow : FarmWindow {
    std::string openingWindowSound() override { return sounds += "open ", ""; }
    std::string closingWindowSound() override { return sounds += "close ", ""; }
    bool isShadeVisible() const { return getBackgroundNode() && getBackgroundNode()->isVisible(); }
    int shadeOpacity() const { return dynamic_cast<Colored*>(getBackgroundNode())->getOpacity(); }
    std::string sounds;
};
struct OnlyWindow : ProbeWindow, NQSingleton<OnlyWindow> {};

// Makes inherited members public so that the layout can be measured.
struct FramedWindow : BaseInfoWindow {
    using BaseInfoWindow::scrollView;
    using HeaderWindow::closeButton;
    using HeaderWindow::frameMargin;
    using HeaderWindow::innerSize;
};

struct FarmWindowTest : testing::Test {
    // The atlas and the font are written before any window looks for them. The manager hangs below
    // a node at the middle of the screen, so window positions count from there, while Finger works
    // in screen points.
    FarmWindowTest() {
        NQDefine::getDeviceType();
        NQDefine::setDeviceType(MediumDevice);
        writeAtlas("Interface", Letters(30, std::string(70, 'W')),
                   {{"btn_close_window.png", {0, 0, 60, 30}}, {"header_base.png", {0, 0, 70, 20}}});
        writeFont(Font::Caption);
        CallerScheduler::startScheduler(scene.get());
        root->setPosition(NQDefine::getScreenCenter());
        root->addChild(manager);
        scene->addChild(root);
    }
    // The manager is a singleton and would carry open windows into the next test. The first call
    // leaves the lowest window, which is then removed by itself, if there is one.
    ~FarmWindowTest() override {
        manager->achtungDeleteAllWindowsAfterFirst();
        if (manager->lastStackWindow()) manager->lastStackWindow()->safeRemove();
    }

    // The result holds a reference of its own, so a test can look at a window after it has closed.
    // Once the pool is drained, a retainCount of 1 means that exactly this one is left.
    template <class T = ProbeWindow>
    Ref<T> open() {
        const auto window = makeRef<T>();
        // The one that closing gives back.
        window->retain();
        manager->addWindow(window.get());
        return window;
    }
    void run(double seconds) { scene.frames(static_cast<int>(std::lround(seconds * 60))); }

    TestFolders folders;
    RunningScene scene;
    Node* root = Node::create();
    WindowManager* manager = WindowManager::instance();
};

}

TEST_F(FarmWindowTest, PopsUpOverItsShadeAndShrinksAway) {
    const auto window = open();
    // During the first 0.2 seconds only the shade comes up. The window itself still has scale 0,
    // grows after that and is at full size by 0.55 seconds.
    run(0.2);
    EXPECT_EQ(window->getScale(), 0);
    EXPECT_GT(window->shadeOpacity(), 200);
    // Content may come after the opening began.
    ColorNode* const late = ColorNode::create();
    window->addChild(late);
    run(0.1);
    EXPECT_GT(window->getScale(), 0.8f);
    EXPECT_LT(window->getScale(), 1);
    EXPECT_EQ(late->getOpacity(), window->getOpacity());
    EXPECT_LT(late->getOpacity(), 255);
    EXPECT_TRUE(window->getIsOpening());
    run(0.25);
    EXPECT_EQ(window->getScale(), 1);
    EXPECT_EQ(late->getOpacity(), 255);
    EXPECT_TRUE(window->getIsOpened());
    EXPECT_FALSE(window->getIsOpening());

    window->clcClose(nullptr);
    run(0.1);
    EXPECT_TRUE(window->getIsClosing());
    EXPECT_TRUE(manager->containsWindow(window.get()));
    EXPECT_LT(window->getScale(), 1);
    // A second tap changes nothing.
    window->clcClose(nullptr);
    run(0.5);
    EXPECT_TRUE(window->getIsClosed());
    EXPECT_FALSE(manager->containsWindow(window.get()));
    EXPECT_TRUE(manager->getChildren().empty());
    drainAutoreleasePool();
    EXPECT_EQ(window->retainCount(), 1);
    // clcClose asks for its sound on each call, so the second tap adds a "close " although the
    // closing goes on unchanged.
    EXPECT_EQ(window->sounds, "open close close ");
}

TEST_F(FarmWindowTest, ShadesTakeTurnsWithoutAFlicker) {
    const auto first = open();
    run(0.6);
    const auto second = open();
    // The second shade is fully dark from the start while the first is hidden in the same step.
    // Fading one in over the other would darken the screen twice or let it flash.
    EXPECT_EQ(second->shadeOpacity(), 255);
    EXPECT_FALSE(first->isShadeVisible());
    run(0.6);
    second->clcClose(nullptr);
    run(0.3);
    EXPECT_TRUE(first->isShadeVisible());
    EXPECT_TRUE(first->buttonsController->getIsActive());
}

// The first window is only 0.05 seconds into its closing. Adding another ends that at once, so
// that the manager holds a single window and control goes to the new one.
TEST_F(FarmWindowTest, AClosingWindowMakesWayForANewOne) {
    const auto first = open();
    run(0.6);
    first->clcClose(nullptr);
    run(0.05);
    const auto second = open();
    EXPECT_TRUE(first->getIsClosed());
    EXPECT_EQ(manager->getChildren().count(), 1);
    EXPECT_EQ(second->shadeOpacity(), 255) << "it stays dark";
    run(0.6);
    EXPECT_TRUE(second->getIsOpened());
    EXPECT_TRUE(second->buttonsController->getIsActive());
}

TEST_F(FarmWindowTest, OfTwoThatCloseTogetherNoneComesBack) {
    const auto below = open();
    const auto lower = open();
    const auto upper = open();
    run(0.6);
    lower->clcClose(nullptr);
    upper->clcClose(nullptr);
    // Goes one frame at a time, because the upper window could get control back for a single frame
    // when the lower one goes.
    while (!upper->getIsClosed()) {
        run(1.0 / 60);
        ASSERT_FALSE(upper->buttonsController->getIsActive());
    }
    EXPECT_TRUE(lower->getIsClosed());
    EXPECT_TRUE(below->buttonsController->getIsActive());
}

TEST_F(FarmWindowTest, ClosesAtOnceWhenManyCloseAndWithAnimationByTheBackKey) {
    open();
    const auto window = open();
    // Removes the window without animation and without a closing sound, but still gives back its
    // reference.
    manager->achtungDeleteAllWindowsAfterFirst();
    EXPECT_EQ(window->getParent(), nullptr);
    EXPECT_EQ(window->sounds, "open ");
    drainAutoreleasePool();
    EXPECT_EQ(window->retainCount(), 1);
    // Neither call may release again: the only reference left is the test's own, and losing it
    // would destroy the window still in use.
    window->safeRemove();
    window->clcClose(nullptr);
    run(0.3);
    EXPECT_EQ(window->retainCount(), 1) << "it was closed already";

    const auto another = open();
    run(0.6);
    EXPECT_TRUE(KeyDispatcher::instance().dispatchBack());
    EXPECT_TRUE(another->getIsClosing());
    EXPECT_EQ(another->sounds, "open close ");
    run(0.3);
    EXPECT_FALSE(manager->containsWindow(another.get()));
}

// After 0.2 seconds the window is still at scale 0. Closing must not let the opening go on, so the
// opacity is checked in each frame and not only at the end.
TEST_F(FarmWindowTest, OneThatClosesBeforeItHasOpenedIsNotSeenAgain) {
    const auto window = open();
    run(0.2);
    window->clcClose(nullptr);
    while (!window->getIsClosed()) {
        run(1.0 / 60);
        ASSERT_EQ(window->getOpacity(), 0);
    }
    EXPECT_FALSE(window->getIsOpening());
}

TEST_F(FarmWindowTest, TheSecondOfTwoQuickTapsDoesNothing) {
    // A button of 100 by 40 lies in the middle of a window of 200 by 200, so the middle of the
    // screen hits the button and {20, 20} lies outside.
    struct Dialog : ProbeWindow {
        Dialog() {
            setWindowRect({-100, -100, 200, 200});
            Sprite* const picture = Sprite::create();
            picture->setTextureRect({0, 0, 100, 40});
            buttonsController->addButton(ScaleButton::create(picture, this, &Dialog::click));
        }
        void click(Node*) { ++clicks; }
        void clickOutsideWindow() override { clcClose(this); }
        int clicks = 0;
    };
    constexpr Point outside{20, 20};
    const auto window = open<Dialog>();
    run(0.1);
    Finger::tap(outside);
    Finger::tap(NQDefine::getScreenCenter());
    EXPECT_FALSE(window->getIsClosing()) << "nobody has seen it yet";
    EXPECT_EQ(window->clicks, 0);
    run(0.5);
    Finger::tap(NQDefine::getScreenCenter());
    EXPECT_EQ(window->clicks, 1);
    Finger::tap(outside);
    run(0.1);
    // The window has been closing for 0.1 seconds. A tap that still got through would add a second
    // "close " to the log.
    Finger::tap(outside);
    EXPECT_EQ(window->sounds, "open close ");
}

TEST_F(FarmWindowTest, WhatCostsBrilliantsTakesNoTapBeforeItsPriceCanBeRead) {
    // Two buttons that differ only in the currency of their price. The tag holds the currency, so
    // bought shows which one took a tap.
    struct Offers : ProbeWindow {
        Offers() {
            for (const int currency : {Money::Gold, Money::Brilliants}) {
                Sprite* const picture = Sprite::create();
                picture->setTextureRect({0, 0, 100, 40});
                ScaleButton* const button =
                    addTo(buttonsController, ScaleButton::create(picture, this, &Offers::buy),
                          at(200.0f * static_cast<float>(currency), 0));
                button->setTag(currency);
                addLabel(button, priceText({8, currency}), Font::Caption, at(0, 0));
            }
        }
        void buy(Node* button) { bought.push_back(button->getTag()); }
        std::vector<int> bought;
    };
    const auto window = open<Offers>();
    // {50, 20} is the middle of the 100 by 40 picture in the button's own coordinates.
    const auto tapBoth = [&] {
        for (const int currency : {Money::Gold, Money::Brilliants})
            Finger::tap(window->buttonsController->getButtonByTag(currency)->toWorld({50, 20}));
    };
    // Brackets the wait from both sides: 0.1 seconds before its end only gold sells, and 0.2
    // seconds after it both do. For a wait of 1 second the taps come at 0.9 and 1.2. The early tap
    // on the brilliants must not prolong the wait.
    const auto expectWait = [&](const char* reason, double seconds = 1) {
        window->bought.clear();
        run(seconds - 0.1);
        tapBoth();
        EXPECT_EQ(window->bought, std::vector<int>{Money::Gold}) << reason;
        run(0.3);
        tapBoth();
        EXPECT_EQ(window->bought, (std::vector<int>{Money::Gold, Money::Gold, Money::Brilliants})) << reason;
    };
    // Hides both buttons and then shows both, with no frame between, as turning a page would.
    const auto bringBack = [&] {
        for (const bool visible : {false, true}) {
            for (const int currency : {Money::Gold, Money::Brilliants})
                window->buttonsController->getButtonByTag(currency)->setVisible(visible);
        }
    };
    run(0.25);
    expectWait("the window has opened");

    window->bought.clear();
    for (const int currency : {Money::Gold, Money::Brilliants}) {
        // The finger goes down away from the button and is lifted over it. That is enough for gold
        // but not for brilliants.
        Finger sower;
        sower.press({10, 10});
        sower.moveTo(window->buttonsController->getButtonByTag(currency)->toWorld({50, 20}));
        sower.lift();
    }
    EXPECT_EQ(window->bought, std::vector<int>{Money::Gold})
        << "a finger that slides onto it has not chosen it";

    // The last tap was on this very button, so the wait is 2 seconds and not 1. The tap at {10,
    // 10} before the next case moves the last touch elsewhere and brings back the shorter wait.
    bringBack();
    expectWait("one has come up under the finger, which may be tapping in a rhythm", 2);

    Finger::tap({10, 10});
    bringBack();
    expectWait("another page of the window has brought them back");

    Finger::tap({10, 10});
    const auto above = open();
    run(0.6);
    // Being covered starts the wait again, although the price was readable before.
    above->clcClose(nullptr);
    expectWait("the window above has closed");
}

TEST_F(FarmWindowTest, OneThatComesByItselfIsNotClosedBeforeItHasOpened) {
    struct Surprise : ProbeWindow {
        Surprise() {
            comesByItself = true;
            setWindowRect({-50, -50, 100, 100});
            Sprite* const picture = Sprite::create();
            picture->setTextureRect({0, 0, 100, 40});
            addTo(buttonsController, ScaleButton::create(picture, this, &Surprise::clcClose), at(0, 0));
        }
        void clickOutsideWindow() override { clcClose(nullptr); }
    };
    const std::function<void()> closings[] = {
        [] { Finger::tap(NQDefine::getScreenCenter()); },
        [] { Finger::tap({1, 1}); },
        [] { KeyDispatcher::instance().dispatchBack(); },
    };
    for (const auto& close : closings) {
        const auto window = open<Surprise>();
        run(0.45);
        close();
        EXPECT_FALSE(window->getIsClosing());
        run(0.1);
        close();
        EXPECT_TRUE(window->getIsClosing());
        // Lets the window go, so that the next round starts with none open.
        run(0.3);
    }
}

TEST_F(FarmWindowTest, ClosesInTheFrameInWhichItsSubjectIsGone) {
    bool isThere = true;
    const auto window = open();
    // The condition is asked again in each frame, also for a window that is covered. One frame
    // after it turns false the closing has begun.
    setSubject(window.get(), [&isThere] { return isThere; });
    run(0.6);
    open();
    EXPECT_FALSE(window->getIsClosing());
    isThere = false;
    scene.frames(1);
    EXPECT_TRUE(window->getIsClosing()) << "also while another covers it";
}

// The singleton is given up when closing begins, not when the animation ends. The old window still
// exists at that point, so the new one must have a different address.
TEST_F(FarmWindowTest, AClosedSingletonIsMadeAnew) {
    OnlyWindow* const window = OnlyWindow::instance();
    manager->addWindow(window);
    window->clcClose(nullptr);
    EXPECT_EQ(OnlyWindow::existing(), nullptr) << "also while it shrinks away";
    EXPECT_NE(OnlyWindow::instance(), window);
    OnlyWindow::instance()->safeRemove();
}

// The second window opens when there is no fan. Looking for it must not create one.
TEST_F(FarmWindowTest, HidesTheSowingFan) {
    scene->addChild(SowingFan::instance());
    open();
    EXPECT_EQ(SowingFan::existing(), nullptr);
    open();
    EXPECT_EQ(SowingFan::existing(), nullptr) << "nobody made a new one";
}

TEST_F(FarmWindowTest, AFramedWindowClosesByATapOutside) {
    const auto window = open<FramedWindow>();
    window->initWithSize(1200, 800);
    run(0.6);
    const Point inside{200, 140};
    const Point outside{160, 320};
    // Only a touch that both begins and ends outside closes the window. That case stands last,
    // since the window is closing from then on.
    const struct {
        Point from;
        Point to;
        bool closes;
    } cases[] = {{inside, inside, false},
                 {inside, outside, false},
                 {outside, inside, false},
                 {outside, outside, true}};
    for (const auto& [from, to, closes] : cases) {
        Finger finger;
        finger.press(from);
        finger.moveTo(to);
        finger.lift();
        EXPECT_EQ(window->getIsClosing(), closes) << from.x << " to " << to.x;
    }
}

// The size is given at double scale: 1200 by 800 makes a frame of 600 by 400. A margin of 5 on
// both sides leaves a width of 590, and the close button sits 5 inside the upper right corner, at
// 300 - 5 and 200 - 5.
TEST_F(FarmWindowTest, LaysOutItsFrame) {
    const auto window = open<FramedWindow>();
    window->initWithSize(1200, 800);
    EXPECT_EQ(window->frameMargin, 5);
    EXPECT_EQ(window->innerSize, (Size{590, 400 - 20 - 15}));
    EXPECT_EQ(window->closeButton->getPosition(), (Point{295, 195}));
    EXPECT_EQ(window->getPosition(), (Point{0, -10}));

    run(0.6);
    Finger::tap(window->toWorld({290, 195}));
    EXPECT_TRUE(window->getIsClosing());
}

TEST_F(FarmWindowTest, StacksRowsOfPicturesAndTexts) {
    writeFont("font.fnt");
    const auto window = open<FramedWindow>();
    // Before initialization there is no list to put a row in, so this one is dropped and adds
    // nothing to the height below.
    window->addItem(nullptr, "too early", "font.fnt");
    window->initialization(1200, 800, "Title");
    window->setVerticalIndent(10);
    const auto addPicture = [&](float height) {
        Sprite* const picture = Sprite::create();
        picture->setTextureRect({0, 0, 40, height});
        window->addItem(picture, "text", "font.fnt");
        return picture;
    };
    addPicture(50);
    // The indent stands above each row. The first row ends at 10 + 50 = 60, the second begins 10
    // lower, and its middle is 15 further down, at 85.
    EXPECT_EQ(addPicture(30)->getPosition().y, -(60 + 10 + 15));
    addPicture(50);
    EXPECT_EQ(window->scrollView->getContentSize().height, 50 + 30 + 50 + 3 * 10);
}

// The window was made but never shown. It gives up the singleton at once, is freed within a frame
// and plays no sound, and the window on the screen keeps its place and its shade.
TEST_F(FarmWindowTest, OneThatIsDiscardedGoesWithTheFrameAndDisturbsNobody) {
    const auto shown = open();
    OnlyWindow* const window = OnlyWindow::instance();
    const WeakRef<OnlyWindow> watch(window);
    window->discard();
    EXPECT_EQ(window->sounds, "");
    EXPECT_EQ(OnlyWindow::existing(), nullptr);
    scene.frames(1);
    EXPECT_FALSE(watch);
    EXPECT_EQ(manager->lastActiveWindow(), shown.get());
    EXPECT_TRUE(shown->isShadeVisible());
}

TEST_F(FarmWindowTest, TheUsualFrameIsBuiltAroundItsPlankAndClosesTheWindow) {
    const auto window = open();
    // The 5 is the batch's z-order, which the title must exceed to be drawn above the frame.
    WindowFrame frame(window.get(), addBatch(window, "Interface", 5), 325);
    frame.addOutline("Barn", 200);
    const GroupSprite9x* const inner = frame.addInnerFrame();
    EXPECT_EQ(frame.baseSkin->getContentSize(), (Size{400, 200}));
    EXPECT_EQ(inner->getContentSize(), (Size{390, 165}));
    EXPECT_EQ(inner->getPosition(), (Point{0, -12}));
    EXPECT_EQ(frame.titleLabel->getPosition(), (Point{-30, 85}));
    EXPECT_GT(frame.titleLabel->getZOrder(), 5);

    run(0.6);
    // The base is 400 by 200, so its upper right corner lies at {200, 100} from the middle. The
    // tap lands 6 inside it, on the close button.
    Finger::tap(NQDefine::getScreenCenter() + Point{194, 94});
    EXPECT_TRUE(window->getIsClosing());
}
